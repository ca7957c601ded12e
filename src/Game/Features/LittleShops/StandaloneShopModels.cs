using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LittleShops;

/// <summary>Every small shop that the player has seen; those that are there now are active.</summary>
public sealed class AvailableStandaloneShopsModel : UpdatableModel, IAmountNotification
{
    readonly OrderedDictionary<string, StandaloneShopModel> shops = [];

    public IEnumerable<StandaloneShopModel> ActiveShops => shops.Values.Where(each => each.IsActive);
    public int ActiveShopsCount => ActiveShops.Count();

    /// <summary>A shop that the server does not name stays as it was; its own time ends it.</summary>
    public void Update(StandaloneShopOffersStatusNotification notification)
    {
        foreach (var told in notification.shops)
        {
            if (!shops.TryGetValue(told.shopId ?? "", out var shop))
            {
                if (LiveContent.GetStandaloneShop(told.shopId) is not { } content)
                    continue;
                shops[content.Id] = shop = new(content, NotifyChanged);
            }
            shop.Update(told);
        }
        NotifyChanged();
    }

    public StandaloneShopModel? TryGetShop(string? id) => shops.GetValueOrDefault(id ?? "");

    public void RefreshShop(string id) => TryGetShop(id)?.NotifyChanged();

    public int GetAmountNotification() => ActiveShops.Sum(each => each.GetAmountNotification());
}

/// <summary>Shops and offers are there for a while.</summary>
static class StatusTimers
{
    /// <summary>Without a time it is over.</summary>
    public static void Take(this StatusTimer timer, bool hasTime, int seconds, FeatureCommons.Status status, Action end)
    {
        var now = hasTime ? (FeatureStatus)status : FeatureStatus.Finished;
        timer.Update(hasTime ? seconds : -1, now, now == FeatureStatus.Active ? end : null);
    }
}

/// <inheritdoc cref="StandaloneShopContentModel"/>
public sealed class StandaloneShopModel : UpdatableModel, IAmountNotification
{
    readonly StandaloneShopContentModel content;
    readonly Action onFinished;
    readonly OrderedDictionary<string, StandaloneShopOfferModel> offers = [];

    public StandaloneShopModel(StandaloneShopContentModel content, Action onFinished)
    {
        (this.content, this.onFinished) = (content, onFinished);
        if (content.RewardGroups.Count > 0)
            ProgressBarModel = new(content);
    }

    public StatusTimer Status { get; } = new();

    /// <summary>None in a shop without presents.</summary>
    public StandaloneShopProgressBarModel? ProgressBarModel { get; }
    public IReadOnlyCollection<StandaloneShopOfferModel> Offers => offers.Values;
    public string Id => content.Id;
    public bool ShowAsItemInShop => content.ShowAsItemInShop;
    public bool ShowOnMainscreen => content.ShowOnMainscreen;
    public int Priority => content.Priority;
    public IReadOnlyList<string> TopBarResources => content.TopBarResources;
    public StandaloneShopStyleContentModel Style => content.Style;
    public bool IsActive => Status.IsActive;

    public void Update(StandaloneShop told)
    {
        Status.Take(told.timeToRefreshSpecified, told.timeToRefresh, told.status, NotifyFinished);
        if (told.thresholdRewardProgress is { } progress)
            ProgressBarModel?.Update(progress, Status.TimeToRefresh!);
        foreach (var status in told.offers)
            if (offers.TryGetValue(status.offerId ?? "", out var known))
                known.Update(status);
            else if (content.Offers.TryGetValue(status.offerId ?? "", out var offer))
                offers[offer.Id] = new(this, offer, status);
        NotifyChanged();
    }

    void NotifyFinished()
    {
        Status.Update(FeatureStatus.Finished);
        NotifyChanged();
        onFinished();
    }

    public IEnumerable<StandaloneShopOfferModel> GetUnseenOffers() =>
        offers.Values.Where(each => each.GetAmountNotification() > 0);

    public void MarkOffersAsSeen()
    {
        foreach (var offer in GetUnseenOffers().ToList())
            offer.MarkAsSeen();
        NotifyChanged();
    }

    public int GetAmountNotification() => GetUnseenOffers().Count();
}

/// <inheritdoc cref="StandaloneShopOfferContentModel"/>
public sealed class StandaloneShopOfferModel : UpdatableModel, IBaseUpdatableOfferedModel, IAmountNotification
{
    readonly StandaloneShopOfferContentModel content;

    public StandaloneShopOfferModel(
        StandaloneShopModel shop,
        StandaloneShopOfferContentModel content,
        StandaloneShopOfferStatus status
    )
    {
        (Shop, this.content, TierIcon) = (shop, content, content.Tier?.Icon.ToDefaultEntry());
        Update(status);
    }

    public StandaloneShopModel Shop { get; }
    public StatusTimer Status { get; } = new();

    /// <summary>None where the design does not say how precious it is.</summary>
    public ILoadEntry? TierIcon { get; }
    public bool WasSeen { get; private set; }

    /// <summary>When what it brings is over; none for what lasts.</summary>
    public TimeModel? TimeToEnd { get; private set; }
    public int AlreadyPurchasedCount { get; private set; }
    public string Id => content.Id;
    public int Priority => content.Priority;
    public int PointsForPurchase => content.PointsForPurchase;
    public RewardContentModel? Reward => content.Reward;
    public Assets.AssetBundleEntryModel OverridingIcon => content.OverridingIcon;
    public bool IsUnlimited => content.IsUnlimited;
    public int PriceIndex => IsUnlimited ? 0 : Math.Min(AlreadyPurchasedCount, content.Prices.Count - 1);
    public PriceContentModel? PriceContent =>
        content.Prices.ElementAtOrDefault(PriceIndex)?.PriceContent.WithCoupon(ShopItemType.STANDALONE_SHOP, Id);
    public InAppPriceModel? InAppPrice => content.Prices.ElementAtOrDefault(PriceIndex)?.InAppPrice;

    /// <summary>Without a store nothing can be had for money.</summary>
    public bool HasPrice =>
        PriceContent?.DefaultPrice is not null
        || InAppPrice is { UseAltInGamePrice: true } or { IsLocalizedPriceValid: true };

    /// <summary>0 also where there is no limit.</summary>
    public int PurchaseLeft => Math.Max(0, content.PurchaseLimit - AlreadyPurchasedCount);
    public bool CanBeBought => Status.IsActive && (IsUnlimited || PurchaseLeft > 0);

    public void Update(StandaloneShopOfferStatus status)
    {
        AlreadyPurchasedCount = status.purchaseCount;
        Status.Take(status.timeToRefreshSpecified, status.timeToRefresh, status.status, NotifyFinished);
        WasSeen = status.seen;
        TimeToEnd = status.timeToEndSpecified ? TimeModel.FromSecondsFromNow(status.timeToEnd) : null;
        NotifyChanged();
    }

    void NotifyFinished()
    {
        Status.Update(FeatureStatus.Finished);
        NotifyChanged();
    }

    public void MarkAsSeen()
    {
        WasSeen = true;
        NotifyChanged();
    }

    public int GetAmountNotification() => !WasSeen && CanBeBought ? 1 : 0;
}

/// <summary>What is spent in a shop fills a bar with presents; each begins at zero.</summary>
public sealed class StandaloneShopProgressBarModel(StandaloneShopContentModel shop) : UpdatableModel
{
    public IReadOnlyList<StandaloneShopRewardGroupContentModel> RewardGroups => shop.RewardGroups;
    public bool RepeatLastRewardGroup => shop.RepeatLastRewardGroup;
    public int GroupIndex { get; private set; }

    /// <summary>-1 when there are no more.</summary>
    public int ThresholdIndex { get; private set; } = -1;
    public int Points { get; private set; }

    /// <summary>When the shop leaves.</summary>
    public TimeModel TimeModel { get; private set; } = new(0);
    public Tone Tone => shop.Style.Tone;

    public bool AllThresholdsClaimed => ThresholdIndex == -1;
    public IReadOnlyList<StandaloneShopRewardThresholdContentModel> CurrentThresholds =>
        RewardGroups[GroupIndex].Thresholds;
    public int PointsRequiredForNextThreshold => GetRequiredPoints(ThresholdIndex, GroupIndex);
    public PackAmountElementContentModel? CurrentThresholdReward => GetReward(ThresholdIndex, GroupIndex);

    public int GetRequiredPoints(int thresholdIndex, int groupIndex) =>
        thresholdIndex < 0 ? -1 : RewardGroups[groupIndex].Thresholds[thresholdIndex].Points;

    public PackAmountElementContentModel? GetReward(int thresholdIndex, int groupIndex) =>
        thresholdIndex < 0 ? null : RewardGroups[groupIndex].Thresholds[thresholdIndex].Reward?.FirstPackElement;

    public void Update(StandaloneShopThresholdRewardProgress progress, TimeModel end)
    {
        // Behind the last present there may be no group any more.
        GroupIndex = Math.Clamp(progress.groupIndex, 0, RewardGroups.Count - 1);
        (Points, TimeModel) = (progress.points, end);
        ThresholdIndex =
            progress.thresholdIndexSpecified && progress.thresholdIndex < CurrentThresholds.Count
                ? progress.thresholdIndex
                : -1;
        NotifyChanged();
    }
}

/// <summary>A bar before a purchase, and what that adds.</summary>
public readonly record struct ProgressBarAnimationData(
    int InitialPoints,
    int InitialGroupIndex,
    int InitialThresholdIndex,
    int AdditionalPoints
);
