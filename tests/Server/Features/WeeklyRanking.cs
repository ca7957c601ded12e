using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests.Features;

/// <summary>The points of a week's fish, among twenty-four others.</summary>
public sealed class WeeklyRanking : RunPart<WeeklyRanking.Week>
{
    public sealed class Week : RunState
    {
        public int Points { get; set; }
        public int Keen { get; set; }
        public List<int> Rivals { get; set; } = [];
    }

    const string Derby = "derby";

    protected override IEnumerable<Schedule> Schedules => Player.Profile.Level >= 3 ? [Schedule.Weekly(Derby)] : [];

    protected override void Open(Week week)
    {
        week.Keen = 10 * Stage.PointsAnHour(Player.Profile.Level);
        week.Rivals = World.Crowd.Near(Player.Profile.Level, 24, week.Run.Id);
    }

    protected override void Close(Week week)
    {
        int place = Rank(week).First(each => each.IsPlayer).Place;
        Player.RewardBook.Grant(place <= 3 ? "level.5" : "free", week.Run.Id);
        Player.Did(new(DeedKind.ChampionshipEnded, Derby) { Place = place });
    }

    public override void Hear(Deed deed)
    {
        if (deed.Kind != DeedKind.FishCaught || Current(Derby) is not { } week)
            return;
        week.Points += deed.Points;
        var reply = new GetEventRankingReply { myScore = week.Points };
        reply.ranking.AddRange(
            Rank(week)
                .Select(each => new EventRankingEntry
                {
                    place = each.Place,
                    points = each.Points,
                    playerInfo = each.Who,
                })
        );
        Player.Send(reply);
    }

    IReadOnlyList<Standing> Rank(Week week) =>
        World.Crowd.Rank(Player, week.Points, week.Rivals, rival => rival.PointsIn(week.Run, week.Keen, step: 10));
}
