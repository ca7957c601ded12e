using Tarnhook.Features.BossHunt;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server.BossHunt;
using Tarnhook.Tests.Fishing;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// Lets five kinds of people with five speeds of hand fight bosses of each temper. To be run after every change of how
/// bosses pull: who steers well must win, who only holds the button must lose, and a hard one must be hard. One that
/// nobody knows yet should seldom be caught, but never get away within seconds from somebody who steers.
/// </summary>
static class BossTable
{
    static readonly double[] reactions = [.12, .2, .28, .35, .5];

    static readonly (string Name, Func<double, SeededDice, SlowHand> Make)[] hands =
    [
        ("looks ahead", (reaction, _) => SlowHand.Foreseeing(reaction)),
        ("follows the zone", (reaction, _) => SlowHand.Following(reaction)),
        ("obeys the button", (reaction, _) => SlowHand.TakingWordsFor(reaction)),
        ("keeps the middle", (reaction, _) => SlowHand.Steering(reaction)),
        ("keeps a rhythm", (_, dice) => SlowHand.Beating(dice)),
        ("holds the button", (reaction, _) => new(reaction, (float _) => true)),
    ];

    public static void Print(int fights)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        Console.WriteLine($"{fights} fights for each speed of hand: caught, seconds until the end, combo");
        foreach (var boss in content.Root.bossHuntBossTable.Take(4))
        foreach (var isFirst in (bool[])[true, false])
        {
            Console.WriteLine(
                $"{boss.id + (isFirst ? ", unknown" : ""), -20}{string.Concat(reactions.Select(reaction => $"{reaction, 24:0.00 s}"))}"
            );
            foreach (var (name, make) in hands)
            {
                var cells = reactions.Select(reaction =>
                {
                    var ends = Enumerable
                        .Range(0, fights)
                        .AsParallel()
                        .WithDegreeOfParallelism(4)
                        .Select(seed =>
                            // Nobody is as quick each time.
                            Fight(content, boss, isFirst, dice => make(reaction * dice.Between(.8f, 1.25f), dice), seed)
                        )
                        .ToList();
                    return $"{100.0 * ends.Count(end => end.IsCaught) / fights, 8:0} % {ends.Average(end => end.Seconds), 4:0} s {ends.Average(end => end.Combo), 5:0.00}";
                });
                Console.WriteLine($"  {name, -18}{string.Concat(cells.Select(cell => $"{cell, 24}"))}");
            }
        }
    }

    static (bool IsCaught, double Seconds, float Combo) Fight(
        GameContent content,
        BossHuntBossProto boss,
        bool isFirst,
        Func<SeededDice, SlowHand> hand,
        int seed
    )
    {
        var sets = boss.movementSets.FindAll(each => each.weight == 0 == isFirst);
        var set = sets[seed % sets.Count].id;
        float hurt = isFirst ? BossFights.FirstHurt : 1;
        var terms = new BossHuntFightTerms
        {
            Moves =
            [
                .. content
                    .Root.movementSetTable.Find(each => each.id == set)!
                    .movements.Select(move => new BossHuntBossMoveContentModel(move)),
            ],
            OnlyTakeDamageInComboZone = content.Root.bossHuntSettings!.onlyTakeDamageInComboZone,
            LineMax = content.Minigames[0].minigameLineMax,
            FishHp = boss.hp,
            Damage = hurt * boss.regularDamage,
            FirstStrikeDamage = hurt * boss.strikeDamage,
            MaxComboFraction = boss.maxComboFraction,
        };
        var tuning = new MinigameContentModel(content.Minigames[0]).ToTuning();
        var fight = new FightSimulation(new FightSetup(tuning, new(), (ulong)seed));
        fight.Give(new FightOrder.Hook(terms));
        fight.Give(new FightOrder.FishLoaded());
        while (fight.Frame.Status != MinigameStatus.WAIT_FOR_ACTION)
            fight.Step();
        int struck = fight.Frame.Step;
        var end = hand(new SeededDice((ulong)seed)).Play(fight);
        return (
            end.Result == MinigameResult.SUCCESS,
            (end.Step - struck) * FightSimulation.StepSeconds,
            end.ComboProgressFraction
        );
    }
}
