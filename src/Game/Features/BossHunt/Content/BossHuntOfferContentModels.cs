using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Offers;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt;

/// <summary>Tickets for sale.</summary>
public sealed class BossHuntTicketOfferContentModel(BossHuntTicketOfferProto proto)
{
    PriceContentModel? inGamePrice;
    InAppPriceModel? inAppPrice;

    public string OfferId => proto.id;
    public bool Enabled => proto.enabled;

    /// <summary>What it sells.</summary>
    public string ResourceId => proto.resourceId;
    public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
    public int Amount => (int)proto.resourceAmount;
    public bool IsPromoEnabled => !string.IsNullOrEmpty(proto.discountLabel);
    public string PromoTextId => proto.discountLabel;
    public OfferValueMultiplier PromoValueMultiplier { get; } = new(proto.valueMultiplier, proto.valuePercent);

    /// <summary>None where it is sold for money alone.</summary>
    public PriceContentModel? InGamePrice =>
        proto.inGamePrice is { } price ? inGamePrice ??= new(price, sortPricesViaType: true) : null;
    public InAppPriceModel? InAppPrice => proto.inAppPrice is { } price ? inAppPrice ??= new(price) : null;
}

/// <summary>A pack for money of which the buyer's whole clan gets something.</summary>
public sealed class BossHuntClanPackOfferContentModel : UpdatableModel, IBaseUpdatableOfferedModel
{
    readonly BossHuntIapOfferProto proto;
    List<PackAmountElementContentModel>? rewards;
    PackAmountElementContentModel? clanReward;
    int purchaseCount;

    public BossHuntClanPackOfferContentModel(BossHuntIapOfferProto proto)
    {
        this.proto = proto;
        Graphic = AssetBundleEntryModel.Create(proto.graphic);
        InAppPrice = proto.inAppPrice is { } price ? new(price) : null;
        BuyButtonModel = new(this);
    }

    public string Id => proto.id;

    /// <summary>So often somebody can have it.</summary>
    public int PurchaseLimit => proto.purchaseLimit;
    public string OfferRewardId => proto.offerRewardId;
    public string ClanWallRewardId => proto.clanWallRewardId;
    public string ClanMembersTextId => proto.clanMembersTextId;
    public AssetBundleEntryModel Graphic { get; }
    public InAppPriceModel? InAppPrice { get; }
    public PriceElementUpdatableModel BuyButtonModel { get; }
    public List<PackAmountElementContentModel>? OfferRewardModels =>
        rewards ??= OfferRewardId.Length > 0 ? LiveContent.GetReward(OfferRewardId)?.PackElementModels : null;
    public PackAmountElementContentModel? ClanWallRewardModel =>
        clanReward ??= LiveContent.GetClanWallReward(ClanWallRewardId)?.Reward?.FirstPackElement;

    /// <summary>As the server has told it last.</summary>
    public int PurchaseCount => purchaseCount;
    public int PurchaseLeft => PurchaseLimit - purchaseCount;
    public bool CanBeBought => PurchaseLeft > 0;

    public void UpdatePurchaseCount(int count) => UpdateValue(ref purchaseCount, count);
}

/// <summary>A ranking of a hunt, with a tab of its own.</summary>
public sealed class BossHuntRankingsContentModel(BossHuntRankingProto proto)
{
    public string Id => proto.id;
    public bool IsEnabled => proto.enabled;
    public string TabId => proto.tabId;
    public string DescriptionId => proto.rankingDescriptionHeaderId;
    public string DescriptionTooltipId => proto.rankingDescriptionTooltipId;

    /// <summary>From the first place on.</summary>
    public IReadOnlyList<EventRankingRewardContentModel> Rewards { get; } =
    [.. proto.ranking.Select(each => new EventRankingRewardContentModel(each)).OrderBy(each => each.RangeMax)];
}

/// <summary>What all rankings of hunts have in common.</summary>
public sealed class BossHuntRankingsSettingsContentModel(BossHuntRankingSettingsProto proto)
{
    public string Id => proto.id;
    public bool Enabled => proto.enabled;

    /// <summary>Seconds for which an answer need not be asked for again.</summary>
    public float RequestCacheLifetime => proto.frontendRequestCacheLifetime;
}
