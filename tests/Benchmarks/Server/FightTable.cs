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
/// Lets three kinds of people fight whatever bites in each water, with the gear that one has by then, and prints what they
/// land. To be run after every change of how fish pull: it must pay to look at the fish.
/// </summary>
static class FightTable
{
    static readonly (string Name, Func<SeededDice, SlowHand> Make)[] hands =
    [
        ("reads the fish", dice => SlowHand.Reading(dice.Between(0.2f, 0.32f))),
        ("follows the bar", dice => SlowHand.Steering(dice.Between(0.24f, 0.34f))),
        ("keeps a rhythm", SlowHand.Beating),
    ];

    public static void Print(int bites, bool eachSpecies)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        var tuning = new MinigameContentModel(content.Minigames[0]).ToTuning();
        Console.WriteLine(
            $"landed of {bites}, combo     {string.Join("   ", hands.Select(hand => $"{hand.Name, 15}"))}   seconds   giants landed"
        );
        // Those of a season are open beside them, and their fish are known from here.
        var waters = content
            .Fisheries.Where(water => water.type != FisheryProto.FisheryTypeProto.SEASONAL)
            .OrderBy(water => water.minimalLevel?.level)
            .ToList();
        for (int i = 0; i < waters.Count; i++)
        {
            // Half way to the next water.
            int from = waters[i].minimalLevel?.level ?? 1,
                next = i + 1 < waters.Count ? waters[i + 1].minimalLevel!.level : from + 8;
            var fights = Bites(content, waters[i], Math.Max(3, (from + next) / 2), bites)
                .AsParallel()
                .WithDegreeOfParallelism(4)
                .Select((start, seed) => hands.Select(hand => Fight(content, tuning, start, hand.Make, seed)).ToArray())
                .ToList();
            var cells = hands.Select(
                (_, hand) =>
                    $"{100.0 * fights.Count(each => each[hand].IsLanded) / fights.Count, 7:0.0} %  {fights.Average(each => each[hand].Combo), 4:0.00}"
            );
            var giants = fights.Where(each => each[0].IsGiant).ToList();
            Console.WriteLine(
                $"{waters[i].id, -24} {string.Join("   ", cells)}   {fights.Average(each => each[0].Seconds), 7:0.0}   "
                    + string.Join(" / ", hands.Select((_, hand) => giants.Count(each => each[hand].IsLanded)))
                    + $" of {giants.Count}"
            );
            if (eachSpecies)
                foreach (var species in fights.GroupBy(each => each[0].Fish))
                    Console.WriteLine(
                        $"  {species.Key, -16} {species.Count(), 5} {string.Join("   ", hands.Select((_, hand) => $"{100.0 * species.Count(each => each[hand].IsLanded) / species.Count(), 7:0.0} %  {species.Average(each => each[hand].Combo), 4:0.00}"))}"
                    );
        }
    }

    /// <summary>What the server answers to so many casts, by turns with the water's own lure and the best other one.</summary>
    static List<StartFishingReply> Bites(GameContent content, FisheryProto water, int level, int count)
    {
        var folder = Directory.CreateTempSubdirectory("tarnhook-fights-").FullName;
        try
        {
            using var server = LocalServer.Start(
                folder,
                content,
                dice: new SeededDice((ulong)level),
                trial: new Trial(level)
            );
            using var client = new BareClient(server.Port);
            var profile = client.LogIn("table");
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
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    static (string Fish, bool IsLanded, float Combo, float Seconds, bool IsGiant) Fight(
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
        fight.Give(new FightOrder.Hook(terms));
        fight.Give(new FightOrder.FishLoaded());
        while (fight.Frame.Status != MinigameStatus.WAIT_FOR_ACTION)
            fight.Step();
        int struck = fight.Frame.Step;
        var end = hand(new SeededDice((ulong)seed)).Play(fight);
        return (
            species.id!,
            end.Result == MinigameResult.SUCCESS,
            end.ComboProgressFraction,
            (float)((end.Step - struck) * FightSimulation.StepSeconds),
            Rules.Fight.GiantFish.Is(terms.FishHp, species.hp)
        );
    }
}
