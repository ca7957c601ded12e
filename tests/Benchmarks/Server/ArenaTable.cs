using Tarnhook.Features.Arena;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Fight;
using Tarnhook.Server;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Tests;
using Tarnhook.Tests.Fishing;

namespace Tarnhook.Benchmarks.Server;

/// <summary>
/// Lets hands of several kinds fish whole arenas on a server, with a better rod after every second cast. To be run after
/// every change of rivals, rod or prices: a better rod must be worth what it costs, and some coins must remain.
/// </summary>
static class ArenaTable
{
    const int Level = 32;

    static readonly (string Name, Func<SeededDice, SlowHand> Make)[] hands =
    [
        ("looks ahead", _ => SlowHand.Foreseeing(.2)),
        ("reads the fish", dice => SlowHand.Reading(.2, dice)),
        ("watches the bar", dice => SlowHand.Steering(dice.Between(.24f, .34f))),
        ("knows the words alone", dice => SlowHand.TakingWordsFor(dice.Between(.25f, .35f))),
        ("keeps a rhythm", SlowHand.Beating),
    ];

    /// <param name="Looks">With the sonar before each cast, and takes what is worth most.</param>
    readonly record struct Way(int Casts, int Levels, bool Looks = false);

    static readonly Way[] ways = [new(12, 5), new(24, 9), new(12, 0), new(12, 5, true), new(12, 0, true)];

    /// <param name="Purses">What remains of what was paid for casts and rod.</param>
    readonly record struct End(int Fish, int Strikes, int Points, double Purses, int Gifts);

    public static void Print(int runs)
    {
        var content = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        Console.WriteLine(
            $"{"", -18}{string.Concat(ways.Select(way => $"{$"{way.Casts} casts, {way.Levels} levels{(way.Looks ? ", sonar" : "")}", 60}"))}"
        );
        foreach (var (name, make) in hands)
        {
            var cells = ways.AsParallel().AsOrdered().Select(way => Fish(content, make, way, runs));
            Console.WriteLine($"{name, -18}{string.Concat(cells.Select(cell => $"{cell, 60}"))}");
        }
    }

    static string Fish(GameContent content, Func<SeededDice, SlowHand> make, Way way, int runs)
    {
        // Friday morning.
        var clock = new HandClock(new(2030, 6, 7, 6, 0, 0, TimeSpan.Zero));
        using var server = new FreshServer(folder =>
            LocalServer.Start(folder, content, clock, new SeededDice(5), obeysDevelopers: true)
        );
        var client = server.Client;
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", Level));
        client.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 1_000_000_000));
        List<End> ends = [];
        for (int seed = 0; seed < runs; seed++)
            ends.Add(new Weekend(client, clock, content, make, seed).Play(way));
        return $"{ends.Average(end => end.Fish):0.0} fish, {ends.Average(end => end.Strikes):0.0} strikes, {ends.Average(end => end.Points):0} points, {ends.Average(end => end.Purses):+0.0;-0.0} purses, {ends.Average(end => end.Gifts):0.0} gifts";
    }

    sealed class Weekend(
        BareClient client,
        HandClock clock,
        GameContent content,
        Func<SeededDice, SlowHand> make,
        int seed
    )
    {
        readonly FightTuning tuning = new MinigameContentModel(content.Minigames[0]).ToTuning();
        readonly SeededDice dice = new((ulong)seed);
        string arena = "";
        int fish;
        int strikes;
        int points;

        public End Play(Way way)
        {
            var (casts, levels, looks) = way;
            client.Heard.Clear();
            client.Command("Arenas.Call", ("hours", 60));
            client.Command("Arenas.Unlock");
            arena = client.Heard.OfType<ArenasNotification>().Last().arenas[0].arenaId!;
            var design = content.Root.arenaTable.Find(each => each.id == arena)!;
            int spent = 0;
            client.Send(new EnterArenaDashboardNotification { arenaId = arena });
            Choose();
            for (int cast = 0; cast < casts; cast++)
            {
                if (cast > 0 && cast % (casts / 3) == 0)
                    clock.Advance(20 * 3600);
                if (cast % 2 == 1 && cast / 2 < levels)
                {
                    var gear = client.Ask<ArenaDashboardReply>(new ArenaDashboardRequest { arenaId = arena }).gear!;
                    spent += gear.upgradePrice!.price;
                    client.Send(new ArenaGearUpgradeRequest { arenaId = arena });
                    Choose();
                }
                spent += design.fishingSpots[0].fishingPrice!.price;
                ArenaPickedFish? picked = null;
                if (looks)
                {
                    spent += design.fishingSpots[0].sonarUsePrice!.prices[0].price;
                    picked = Look(design);
                }
                Fight(picked);
            }
            client.Heard.Clear();
            client.Send(new LeaveArenaDashboardNotification { arenaId = arena });
            var things = client.Heard.OfType<GivenFishRewardMessage>().SingleOrDefault()?.rewards;
            double earned = things?.mainPart?.resources.Sum(each => (double)each.amount) ?? 0;
            return new(
                fish,
                strikes,
                points,
                (earned - spent) / Stage.Purse(Level),
                (things?.boosters.Count ?? 0) + (things?.mainPart?.buffs.Count ?? 0)
            );
        }

        void Choose()
        {
            var drawn = client.Ask<ArenaDrawBonusReply>(new ArenaDrawBonusRequest { arenaId = arena }).drawnBonuses;
            client.Send(
                new ArenaGearPickBonusRequest { arenaId = arena, bonusId = drawn[dice.Below(drawn.Count)].bonus!.id }
            );
        }

        ArenaPickedFish Look(ArenaProto design)
        {
            var setup = content.Root.arenaFishSetupTable.Find(each => each.id == design.fishSetupId)!;
            var best = client
                .Ask<ArenaSonarUseReply>(new ArenaSonarUseRequest { arenaId = arena, resourceId = "SOFT_CURRENCY" })
                .fishChoices.MaxBy(each => setup.fishes.Find(fish => fish.fishId == each.fishId)!.pointsMax)!;
            return new() { fishId = best.fishId, instanceId = best.instanceId };
        }

        void Fight(ArenaPickedFish? picked)
        {
            var start = client.Ask<ArenaStartFishingReply>(
                new ArenaStartFishingRequest { arenaId = arena, pickedFish = picked }
            );
            var fight = new FightSimulation(new FightSetup(tuning, new(), (ulong)dice.Below(int.MaxValue)));
            fight.Give(
                new FightOrder.Hook(
                    new ArenaFightTerms
                    {
                        Aggression = start.aggressionPoints.ConvertAll(pull => new AggressionPoint(
                            pull.time,
                            pull.force
                        )),
                        FishHp = start.currentHp,
                        MaxHp = start.currentHp,
                        Damage = start.dps,
                        FirstStrikeDamage = start.initialDmg,
                        Duration = start.minigameLengthMillis / 1000f,
                        StrikeDamage = start.critStrikeDmg,
                        StrikeMultipliers = start.critCharges.ConvertAll(charge => (float)charge.critMultiplier),
                        StrikeChargeRate = 1 / content.Root.arenaGlobalSettings!.critChargeLoadDuration,
                    }
                )
            );
            fight.Give(new FightOrder.FishLoaded());
            while (fight.Frame.Status != MinigameStatus.WAIT_FOR_ACTION)
                fight.Step();
            var stats = (ArenaStats)make(dice).Play(fight).Own!;
            strikes += stats.CriticalStrikes.Count;
            clock.Advance(10 + stats.Duration / 1000.0);
            var end = client.Ask<ArenaFinishFishingReply>(
                new ArenaFinishFishingRequest
                {
                    arenaId = arena,
                    dmgDealt = stats.TotalDamage,
                    lineBreak = stats.LineBreak,
                }
            );
            if (end.caughtFish is not { } caught)
                return;
            fish++;
            points += caught.arenaPoints;
        }
    }
}
