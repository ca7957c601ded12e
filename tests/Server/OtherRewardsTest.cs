using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Tests.Gear;
using Tarnhook.Server.Tests.Shop;
using Tarnhook.Tests;
using Effect = Tarnhook.Protocol.ExtendedGearPerkEffectTypeEnumProto;

namespace Tarnhook.Server.Tests;

/// <summary>What another design gives, sells and keeps within bounds.</summary>
public sealed class OtherRewardsTest : IDisposable
{
    readonly PlayedServer played = new(typeof(OtherRewardsTest).Assembly, OtherDesign.Content);

    public void Dispose() => played.Dispose();

    World Open(string place = "") =>
        new(OtherDesign.Content, played.Folder + place, played.Clock, new(5), _ => { }, []);

    [Fact]
    public void Hooks_and_a_licence_from_a_pack_are_as_good_as_any()
    {
        using var client = played.Enter(20);
        int before = HookPack().earnedAnchors;
        client.Command("RewardBook.Grant", ("pack", OtherRewards.Things), ("source", "Test"));
        client.Claim(client.Last<GivenFishRewardMessage>().rewards!);
        Assert.Equal(before + OtherRewards.Hooks, HookPack().earnedAnchors);
        Assert.True(
            client
                .Told()
                .Last(info => info.extendedGears is not null)
                .extendedGears!.extendedGears.Find(each => each.id == OtherRewards.Licence)!
                .isPremium
        );
        // Packs for them pile up.
        var waiting = HookPack();
        Assert.Equal((3, 0), (waiting.stacked, waiting.timeToNextOne));
        client.Claim(client.Ask<ClaimDuelBoosterReply>(new ClaimDuelBoosterRequest()).reward!);
        Assert.Equal(2, HookPack().stacked);
        Assert.True(HookPack().timeToNextOne > 0);
        played.Clock.Advance(24 * 3600);
        client.Send(new RefreshRequest());
        Assert.Equal(3, HookPack().stacked);

        DuelBoosterInfo HookPack() => client.Told().Last(info => info.duelBoosterInfo is not null).duelBoosterInfo!;
    }

    [Fact]
    public void What_was_won_before_it_was_of_use_is_the_players_now()
    {
        using (var world = Open("/old"))
        {
            var anna = world.PlayerOf("anna");
            anna.TellAll();
            anna.Belongings.Add(PackElementTypeEnumProto.DUEL_HOOK_PE, "hook", 9);
            anna.Belongings.Add(PackElementTypeEnumProto.PREMIUM_GEAR_PE, OtherRewards.Licence, 1);
            anna.Commit();
        }
        for (int time = 0; time < 2; time++)
        {
            using var world = Open("/old");
            var anna = world.PlayerOf("anna");
            anna.TellAll();
            Assert.Equal((9, 9), (anna.HookPack.Hooks, anna.HookPack.Lifetime));
            Assert.True(anna.Licences.Waters["lake"].IsPremium);
            anna.Commit();
        }
    }

    [Fact]
    public void Cards_are_sold_at_the_price_of_the_newest_water_and_else_of_the_level()
    {
        using var client = played.Visit(5);
        Assert.Equal("SOFT_CURRENCY", Buy());
        client.Command("Maker.Become", ("level", 20));
        Assert.Equal("HARD_CURRENCY", Buy());

        string Buy()
        {
            Assert.Contains(OtherRewards.Bag, client.Last<ShopAdditionalItemsMessage>().boosters);
            client.Give("SOFT_CURRENCY", 1000);
            client.Give("HARD_CURRENCY", 100);
            var (coins, pearls) = (client.Own("SOFT_CURRENCY"), client.Own("HARD_CURRENCY"));
            var reply = client.Ask<BuyReply>(
                new BuyRequest
                {
                    packId = OtherRewards.Bag,
                    priceId = "price",
                    amount = 1,
                }
            );
            Assert.Single(reply.reward!.boosters);
            return client.Own("SOFT_CURRENCY") == coins - 100 ? "SOFT_CURRENCY"
                : client.Own("HARD_CURRENCY") == pearls - 2 ? "HARD_CURRENCY"
                : "";
        }
    }

    [Fact]
    public void A_newcomer_has_the_packs_and_rods_that_he_is_to_begin_with()
    {
        var content = OtherDesign.With(design =>
        {
            var start = design.startingPlayerTable[0];
            start.boosters.Add(new() { id = "pack.small", amount = 2 });
            start.extraStartingRods = 2;
        });
        using var other = new PlayedServer(typeof(OtherRewardsTest).Assembly, content);
        for (int time = 0; time < 2; time++)
        {
            using var client = other.LogIn();
            Assert.Equal(time == 0 ? 2 : 0, Packs(client).Sum(reward => reward.boosters.Count));
            Assert.Equal(3, client.Rods("lake").Count);
            client.Claim(Packs(client));
        }

        static IEnumerable<ClaimableReward> Packs(BareClient client) =>
            client.Heard.OfType<AfterLoginClaimableRewards>().SelectMany(all => all.rewards).ToList();
    }

    [Fact]
    public void Vouchers_and_magic_keep_to_their_bounds()
    {
        using var world = Open("/gear");
        var anna = world.PlayerOf("anna");
        anna.Part<Developers.Maker>().Become(30);
        var perk = OtherDesign
            .Content.Root.extendedGearUpgradeTable.Find(each => each.id == "lake.place1")!
            .perk.Single();
        for (int i = 0; i < 5; i++)
        {
            anna.VoucherCase.Give("voucher.perk", 1);
            var drawn = anna.Licences.DrawFor("voucher.perk", OtherRewards.Licence, 0, null).Perks.Single();
            Assert.Equal(perk, drawn.Id);
            Assert.All(
                drawn.Effects,
                each => Assert.True(each.Key == Effect.GPE_FISH_PROBABILITY || each.Value <= OtherRewards.Most)
            );
            anna.Licences.Choose(OtherRewards.Licence, null, null);
        }

        var lures = Server.Gear.MagicItems.Magic.LuresFor(anna, OtherDesign.Content.Root.magicItemTable[0]);
        Assert.Equal(["lake", "river"], lures.Select(lure => lure.fisheryId).Distinct().Order());
        Assert.Equal(["COMMON", "RARE"], lures.Select(lure => lure.rank).Distinct().Order());

        // The third draw of an hour is luckier.
        anna.HappyHours.Begin("happyHour.perks");
        var epic = OtherDesign.Content.Root.extendedGearPerkTable.Find(each =>
            each.rarity == PerkRarityEnumProto.EPIC_PERK
        )!;
        Assert.Equal(.5f, anna.HappyHours.MoreOften(epic, 0, "lake"));
        for (int i = 0; i < 2; i++)
            anna.Did(new(Deeds.DeedKind.PerkDrawn, OtherRewards.Licence));
        anna.Commit();
        Assert.Equal(3, anna.HappyHours.MoreOften(epic, 0, "lake"));
    }

    /// <summary>The game shows none on the line then.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("other.", false)]
    public void A_bait_that_can_bring_no_colour_of_a_fish_stays_in_the_box(string colours, bool isUsed)
    {
        var content = OtherDesign.With(design =>
            design.fishTable.ForEach(fish => fish.fishVariants.ForEach(variant => variant.id = colours + variant.id))
        );
        using var world = new World(content, played.Folder + "/bait", played.Clock, new(5), _ => { }, []);
        var anna = world.PlayerOf("anna");
        anna.Helpers.AddBait("worm.1", 4);
        anna.Helpers.EquipBait("worm.1");
        Assert.Equal(isUsed ? "worm.1" : null, anna.Helpers.BaitFor(content.Lures["perch.lure"])?.id);
    }
}
