using Tarnhook.Features.Messages;
using Tarnhook.Features.Profile;

namespace Tarnhook.Features.Vip;

/// <summary>Tiers that have been reached, one window for each; then their welcomes can be taken.</summary>
public sealed class VipTierPromotion(IReadOnlyList<VipTierModel> vipTiers) : AsynchronousMessage
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.VIP_TIER_PROMOTION;
    public IReadOnlyList<VipTierModel> VipTiers => vipTiers;

    public override void ShowMessage(Game game) => Show(game, 0);

    void Show(Game game, int index)
    {
        if (index < vipTiers.Count)
            game.GameStateMachine.ChangeState<VipTierAchievedWindowState, VipTierAchievedModel>(
                    new(vipTiers[index], null)
                )
                .RegisterForClose(() => Show(game, index + 1));
        else
            game.PlayerManager.OpenMyProfile(ProfileTabs.VipTiers, ChangeStateFlag.Replace);
    }
}

/// <summary>A tier has been lost.</summary>
public sealed class VipTierDemotion(VipTierAchievedModel model)
    : AsynchronousPopupMessage<VipTierAchievedWindowState, VipTierAchievedModel>(model)
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.VIP_TIER_DEMOTION;
}
