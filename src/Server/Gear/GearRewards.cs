using Tarnhook.Protocol;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

sealed class LureReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.LURE_PE];

    public override void Give(Player player, Gift gift)
    {
        player.LureBox.Add(gift.Id, gift.Amount);
        if (gift.From == GiftFrom.Vip)
            player.Honours.Count(gift);
    }

    public override void Describe(Gift gift, ClaimableRewardPart part) =>
        (gift.From == GiftFrom.Vip ? part.vipLures : part.lures).Add(new() { id = gift.Id, amount = gift.Amount });
}

sealed class BuffReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.BUFF_PE];

    public override void Give(Player player, Gift gift)
    {
        player.Helpers.AddBuff(gift.Id, gift.Amount);
        if (gift.From == GiftFrom.Vip)
            player.Honours.Count(gift);
    }

    public override void Describe(Gift gift, ClaimableRewardPart part) =>
        (
            gift.From switch
            {
                GiftFrom.Vip => part.vipBuffs,
                GiftFrom.Coupon => part.couponBuffs,
                _ => part.buffs,
            }
        ).Add(new() { id = gift.Id, amount = gift.Amount });
}

sealed class BaitReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.BAIT_PE];

    public override void Give(Player player, Gift gift) => player.Helpers.AddBait(gift.Id, gift.Amount);

    public override void Describe(Gift gift, ClaimableRewardPart part) =>
        part.baits.Add(new() { id = gift.Id, amount = gift.Amount });
}

sealed class SuperchargeVoucherReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.SUPERCHARGE_VOUCHER_PE];

    public override void Give(Player player, Gift gift) => player.Chargers.Add(gift.Id, gift.Amount);

    public override void Describe(Gift gift, ClaimableRewardPart part) =>
        part.superchargeVouchers.Add(new() { id = gift.Id, amount = gift.Amount });
}
