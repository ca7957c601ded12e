using Tarnhook.Features.Rewards;
using Tarnhook.Localization;

namespace Tarnhook.Features.MainScreen;

/// <summary>The pack that comes for nothing: to take, or the time until there is one.</summary>
[MainScreenElement(ElementType.DuelBoostersPanel)]
sealed class FreePackButtonFacadeBehaviour() : RoundButtonFacade<FreePackButtonController>("gift");

public sealed class FreePackButtonController : RoundButtonController
{
    readonly SimpleAmountNotification packs = new();

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Context.Game.FreeRewardManager.FreeBooster, Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var pack = Context.Game.FreeRewardManager.FreeBooster;
        SetActiveState(pack is not null);
        if (pack is null)
            return;
        packs.Value = pack.Amount;
        viewModel.Notification = packs;
        viewModel.IsReady = pack.Amount > 0;
        viewModel.Text = Phrasel.GetPhrasel("forFree");
        viewModel.Until = pack.Amount == 0 && pack.IsWaitingForDelivery ? pack.NextRewardTimestamp : null;
    }

    protected override void OnClicked()
    {
        if (packs.Value > 0)
            Context.Game.FreeRewardManager.ClaimFreeBooster(reward =>
            {
                // The player has asked for the pack: it opens at once.
                if (reward is not null)
                    Context.Game.ClaimableRewardManager.ClaimReward(
                        reward,
                        autoClaim: false,
                        onFinish: null,
                        ClamRewardAdditionalFlags.ForceMainPartAutoClaim
                    );
            });
        else
            Explain("mainScreen.freePack.explained");
    }
}
