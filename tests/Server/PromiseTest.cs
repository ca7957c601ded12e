using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Fishing;
using Tarnhook.Server.Gear;
using Tarnhook.Server.Gear.Licences;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Tests;

using Player = State.Player;

/// <summary>Gives a player what he has been promised something for.</summary>
public sealed class Promised : PlayerPart
{
    [Command("Fishes here with one rod only, of this level and with this strength")]
    public void Rod(int level, RodModificatorTypeEnumProto? strength = null, float value = 0)
    {
        var design = World.Content.Root;
        var kind = design.rodTable.Find(rod => rod.fishery == Player.Travels.Current)!;
        Player.RodRack.Rods.RemoveAll(rod => World.Content.Rods[rod.Kind].fishery == kind.fishery);
        var rod = new OwnedRod
        {
            Id = 1_000_000,
            Kind = kind.id!,
            Level = level,
        };
        if (design.rodPropertyTable.Find(each => each.rodModificator?.modificatorType == strength) is { } property)
            rod.Properties.Add(new(property.id!, value));
        Player.RodRack.Add(rod);
    }

    [Command("Learns a skill here, to its end")]
    public void Learn(string skill) => Player.SkillBook.Levels[$"{Player.Travels.Current}/{skill}"] = 5;
}

/// <summary>What the game tells with a number in it is paid: tried with it and without, and as told within a tenth.</summary>
public sealed class PromiseTest : IDisposable
{
    const string Water = "lake";
    readonly PlayedServer played = new(typeof(PromiseTest).Assembly);

    public void Dispose() => played.Dispose();

    sealed record Promise(double Told, Action<Player> Give, Func<Player, double> Measure);

    static readonly Dictionary<string, Promise> promises = new()
    {
        ["ground bait"] = new(1, Take("chance.buff"), Rare),
        ["good eye"] = new(
            .1,
            player => player.Part<Promised>().Rod(1, RodModificatorTypeEnumProto.ROD_CHANCE_MODIFICATOR, .1f),
            Rare
        ),
        ["call of a common fish"] = new(.25, Perk("perch"), OddsOf("perch")),
        ["call of a legend"] = new(.25, Perk(Legend), OddsOf(Legend)),
        ["scent beyond the last level"] = new(.3, Take("lure.buff"), WeightOf("perch")),
        ["perk of a fish on another lure"] = new(.08, Perk("perch"), WeightOf("perch")),
        ["skill of a species on another lure"] = new(
            .06,
            player => player.Part<Promised>().Learn("perch"),
            WeightOf("perch")
        ),
        ["skill for rare fish on another lure"] = new(
            .1,
            player => player.Part<Promised>().Learn("skill.rare"),
            WeightOf(PlayedServer.Content.Root.fishTable.First(fish => fish.rank == "RARE").id!)
        ),
        ["a lucky hand"] = new(.5, BeginHours, OddsOfEpicPerks),
        ["a few cards for a guest of honour"] = new(.1, player => player.Honours.Add(6000), Cards),
    };

    static string Legend =>
        PlayedServer
            .Content.FishIn(PlayedServer.Content.Fisheries[Water])
            .First(fish => fish.rank == nameof(RarityEnumProto.LEGENDARY))
            .id!;

    public static TheoryData<string> Names => [.. promises.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void What_is_told_is_paid(string name)
    {
        var promise = promises[name];
        double gain = Measure(promise.Give) / Measure(_ => { }) - 1;
        Assert.InRange(gain, promise.Told * .9, promise.Told * 1.1);

        // The same dice for both.
        double Measure(Action<Player> give)
        {
            var folder = Directory.CreateDirectory(Path.Combine(played.Folder, Guid.NewGuid().ToString()));
            using var world = new World(
                PlayedServer.Content,
                folder.FullName,
                new HandClock(),
                new SeededDice(7),
                _ => { },
                [typeof(PromiseTest).Assembly]
            );
            var player = world.PlayerOf("anna");
            player.Part<Maker>().Become(24);
            player.Travels.EquipLure("lake.lure");
            player.Part<Promised>().Rod(1);
            give(player);
            player.Beat();
            return promise.Measure(player);
        }
    }

    static Action<Player> Take(string helper) =>
        player =>
        {
            player.Helpers.AddBuff(helper, 1);
            player.Helpers.EquipBuff(helper);
        };

    static Action<Player> Perk(string fish) =>
        player =>
            player.Licences.Waters[Water] = new()
            {
                Perks =
                {
                    [0] = new(
                        fish + ".perk",
                        new()
                        {
                            [ExtendedGearPerkEffectTypeEnumProto.GPE_FISH_PROBABILITY] = .25f,
                            [ExtendedGearPerkEffectTypeEnumProto.GPE_FISH_WEIGHT] = .08f,
                        }
                    ),
                },
            };

    static void BeginHours(Player player) => player.HappyHours.Begin("happyHour.perks");

    static List<(FishProto Fish, float Chance)> Odds(Player player) =>
        Bite.Odds(player, player.Bonus(Bonus.RareFish, player.Travels.Lure));

    static double Rare(Player player) =>
        Odds(player).Where(each => each.Fish.rank != "COMMON").Sum(each => each.Chance);

    static Func<Player, double> OddsOf(string fish) =>
        player => Odds(player).Single(each => each.Fish.id == fish).Chance;

    /// <summary>On the water's own lure, which has all its levels.</summary>
    static Func<Player, double> WeightOf(string fish) =>
        player =>
        {
            var lure = player.World.Content.Lures[player.Travels.Here.defaultLure];
            player.LureBox.Complete(lure);
            var species = player.World.Content.Fish[fish];
            // The usual one: nothing makes the greatest much greater.
            return Enumerable.Range(0, 4001).Select(_ => Bite.Of(player, species, lure).Share).Order().ElementAt(2000);
        };

    static double OddsOfEpicPerks(Player player) =>
        player
            .World.Content.Root.extendedGearPerkTable.Where(perk => perk.rarity == PerkRarityEnumProto.EPIC_PERK)
            .Average(perk => 1 + player.HappyHours.MoreOften(perk, 0, Water));

    /// <summary>Of gifts too small for a whole card more.</summary>
    static double Cards(Player player)
    {
        var gift = new PackElementProto
        {
            packElementType = PackElementTypeEnumProto.LURE_PE,
            id = "perch.lure",
            amount = 4,
        };
        int before = player.LureBox.Find("perch.lure")?.Amount ?? 0;
        for (int i = 0; i < 4000; i++)
        {
            var reward = player.RewardBook.Make([gift], "Test");
            player.RewardBook.Claim(reward.id!, reward.mainPart!.id!);
        }
        return player.LureBox.Find("perch.lure")!.Amount - before;
    }

    [Theory]
    [InlineData("the first rod", .01)]
    [InlineData("rod", .07)]
    [InlineData("skill", .11)]
    [InlineData("bait", .36)]
    public void Whatever_adds_to_the_combo_adds_to_a_full_one_too(string what, float told)
    {
        using var client = played.Enter(level: 24);
        client.Send(new ChangeFisheryRequest { fisheryId = Water });
        client.Send(new EquipLureRequest { lureId = what == "bait" ? "perch.lure" : "lake.lure" });
        client.Command("ForcedFish.Force", ("fish", "perch"), ("weight", .5));
        client.Command("Promised.Rod", ("level", what == "rod" ? 7 : 1));
        if (what == "skill")
            client.Command("Promised.Learn", ("skill", "skill.combo"));
        client.Send(new DebugGiveBait { baitId = "worm.3", amount = 9 });
        if (what == "bait")
            client.Send(new EquipBaitRequest { baitId = "worm.3" });
        foreach (float earned in (float[])[0, .5f, 1])
        {
            var bite = client.Ask<StartFishingReply>(new StartFishingRequest());
            // The power of the water makes baits a little better.
            float begun = bite.mainFish!.maxComboFraction - 1;
            Assert.InRange(begun, told - .001f, told * 1.1f + .001f);
            played.Clock.Advance(60);
            // A meter shows what the catch begins with, and nothing that a client claims beyond a full one counts.
            var fish = client
                .Ask<FinishFishingReply>(FirstHourTest.Success(earned == 1 ? 7 : begun + earned))
                .successInfo!.mainFish!;
            Assert.Equal(fish.basePoints * (begun + earned) / 2, fish.bonusComboPoints, .6f);
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void A_second_hook_brings_one_more_fish_and_each_is_paid_once(int hooks)
    {
        using var client = played.Enter(level: 24);
        client.Command("Maker.GoTo", ("day", "tue"));
        client.Command("Honours.Add", ("points", 6000));
        client.Send(new ChangeFisheryRequest { fisheryId = Water });
        client.Command("ForcedFish.Force", ("fish", "perch"), ("weight", .5));
        Assert.Equal(hooks, Catch().Count);
        int alone = Catch()[0].scReward;
        client.Command("Helpers.Give", ("buff", "multihook.buff"), ("amount", 1));
        client.Send(new EquipBuffRequest { buffId = "multihook.buff" });
        var together = Catch();
        Assert.Equal(hooks + 1, together.Count);
        Assert.Equal(alone, together[0].scReward);

        List<SuccessFinishFishingFishInfo> Catch()
        {
            client.Ask<StartFishingReply>(new StartFishingRequest { multiFishingMultiplier = hooks });
            played.Clock.Advance(60);
            var caught = client.Ask<FinishFishingReply>(FirstHourTest.Success(0)).successInfo!;
            return [caught.mainFish!, .. caught.otherFishes];
        }
    }

    [Fact]
    public void One_strike_in_seven_is_perfect_with_a_rod_that_says_so()
    {
        const int Casts = 500;
        using var client = played.Enter(level: 24);
        client.Send(new ChangeFisheryRequest { fisheryId = Water });
        client.Command("Promised.Rod", ("level", 7));
        int perfect = 0;
        for (int cast = 0; cast < Casts; cast++)
        {
            var bite = client.Ask<StartFishingReply>(new StartFishingRequest());
            // Too soon for any fight.
            played.Clock.Advance(3);
            var end = client.Ask<FinishFishingReply>(FirstHourTest.Success(bite.mainFish!.maxComboFraction));
            Assert.Equal(bite.criticalStrike, end.successInfo is not null);
            perfect += bite.criticalStrike ? 1 : 0;
        }
        // Dice are off by a quarter now and then, and by a half never.
        Assert.InRange(perfect, Casts * .14 * .5, Casts * .14 * 1.5);
    }
}
