using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>How a match of a survival run ended.</summary>
public sealed class SkirmishSummaryWindowState : SkirmishSummaryState<SkirmishSummaryWindowState>;

/// <summary>How the match with a character of the design ended.</summary>
public sealed class SkirmishEncounterSummaryWindowState : SkirmishSummaryState<SkirmishEncounterSummaryWindowState>;

/// <inheritdoc cref="SkirmishSummaryWindowState"/>
public abstract class SkirmishSummaryState<TState>
    : BaseWindowState<TState, SkirmishSummaryController, SkirmishSummaryWindow, SkirmishModel, DuelsContext>,
        ISkirmishState
    where TState : class, IWindowState<TState, SkirmishModel>
{
    public override void OnNativeBackButtonClicked() => Controller.Leave();
}

/// <inheritdoc cref="SkirmishSummaryWindowState"/>
public sealed class SkirmishSummaryController : BaseController<SkirmishSummaryWindow, SkirmishModel, DuelsContext>
{
    readonly PlayerAvatarController player = new(),
        opponent = new();
    bool isLeaving;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // A character has no card.
        View.scene.opponent.avatar.ignoreClick = Model.IsEncounter;
        SetupChild(player, View.scene.player.avatar, Model.Near.Profile);
        SetupChild(opponent, View.scene.opponent.avatar, Model.Far.Profile);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Leave);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.StopReelSoundMinigame();
        View.Reveal();
    }

    /// <summary>Back to the run, also for who has come here straight from the login.</summary>
    public void Leave()
    {
        if (isLeaving || !View.IsTold)
            return;
        End();
        var states = Context.Game.GameStateMachine;
        if (Model.Survival is { } run && !states.States.Any(state => state is SurvivalWindowState))
            states.ChangeState<SurvivalWindowState, SurvivalModel>(run, ChangeStateFlag.Replace);
        else
            Context.GoBackToPreviousState();
    }

    void End()
    {
        isLeaving = true;
        Context.Game.SkirmishManager.Leave();
    }

    /// <summary>Who is led elsewhere has seen it, too. When the game ends, it is shown again after the next login.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (isLeaving || Context.Game.GameStateMachine.IsReleased)
            return;
        End();
        // Nor does he come by the run, where he would have been given what it has brought.
        if (Model.Survival is not null)
            MainThread.Forget(Context.Game.SurvivalManager.ClaimRewards());
    }
}

/// <inheritdoc cref="SkirmishSummaryWindowState"/>
public sealed class SkirmishSummaryWindow : TkMainView<SkirmishModel>
{
    public required MatchResultScene scene;

    /// <summary>Only where a run depends on it.</summary>
    public required SurvivalStandElement run;

    /// <inheritdoc cref="MatchResultScene.IsTold"/>
    public bool IsTold => scene.IsTold;

    protected override void OnModelChanged(SkirmishModel? oldModel, SkirmishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        scene.player.Show(newModel.Near);
        scene.opponent.Show(newModel.Far);
        scene.Show(newModel, newModel.Near.Status);
        run.Node.Active = newModel.Survival is not null;
        if (newModel.Survival is { } survival)
            run.Show(survival);
    }

    public void Reveal() => scene.Reveal(Step.Scale(run, 1.12f, .16f, Curve.EaseOut), Step.Scale(run, 1, .3f));

    [Window(typeof(SkirmishSummaryWindowState), ShowFishery = true)]
    [Window(typeof(SkirmishEncounterSummaryWindowState), ShowFishery = true)]
    public static readonly Template<SkirmishSummaryWindow> Window = new(
        "duels/skirmish-summary",
        ui =>
        {
            ui.Place(Fill);
            var scene = MatchResultScene.Build(ui);
            return new()
            {
                scene = scene,
                run = SurvivalStandElement.Build(scene.stage, Spot(0, 0, 1200, 150).Along(60).Up(44)),
                closeButton = scene
                    .stage.Button(Spot(1, 0, 400, 104).Along(-60).Up(48), Skin.Gold, "duel.continue")
                    .AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<SkirmishSummaryWindowState, SkirmishModel>(MatchExamples.SkirmishResult),
        PicturedAfter = 4,
    };
}
