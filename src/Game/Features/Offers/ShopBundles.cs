using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public OfferedBundleManager OfferedBundleManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Offers
{
    /// <summary>Things that are sold together, for a while and only so often.</summary>
    public sealed class ShopBundleContentModel(ShopBundleProto proto) : ItemContentModel(proto.id)
    {
        public string TitleTranslationId => proto.titleTranslationId;
        public string ContentTranslationId => proto.contentTranslationId;
        public RewardContentModel? Reward { get; } =
            LiveContent.GetReward(proto.rewardId) ?? new RewardContentModel(proto.packElements);
        public PriceContentModel? Price { get; } = proto.inGamePrice is { } price ? new(price) : null;
        public string? ShopCategoryId => proto.shopCategoryId;
        public int ShopPriority => proto.shopPriority;
        public bool HideInShop => proto.hideInShop;
        public bool IsVipOffer => proto.isVip;
        public bool ContentMultiPurchaseEnabled => proto.enableMultiPurchase;
        public AutoClaimEnumProto AutoClaim => proto.autoClaim;
    }

    /// <summary>A bundle that the server offers the player now.</summary>
    public sealed class ShopBundleModel(ShopBundleContentModel content) : UpdatableModel
    {
        public string Id => content.Id;

        /// <summary>Under which it is bought.</summary>
        public string InstanceId { get; private set; } = "";
        public ShopBundleContentModel ContentItem => content;
        public int AlreadyPurchasedCount { get; private set; }
        public int PurchaseLimit { get; private set; }
        public int PurchaseLeft => PurchaseLimit - AlreadyPurchasedCount;
        public TimeModel ExpireTime { get; private set; } = new(0);
        public bool CanBeBought => PurchaseLeft > 0 && !ExpireTime.IsFinished;

        public void Update(OfferedBundle offered)
        {
            InstanceId = offered.id!;
            (AlreadyPurchasedCount, PurchaseLimit) = (offered.purchaseCount, offered.purchaseLimit);
            ExpireTime = TimeModel.FromSecondsFromNow(offered.timeToExpire);
            NotifyChanged();
        }
    }

    /// <summary>Knows what the server offers the player.</summary>
    public sealed class OfferedBundleManager : AbstractRequestGameManager
    {
        readonly List<ShopBundleModel> shopBundles = [];

        /// <summary>Also those whose time is over.</summary>
        public IReadOnlyList<ShopBundleModel> ShopBundles => shopBundles;
        public OrderedDelegate ShopBundlesChanged { get; } = new();

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            var told = false;
            foreach (
                var offered in playerInfo.offeredBundles.Where(each => each.type == OfferedBundle.Type.SHOP_BUNDLE)
            )
                if (LiveContent.GetShopBundle(offered.bundleId) is { } content)
                {
                    var bundle = shopBundles.Find(each => each.Id == content.Id);
                    if (bundle is null)
                        shopBundles.Add(bundle = new(content));
                    bundle.Update(offered);
                    told = true;
                }
            if (told)
                ShopBundlesChanged.Invoke();
        }
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, ShopBundleProto, ShopBundleContentModel> shopBundles = new(
            15,
            "shopBundles",
            c => c.ShopBundleTable,
            r => r.id,
            r => new(r)
        );

        public static ShopBundleContentModel? GetShopBundle(string? id) => shopBundles.Get(id, canBeNull: true);
    }
}
