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
    : BaseWindowState<TState, SkirmishSummaryController, SkirmishSummaryWindow, SkirmishModel, DuelsContext>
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
        SetupChild(player, View.player.avatar, Model.Near.Profile);
        SetupChild(opponent, View.opponent.avatar, Model.Far.Profile);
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
        isLeaving = true;
        Context.Game.SkirmishManager.Leave();
        var states = Context.Game.GameStateMachine;
        if (Model.Survival is { } run && !states.States.Any(state => state is SurvivalWindowState))
            states.ChangeState<SurvivalWindowState, SurvivalModel>(run, ChangeStateFlag.Replace);
        else
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="SkirmishSummaryWindowState"/>
public sealed class SkirmishSummaryWindow : TkMainView<SkirmishModel>
{
    const float Width = 1180,
        Height = 460,
        Row = 122;

    public required DuelSummaryPlayerElement player;
    public required DuelSummaryPlayerElement opponent;
    public required IReadOnlyList<DuelSummaryFishElement> fish;
    public required PhraselText result;
    public required SurvivalStandElement run;
    public required Node panel;
    public required Particles confetti;

    /// <summary>The player has seen how it ended.</summary>
    public bool IsTold { get; private set; }

    protected override void OnModelChanged(SkirmishModel? oldModel, SkirmishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        IsTold = false;
        player.Show(newModel.Near);
        opponent.Show(newModel.Far);
        foreach (var (index, element) in fish.Index())
        {
            element.Node.Active = index < newModel.Lures.Count;
            if (element.Node.Active)
                element.Show(newModel, index);
        }
        panel.SetSize(
            Width,
            Height - (newModel.Survival is null ? 130 : 0) + Math.Max(2, newModel.Lures.Count) * (Row - 20)
        );
        result.Setup(
            newModel.WinStatus switch
            {
                WinStatus.Win => "duel.won",
                WinStatus.Lose => "duel.defeat",
                _ => "duel.draw",
            }
        );
        run.Node.Active = newModel.Survival is not null;
        if (newModel.Survival is { } survival)
            run.Show(survival);
    }

    /// <summary>Fish by fish, then the result, then what it means for the run.</summary>
    public void Reveal()
    {
        var hasWon = Model.WinStatus == WinStatus.Win;
        var ribbon = result.Node.Parent!;
        // Gold is for who has won.
        ribbon.Get<RibbonFace>()!.Tone = hasWon ? Skin.Gold : Skin.Grey;
        List<Step> steps = [Step.Scale(ribbon, .001f, 0), Step.Scale(run, .001f, 0)];
        foreach (var row in fish.Where(each => each.Node.Active))
            steps.AddRange(
                Step.Scale(row, .001f, 0),
                Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
                Step.Scale(row, 1, .28f, Curve.OutBack),
                Step.Wait(.15f)
            );
        steps.AddRange(
            Step.Call(() =>
            {
                IsTold = true;
                Sound.PlaySoundEffect(hasWon ? SoundName.PVP_WIN_DONG : SoundName.PVP_LOOSE);
                if (hasWon)
                    confetti.Play();
            }),
            Step.Scale(ribbon, 1, .4f, Curve.OutBack),
            Step.Scale(run, 1, .3f, Curve.OutBack)
        );
        Sequence.Run(panel, [.. steps]);
    }

    [Window(typeof(SkirmishSummaryWindowState), ShowFishery = true)]
    [Window(typeof(SkirmishEncounterSummaryWindowState), ShowFishery = true)]
    public static readonly Template<SkirmishSummaryWindow> Window = new(
        "duels/skirmish-summary",
        ui =>
        {
            const int Fish = 3;
            ui.Place(Fill);
            ui.Box(Fill, Skin.Shade);
            var stage = ui.Stage();
            var panel = stage.Panel(Centre(Width, Height + 2 * Row).Up(-16), Skin.Panel with { Radius = 38 });
            var ribbon = panel.Ribbon(Top(84).Wide(620).Up(46));
            var rows = new DuelSummaryFishElement[Fish];
            for (int i = 0; i < Fish; i++)
                rows[i] = DuelSummaryFishElement.Build(panel, Spot(.5f, 1, 560, 112).Up(-86 - i * Row));
            return new()
            {
                panel = panel,
                player = DuelSummaryPlayerElement.Build(panel, isPlayer: true),
                opponent = DuelSummaryPlayerElement.Build(panel, isPlayer: false),
                fish = rows,
                result = ribbon.Node.Add(new PhraselText()),
                run = SurvivalStandElement.Build(panel, Bottom(120).Wide(820).Up(142)),
                confetti = panel.Child(Top(10).Wide(10)).Add(Confetti.Burst()),
                closeButton = panel.Button(Bottom(92).Wide(400).Up(24), Skin.Gold, "duel.continue").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<SkirmishSummaryWindowState, SkirmishModel>(MatchExamples.SkirmishResult),
    };
}
