using Tarnhook.Content;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Vanity;

namespace Tarnhook.Features.Duels;

/// <summary>Somebody is being looked for, for the next match of a run.</summary>
public sealed class SkirmishMatchingWindowState : SkirmishMatchingState<SkirmishMatchingWindowState>;

/// <summary>A character of the design is on his way.</summary>
public sealed class SkirmishEncounterMatchingWindowState : SkirmishMatchingState<SkirmishEncounterMatchingWindowState>;

/// <inheritdoc cref="SkirmishMatchingWindowState"/>
public abstract class SkirmishMatchingState<TState>
    : BaseWindowState<
        TState,
        SkirmishMatchingController,
        DuelMatchingWindow,
        SkirmishModel,
        PlayerCardModel,
        DuelsContext
    >,
        ISkirmishState
    where TState : class, IWindowState<TState, SkirmishModel>
{
    public override void OnNativeBackButtonClicked() => Controller.Cancel();
}

/// <inheritdoc cref="SkirmishMatchingWindowState"/>
public sealed class SkirmishMatchingController
    : BaseViewModelController<DuelMatchingWindow, SkirmishModel, PlayerCardModel, DuelsContext>
{
    const float SecondsForBoth = 3;

    readonly PlayerCardController player = new(isInCompetitionMode: true),
        opponent = new(isInCompetitionMode: true);
    TimerTask? next;
    bool isFound;

    protected override PlayerCardModel CreateViewModel() => Model.Player.Card;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(player, View.playerCardElement, Model.Player.Card);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Cancel);
        LifeTimeDispatcher.RegisterEvent(Model.matchingFinished, OnFound);
        LifeTimeDispatcher.RegisterEvent(Model.matchingError, OnError);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.PVP_SEARCH_LOOP, loopable: true);
        View.Search(
            LiveContent.DuelSettings.GetWaitingForOpponentTip(),
            Model.IsFisheryStatic ? Model.Fishery!.NoNumberTranslationId : null
        );
        if (Model.Survival is { } run)
            View.run.Show(run);
        if (Model.CurrentState == SkirmishModel.State.Game)
            OnFound();
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Sound.StopSoundEffect(SoundName.PVP_SEARCH_LOOP);
        next?.Cancel();
    }

    /// <summary>The window stays until the server has answered: somebody may have been found.</summary>
    public void Cancel()
    {
        if (Context.Game.SkirmishManager.CurrentSkirmish is null)
            Context.GoBackToPreviousState();
        else if (!isFound)
            MainThread.Forget(Context.Game.SkirmishManager.CancelMatching());
    }

    void OnError()
    {
        if (!isFound)
            Context.GoBackToPreviousState();
    }

    void OnFound()
    {
        if (isFound)
            return;
        isFound = true;
        Sound.StopSoundEffect(SoundName.PVP_SEARCH_LOOP);
        Sound.PlaySoundEffect(SoundName.PVP_OPPONENT_FOUND);
        SetupChild(opponent, View.opponentCardElement, Model.Opponent!.Card);
        View.ShowOpponentCard(Model.Opponent.Card, Model.Fishery!.NoNumberTranslationId);
        next = TimerTask.Create(PresentFish, "SkirmishMatchingWindowStateTimer", this);
        next.Schedule(SecondsForBoth);
    }

    void PresentFish()
    {
        Context.Uncover<ISkirmishState>();
        Context.ChangeState<SkirmishFishPresentationWindowState, SkirmishModel>(Model, ChangeStateFlag.Replace);
    }
}
