using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Content;

public sealed class GetterTests : IDisposable
{
    readonly GameModelProto content = ShippedContent.Read();

    public void Dispose() => LiveContent.Reset();

    public static TheoryData<string, Func<object?>> Strict =>
        new()
        {
            { "rodProperties", () => LiveContent.GetRodProperty("x") },
            { "fishRarities", () => LiveContent.GetFishRarity("x") },
            { "fishRarities", () => LiveContent.GetRarityColors("x") },
            { "fishSizeCategories", () => LiveContent.GetFishSizeCategory("x") },
            { "buffs", () => LiveContent.GetBuff("x") },
            { "comboMeterConfigurations", () => LiveContent.GetComboMeterConfiguration("x") },
            { "fishVariantsDrawingConfigurations", () => LiveContent.GetFishVariantDrawingConfiguration("x") },
            { "lureUpgradesConfigs", () => LiveContent.GetLureUpgradesConfigContentModel("x") },
            { "fisheryAssets", () => LiveContent.GetFisheryAssets("x") },
            { "rodAssets", () => LiveContent.GetRodAssets("x") },
            { "fishAssets", () => LiveContent.GetFishAssets("x") },
            { "lureAssets", () => LiveContent.GetLureAssets("x") },
            { "predefinedRods", () => LiveContent.GetPredefinedRod("x") },
            { "freeRewards", () => LiveContent.GetFreeReward("x") },
            { "fisheries", () => LiveContent.GetFishery("x") },
            { "lures", () => LiveContent.GetLure("x") },
            { "rods", () => LiveContent.GetRod("x") },
            { "baits", () => LiveContent.GetBait("x") },
            { "boosters", () => LiveContent.GetBooster("x") },
            { "leagues", () => LiveContent.GetLeague("x") },
        };

    [Theory]
    [MemberData(nameof(Strict))]
    public void Ids_that_must_be_there_are_missed_by_name(string table, Func<object?> get)
    {
        LiveContent.Init(content);
        Assert.Equal($"Value x not found in {table}", Assert.Throws<ContentLookupException>(get).Message);
    }

    [Fact]
    public void Others_may_be_missing()
    {
        LiveContent.Init(content);
        Assert.Null(LiveContent.GetReward("x"));
        Assert.Null(LiveContent.GetMinigame("x"));
        Assert.Null(LiveContent.GetStarMeter("x"));
        Assert.Null(LiveContent.GetFishery("x", canBeNull: true));
        // A catch is shown without what nobody knows.
        Assert.Empty(new FishRewardsModel([new() { fishRewardId = "x" }], ["x"]));
        Assert.Equal("en-us", LiveContent.GetLanguage("xx").Code);
        LiveContent.Reset();
        Assert.Null(LiveContent.PhraselSettings);
    }

    [Fact]
    public void An_offer_without_a_look_of_its_own_has_the_usual_one()
    {
        content.offerPackTable.Add(
            new()
            {
                id = "plain",
                popupModel = new() { templateId = "gone" },
                shopBundle = new() { packElements = { new PackElementProto() } },
            }
        );
        LiveContent.Init(content);
        Assert.Equal("offers/popup", LiveContent.GetOfferPack("plain")!.OfferPackWindowPrefabPath);
    }

    [Fact]
    public void Fish_have_variants_with_their_own_or_the_usual_look()
    {
        var fish = content.fishTable[0];
        fish.fishVariants.Clear();
        fish.fishVariants.AddRange([
            new()
            {
                id = "albino",
                translationId = "albino.name",
                icon = new() { bundleName = "fish", assetName = "albino" },
            },
            new() { id = "albino", translationId = "doubled" },
            new()
            {
                id = "plain",
                albumOverrideMaterial = new() { bundleName = "only" },
            },
        ]);
        LiveContent.Init(content);
        var model = LiveContent.GetFish(fish.id)!;

        Assert.False(model.HasVariant);
        Assert.Equal("albino", model.GetVariant("albino")!.Icon!.DefaultModel.AssetName);
        Assert.Equal("albino.name", model.GetTranslation("albino"));
        Assert.Equal(model.TranslationId, model.GetTranslation("plain"));
        Assert.Same(model.LargeIcon, model.GetVariant("plain")!.Icon);
        Assert.Equal(2, model.GetVariant("plain")!.Order);
        Assert.False(model.GetVariant("plain")!.OverrideAlbumMaterial);
        Assert.Null(model.GetVariant(""));
    }

    [Fact]
    public void What_stands_with_its_use_counts_before_the_table()
    {
        static RodSuperchargeVariantProto Lasting(int seconds) =>
            new() { id = "long", superchargeTimerDuration = seconds };
        content.superchargeVariantTable.Add(Lasting(1));
        content.superchargeVouchersTable[0].superchargeVariant = Lasting(2);
        LiveContent.Init(content);
        Assert.Equal(2, LiveContent.GetSuperchargeVariant("long").SuperchargeTime);

        content.rodSuperchargeSettings!.variants.Add(new() { variant = Lasting(3) });
        LiveContent.Reset();
        LiveContent.Init(content);
        Assert.Equal(3, LiveContent.GetSuperchargeVariant("long").SuperchargeTime);
    }
}
