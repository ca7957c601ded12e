using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Offers;
using Tarnhook.Localization;

namespace Tarnhook.Features.Shop;

/// <summary>The gold track of a pass, for whoever does not have it. A press shows all that it brings.</summary>
public sealed class GoldPassShopItemModel : UpdatableModel, IOpensWindow, IInAppShopItem
{
    public GoldPassShopItemModel(BattlePassModel pass)
    {
        BattlePass = pass;
        pass.Register(NotifyChanged);
    }

    public BattlePassModel BattlePass { get; }
    public string Id => BattlePass.Id;
    public string TranslationId => BattlePass.Content.GoldPassTitlePhrasel ?? BattlePass.TitleId;
    public ShopItemType ShopItemType => ShopItemType.GOLD_PASS;
    public PriceContentModel? Price => BattlePass.GoldPassPrice;
    public InAppPriceModel? InAppPrice => BattlePass.InAppPrice;
    public bool UseInAppPrice => InAppPrice is { ShowOrUseAltInGamePrice: false };
    public PurchasePackTypeEnum PackType => PurchasePackTypeEnum.GOLD_PASS_CN;
    public RewardContentModel Reward => BattlePass.Content.CombinedPremiumRewards;
    public TimeModel? EndTime => BattlePass.EndTime;
    public bool IsBuyable => IsValid;
    public bool IsValid =>
        BattlePass is { IsPremiumUnlocked: false, Content.PremiumThresholds.Count: > 0 }
        && !BattlePass.IsAlmostFinished
        && BattlePass.GetPriceModel() is not null
        && !LockFeature.GetLockModel(LockFeatureType.FISHING_PASS).Locked;
    public string Title =>
        Phrasel.GetPhrasel(
            "pass.gold.shelf",
            Phrasel.GetPhrasel(TranslationId),
            BattlePass.GoldenSteps.Reached,
            BattlePass.GoldenSteps.All
        );
    public AssetBundleEntryModel Picture => BattlePass.Content.Background;
    public OfferValueMultiplier ValueMultiplier => BattlePass.Content.GoldPassValuePercent;

    /// <summary>The last steps hold the best.</summary>
    public IEnumerable<PackAmountElementContentModel> Things =>
        BattlePass
            .Content.PremiumThresholds.Reverse()
            .Select(step => step.Reward.FirstPackElement)
            .OfType<PackAmountElementContentModel>()
            .DistinctBy(thing => thing.PackId);

    public void OpenWindow(Game game) => game.BattlePassManager.ShowBuyGoldPassPopup(Id);

    public override void Dispose()
    {
        BattlePass.Unregister(NotifyChanged);
        base.Dispose();
    }
}
