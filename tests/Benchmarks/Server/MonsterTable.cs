using Tarnhook.Engine;
using Tarnhook.Features.Monsters;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// Lets five hands hunt each monster. To be run after every change of how they swim or what they bear: who follows wins in
/// 20 to 60 seconds, who does not steer hardly ever, and a legend wants quick hands.
/// </summary>
static class MonsterTable
{
    /// <summary>Lanes in a second that the arrow keys move the rod.</summary>
    const double KeySpeed = 2;

    static readonly (string Name, double Reaction, bool HasKeys)[] hands =
    [
        ("quick", .14, false),
        ("usual", .22, false),
        ("slow", .32, false),
        ("arrow keys", .2, true),
        ("does not steer", double.PositiveInfinity, false),
    ];

    public static void Print(int fights)
    {
        var resources = Path.Combine(AppContext.BaseDirectory, "resources");
        var content = GameContent.Load(Path.Combine(resources, "model.bytes")).Root;
        Console.WriteLine(
            $"{fights} hunts by each hand: won, seconds until then, share of the time with the rod right above it"
        );
        Console.WriteLine($"{"", -26}{string.Concat(hands.Select(hand => $"{hand.Name, 22}"))}");
        foreach (var monster in content.monsterTable)
        {
            var settings = content.immersiveMinigameSettingsTable.Find(each => each.id == monster.minigameSettingsId)!;
            var swims = ImmersiveMinigameMovement.Read(
                AssetFiles.Load<string>($"monsters/{settings.fishMovementPattern!.assetName}")!
            );
            var cells = hands.Select(hand =>
            {
                var ends = Enumerable
                    .Range(0, fights)
                    .AsParallel()
                    .WithDegreeOfParallelism(4)
                    .Select(seed => Fight(monster, settings, swims, hand.Reaction, hand.HasKeys, (ulong)seed))
                    .ToList();
                var won = ends.Where(end => end.IsWon).ToList();
                return $"{100.0 * won.Count / fights, 4:0} % {(won.Count > 0 ? won.Average(end => end.Seconds) : 0), 4:0} s {ends.Average(end => end.Perfect), 5:0.00}";
            });
            Console.WriteLine(
                $"{monster.id, -17}{monster.rarityId, -9}{string.Concat(cells.Select(cell => $"{cell, 22}"))}"
            );
        }
    }

    static (bool IsWon, double Seconds, double Perfect) Fight(
        MonsterProto monster,
        ImmersiveMinigameSettingsProto settings,
        ImmersiveMinigameMovement swims,
        double reaction,
        bool hasKeys,
        ulong seed
    )
    {
        var dice = new SeededDice(seed);
        var terms = MonsterFightTerms.Of(new(monster), new(settings), swims.GetMovement(dice), new(20, 30, 50, [1], 3));
        var rules = terms.Begin(new(new(), default, dice, _ => { }));
        // Nobody is equally awake each time.
        var delay = double.IsFinite(reaction)
            ? (int)(reaction * dice.Between(.8f, 1.25f) * FightSimulation.StepsPerSecond)
            : 0;
        var seen = new Queue<float>();
        double aim = .5,
            error = 0;
        for (int step = 1; ; step++)
        {
            var moment = (MonsterMoment)rules.Show(new()).Own!;
            seen.Enqueue(moment.Fish);
            if (delay > 0 && seen.Count > delay)
            {
                // No hand is exact.
                error += (dice.Between(-.05f, .05f) - error) * .05;
                var wanted = seen.Dequeue() + error;
                if (!hasKeys)
                    aim = wanted;
                else if (Math.Abs(wanted - aim) > .04)
                    aim += Math.Sign(wanted - aim) * KeySpeed * FightSimulation.StepSeconds;
            }
            if (rules.Step(new((float)Math.Clamp(2 * aim - 1, -.99, 1)), HandOrder.ReelIn) == MinigameResult.NONE)
                continue;
            var stats = ((MonsterMoment)rules.Show(new()).Own!).Stats!;
            double pulled = stats.TimeInTooLow + stats.TimeInNormal + stats.TimeInPerfect + stats.TimeInTooHigh;
            return (!stats.LineBreak, step * FightSimulation.StepSeconds, stats.TimeInPerfect / pulled);
        }
    }
}
