using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Fishing;

/// <summary>Every bait can bring a golden fish of the rarities that it is made for.</summary>
public sealed class BaitTests : IDisposable
{
    readonly PlayerModel player = new();
    readonly BaitsModel baits = new();
    int told;

    public BaitTests()
    {
        var content = ShippedContent.Read();
        foreach (var fish in content.fishTable)
            fish.fishVariants.Add(new() { id = "gold" });
        content.fishVariantsDrawingConfigurationsTable[0].drawingWeights.Add(new() { variantId = "gold", weight = 1 });
        LiveContent.Init(content);
        player.Setup();
        baits.Setup(LiveContent.Baits, LiveContent.BaitLevels);
        baits.Register(() => told++);
    }

    public void Dispose() => LiveContent.Reset();

    LureModel Lure(LureRarity rarity) =>
        player.Backpack.GetLure(LiveContent.AllLures.First(lure => lure.Rarity == rarity).Id);

    void Tell(string[] equipped, params (string Id, uint Amount)[] owned) =>
        baits.Update([.. owned.Select(bait => new Bait { id = bait.Id, amount = bait.Amount })], equipped);

    [Fact]
    public void The_sonar_shows_the_most_frequent_colours_as_they_stand_in_the_design()
    {
        var fish = LiveContent.AllLures.First(lure => lure.Fish is not null).Fish!;
        FishVariantContentModel[] all =
        [
            .. ((string[])["silver", "gold", "moon"]).Select(
                (id, order) => new FishVariantContentModel(fish, new() { id = id }, order)
            ),
        ];
        var found = SonarVariants.Count([all[2], all[1], all[0], all[2], all[1], all[2]], most: 2);
        Assert.Equal([("gold", 2), ("moon", 3)], found.Select(each => (each.Variant.Id, each.Amount)));
        Assert.Empty(SonarVariants.Count([], most: 2));
    }

    [Fact]
    public void The_bait_for_the_lure_in_use_is_active_while_there_is_one()
    {
        Tell(["worm.1", "no such bait", "worm.2", "shrimp.1"], ("worm.1", 4), ("worm.2", 1), ("no such bait", 3));
        Assert.Equal((null, false), (baits.ActiveBait, baits.HasActiveBait));

        baits.UpdateEquippedLure(Lure(LureRarity.RARE));
        // Both are for this rarity: the later one counts.
        Assert.Equal("worm.2", baits.ActiveBait?.Id);
        Assert.True(baits.Baits["worm.1"] is { IsEquipped: true, IsEquippable: true });

        Tell(["worm.1", "worm.2"], ("worm.2", 0));
        Assert.Equal((null, true, 4), (baits.ActiveBait, baits.HasActiveBait, baits.Baits["worm.1"].Amount));
        baits.UpdateEquippedLure(Lure(LureRarity.EPIC));
        Assert.False(baits.Baits["worm.1"].MatchWithEquippedLure);
        baits.UpdateEquippedLure(Lure(LureRarity.BASIC));
        Assert.DoesNotContain(baits.Baits.Values, bait => bait.MatchWithEquippedLure);
        Assert.Equal(5, told);
    }

    /// <summary>Its level, or the colours that it brings.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_bait_of_which_something_is_missing_keeps_no_other_from_the_hook(bool isLevel)
    {
        var content = ShippedContent.Read();
        foreach (var fish in content.fishTable)
            fish.fishVariants.Add(new() { id = "gold" });
        content.fishVariantsDrawingConfigurationsTable[0].drawingWeights.Add(new() { variantId = "gold", weight = 1 });
        var broken = content.baitsTable.Find(bait => bait.id == "worm.1")!;
        if (isLevel)
            broken.level = 99;
        else
            broken.fishVariantDrawingConfigurationId = "gone";
        LiveContent.Init(content);
        baits.Setup(LiveContent.Baits, LiveContent.BaitLevels);
        Tell(["worm.2"], ("worm.1", 4), ("worm.2", 1));
        baits.UpdateEquippedLure(Lure(LureRarity.RARE));
        Assert.Equal("worm.2", baits.ActiveBait?.Id);
    }

    [Fact]
    public void Baits_for_a_lure_come_by_their_level() =>
        Assert.Equal(
            ["shrimp.1", "shrimp.2", "shrimp.3"],
            baits.GetBaitForLure(Lure(LureRarity.MYTHICAL)).Select(bait => bait.Id)
        );

    [Theory]
    [InlineData(.1f, "#variants.chance")]
    [InlineData(0, "#worm.1")]
    public void A_bait_promises_gold_only_where_it_can_bring_any(float share, string expected)
    {
        var bait = baits.Baits["worm.1"];
        bait.LevelContent = new(new() { level = 1, chancesForVariant1 = share });
        Assert.Equal(expected, GoldenPromise.Chance(bait));
    }

    [Fact]
    public void A_subscription_makes_better_baits_cheaper()
    {
        Tell([], ("worm.1", 4), ("worm.3", 99));
        Assert.False(baits.Baits["worm.1"].HasEnoughToUpgrade);
        Assert.False(baits.Baits["worm.3"].HasEnoughToUpgrade);
        told = 0;
        for (var i = 0; i < 2; i++)
            baits.UpdateRequiredAmountToUpgradeFromSubscription(level => level == 1 ? 3 : null);
        Assert.Equal(1, told);
        Assert.True(baits.Baits["worm.1"] is { HasEnoughToUpgrade: true, IsUpgradableBySubscription: true });
    }
}

/// <summary>Baits against the real server.</summary>
public sealed class BaitManagerTests : IDisposable
{
    readonly PlayedGame played = new(change: GiveBaits);

    public void Dispose() => played.Dispose();

    /// <summary>The free pack holds six worms. Worms are for golden fish, which are not shown yet.</summary>
    static void GiveBaits(GameModelProto design)
    {
        foreach (var fish in design.fishTable)
        {
            fish.fishVariants.Clear();
            fish.fishVariants.Add(new() { id = "gold" });
        }
        design.fishVariantsDrawingConfigurationsTable[0].drawingWeights.Add(new() { variantId = "gold", weight = 1 });
        var pack = design.packTable.Find(each => each.id == design.freeRewardTable[0].reward)!;
        pack.packElements.Clear();
        pack.packElements.Add(
            new()
            {
                packElementType = PackElementTypeEnumProto.BAIT_PE,
                id = "worm.1",
                amount = 6,
            }
        );
    }

    [Fact]
    public void Worms_are_taken_along_and_five_of_them_make_a_better_one()
    {
        var manager = played.Game.BaitManager;
        var baits = manager.Model.Baits;
        played.Game.FreeRewardManager.ClaimFreeBooster(reward =>
            played.Game.ClaimableRewardManager.ClaimReward(reward, autoClaim: true)
        );
        played.Until(() => baits["worm.1"].Amount == 6);

        var lure = LiveContent.AllLures.First(each => each.Rarity == LureRarity.RARE);
        played.Game.LureManager.EquipLure(lure.Id, waitForResponse: true);
        played.Until(() => baits["worm.1"].IsEquippable);
        // Nobody is promised a fish that is switched off.
        Assert.Null(played.Game.FishVariantManager.FishFor(baits["worm.1"]));
        manager.EquipBait(baits["worm.1"]);
        played.Until(() => manager.Model.ActiveBait == baits["worm.1"]);

        List<string> upgraded = [];
        manager.BaitUpgraded.Add(upgraded.Add);
        var upgrade = manager.UpgradeBaits(baits["worm.1"], 1);
        played.Until(() => upgrade.IsCompleted);
        Assert.Equal((1, 1), (baits["worm.1"].Amount, baits["worm.2"].Amount));
        Assert.Equal(["worm.1"], upgraded);

        manager.UnequipBait();
        played.Until(() => manager.Model.ActiveBait is null);
        Assert.Empty(played.ServerLog);
    }
}
