using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Content;

public sealed class RewardTests : IDisposable
{
    readonly string lure;

    public RewardTests()
    {
        LiveContent.Init(ShippedContent.Read());
        lure = LiveContent.AllLures.First().Id;
    }

    public void Dispose() => LiveContent.Reset();

    static PackElementProto Element(PackElementTypeEnumProto type, string id, int amount, float? atLeast = null) =>
        new()
        {
            packElementType = type,
            id = id,
            amount = amount,
            amountRange = atLeast is { } min ? new() { min = min, max = 2 * min } : null,
        };

    static string Show(IEnumerable<PackAmountElementContentModel> elements) =>
        string.Join(", ", elements.Select(e => $"{e.PackId} {e.TotalAmount}"));

    [Fact]
    public void Things_are_shown_by_kind_and_missing_ones_not_at_all()
    {
        var reward = new RewardContentModel([
            Element(PackElementTypeEnumProto.RESOURCE_PE, "SOFT_CURRENCY", 0, 10.7f),
            Element(PackElementTypeEnumProto.LURE_PE, lure, 1),
            Element(PackElementTypeEnumProto.VIP_POINTS_PE, "any", 200),
            Element(PackElementTypeEnumProto.LURE_PE, "no.such.lure", 1),
            Element(PackElementTypeEnumProto.RESOURCE_PE, "HARD_CURRENCY", 50),
        ]);

        Assert.Equal($"HARD_CURRENCY 50, SOFT_CURRENCY 10, {lure} 1", Show(reward.PackElementModels));
        Assert.Equal($"SOFT_CURRENCY 10, {lure} 1, HARD_CURRENCY 50", Show(reward.UnsortedPackElementModels));
        Assert.Equal("any 200", Show(reward.VipPointsElementModels));
        Assert.Equal("HARD_CURRENCY", reward.FirstPackElement!.PackId);
        Assert.Equal(10, reward.GetResourceAmount(ResourceType.SOFT_CURRENCY));
        Assert.Equal(0, reward.GetResourceAmount(ResourceType.EXPERIENCE));
        Assert.Null(reward.FirstBoosterItem);
        Assert.True(reward.HasRewardWithId(lure));
    }

    /// <summary>Else the fight never ends.</summary>
    [Fact]
    public void A_catch_that_brings_something_unknown_is_shown_without_it() =>
        Assert.Empty(new FishRewardsModel([new() { fishRewardId = "of.tomorrow" }], ["of.tomorrow"]));

    [Fact]
    public void Rewards_add_up()
    {
        var one = new RewardContentModel(
            new PackElementsContentModel([Element(PackElementTypeEnumProto.LURE_PE, lure, 1)], 5)
        );
        var two = new RewardContentModel(
            new PackElementsContentModel(
                [
                    Element(PackElementTypeEnumProto.LURE_PE, lure, 2),
                    Element(PackElementTypeEnumProto.RESOURCE_PE, "EXPERIENCE", 7),
                ],
                3
            )
        );

        var both = RewardContentModel.Combine(one, two);
        Assert.Equal($"EXPERIENCE 7, {lure} 3", Show(both.PackElementModels));
        Assert.Equal(3, both.PackElementModels[1].Priority);
    }

    [Fact]
    public void A_thing_is_made_once()
    {
        Assert.Same(
            LiveContent.GetPackElement(PackElementType.LURE, lure),
            LiveContent.GetPackElement(PackElementType.LURE, lure)
        );
        Assert.Equal("soft_currency", LiveContent.GetResourcePackElement(ResourceType.SOFT_CURRENCY)!.TranslationId);
        Assert.Null(LiveContent.GetPackElement(PackElementType.FORTUNE_WHEEL, "any"));
        var gear = LiveContent.AllExtendedGears.First().Id;
        Assert.Equal(PackElementType.GEAR, LiveContent.GetPackElement(PackElementType.PREMIUM_GEAR, gear)!.Type);
    }

    [Fact]
    public void Every_reward_of_the_shipped_content_holds_something()
    {
        foreach (var pack in ShippedContent.Read().packTable)
            Assert.Equal(
                pack.packElements.Count(e => e.packElementType != PackElementTypeEnumProto.ROD_PE),
                LiveContent.GetReward(pack.id)!.UnsortedPackElementModels.Count
            );
    }

    [Theory]
    [InlineData("LURE_PE", PackElementType.LURE)]
    [InlineData("lure_pe", PackElementType.RESOURCE)]
    [InlineData("30", PackElementType.BAIT_PE)]
    public void Messages_name_the_kind(string name, PackElementType type) =>
        Assert.Equal(type, new PackAmountElementContentModel(new PackElementModel { packElementType = name }, 0).Type);
}
