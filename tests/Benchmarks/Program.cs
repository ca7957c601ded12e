using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Tarnhook.Benchmarks.Play;
using Tarnhook.Benchmarks.Server;
using Tarnhook.Engine;
#if RELEASE
using Tarnhook.Benchmarks.Protocol;
#endif

// Tables are not to be looked for among what the game says.
EngineLog.IsQuiet = true;

// Numbers behind a word can be left out, from the last one on.
int[] numbers = [.. args.Skip(1).Where(each => int.TryParse(each, out _)).Select(int.Parse)];
int Number(int at, int usual) => at < numbers.Length ? numbers[at] : usual;

var word = args.ElementAtOrDefault(1);
switch (args.FirstOrDefault())
{
    case "hours":
        FirstHours.Print(Number(0, 10), usesAll: args.Contains("all"), uncover: !args.Contains("dark"));
        return 0;
    case "stages":
        Stages.Print(players: Number(0, 4), last: Number(1, 77), uncover: !args.Contains("dark"));
        return 0;
    case "catches":
        CatchLatency.Measure(listeners: Number(0, 0), level: Number(1, 1));
        return 0;
    case "contests":
        ContestWeek.Print(players: Number(0, 6));
        return 0;
    case "fights":
        FightTable.Print(bites: Number(0, 600), eachSpecies: args[^1] == "all");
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

if (args is [] || !args[0].StartsWith('-'))
{
    Console.WriteLine(
        """
        Each word prints a table, in one to five minutes, "arena" and all windows in ten or more; its class says more. In
        brackets stands what is usual.

        hours [10] [all]      the first hours of 24 players: where they are dull, and where a wall; "all" do also what they need not
        stages [4 77]         what a fish brings up to a level, and how many the next lure takes, for players of two habits
                              "dark" behind either of these: they never find out what bites on mysterious lures
        contests [6]          places of players who fish an hour a day for a week
        catches [0 1]         how long a cast and a catch take with so many features more, at a level
        fights [600] [all]    who lands what bites in each water; "all" names each species
        bosses [60]           who wins against bosses of each temper
        monsters [60]         who catches which monster
        arena [100]           what better rods are worth in an arena
        guests [100000]       what a token brings at each guest's
        windows [all 30]      what each window costs to open and to leave open, at a level; in place of "all" parts of names
        frames [1280 720]     how long frames take in a real window; before the numbers may stand "guests", "clans", "arena",
                              "passes" or "village", and "rest [1 1280 720]" is the main screen of a level
        player 10 FOLDER      plays so many hours, and you go on from there: FOLDER is where the game keeps its files, on Linux
                              ~/.local/share/Tarnhook, and whoever has played there is gone

        --filter '*'          measures pieces of code, such as '*BusyScreen*'; --list flat names them
        FirstContent          how long the design takes to be read at a start; publish the program first, or it measures the compiler
        """
    );
    return args is [] or ["help"] ? 0 : 2;
}

// Measured in this process: building the whole game again for each benchmark takes longer than the measurements.
var job = Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance);
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args, DefaultConfig.Instance.AddJob(job));
return 0;
