using Tarnhook.Content;
using Tarnhook.Features.Shop;

namespace Tarnhook.Fishing.Fight;

/// <summary>The fish is gone: why, what it was, and another try.</summary>
public sealed class MinigameOutcomeFailedState
    : OutcomeWindowState<
        MinigameOutcomeFailedState,
        MinigameOutcomeFailedController,
        MinigameOutcomeFailedWindow,
        MinigameModel,
        FightContext
    >
{
    /// <summary>Seconds in which one has read it.</summary>
    const float ReadTime = 2;

    float seen;

    protected override void OnUpdateState()
    {
        seen += Clock.Delta;
        Controller.KeepKeysFromPaying();
        // While others fish on nobody wants to press for each fish that he has lost.
        var leaves = StateModel.IsPvP && seen > ReadTime;
        if (leaves)
            seen = float.NegativeInfinity;
        if (leaves)
            Controller.TryAgain();
        else if (seen > 0 && IsKeyPressed)
            Controller.OnKey();
    }

    /// <summary>Enter presses what has the focus by itself.</summary>
    static bool IsKeyPressed =>
        Keyboard.Down(KeyCode.Space)
        || Keyboard.Focus is null && (Keyboard.Down(KeyCode.Return) || Keyboard.Down(KeyCode.KeypadEnter));
}

/// <inheritdoc cref="MinigameOutcomeFailedState"/>
public sealed class MinigameOutcomeFailedController
    : BaseMainController<MinigameOutcomeFailedWindow, MinigameModel, FightContext>
{
    /// <summary>A key that is left over from the fight costs nobody the reason.</summary>
    const float Wondering = .9f;

    float shownAt;
    LastTaps taps = null!;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.FreeRestartButtonClicked, () => Press(standing: 0));
        Dispatcher.RegisterEvent(View.PaidRestartButtonClicked, FightItAgain);
    }

    public void OnKey() => Press(Wondering);

    /// <summary>The button lies where the reel was, so clicks may be left over, too.</summary>
    void Press(float standing)
    {
        if (taps.IsMeant(Clock.Now - shownAt, standing))
            TryAgain();
    }

    public void TryAgain()
    {
        if (Model.CanCastAgain)
            Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromRestart(Model, null));
        else
            Context.GoBackToPreviousState();
    }

    /// <summary>Who clicked the price, and turned back, would pay with the next Enter. Arrows go on to the free cast.</summary>
    public void KeepKeysFromPaying()
    {
        if (Keyboard.Focus == View.paidRestartButton.Node)
            Keyboard.Focus = View.freeRestartButton.Node;
    }

    /// <summary>The same fish once more, for a price; who can't pay it is told where to get more.</summary>
    void FightItAgain() =>
        Context.Game.ShopManager.CheckResources(
            LiveContent.Settings.RestartFishingPrice,
            price => Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromRestart(Model, price)),
            ShopEnterModel.FromResourceDeficiency.ToRestartFishing()
        );

    protected override void OnFirstResumeState()
    {
        shownAt = Clock.Now;
        taps = new(Model.PressedAt);
        Sound.PlaySoundEffect(SoundName.FAIL_WINDOW);
    }

    /// <summary>He may come back from the shop.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        View.ShowPrice(Model);
    }
}
