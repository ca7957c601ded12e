using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Tarnhook.Benchmarks.Play;
using Tarnhook.Benchmarks.Server;
#if RELEASE
using Tarnhook.Benchmarks.Protocol;
#endif

// Each of these words prints a table; its class says what for. Numbers behind it can be left out, from the last one on.
int[] numbers = [.. args.Skip(1).Where(each => int.TryParse(each, out _)).Select(int.Parse)];
int Number(int at, int usual) => at < numbers.Length ? numbers[at] : usual;

var word = args.ElementAtOrDefault(1);
switch (args.FirstOrDefault())
{
    case "hours":
        FirstHours.Print(Number(0, 10), usesAll: args.Length > 2);
        return 0;
    case "stages":
        Stages.Print(players: Number(0, 4), last: Number(1, 77));
        return 0;
    case "catches":
        CatchLatency.Measure(listeners: Number(0, 0), level: Number(1, 1));
        return 0;
    case "contests":
        ContestWeek.Print(players: Number(0, 6));
        return 0;
    case "fights":
        FightTable.Print(bites: Number(0, 600), eachSpecies: args.Length > 2);
        return 0;
    case "bosses":
        BossTable.Print(fights: Number(0, 60));
        return 0;
    case "monsters":
        MonsterTable.Print(fights: Number(0, 60));
        return 0;
    case "arena":
        ArenaTable.Print(runs: Number(0, 100));
        return 0;
    case "guests":
        GuestTable.Print(plays: Number(0, 100_000));
        return 0;
    case "windows":
        return WindowTable.Print(1280, 720, only: word == "all" ? null : word, level: Number(0, 30));
    case "player" when args is [_, _, var folder]:
        LongPlayer.Play(hours: Number(0, 10), folder);
        return 0;
    case "frames" when word == "rest":
        return FrameTimes.MeasureRest(Number(1, 1280), Number(2, 720), level: Number(0, 1));
    case "frames":
        Func<int, int, int> measure = word switch
        {
            "guests" => FrameTimes.MeasureGuests,
            "clans" => FrameTimes.MeasureClans,
            "arena" => FrameTimes.MeasureArena,
            "passes" => FrameTimes.MeasurePasses,
            "village" => FrameTimes.MeasureVillage,
            _ => FrameTimes.Measure,
        };
        return measure(Number(0, 1280), Number(1, 720));
#if RELEASE
    case nameof(FirstContent):
        return FirstContent.Run(args[1..]);
#endif
}

// Measured in this process: building the whole game again for each benchmark takes longer than the measurements.
var job = Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance);
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args, DefaultConfig.Instance.AddJob(job));
return 0;
