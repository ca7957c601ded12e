using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Shop
{
    /// <summary>Where newcomers find the place for codes.</summary>
    public sealed class GiftCodeShopItemContentModel(GiftCodeShopItemProto proto)
        : ShopItemContentModel(proto.id, proto.translationId, null, null);

    /// <inheritdoc cref="GiftCodeShopItemContentModel"/>
    public sealed class GiftCodeShopItemModel(GiftCodeShopItemContentModel contentItem, int secondsLeft)
        : UpdatableModel,
            ILeadsElsewhere
    {
        public string Id => contentItem.Id;
        public string TranslationId => contentItem.TranslationId;
        public ShopItemType ShopItemType => ShopItemType.GIFT_CODE;
        public PriceContentModel? Price => null;
        public RewardContentModel? Reward => null;
        public bool IsBuyable => true;
        public TimeModel EndTime { get; } = TimeModel.FromSecondsFromNow(secondsLeft);
        public string Icon => "icons/gift";
        public string ButtonId => "giftCode.enter";

        public void Open(Game game) => game.GiftCodeManager.Open();
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentTable<string, GiftCodeShopItemProto, GiftCodeShopItemContentModel> giftCodesInShop = new(
            59,
            "giftCodesInShop",
            c => c.giftCodeShopItemTable,
            r => r.id,
            r =>
            {
                var item = new GiftCodeShopItemContentModel(r) { ShopItemType = ShopItemType.GIFT_CODE };
                shopItems!.Put(r.id, item);
                return item;
            }
        );

        public static GiftCodeShopItemContentModel? GiftCodeInShop => giftCodesInShop.All.FirstOrDefault();
    }
}
