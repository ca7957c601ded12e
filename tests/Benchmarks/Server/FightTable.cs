using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Tests;
using Tarnhook.Tests.Fishing;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// Lets all kinds of people fight whatever bites in each water, with the gear that one has by then, and prints what they
/// land. To be run after every change of how fish pull: it must pay to look at the fish, and who does nothing must not land
/// more than one common fish in eight beyond the first water.
/// </summary>
static class FightTable
{
    static readonly (string Name, Func<SeededDice, SlowHand> Make)[] hands =
    [
        ("reads the fish", dice => SlowHand.Reading(dice.Between(0.2f, 0.32f), dice)),
        ("clumsily", dice => SlowHand.Reading(dice.Between(0.32f, 0.5f), dice, slips: 0.25)),
        ("obeys the button", dice => SlowHand.Obeying(dice.Between(0.25f, 0.35f))),
        ("the same, slowly", dice => SlowHand.Obeying(dice.Between(0.45f, 0.55f))),
        ("still more slowly", dice => SlowHand.Obeying(dice.Between(0.55f, 0.65f))),
        ("half asleep", dice => SlowHand.Obeying(dice.Between(0.65f, 0.75f))),
        ("very slowly", dice => SlowHand.Obeying(dice.Between(0.85f, 0.95f))),
        ("knows the words alone", dice => SlowHand.TakingWordsFor(dice.Between(0.25f, 0.35f))),
        ("the same, slowly", dice => SlowHand.TakingWordsFor(dice.Between(0.45f, 0.55f))),
        ("the same, with taps", dice => SlowHand.Tapping(dice.Between(0.55f, 0.65f))),
        ("reads each word anew", dice => SlowHand.Spelling(dice.Between(0.35f, 0.45f))),
        ("the same, slowly", dice => SlowHand.Spelling(dice.Between(0.45f, 0.55f))),
        ("keeps it in the green", dice => SlowHand.InTheGreen(dice.Between(0.24f, 0.34f))),
        ("the same, clumsily", dice => SlowHand.InTheGreen(dice.Between(0.32f, 0.5f))),
        ("follows the bar", dice => SlowHand.Steering(dice.Between(0.24f, 0.34f))),
        ("the same, clumsily", dice => SlowHand.Steering(dice.Between(0.32f, 0.5f))),
        ("the same, at once", dice => SlowHand.Steering(dice.Between(0.05f, 0.15f))),
        ("keeps a rhythm", SlowHand.Beating),
        ("pulls now and then", SlowHand.Dozing),
        ("lets go now and then", SlowHand.Ticking),
        ("holds on", _ => new(0, (float _) => true)),
        ("strikes and rests", _ => new(0, (float _) => false)),
    ];

    public static void Print(int bites, bool eachSpecies)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var tuning = new MinigameContentModel(content.Minigames[0]).ToTuning();
        Console.WriteLine($"{bites} bites: landed, combo, seconds, moves answered and missed in a fight");
        Console.WriteLine(
            $"{"", -16} {string.Join("   ", hands.Select(hand => $"{hand.Name, 30}"))}   common ones by who rests   giants"
        );
        // Those of a season lie beside the way.
        var waters = content.Fisheries.OrderBy(IsSeasonal).ThenBy(water => water.minimalLevel?.level).ToList();
        var all = new List<Fought[]>();
        for (int i = 0; i < waters.Count; i++)
        {
            // Half way to the next water.
            int from = waters[i].minimalLevel?.level ?? 1,
                next = i + 1 < waters.Count && !IsSeasonal(waters[i + 1])
                    ? waters[i + 1].minimalLevel!.level
                    : from + 8;
            var fights = Bites(content, waters[i], Math.Max(3, (from + next) / 2), bites)
                .AsParallel()
                .WithDegreeOfParallelism(4)
                .Select((start, seed) => hands.Select(hand => Fight(content, tuning, start, hand.Make, seed)).ToArray())
                .ToList();
            all.AddRange(fights);
            Print(waters[i].id!, fights);
            if (eachSpecies)
                foreach (var species in fights.GroupBy(each => each[0].Fish.id))
                    Print("  " + species.Key, [.. species]);
        }
        foreach (var rarity in all.GroupBy(each => each[0].Fish.rank).OrderByDescending(group => group.Count()))
            Print(rarity.Key!.ToLowerInvariant(), [.. rarity]);
    }

    static bool IsSeasonal(FisheryProto water) => water.type == FisheryProto.FisheryTypeProto.SEASONAL;

    static void Print(string name, List<Fought[]> fights)
    {
        var cells = hands.Select(
            (_, hand) =>
                $"{100.0 * fights.Count(each => each[hand].IsLanded) / fights.Count, 5:0.0} % "
                + $"{fights.Average(each => each[hand].Combo), 5:0.00} "
                // A lost one says nothing of how long it takes.
                + $"{fights.Where(each => each[hand].IsLanded).Select(each => each[hand].Seconds).DefaultIfEmpty().Average(), 5:0.0} "
                + $"{fights.Average(each => each[hand].Answered), 5:0.0} {fights.Average(each => each[hand].Missed), 4:0.0}"
        );
        var giants = fights.Where(each => each[0].IsGiant).ToList();
        var common = fights.Where(each => each[0].Fish.rank == "COMMON").ToList();
        Console.WriteLine(
            $"{name, -16} {string.Join("   ", cells)}   "
                + $"{100.0 * common.Count(each => each[^1].IsLanded) / Math.Max(1, common.Count), 22:0.0} %   "
                + string.Join(" / ", hands.Select((_, hand) => giants.Count(each => each[hand].IsLanded)))
                + $" of {giants.Count}"
        );
    }

    /// <summary>What the server answers to so many casts, by turns with the water's own lure and the best other one.</summary>
    static List<StartFishingReply> Bites(GameContent content, FisheryProto water, int level, int count)
    {
        using var server = new FreshServer(folder =>
            LocalServer.Start(
                folder,
                content,
                dice: new SeededDice((ulong)level),
                obeysDevelopers: true,
                trial: new Trial(level)
            )
        );
        var client = server.Client;
        var profile = client.LogIn("table");
        if (IsSeasonal(water))
        {
            client.Send(new DebugUnlockSeasonalFisheryRequest { fisheryId = water.id });
            client.Send(new ChangeFisheryRequest { fisheryId = water.id });
        }
        var best = profile
            .playerInfo!.backpack!.lures.Where(lure =>
                lure.amount > 0 && lure.id != water.defaultLure && content.Lures[lure.id!].fisheryId == water.id
            )
            .MaxBy(lure => lure.level);
        var starts = new List<StartFishingReply>();
        for (int i = 0; i < count; i++)
        {
            if (i == 0 || i == count / 2 && best != null)
                client.Send(new EquipLureRequest { lureId = i == 0 ? water.defaultLure : best!.id });
            starts.Add(client.Ask<StartFishingReply>(new StartFishingRequest()));
        }
        return starts;
    }

    readonly record struct Fought(
        FishProto Fish,
        bool IsGiant,
        bool IsLanded,
        float Combo,
        float Seconds,
        int Answered,
        int Missed
    );

    static Fought Fight(
        GameContent content,
        FightTuning tuning,
        StartFishingReply start,
        Func<SeededDice, SlowHand> hand,
        int seed
    )
    {
        var species = content.Fish[start.mainFish!.id!];
        var terms = DefaultMinigameProtocol.ToTerms(start, start.mainFish, species.comboSizeZone);
        var fight = new FightSimulation(new FightSetup(tuning, new(), (ulong)seed));
        int answered = 0,
            missed = 0;
        fight.Happened += happened =>
        {
            answered += happened.Kind == FightEventKind.MoveAnswered ? 1 : 0;
            missed += happened.Kind == FightEventKind.MoveMissed ? 1 : 0;
        };
        fight.Give(new FightOrder.Hook(terms));
        fight.Give(new FightOrder.FishLoaded());
        while (fight.Frame.Status != MinigameStatus.WAIT_FOR_ACTION)
            fight.Step();
        int struck = fight.Frame.Step;
        var end = hand(new SeededDice((ulong)seed)).Play(fight);
        return new(
            species,
            Rules.Fight.GiantFish.Is(terms.FishHp, species.hp),
            end.Result == MinigameResult.SUCCESS,
            end.ComboProgressFraction,
            (float)((end.Step - struck) * FightSimulation.StepSeconds),
            answered,
            missed
        );
    }
}
