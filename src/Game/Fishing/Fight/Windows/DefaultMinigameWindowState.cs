using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>From the bite until the fish hangs on the line, or has gone.</summary>
public sealed class DefaultMinigameWindowState
    : LineWindowState<
        DefaultMinigameWindowState,
        DefaultMinigameController,
        MinigameWindow,
        MinigameModel,
        MinigameModel,
        FightContext
    >,
        IMinigameWindowState
{
    public override void OnNativeBackButtonClicked() => Context.Game.FishingManager.AskToCancel();
}

/// <summary>Hands on what the player does.</summary>
public sealed class DefaultMinigameController : BaseController<MinigameWindow, MinigameModel, FightContext>
{
    protected override void CreateDispatcher()
    {
        var fishing = Context.Game.FishingManager;
        Dispatcher.RegisterEvent(View.reelTensionChanged, fishing.TensionChanged);
        Dispatcher.RegisterEvent(View.useInstantCatch, fishing.UseInstantCatch);
        Dispatcher.RegisterEvent(View.skipOutcomeClicked, fishing.SkipOutcome);
        Dispatcher.RegisterEvent(View.CloseButtonClicked, fishing.AskToCancel);
    }

    protected override void CreateModelDispatcher() => ModelDispatcher.RegisterEvent(Model.StatusChanged, OnStatus);

    /// <summary>Under another window nobody has heard what the hand did.</summary>
    protected override void OnResumeState()
    {
        Context.Game.FishingManager.TensionChanged(View.tensionElement.ReelTension);
        OnStatus(Model.Status);
    }

    /// <summary>Who has asked for another fish just as this one bit waits again.</summary>
    void OnStatus(MinigameStatus status)
    {
        if (status == MinigameStatus.WAIT_FOR_CATCH)
            Context.Game.FishingManager.CurrentProtocol?.GoToWaitForCatchState();
    }
}

/// <summary>The heads-up display of a fight.</summary>
public sealed class MinigameWindow : TkMainUpdatableView<MinigameModel>
{
    public required MinigameTensionElement tensionElement;
    public required ComboElement comboElement;
    public required FishEnergyProgressElement fishEnergyProgress;
    public required FishMoveElement fishMove;
    public required FishTakenDamageElement fishTakenDamage;
    public required ComboGratificationMessage comboGratificationMessage;
    public required MinigameAnimatorElement animatorElement;
    public required BiteElement biteElement;
    public required MinigameCriticalStrikeElement criticalStrikeElement;

    /// <summary>For a fish that a charged rod has let grow.</summary>
    public required SuperchargeMinigameVignetteAnimationElement superchargeVignette;

    /// <summary>A tap anywhere hurries the lift along.</summary>
    public required TkButton blende;

    /// <summary>Before that it strikes and reels.</summary>
    public required TkButton water;

    MinigameStatus shownStatus;

    public OrderedDelegate<Vector2> reelTensionChanged => tensionElement.reelTensionChangedEvent;
    public OrderedDelegate useInstantCatch => tensionElement.useInstantCatch;
    public OrderedDelegate skipOutcomeClicked { get; } = new();

    public override void OnModelUpdated()
    {
        if (shownStatus == Model.Status)
            return;
        shownStatus = Model.Status;
        var isOpen = shownStatus is MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.FIGHTING;
        CanClose = water.Node.Active = isOpen;
        if (shownStatus == MinigameStatus.WAIT_FOR_ACTION)
            MainThread.Forget(Rehearse());
        if (Model.DreamFishingTriggered && isOpen)
            superchargeVignette.StartAnimation();
        else
            superchargeVignette.StopAnimation();
        blende.Node.Active = shownStatus is MinigameStatus.PULL_IN or MinigameStatus.PULL_OUT;
        if (shownStatus == MinigameStatus.PULL_IN)
            comboGratificationMessage.ShowMessage(
                Phrasel.GetPhrasel(Model.Fishing.CongratulationText),
                Skin.Text.Praise.Colour
            );
    }

    /// <summary>While the fish bites, as the strike shows all of it at once.</summary>
    async Task Rehearse()
    {
        INode[] parts =
        [
            biteElement.hooked,
            comboElement.tension.tensionBar,
            comboElement.comboPanel,
            fishEnergyProgress.targetWidget,
        ];
        foreach (var part in parts)
        {
            await Frames.Seconds(.04f);
            if (IsDestroyed || shownStatus != MinigameStatus.WAIT_FOR_ACTION)
                return;
            OffScreen.Rehearse(part);
        }
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(blende.OnClick, skipOutcomeClicked.Invoke);
    }

    /// <summary>Against others there is more to see, and less room for the bar and the praise.</summary>
    void SetupProgressPanelScale(bool isPvP)
    {
        const float High = -200,
            BelowPanels = -350,
            Aside = 430;
        comboElement.Node.Scale = new(isPvP && Screen.Width < 2 * Screen.Height ? .9f : 1);
        // There it stands beside what the hand is told, not on it.
        comboGratificationMessage.RestAt(isPvP ? new(Node.IsMirrored ? -Aside : Aside, BelowPanels) : new(0, High));
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        shownStatus = MinigameStatus.UNDEFINED;
        SetupProgressPanelScale(newModel.IsPvP);
        foreach (
            var part in (BaseView<MinigameModel>[])
                [
                    tensionElement,
                    comboElement,
                    fishEnergyProgress,
                    fishMove,
                    fishTakenDamage,
                    comboGratificationMessage,
                    animatorElement,
                    biteElement,
                    criticalStrikeElement,
                ]
        )
            part.Setup(newModel);
        base.OnModelChanged(oldModel, newModel);
    }
}
