using Tarnhook.Protocol;

namespace Tarnhook.Rules.Shop;

/// <summary>What a coupon is worth.</summary>
public static class CouponRules
{
    extension(CouponProto coupon)
    {
        /// <summary>On so many things, or on such a price.</summary>
        public int BonusOn(int amount) =>
            coupon.bonusValueType == CouponProto.BonusValueTypeProto.PERCENTAGE
                ? (int)(amount * (long)coupon.bonusValue / 100)
                : coupon.bonusValue;

        /// <summary>What remains to be paid.</summary>
        public int TakenOff(int price) => Math.Max(0, price - coupon.BonusOn(price));
    }
}
