using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Clans;

public sealed class ClanMatchTests
{
    /// <summary>Some servers write "as often as you like" as 0 or -1.</summary>
    [Theory]
    [InlineData(null, 3, true)]
    [InlineData(0, 0, true)]
    [InlineData(-1, 5, true)]
    [InlineData(5, 4, true)]
    [InlineData(5, 5, false)]
    public void A_task_is_there_until_the_player_has_done_his_share(int? limit, int done, bool isThere)
    {
        var goal = new ClanEventGoalModel(new(new() { id = "goal" }, false), "all");
        var told = new ClanEventGoalProgressInfo { id = "goal", myContribution = done };
        if (limit is { } most)
            told.memberLimit = most;
        goal.Update(told, new Dictionary<int, PlayerProfileModel>(), EventState.Active);
        Assert.Equal(isThere, goal.CanBeDone);
    }

    [Fact]
    public void What_cannot_be_understood_of_a_match_leaves_it_as_it_was()
    {
        using var played = new PlayedGame();
        var match = new ClanEventModel(LiveContent.GetClanEvent("match.monday")!);
        var told = new ClanEventInfo
        {
            eventId = "match.monday",
            status = ClanEventInfo.Status.ACTIVE,
            timeToEnd = 600,
            score = 40,
        };
        match.Update(told, played.Player.Profile, null);
        (told.status, told.score) = ((ClanEventInfo.Status)9, 70);
        Assert.Throws<ArgumentException>(() => match.Update(told, played.Player.Profile, null));
        Assert.Equal((EventState.Active, 40), (match.Status.State, match.Score));
    }
}
