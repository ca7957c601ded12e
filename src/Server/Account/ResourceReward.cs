using Tarnhook.Protocol;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account;

sealed class ResourceReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.RESOURCE_PE];

    public override void Give(Player player, Gift gift)
    {
        if (gift.Id == Wallet.Experience)
            player.Profile.Gain(gift.Amount);
        else
            player.Wallet.Add(gift.Id, gift.Amount);
        if (gift.From == GiftFrom.Vip)
            player.Honours.Count(gift);
    }

    public override void Describe(Gift gift, ClaimableRewardPart part) =>
        (
            gift.From switch
            {
                GiftFrom.Vip => part.vipResources,
                GiftFrom.Coupon => part.couponResources,
                GiftFrom.Bonus => part.bonusResources,
                _ => part.resources,
            }
        ).Add(
            new()
            {
                type = new() { id = gift.Id },
                amount = gift.Amount,
            }
        );
}
