using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>The line is in the water of the boss. Nobody goes home now.</summary>
public sealed class BossHuntWaitForCatchState
    : LineWindowState<
        BossHuntWaitForCatchState,
        BossHuntWaitForCatchController,
        BossHuntWaitForCatchWindow,
        BossHuntMinigameContext,
        BossHuntMinigameContext,
        FightContext
    >,
        IMinigameWaitForCatchState;

/// <inheritdoc cref="BossHuntWaitForCatchState"/>
public sealed class BossHuntWaitForCatchController
    : BaseController<BossHuntWaitForCatchWindow, BossHuntMinigameContext, FightContext>
{
    bool finished;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.LinePulled,
            pulls => Context.Game.FishingManager.TensionChanged(new(pulls ? 1 : 0, 0))
        );
    }

    protected override void CreateModelDispatcher()
    {
        base.CreateModelDispatcher();
        ModelDispatcher.RegisterEvent(Model.MinigameModel.StatusChanged, OnStatus);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        OnStatus(Model.MinigameModel.Status);
    }

    /// <summary>From now on the window of the fight hears the hand, and that it lets go.</summary>
    protected override void OnPauseState()
    {
        base.OnPauseState();
        Context.Game.FishingManager.HandOverLine();
    }

    void OnStatus(MinigameStatus status)
    {
        if (finished || status is not (MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.INSTANT_FISHING))
            return;
        finished = true;
        Context.Game.FishingManager.CurrentProtocol?.GoToFightingState();
    }
}

/// <inheritdoc cref="BossHuntWaitForCatchState"/>
public sealed class BossHuntWaitForCatchWindow : BaseUpdatableMainView<BossHuntMinigameContext>
{
    public required MinigameIntroElement introElement;

    /// <summary>It gets dark around the float.</summary>
    public required CanvasGroup dark;

    /// <summary>Pulling before the bite only frightens it.</summary>
    public required TkButton water;

    bool pulls;
    bool isReady;

    public OrderedDelegate<bool> LinePulled { get; } = new();

    public override void OnModelUpdated()
    {
        // A quick tap may be over before the frame that sees it.
        var wants = water.isPointerDown || Keyboard.Held(KeyCode.Space) || Keyboard.Down(KeyCode.Space);
        if (wants != pulls)
            LinePulled.Invoke(pulls = wants);
        if (isReady || Model.MinigameModel.Status != MinigameStatus.WAIT_FOR_CATCH)
            return;
        isReady = true;
        // The strike is no moment to paint its button.
        ReelFace.PaintAhead(
            MinigameWindowLayout.ReelWidth,
            Vector2.Distance(Node.ToScreen(Vector3.Zero), Node.ToScreen(Vector3.UnitX))
        );
    }

    protected override void OnModelChanged(BossHuntMinigameContext? oldModel, BossHuntMinigameContext newModel)
    {
        (isReady, pulls) = (false, Keyboard.Held(KeyCode.Space));
        introElement.Setup(newModel.MinigameModel);
        Sequence.Run(dark, Step.Fade(dark, 0, 0), Step.Fade(dark, 1, 1.6f));
        Sound.PlaySoundEffect(SoundName.MINIGAME_BOSS_ENCOUNTER);
        base.OnModelChanged(oldModel, newModel);
    }

    [Window(typeof(BossHuntWaitForCatchState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<BossHuntWaitForCatchWindow> Window = new(
        "hunt/wait",
        ui =>
        {
            ui.Place(Fill);
            var dark = ui.Group(Fill);
            Shade(dark, Top(360), -90);
            Shade(dark, Bottom(300), 90);
            var water = ui.Button(Fill, Colour.White with { A = 0 });
            water.ClickSound = null;
            ui.FightPanels(FightStage.Waiting);
            var intro = ui.Child("Intro");
            return new()
            {
                dark = dark,
                water = water,
                introElement = intro.Add(
                    new MinigameIntroElement
                    {
                        textContent = intro.Text(Top(110).Wide(1700).Up(-14), Skin.Text.Title.Sized(70).Edged()),
                    }
                ),
            };
        }
    )
    {
        Open = BossHuntExamples.Fight(wins: true),
    };

    static void Shade(INode ui, At at, float angle) =>
        ui.Child(at, "Dark")
            .Add(
                new Box
                {
                    CatchesPointer = false,
                    Ramp = new Ramp((0, Colour.Hex("#020A12E0")), (1, Colour.Hex("#020A1200"))),
                    RampAngle = angle,
                }
            );
}
