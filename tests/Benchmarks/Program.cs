using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Tarnhook.Benchmarks.Play;
using Tarnhook.Benchmarks.Server;
#if RELEASE
using Tarnhook.Benchmarks.Protocol;
#endif

if (args is ["catches", .. var more])
{
    CatchLatency.Measure(
        listeners: more is [var features, ..] ? int.Parse(features) : 0,
        level: more is [_, var level] ? int.Parse(level) : 1
    );
    return 0;
}
if (args is ["hours", .. var count])
{
    FirstHours.Print(count is [var hours, ..] ? int.Parse(hours) : 10, usesAll: count.Length > 1);
    return 0;
}
if (args is ["stages", .. var some])
{
    Stages.Print(some is [var each, ..] ? int.Parse(each) : 4, some is [_, var last] ? int.Parse(last) : 77);
    return 0;
}
if (args is ["fights", .. var bites])
{
    FightTable.Print(bites is [var casts, ..] ? int.Parse(casts) : 600, eachSpecies: bites.Length > 1);
    return 0;
}
if (args is ["bosses", .. var tries])
{
    BossTable.Print(tries is [var fights] ? int.Parse(fights) : 60);
    return 0;
}
if (args is ["arena", .. var weekends])
{
    ArenaTable.Print(weekends is [var times] ? int.Parse(times) : 100);
    return 0;
}
if (args is ["monsters", .. var hunts])
{
    MonsterTable.Print(hunts is [var each, ..] ? int.Parse(each) : 60);
    return 0;
}
if (args is ["guests", .. var tokens])
{
    GuestTable.Print(tokens is [var plays] ? int.Parse(plays) : 100_000);
    return 0;
}
if (args is ["contests", .. var week])
{
    ContestWeek.Print(week is [var players] ? int.Parse(players) : 6);
    return 0;
}
if (args is ["windows", .. var which])
    return WindowTable.Print(
        1280,
        720,
        which is [not "all" and var name, ..] ? name : null,
        which is [_, var ofPlayer] ? int.Parse(ofPlayer) : 30
    );
if (args is ["player", var played, var data])
{
    LongPlayer.Play(int.Parse(played), data);
    return 0;
}
if (args is ["frames", "rest", var stage, .. var screen])
    return screen is [var x, var y]
        ? FrameTimes.MeasureRest(int.Parse(x), int.Parse(y), int.Parse(stage))
        : FrameTimes.MeasureRest(1280, 720, int.Parse(stage));
if (args is ["frames", "guests", .. var room])
    return room is [var w, var h]
        ? FrameTimes.MeasureGuests(int.Parse(w), int.Parse(h))
        : FrameTimes.MeasureGuests(1280, 720);
if (args is ["frames", "clans", .. var wall])
    return wall is [var wide, var high]
        ? FrameTimes.MeasureClans(int.Parse(wide), int.Parse(high))
        : FrameTimes.MeasureClans(1280, 720);
if (args is ["frames", "arena", .. var tide])
    return tide is [var far, var deep]
        ? FrameTimes.MeasureArena(int.Parse(far), int.Parse(deep))
        : FrameTimes.MeasureArena(1280, 720);
if (args is ["frames", "passes", .. var view])
    return view is [var across, var down]
        ? FrameTimes.MeasurePasses(int.Parse(across), int.Parse(down))
        : FrameTimes.MeasurePasses(1280, 720);
if (args is ["frames", "village", .. var shore])
    return shore is [var broad, var tall]
        ? FrameTimes.MeasureVillage(int.Parse(broad), int.Parse(tall))
        : FrameTimes.MeasureVillage(1280, 720);
if (args is ["frames", .. var size])
    return size is [var width, var height]
        ? FrameTimes.Measure(int.Parse(width), int.Parse(height))
        : FrameTimes.Measure(1280, 720);
#if RELEASE
if (args is [nameof(FirstContent), ..])
    return FirstContent.Run(args[1..]);
#endif

// Measured in this process: building the whole game again for each benchmark takes longer than the measurements.
var job = Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance);
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args, DefaultConfig.Instance.AddJob(job));
return 0;
