using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Gear;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Content;

public sealed class LiveContentTests : IDisposable
{
    readonly GameModelProto content = ShippedContent.Read();

    public void Dispose() => LiveContent.Reset();

    [Fact]
    public void The_shipped_content_links_fish_fisheries_and_lures()
    {
        List<string> broken = [];
        void Hear(LogKind kind, string text, string from)
        {
            if (kind == LogKind.Exception)
                broken.Add(text);
        }
        EngineLog.Line += Hear;
        LiveContent.Init(content);
        EngineLog.Line -= Hear;
        Assert.Empty(broken);
        Assert.True(LiveContent.IsInitialized);
        foreach (var (index, fishery) in LiveContent.AllFisheries.Index())
        {
            Assert.Equal(index, fishery.Index);
            Assert.Equal(fishery.FishWithMysteries.Count + 1, fishery.Lures.Count);
            Assert.Null(fishery.DefaultLure.Fish);
            Assert.All(fishery.Lures, lure => Assert.Same(fishery, lure.Fishery));
            Assert.All(fishery.Fish, fish => Assert.Same(fish, fish.Lure!.Fish));
            Assert.NotEmpty(fishery.ExtendedGear!.BasicTranslationId);
        }
        Assert.Equal(15, LiveContent.BiggestFishSize.StarsCount);
    }

    [Fact]
    public void A_lure_shows_the_fish_that_the_server_will_draw()
    {
        LiveContent.Init(content);
        var pike = LiveContent.GetLure("pike.lure")!;
        Assert.InRange(pike.Upgrades[0].Weight, 3, 6);
        Assert.True(pike.Upgrades[^1].Weight > 15);
        Assert.Equal(ResourceType.SOFT_CURRENCY, pike.Upgrades[1].UpgradePrice.DefaultPrice!.ResourceType);
        Assert.Equal(ResourceType.HARD_CURRENCY, pike.Upgrades[1].UpgradePrice.AlternativePrice!.ResourceType);
    }

    [Fact]
    public void A_missing_row_is_told_by_name_unless_the_caller_allows_for_it()
    {
        LiveContent.Init(content);
        Assert.Null(LiveContent.GetFish("unicorn", canBeNull: true));
        Assert.Null(LiveContent.GetFish(null, canBeNull: true));
        var unknown = Assert.Throws<ContentLookupException>(() => LiveContent.GetFish("unicorn"));
        Assert.Equal("Value unicorn not found in fish", unknown.Message);
        var empty = Assert.Throws<ContentLookupException>(() => LiveContent.GetFishRarityColors(""));
        Assert.Equal("Value null or empty not found in fishRarityColors", empty.Message);
    }

    [Fact]
    public void A_doubled_row_stops_a_table_but_not_a_lazy_one()
    {
        content.fishRarityColorsTable.Add(new() { id = "EPIC", fishColor = "#000000" });
        LiveContent.Init(content);
        Assert.NotEqual(0, LiveContent.GetRarityColors(FishRarity.EPIC).FishColor.R);
        content.fishTable.Add(content.fishTable[0]);
        Assert.Throws<ContentLookupException>(() => LiveContent.Init(content));
        Assert.False(LiveContent.IsInitialized);
        content.fishTable.RemoveAt(content.fishTable.Count - 1);
        LiveContent.Init(content);
        Assert.True(LiveContent.IsInitialized);
    }

    /// <summary>Another design may have more kinds than the game knows, and has dropped things that others still name.</summary>
    [Fact]
    public void What_is_broken_is_missing_alone()
    {
        content.fishTable[0].rank = "DIVINE";
        var lure = content.lureTable.Find(each => each.fishId == content.fishTable[0].id)!;
        var pike = content.lureTable.Find(each => each.id == "pike.lure")!;
        content.lureUpgradeTable.RemoveAll(each => each.id == pike.listOfUpgrades[2]);
        var rod = content.rodTable[0];
        content.rodPropertiesBasketTable.RemoveAll(each => each.id == rod.levels[0].propertyBasket);
        var licence = content.extendedGearTable.Find(each => each.perksShuffle is { perks.Count: > 1 })!;
        content.extendedGearPerkTable.RemoveAll(each => each.id == licence.perksShuffle!.perks[0]);
        content.questTable.RemoveAt(0);
        content.languageTable.Clear();
        content.qualityLevelTable.RemoveAt(0);
        content.albumSettings = null;
        LiveContent.Init(content);

        Assert.Equal(content.fishTable.Count - 1, LiveContent.AllFish.Count);
        Assert.Null(LiveContent.GetLure(lure.id, canBeNull: true));
        Assert.Equal(content.fisheryTable.Count, LiveContent.AllFisheries.Count());
        Assert.All(LiveContent.AllFisheries, fishery => Assert.NotNull(fishery.SkillTree));
        Assert.Equal(pike.listOfUpgrades.Count, LiveContent.GetLure(pike.id)!.Upgrades.Length);
        Assert.Empty(LiveContent.GetRod(rod.id)!.GetLevel(1)!.AllPossibleProperties);
        Assert.Equal(
            licence.perksShuffle!.perks.Count - 1,
            LiveContent.GetExtendedGear(licence.id)!.PerksShuffle.AvailablePerks.Count
        );
        Assert.Equal("xx", LiveContent.GetLanguage("xx").Code);
        Assert.True(LiveContent.GetQualityLevel(QualityLevel.FASTEST).TargetFrameRate > 0);
        Assert.False(LiveContent.AlbumSettings.ShowFisheryLevelEnabled);
    }

    [Fact]
    public void A_picture_that_the_design_names_no_more_is_only_not_seen()
    {
        content.assetBundleEntryTable.Add(new() { id = "of.another", reference = "gone" });
        content.fishTable[0].iconAssetBundleEntry = new() { reference = "gone" };
        content.fishTable[1].iconAssetBundleEntry = new() { reference = "of.another" };
        LiveContent.Init(content);
        Assert.Equal(
            [false, false, true],
            content.fishTable.Take(3).Select(fish => LiveContent.GetFish(fish.id)!.LargeIcon!.IsValid)
        );
    }

    [Fact]
    public void What_costs_nothing_is_free_whatever_is_said_of_its_currency()
    {
        PriceModel price = new(new SinglePrice());
        Assert.Equal((true, true), (price.IsFree, price.IsValid));
    }

    [Fact]
    public void A_variant_of_a_rod_is_a_rod()
    {
        content.predefinedRodTable.Add(
            new()
            {
                id = "winner",
                rodId = "willow",
                properties =
                {
                    new ForcedPropertyProto { id = "rod.weight", value = 0.2f },
                },
            }
        );
        LiveContent.Init(content);
        var rod = Assert.IsType<PredefinedRodContentModel>(LiveContent.GetRod("winner"));
        Assert.Equal("willow", rod.TranslationId);
        Assert.Equal(LiveContent.GetRod("willow")!.Levels, rod.Levels);
        Assert.Equal("lake", rod.Fishery!.Id);
        Assert.Equal(0.2f, Assert.Single(rod.ForcedProperties).Value);
        Assert.Null(rod.GetLevel(0));
        Assert.Equal(rod.LevelCount, rod.GetLevel(rod.LevelCount)!.Value);
        Assert.Null(rod.GetLevel(rod.LevelCount + 1));
    }

    [Theory]
    [InlineData(0.25f, 1, RodPropertyModificatorDisplay.PERCENT, true, "25%")]
    [InlineData(0.25f, 1, RodPropertyModificatorDisplay.PERCENT, false, "25.0%")]
    [InlineData(2, 1.5f, RodPropertyModificatorDisplay.NORMAL, true, "3")]
    public void Values_of_rods_are_written_as_their_kind_has_it(
        float value,
        float factor,
        RodPropertyModificatorDisplay display,
        bool whole,
        string shown
    ) => Assert.Equal(shown, RodPropertyContentModel.ToValueText(value, factor, display, whole));

    [Fact]
    public void Prices_begin_with_the_usual_resource()
    {
        var price = new PriceContentModel([
            new(ResourceType.HARD_CURRENCY, 2, "b"),
            new(ResourceType.SOFT_CURRENCY, 10, "a"),
            new(ResourceType.SOFT_CURRENCY, 5, "c"),
            new(new("pearl"), 1, "d"),
            new(ResourceType.LUCK_BUFF, 1, "e"),
        ]);
        Assert.Equal(["e1", "a15", "b2", "d1"], price.Prices.Select(p => p.Id + p.Price));
        Assert.Equal(30, price.Multiply(2).GetPrice(new("SOFT_CURRENCY"))!.Price);
    }
}
