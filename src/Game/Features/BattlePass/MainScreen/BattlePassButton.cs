using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;

namespace Tarnhook.Features.BattlePass;

/// <summary>The pass on the main screen: how far the next reward is, or that one waits.</summary>
[MainScreenElement(ElementType.BattlePassButton, Lock = LockFeatureType.FISHING_PASS)]
sealed class BattlePassButton() : RoundButtonFacade<BattlePassButtonController>("ticket");

/// <inheritdoc cref="BattlePassButton"/>
sealed class BattlePassButtonController : RoundButtonController
{
    /// <summary>What the badge counts; built anew with each list of passes.</summary>
    readonly AmountNotificationCounter unclaimed = new();
    BattlePassModel? followed;

    BattlePassManager Passes => Context.Game.BattlePassManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Passes.CurrentBattlePassChanged, Refresh);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(LockFeature.GetLockModel(LockFeatureType.FISHING_PASS), Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var pass = Passes.CurrentBattlePass;
        Follow(pass);
        SetActiveState(pass is not null);
        if (pass is null)
            return;
        unclaimed.Set(pass.UnclaimedThresholdsNotificationFromAllBattlePasses());
        viewModel.Notification = unclaimed;
        viewModel.IsReady = pass.HasRewardToClaim;
        viewModel.Text =
            pass.HasRewardToClaim || pass.LocalTargetEnergy == 0
                ? Phrasel.GetPhrasel("pass.button")
                : $"{pass.LocalEnergyAmount}/{pass.LocalTargetEnergy}";
    }

    /// <summary>Missions are done while the main screen is open, too.</summary>
    void Follow(BattlePassModel? pass)
    {
        if (pass == followed)
            return;
        followed?.Unregister(Refresh);
        followed = pass;
        pass?.Register(Refresh);
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        followed?.Unregister(Refresh);
    }

    protected override void OnClicked() => Passes.Open();
}
