using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Cups;
using Tarnhook.Features.Events;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Contests;

public sealed class CupWindowTests
{
    /// <summary>Else he reads those of the day before until he leaves, or none at all. Another server has a match for each day.</summary>
    [Fact]
    public void Whoever_looks_at_a_cup_over_night_finds_the_tasks_of_the_new_day()
    {
        string[] days = ["match.cup", "match.cup.2"];
        using var played = new PlayedGame(change: design =>
        {
            var next = ProtoMessage.Parse<ClanEventProto>(
                design.clanEvents.Find(each => each.id == days[0])!.ToBytes()
            );
            next.id = days[1];
            // Its second half asks for something else.
            foreach (var bundle in next.intervalBundles)
            {
                var half = ProtoMessage.Parse<ClanEventIntervalProto>(bundle.intervals[0].ToBytes());
                half.id = "second half";
                bundle.intervals.Add(half);
            }
            design.clanEvents.Add(next);
        });
        played.Hear(
            new CupNotification
            {
                cup = new()
                {
                    id = "cup",
                    currentRound = 1,
                    timeToPlayoffPhaseEnd = 500_000,
                    available = true,
                    rounds = { new CupRound() },
                },
            }
        );
        var cups = played.Game.CupManager;
        EventIntroductions.Take(cups.CurrentCup!.InfoPopupId);
        played.Game.EventManager.OpenEventWindow(cups.CurrentCup!);
        played.Until(() => played.Game.GameStateMachine.CurrentState is CupWindowState { IsActive: true });
        played.UntilCalm();
        var pages = played.View<CupView>().panels;
        for (int today = 0; today < days.Length; today++)
        {
            var told = new ClanEventsReply();
            foreach (var (day, id) in days.Take(today + 1).Index())
                told.infos.Add(
                    new()
                    {
                        eventId = id,
                        status = day == today ? ClanEventInfo.Status.ACTIVE : ClanEventInfo.Status.FINISHED,
                        timeToEnd = day == today ? 600 : 0,
                        assignedLeague = LiveContent.GetClanEvent(id)!.ClanEventSeasonLeagues[0].Id,
                    }
                );
            played.Hear(told);
            pages.Selected.Value = "tasks";
            played.Engine.Run(2);
            Assert.Equal(days[today], cups.CurrentMatch!.Id);
            Assert.Same(cups.CurrentMatch.TargetGroups[0], pages.Below<ClanEventTasksPanelView>()?.Model);
        }
        pages.Selected.Value = "tasks.2";
        played.Engine.Run(2);
        Assert.Equal("second half", pages.Below<ClanEventTasksPanelView>()?.Model.Id);
    }
}
