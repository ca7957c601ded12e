using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Offers;

/// <summary>What brings an offer to the player. The numbers are those of the wire, which has more of them.</summary>
public enum OfferedBundleType
{
    CycledSegmented = 1,
    OfferPack = 2,
    BrannockOffer = 3,
    ChallengeOffer = 4,
    SurvivalOffer = 6,
    CustomOfferPack = 8,
    ChainOffer = 9,
}

/// <summary>Something that is offered for a while: a pack, a bundle, or a chain of them.</summary>
public interface IBaseBundleUpdatableOfferedModel : IBaseUpdatableOfferedModel
{
    OfferedBundleType Type { get; }
    bool CanBeBought { get; }
    TimeModel ExpireTime { get; }
    bool UseInAppPrice { get; }
    string ShopTitle { get; }
}

/// <summary>An offer that the server has made to the player. It lives on when it is over, but nobody can buy it then.</summary>
public abstract class BaseOfferedModel<T> : UpdatableModel, IBaseBundleUpdatableOfferedModel, IMultiPurchasableItem
    where T : BaseOfferContentModel
{
    readonly TimerTask timerTask;
    PriceContentModel? price;

    protected BaseOfferedModel(T content)
    {
        (ContentItem, price) = (content, content.Price);
        timerTask = TimerTask.Create(NotifyChanged, "BaseOfferedModelTimer-NotifyChanged", this);
    }

    public T ContentItem { get; }
    public OfferedBundleType Type { get; private set; }
    public int AlreadyPurchasedCount { get; private set; }
    public int PurchaseLimit { get; private set; }
    public int MultiplePurchaseAmount { get; private set; } = 1;
    public TimeModel ExpireTime { get; private set; } = new(0);
    public int PurchaseLeft => PurchaseLimit - AlreadyPurchasedCount;
    public bool CanBeBought => PurchaseLeft > 0 && !ExpireTime.IsFinished;
    public string ShopTitle => ContentItem.ParametrizedShopTitle.Text;
    public string? TemplatePath => ContentItem.ShopPrefabPath;
    public virtual string Id => ContentItem.Id;
    public virtual OfferValueMultiplier ValueMultiplier => ContentItem.ValueMultiplier;
    public virtual RewardContentModel Reward => ContentItem.Reward;
    public virtual RewardContentModel? ClanWallReward => ContentItem.ClanWallReward;
    public virtual InAppPriceModel? InAppPrice => ContentItem.InAppPrice;
    public virtual bool UseInAppPrice => ContentItem.UseInAppPrice;

    public bool MultiplePurchase =>
        !UseInAppPrice
        && CanBeBought
        && PurchaseLeft > 1
        && ContentItem.ContentMultiPurchaseEnabled
        && LiveContent.Settings.EnableOfferpacksMultiPurchase;

    /// <summary>For as many as the player has chosen.</summary>
    public PriceContentModel? Price
    {
        get => MultiplePurchase && MultiplePurchaseAmount > 0 ? price?.Multiply(MultiplePurchaseAmount) : price;
        set => UpdateValue(ref price, value);
    }

    /// <summary>True when the player has bought some since, can have it again, or no more. Another end alone is no news.</summary>
    public bool Update(OfferedBundle offered)
    {
        var wasOver = !CanBeBought;
        var hasChanged = DoUpdate(offered) || wasOver == CanBeBought;
        SetupTimer();
        // Of what was sold out he had chosen none.
        if (wasOver && CanBeBought)
            ResetMultiplePurchaseAmount();
        if (hasChanged)
            NotifyChanged();
        return hasChanged;
    }

    public void ChangeMultiplePurchaseAmount(int delta)
    {
        // A design that names no most sells one at a time.
        var most = Math.Min(Math.Max(1, LiveContent.Settings.MultiplePurchaseMaxAmount), Math.Max(0, PurchaseLeft));
        var amount = Math.Min(Math.Max(1, MultiplePurchaseAmount + delta), most);
        if (amount == MultiplePurchaseAmount)
            return;
        MultiplePurchaseAmount = amount;
        NotifyChanged();
    }

    public void ResetMultiplePurchaseAmount() => ChangeMultiplePurchaseAmount(1 - MultiplePurchaseAmount);

    protected virtual bool DoUpdate(OfferedBundle offered)
    {
        var before = AlreadyPurchasedCount;
        (AlreadyPurchasedCount, PurchaseLimit) = (offered.purchaseCount, offered.purchaseLimit);
        ExpireTime = TimeModel.FromSecondsFromNow(offered.timeToExpire);
        Type = (OfferedBundleType)offered.type;
        return AlreadyPurchasedCount != before;
    }

    void SetupTimer()
    {
        timerTask.Cancel();
        if (!ExpireTime.IsFinished)
            timerTask.Schedule(ExpireTime.TimeToEnd);
    }

    public override void Dispose()
    {
        TimerTask.DestroyTask(timerTask);
        base.Dispose();
    }
}

/// <summary>The things that the server has put together for this one player.</summary>
static class CustomElements
{
    /// <summary>What nobody here knows is left out; the rest of the offer is sound.</summary>
    public static RewardContentModel ToReward(this IEnumerable<OfferedBundleCustomElement> elements)
    {
        List<PackElementProto> known = [];
        foreach (var element in elements)
            if (Enum.TryParse<PackElementTypeEnumProto>(element.type, out var type))
                known.Add(
                    new()
                    {
                        id = element.id!,
                        packElementType = type,
                        amount = (int)element.amount,
                    }
                );
            else
                Log.Error($"No reward is called {element.type}", "Store");
        return new(known);
    }
}
