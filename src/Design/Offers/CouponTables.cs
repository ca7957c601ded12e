using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Design.Offers.OfferTables;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Offers;

/// <summary>Writes coupons, which bring more for the same price, and what gift codes hold.</summary>
sealed class CouponTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        Coupon(
            draft,
            "coupon.helpers",
            "Two for one",
            "For a day, each helper you buy for pearls in the shop brings a second one",
            ("stub-green", "energy"),
            100,
            ShopItemTypeEnumProto.SHOP_ITEM_TYPE_BUFF
        );
        Coupon(
            draft,
            "coupon.coins",
            "50% more coins",
            "For a day, the shop gives 50% more coins",
            ("stub-gold", "purse"),
            50,
            ShopItemTypeEnumProto.SHOP_ITEM_TYPE_SHOP_BUNDLE,
            "purses"
        );
        foreach (var platform in draft.Root.settings!.showGiftCodeButtons)
            platform.visible = true;
        draft.Pack("code.welcome", Purses(3), Reward(BOOSTER_PE, "pack.big", 1));
        draft.Pack("code.helpers", Reward(BUFF_PE, "sonar.buff", 3), Reward(BUFF_PE, "lure.buff", 2));
        draft.Pack("code.coupon", Reward(COUPON_PE, "coupon.helpers", 1));
        draft.Root.giftCodeShopItemTable.Add(
            new()
            {
                id = "giftCode",
                translationId = draft.Text("giftCode", "Gift code"),
                timeAfterRegistration = 30 * 24 * 3600,
            }
        );
    }

    static void Coupon(
        ContentDraft draft,
        string id,
        string name,
        string hint,
        (string Colour, string Icon) stub,
        int percent,
        ShopItemTypeEnumProto kind,
        params IEnumerable<string> goods
    )
    {
        var fits = new ShopItemsMappingProto { shopItemType = kind };
        fits.shopItemIds.AddRange(goods);
        draft.Root.couponTable.Add(
            new()
            {
                id = id,
                translationId = draft.Text(id, name),
                iconSmall = Asset("rewards", "coupon"),
                iconLarge = Asset("rewards", "coupon"),
                backgroundBig = Asset("coupons", "paper"),
                backgroundSmall = Asset("coupons", "badge"),
                itemAsset = Asset("icons", stub.Icon),
                itemAssetBackground = Asset("coupons", stub.Colour),
                bonusType = CouponProto.BonusTypeProto.QUANTITY_BONUS,
                bonusValueType = CouponProto.BonusValueTypeProto.PERCENTAGE,
                bonusValue = percent,
                itemNameTextParams = new() { text = id },
                bonusInfoTextParams = new() { text = "coupon.more" },
                couponActivationTimer = new() { timestamp = "7d" },
                bonusExpirationTimer = new() { timestamp = "1d" },
                couponActivationTimerTextParams = new() { text = "coupon.keeps" },
                bonusExpirationTimerTextParams = new() { text = "coupon.runs" },
                showObtainmentPopup = true,
                obtainmentPopupTitle = "coupon.new",
                obtainmentPopupDescription = draft.Text(id + ".hint", hint),
                reminderPopupTitle = "coupon.reminder",
                reminderPopupActivationText = "coupon.reminder.keeps",
                reminderPopupActivationTimer = new() { timestamp = "1d" },
                reminderPopupExpirationText = "coupon.reminder.runs",
                reminderPopupExpirationTimer = new() { timestamp = "2h" },
                couponActivationText = "coupon.activated",
                couponTooltipText = id + ".hint",
                shopItemsMapping = fits,
            }
        );
    }
}
