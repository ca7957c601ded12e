using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>From the throw to the bite: the water has the screen, and the player may still let go.</summary>
public sealed class DefaultMinigameWaitForCatchState
    : BaseWindowState<
        DefaultMinigameWaitForCatchState,
        DefaultMinigameWaitForCatchController,
        MinigameWaitForCatchWindow,
        MinigameModel,
        FightContext
    >,
        IMinigameWaitForCatchState
{
    public override void OnNativeBackButtonClicked() => Context.Game.FishingManager.CancelMinigame();

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Keyboard.ArrowsMoveFocus = false;
        // The fight has ended behind another window.
        if (Context.Game.FishingManager.CurrentMinigame != StateModel)
            Context.PopManyStates(state => state != this);
    }

    protected override void OnPauseState()
    {
        base.OnPauseState();
        Keyboard.ArrowsMoveFocus = true;
    }
}

/// <summary>Goes on to the fight as soon as the fish bites.</summary>
public sealed class DefaultMinigameWaitForCatchController
    : BaseMainController<MinigameWaitForCatchWindow, MinigameModel, FightContext>
{
    bool finished;

    protected override void CreateDispatcher() =>
        Dispatcher.RegisterEvent(View.CloseButtonClicked, () => Context.Game.FishingManager.CancelMinigame());

    protected override void CreateModelDispatcher() => ModelDispatcher.RegisterEvent(Model.StatusChanged, OnStatus);

    /// <summary>The fish may have bitten while the window was on its way.</summary>
    protected override void OnResumeState() => OnStatus(Model.Status);

    void OnStatus(MinigameStatus status)
    {
        if (finished || status is not (MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.INSTANT_FISHING))
            return;
        finished = true;
        Context.Game.FishingManager.CurrentProtocol?.GoToFightingState();
    }
}

/// <summary>What is seen while the player waits.</summary>
public sealed class MinigameWaitForCatchWindow : TkMainUpdatableView<MinigameModel>
{
    public required Label hint;
    public required MinigameBossElement bossElement;

    bool isWaiting;

    public override void OnModelUpdated()
    {
        if (Model.Status == MinigameStatus.WAIT_FOR_CATCH && !isWaiting)
        {
            isWaiting = true;
            // The strike is no moment to paint its button.
            var zoom = Vector2.Distance(Node.ToScreen(Vector3.Zero), Node.ToScreen(Vector3.UnitX));
            ReelFace.PaintAhead(MinigameWindowLayout.ReelWidth, zoom);
        }
        // Before the server has put a fish on the line there is nothing to let go.
        CanClose = Game.Instance.FishingManager.CurrentManager is { CanCancel: true };
        hint.Node.Parent!.Active = Model.Status == MinigameStatus.WAIT_FOR_CATCH;
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        isWaiting = false;
        hint.Text = Phrasel.GetPhrasel("fight.wait");
        bossElement.Setup(newModel);
        base.OnModelChanged(oldModel, newModel);
    }
}

static class MinigameWaitForCatchLayout
{
    [Window(
        typeof(DefaultMinigameWaitForCatchState),
        ShowFishery = true,
        Toasts = ToastMode.BLOCK,
        Lifetime = WindowLifetime.PRELOAD,
        PreloadMode = WindowPreloadMode.BACKGROUND
    )]
    public static readonly Template<MinigameWaitForCatchWindow> Window = new(
        "fight/wait",
        ui =>
        {
            ui.Place(Fill);
            ui.FightPanels(FightStage.Waiting);
            var hint = ui.Panel(Bottom(64).Wide(520).Up(64), Skin.Small);
            return new()
            {
                closeButton = ui.RoundButton(Spot(0, 1, 76, 76).Inset(30, 30, 0, 0), "back"),
                bossElement = Boss(ui),
                hint = hint.Text(Fill.Inset(30, 0, 30, 0), Skin.Text.Value.Sized(32)),
            };
        }
    )
    {
        Open = Examples.Fight(wins: true),
    };

    static MinigameBossElement Boss(Node ui)
    {
        var part = ui.Child("Boss");
        var banner = part.Child(Top(220).Wide(1200).Up(-90), "Banner");
        banner.Ribbon(Top(76).Wide(560), "fight.badge.BOSS_FISH");
        return part.Add(
            new MinigameBossElement
            {
                banner = banner,
                description = banner.Text(Bottom(110), Skin.Text.Title.Sized(46).Edged()),
            }
        );
    }
}
