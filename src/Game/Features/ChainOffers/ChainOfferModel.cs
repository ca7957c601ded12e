using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.ChainOffers;

/// <summary>A chain as the player has it. Only the server opens its links.</summary>
public sealed class ChainOfferModel : UpdatableModel, IBaseBundleUpdatableOfferedModel
{
    readonly TimerTask timerTask;
    readonly List<LinkedChainOfferModel> linkedOffers = [];

    public ChainOfferModel(
        ChainOfferContentModel content,
        ChainOfferInfo info,
        IReadOnlyList<ShopBundleModel?> shopBundles
    )
    {
        timerTask = TimerTask.Create(NotifyChanged, "ChainOfferModelTimer", this);
        (ChainOfferContentModel, ShopBundleModels) = (content, shopBundles);
        ShopTitle = content.Style.GetTitle();
        Update(info);
    }

    /// <summary>Asks for a reward by its id and that of the chain.</summary>
    public Func<string, string, Task>? RequestClaimProgressBarReward { get; set; }

    /// <summary>Asks for the window with all rewards of the bar.</summary>
    public OrderedDelegate<ChainOfferProgressPointsRewardsModel> RequestShowProgressBar { get; } = new();

    public ChainOfferContentModel ChainOfferContentModel { get; }
    public IReadOnlyList<ShopBundleModel?> ShopBundleModels { get; }
    public IReadOnlyList<LinkedChainOfferModel> LinkedOfferStates => linkedOffers;

    /// <summary>On the clock of the game: the moment, not what is left.</summary>
    public float TimeToEnd { get; private set; }
    public int ProgressPoints { get; private set; }
    public IReadOnlyList<string> ClaimedRewardsIds { get; private set; } = [];

    public string Id => ChainOfferContentModel.Id;
    public string ShopTitle { get; }
    public string ShopTitleDescription => Style.DescriptionTranslationId;
    public OfferedBundleType Type => OfferedBundleType.ChainOffer;
    public TimeModel ExpireTime => TimeModel.FromTimestamp(TimeToEnd);
    public bool CanBeBought => !ExpireTime.IsFinished;

    // Each link has its own price.
    public InAppPriceModel? InAppPrice => null;
    public bool UseInAppPrice => false;

    public ChainOfferVersionType Version => ChainOfferContentModel.Version;
    public ChainOfferStyleContentModel Style => ChainOfferContentModel.Style;
    public int Priority => ChainOfferContentModel.Priority;
    public int ShopPriority => ChainOfferContentModel.ShopPriority;
    public string? ShopCategoryId => ChainOfferContentModel.ShopCategoryId;
    public string DiscountLabel => ChainOfferContentModel.DiscountLabel;
    public OfferValueMultiplier ValueMultiplier => ChainOfferContentModel.ValueMultiplier;
    public bool HasDiscount =>
        ValueMultiplier.Type != OfferValueMultiplierType.None && DiscountLabel is { Length: > 0 };
    public IReadOnlyList<ChainOfferProgressPointsRewardModel> ProgressPointsRewards =>
        ChainOfferContentModel.ProgressPointsRewards;
    public bool UsesProgressBarPoints => ProgressPointsRewards.Count > 0;
    public int ProgressRewardsLeft => ProgressPointsRewards.Count - ClaimedRewardsIds.Count;

    public LinkedChainOfferModel? ActiveLinkedOfferState => linkedOffers.Find(each => each.IsFirst);

    /// <summary>-1 while no link is open.</summary>
    public int FirstActiveElementIndex => linkedOffers.FindIndex(each => each.IsFirst);
    public List<LinkedChainOfferModel> NotBoughtOffers => linkedOffers.FindAll(each => !each.IsBought);
    public bool IsFullyBought => linkedOffers.TrueForAll(each => each.IsBought);

    public void Update(ChainOfferInfo info)
    {
        TimeToEnd = Timer.TimeFromStart + info.remainingSeconds;
        // Each link is sold once, as long as the chain lasts.
        foreach (var (link, bundle) in ChainOfferContentModel.Offers.Zip(ShopBundleModels))
            bundle?.Update(
                new()
                {
                    id = link.Id,
                    bundleId = bundle.ContentItem.Id,
                    purchaseLimit = 1,
                    timeToExpire = info.remainingSeconds,
                    type = OfferedBundle.Type.CHAIN_OFFER,
                }
            );
        foreach (var state in info.linkedOffersStates)
            if (linkedOffers.Find(each => each.LinkedOfferContentModel.Id == state.id) is { } known)
                known.Update(state);
            else if (ChainOfferContentModel.GetOffer(state.id) is { } content)
                linkedOffers.Add(
                    // Two links may sell the same.
                    new(content, state, ShopBundleModels.FirstOrDefault(each => each?.InstanceId == content.Id))
                );
        ProgressPoints = info.progressPoints;
        ClaimedRewardsIds = info.claimedProgressPointRewards;
        timerTask.Cancel();
        if (CanBeBought)
            timerTask.Schedule(ExpireTime.TimeToEnd);
        NotifyChanged();
    }

    /// <summary>So many links in a row, from the first that is still to be bought; none when all are bought.</summary>
    public List<LinkedChainOfferModel>? GetOffersToShowInNewVersion(int offersAmountToShow)
    {
        var first = linkedOffers.FindIndex(each => !each.IsBought);
        if (first < 0)
            return null;
        // Near the end the window stays on the last ones.
        var start = Math.Max(0, Math.Min(first, linkedOffers.Count - offersAmountToShow));
        return linkedOffers.Slice(start, Math.Min(offersAmountToShow, linkedOffers.Count - start));
    }

    /// <summary>The ones that the design puts forward, or the last ones when it names too few.</summary>
    public List<LinkedChainOfferModel> GetFeaturedOffers(int offersAmountToShow)
    {
        var featured = linkedOffers.Where(each => each.IsFeatured).Take(offersAmountToShow).ToList();
        return featured.Count == offersAmountToShow ? featured : [.. linkedOffers.TakeLast(offersAmountToShow)];
    }

    public bool IsNextOfferFree() => ActiveLinkedOfferState?.ShopBundleShopItemModel is { IsFree: true };

    /// <summary>"2/5" when two of five are bought.</summary>
    public string GetProgressText() => $"{linkedOffers.Count(each => each.IsBought)}/{linkedOffers.Count}";

    /// <summary>The server no longer knows it.</summary>
    public void ForceFinish()
    {
        TimeToEnd = 0;
        timerTask.Cancel();
        NotifyChanged();
    }

    public override void Dispose()
    {
        TimerTask.DestroyTask(timerTask);
        base.Dispose();
    }
}

/// <summary>A link as the player has it.</summary>
public sealed class LinkedChainOfferModel : UpdatableModel
{
    const string Tag = "ChainOffer";

    public LinkedChainOfferModel(LinkedOfferContentModel content, LinkedOfferState state, ShopBundleModel? bundle)
    {
        (LinkedOfferContentModel, ShopBundleModel, LinkedOfferState) = (content, bundle, state);
        Icon = content.OverrideFirstPackElementIcon ? content.Icon : bundle?.Reward.FirstPackElement?.Pack?.LargeIcon;
        if (bundle is null)
            Log.Error("The shopBundleModel is null for chain offer: " + content.Id, Tag);
        else
        {
            ShopBundleShopItemModel = new(bundle, ShopItemType.CHAIN_OFFER);
            if (bundle.UseInAppPrice)
                PriceElementUpdatableModel = new(bundle);
            else if (bundle.Price is not { } price)
                Log.Error("The shopBundleModel Price is null for chain offer: " + content.Id, Tag);
            else if (price.DefaultPrice is null)
                Log.Error("The shopBundleModel Price DefaultPrice is null for chain offer: " + content.Id, Tag);
            else
                PriceElementUpdatableModel = new(price);
        }
        Take(state);
    }

    public LinkedOfferContentModel LinkedOfferContentModel { get; }
    public LinkedOfferState LinkedOfferState { get; private set; }
    public ShopBundleModel? ShopBundleModel { get; }
    public ShopBundleShopItemModel? ShopBundleShopItemModel { get; }
    public PriceElementUpdatableModel? PriceElementUpdatableModel { get; }
    public AssetBundleEntryModel? Icon { get; }

    /// <summary>When the wait for a closed link is over.</summary>
    public TimeModel UnlockTime { get; private set; } = new(0);
    public int ActivationTimeOffset { get; private set; }
    public bool IsFeatured => LinkedOfferContentModel.FeaturedOffer;
    public bool OverrideFirstPackElementIcon => LinkedOfferContentModel.OverrideFirstPackElementIcon;
    public LinkedOfferContentModel.BackgroundColorState BackgroundColor => LinkedOfferContentModel.BackgroundColor;
    public int ProgressBarPoints => LinkedOfferContentModel.ProgressBarPoints;

    /// <summary>It is the one that can be bought now.</summary>
    public bool IsFirst => LinkedOfferState.state == LinkedOfferState.State.ACTIVE;
    public bool IsBought => LinkedOfferState.state == LinkedOfferState.State.BOUGHT;

    public void Update(LinkedOfferState state)
    {
        Take(state);
        NotifyChanged();
    }

    /// <summary>A new one each time, as the player's coupons leave it; none for a link that nobody can buy.</summary>
    public PriceModel? GetPriceModel() =>
        ShopBundleShopItemModel switch
        {
            { UseInAppPrice: true, InAppPrice: { } price } => PriceModel.Of(price),
            { Price.DefaultPrice: { } price } => new(price),
            _ => null,
        };

    void Take(LinkedOfferState state)
    {
        LinkedOfferState = state;
        ActivationTimeOffset = (int)state.activationOffset;
        UnlockTime = TimeModel.FromSecondsFromNow(ActivationTimeOffset);
    }
}

/// <summary>The rewards along the bar of a chain, as they stand now.</summary>
public sealed record ChainOfferProgressPointsRewardsModel(ChainOfferModel Chain) : IModel
{
    /// <summary>The first that has not been taken.</summary>
    public int CurrentIndex =>
        Chain.ProgressPointsRewards.TakeWhile(each => Chain.ClaimedRewardsIds.Contains(each.Id)).Count();
    public ChainOfferProgressPointsRewardModel? Current => Chain.ProgressPointsRewards.ElementAtOrDefault(CurrentIndex);
    public int PreviousPoints => CurrentIndex == 0 ? 0 : Chain.ProgressPointsRewards[CurrentIndex - 1].RequiredPoints;
    public bool CanClaim => Current is { } next && Chain.ProgressPoints >= next.RequiredPoints;

    /// <summary>On the way to the next reward, from 0 to 1.</summary>
    public float Share =>
        Current is { } next
            ? Math.Clamp(
                (Chain.ProgressPoints - PreviousPoints) / (float)Math.Max(1, next.RequiredPoints - PreviousPoints),
                0,
                1
            )
            : 1;
}
