using Tarnhook.Features.Events;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>The wheels of fortune: a token for a turn, and after some turns a reward that is sure.</summary>
public sealed class WheelOfFortuneWindowState
    : BaseWindowState<
        WheelOfFortuneWindowState,
        WheelOfFortuneMainController,
        WheelOfFortuneMainView,
        WheelOfFortuneMainModel,
        WheelOfFortuneMainViewModel,
        WheelOfFortuneContext
    >
{
    public override void OnNativeBackButtonClicked() => Controller?.ClaimAndClose();

    public void ForceSelectWheelOfFortune(SingleWheelOfFortuneModel wheelModel) =>
        Controller?.ForceSelectWheelOfFortune(wheelModel);
}

/// <inheritdoc cref="WheelOfFortuneWindowState"/>
public sealed partial class WheelOfFortuneMainController
    : BaseMainController<
        WheelOfFortuneMainView,
        WheelOfFortuneMainModel,
        WheelOfFortuneMainViewModel,
        WheelOfFortuneContext
    >
{
    readonly CurrencyPanelController currencyPanelController = new();
    readonly WheelOfFortuneSpecialRewardController specialRewardController = new();
    readonly WheelOfFortunePickerController pickerController = new();
    readonly WheelOfFortuneSpinMechanismController spinController = new();
    readonly WonRewardsController rewardsPanelController = new();
    bool isSwitching;
    bool isClosing;
    bool isEndTold;

    WheelOfFortuneManager Wheels => Context.Game.WheelOfFortuneManager;
    SingleWheelOfFortuneModel Selected => ViewModel.selectedModel.Value!;

    protected override WheelOfFortuneMainViewModel CreateViewModel()
    {
        var shown = base.CreateViewModel();
        if (Model is null)
            return shown;
        shown.selectedModel.Value = Model.InitialModel.Value;
        shown.hasMultipleWheels.Value = Model.AvailableModels.Value.Count > 1;
        return shown;
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var sure = new WheelOfFortuneSpecialRewardViewModel();
        sure.UpdateFromModel(Selected);
        SetupChild(specialRewardController, View.specialRewardView, sure, Context);
        SetupPicker();
        SetupMoney();
        var disc = new WheelOfFortuneSpinMechanismViewModel();
        disc.UpdateFromModel(Selected);
        SetupChild(spinController, View.spinsPanel, disc, Context);
        SetupRewardsPanel();
    }

    void SetupPicker()
    {
        Model.SelectedModel.Value = Model.InitialModel.Value;
        SetupChild(
            pickerController,
            View.pickerView,
            new PickerModel<SingleWheelOfFortuneModel>(Model.AvailableModels.Value, Model.SelectedModel)
        );
    }

    void SetupMoney()
    {
        var wallet = Context.Game.PlayerManager.Player.Resources;
        var shown =
            Selected.TopBarResources.Count > 0
                ? Selected.TopBarResources.Select(wallet.GetOrCreateResource)
                : [wallet.SoftCurrency, wallet.HardCurrency];
        SetupChild(currencyPanelController, View.currencyPanelView, new CurrencyPanelModel(shown, ClaimAndClose));
    }

    void SetupRewardsPanel() =>
        SetupChild(
            rewardsPanelController,
            View.rewardsPanelView,
            new WonRewardsModel(() => MainThread.Forget(DoClaimRewards()))
        );

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Wheels.onSpinWheelReply, OnSpinWheelReply);
        LifeTimeDispatcher.RegisterEvent(Wheels.onMultiRandomSpinWheelReply, OnMultiSpinWheelReply);
        LifeTimeDispatcher.RegisterEvent(Wheels.onDebugGetAllWheelRewardsReply, QuickClaimRemainingRewards);
        LifeTimeDispatcher.RegisterEvent(Wheels.SpinFailed, OnSpinFailed);
        LifeTimeDispatcher.RegisterEvent(Wheels.notifyCurrentWheelNoLongerActive, OnCurrentWheelNoLongerActive);
        LifeTimeDispatcher.RegisterEvent(Wheels.notifyAvailableWheelListChanged, OnAvailableWheelsListChanged);
        Dispatcher.RegisterEvent(View.spinWheelClicked, OnManualSpinWheelClicked);
        Dispatcher.RegisterEvent(View.stopAutospinClicked, OnStopAutospinClicked);
        Dispatcher.RegisterEvent(View.multiRandomSpinWheelClicked, OnManualMultiSpinWheelClicked);
        Dispatcher.RegisterEvent(View.AutoSpinStartedClicked, AutoSpinStartedClicked);
        Dispatcher.RegisterEvent(View.ChangeBetClicked, OnChangeBetClicked);
        Dispatcher.RegisterEvent(
            View.OddsClicked,
            () => Context.ChangeState<OddsWindowState, OddsModel>(Selected.Odds)
        );
        Dispatcher.RegisterEvent(
            View.debugGetAllWheelRewardsClicked,
            () => Wheels.SendDebugGetAllWheelRewardsRequest(Selected)
        );
        Dispatcher.RegisterEvent(specialRewardController.OnRewardsProgressClicked, OnRewardsProgressClicked);
        LifeTimeDispatcher.RegisterEvent(spinController.OnSingleSpinStoppedOnField, OnSingleSpinStoppedOnField);
        LifeTimeDispatcher.RegisterEvent(
            spinController.SkipAnimationsAndClaimRemainingRewards,
            (fields, wheel) => MainThread.Forget(OnSkipAnimationsAndClaimRequested(fields, wheel))
        );
        Dispatcher.RegisterEvent(
            pickerController.OnChange,
            wheel => MainThread.Forget(OnPickerSelectionChangedToOther(wheel))
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Wheels.Visit.Status, FollowVisit);
    }

    /// <summary>Nobody is kept at the wheel of a guest who has gone. One that still turns says so when it stands.</summary>
    void FollowVisit()
    {
        if (Status == Status.Active && Wheels.Visit.Status.State == EventState.Finished && !isSpinning && !isClosing)
            TellEndAndClose();
    }

    protected override void OnViewLoaded()
    {
        base.OnViewLoaded();
        Sound.PlaySoundEffect(SoundName.SPIN_WHEEL_SHOW_WINDOW);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MarkWheelSeen(Selected);
        FollowVisit();
    }

    /// <summary>Nothing is spent behind another window, least of all what the player is just buying there.</summary>
    protected override void OnPauseState()
    {
        base.OnPauseState();
        CancelAutospins();
    }

    void MarkWheelSeen(SingleWheelOfFortuneModel wheel)
    {
        if (!wheel.WasSeen)
            Wheels.NotifyWheelSeen(wheel);
    }

    void BlockInput(bool block) => View.SetElementsClickable(!block);

    void OnRewardsProgressClicked() =>
        Context.ChangeState<WheelOfFortuneThresholdsWindowState, SingleWheelOfFortuneModel>(Selected);

    // Which wheel is shown.

    /// <summary>The window is asked for while it is open.</summary>
    public void ForceSelectWheelOfFortune(SingleWheelOfFortuneModel model) => SetupWithFade(model.WheelId);

    /// <summary>One at a time, and never while the present one turns.</summary>
    async Task OnPickerSelectionChangedToOther(SingleWheelOfFortuneModel wheel)
    {
        if (isSwitching || wheel == Selected)
            return;
        isSwitching = true;
        var token = GetCancellationTokenOnRelease();
        BlockInput(true);
        try
        {
            await Frames.Until(() => !isSpinning && !isRewardAnimationsOngoing, token);
            await View.wheelChangeAnimator.AnimateFadeOut(token);
            while (Selected != Model.SelectedModel.Value && !token.IsCancellationRequested)
            {
                var next = Model.SelectedModel.Value;
                ViewModel.selectedModel.Value = next;
                ViewModel.BetIndex.Value = 0;
                MarkWheelSeen(next);
                View.SetupComponents();
                specialRewardController.UpdateSpecialRewardViewModelFromCurrentModel(next);
                spinController.UpdateSpinsViewModel(next);
                SetupMoney();
            }
            await View.wheelChangeAnimator.AnimateFadeIn(token);
        }
        catch (OperationCanceledException)
        {
            // The window has closed meanwhile.
        }
        finally
        {
            isSwitching = false;
            if (!token.IsCancellationRequested)
                BlockInput(false);
        }
    }

    void SetupWithFade(string? initialWheelId)
    {
        var wheels = Model.AvailableModels.Value;
        if ((wheels.Find(wheel => wheel.WheelId == initialWheelId) ?? wheels.FirstOrDefault()) is not { } initial)
            return;
        Model.InitialModel.Value = initial;
        SetupPicker();
    }

    void OnAvailableWheelsListChanged(List<SingleWheelOfFortuneModel> list)
    {
        Model.AvailableModels.Value = list;
        if (list.Count == 0)
            return;
        if (!list.Exists(wheel => wheel.WheelId == Selected.WheelId))
            Model.InitialModel.Value = list[0];
        ViewModel.hasMultipleWheels.Value = list.Count > 1;
    }

    /// <summary>The present wheel is over: shows the one that has taken its place, or another one.</summary>
    /// <param name="wheelId">None for any.</param>
    async Task SwitchToNext(string? wheelId)
    {
        var wheels = await Wheels.SendGetWheelsListRequestAsModels();
        if (Status == Status.Destroyed)
            return;
        if (wheels.Count == 0)
            TellEndAndClose();
        else if (wheelId is not null && wheels.Exists(wheel => wheel.WheelId == wheelId))
            SetupWithFade(wheelId);
        else if (wheels.Exists(wheel => wheel.WheelId == Selected.WheelId))
            SetupWithFade(Selected.WheelId);
        else
            Context
                .Game.PopupsManager.OpenOkPopup("spinWheelEndTitle", "spinWheelEnd")
                .WaitForResultAsync(_ => SetupWithFade(null));
    }

    void TellEndAndClose()
    {
        CancelAutospins();
        if (isEndTold)
            return;
        isEndTold = true;
        Context
            .Game.PopupsManager.OpenOkPopup("spinWheelEndTitle", "spinWheelEnd")
            .WaitForResultAsync(_ => ClaimAndClose());
    }

    void OnCurrentWheelNoLongerActive()
    {
        isAsking = false;
        spinController.Abort();
        TellEndAndClose();
    }

    // Leaving.

    public void ClaimAndClose()
    {
        if (isClosing)
            return;
        isClosing = true;
        Wheels.SendWindowCloseRequest(Selected);
        MainThread.Forget(DoClaimAndClose());
    }

    async Task DoClaimAndClose()
    {
        CancelAutospins();
        try
        {
            await TakeWhatIsDrawn();
            await DoClaimRewards();
        }
        finally
        {
            isClosing = false;
            Context.GoBackToPreviousState();
        }
    }

    /// <summary>What was sure has been taken along with the rest.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Selected.ClearGuaranteedRewards();
    }

    Task DoClaimRewards()
    {
        foreach (var wheel in Model.AvailableModels.Value)
            wheel.GuaranteedRewardsToClaim.RemoveAll(rewardsPanelController.RewardsToClaim.Contains);
        return rewardsPanelController.Claim();
    }
}
