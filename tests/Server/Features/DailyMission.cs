using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests.Features;

/// <summary>Something else to do each day, and a pack for it.</summary>
public sealed class DailyMission : RunPart<DailyMission.Day>
{
    public sealed class Day : RunState
    {
        public string Mission { get; set; } = "";
        public long Done { get; set; }
    }

    const string Mission = "mission";

    public List<string> Paid { get; set; } = [];

    protected override IEnumerable<Schedule> Schedules => [Schedule.Daily(Mission)];

    List<BattlePassMissionProto> Pool => World.Content.Root.battlePassMissionsPoolTable[0].missions;

    protected override void Open(Day day) => day.Mission = Pool[World.Days.Day(day.Run.Start) % Pool.Count].id;

    public override void Greet()
    {
        if (Current(Mission) is { } day)
            Player.Send(
                new BattlePassMissionProgressNotification { missionId = day.Mission, progress = (int)day.Done }
            );
    }

    public override void Hear(Deed deed)
    {
        if (Current(Mission) is { } day && Pool.Find(each => each.id == day.Mission) is { } mission)
            Advance(day, mission, Goal.Of(mission.target!, World.Content)?.Count(deed) ?? 0);
    }

    void Advance(Day day, BattlePassMissionProto mission, long more)
    {
        more = Math.Min(more, mission.limit - day.Done);
        if (more <= 0)
            return;
        day.Done += more;
        Greet();
        if (day.Done < mission.limit)
            return;
        Paid.Add(day.Run.Id);
        Player.RewardBook.Grant("free", "DailyMission");
    }

    [Command("Brings today's mission so far")]
    public void Work(int more = 1)
    {
        if (Current(Mission) is { } day)
            Advance(day, Pool.Find(each => each.id == day.Mission)!, more);
    }
}
