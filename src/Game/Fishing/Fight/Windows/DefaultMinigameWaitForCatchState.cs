using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>From the throw to the bite: the water has the screen, and the player may still let go.</summary>
public sealed class DefaultMinigameWaitForCatchState
    : LineWindowState<
        DefaultMinigameWaitForCatchState,
        DefaultMinigameWaitForCatchController,
        MinigameWaitForCatchWindow,
        MinigameModel,
        MinigameModel,
        FightContext
    >,
        IMinigameWaitForCatchState
{
    public override void OnNativeBackButtonClicked() => Context.Game.FishingManager.AskToCancel();
}

/// <summary>Goes on to the fight as soon as the fish bites.</summary>
public sealed class DefaultMinigameWaitForCatchController
    : BaseController<MinigameWaitForCatchWindow, MinigameModel, FightContext>
{
    bool finished;

    protected override void CreateDispatcher()
    {
        var fishing = Context.Game.FishingManager;
        Dispatcher.RegisterEvent(View.CloseButtonClicked, fishing.AskToCancel);
        Dispatcher.RegisterEvent(View.LinePulled, pulls => fishing.TensionChanged(new(pulls ? 1 : 0, 0)));
    }

    protected override void CreateModelDispatcher() => ModelDispatcher.RegisterEvent(Model.StatusChanged, OnStatus);

    /// <summary>The fish may have bitten while the window was on its way.</summary>
    protected override void OnResumeState() => OnStatus(Model.Status);

    /// <summary>Who pulls as the fish bites has struck; from then on the window of the fight hears the hand, and that it lets go.</summary>
    protected override void OnPauseState() => Context.Game.FishingManager.HandOverLine();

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
    public required MinigameIntroElement introElement;
    public required SuperchargeMinigameAnimationElement superchargeAnimationElement;

    /// <summary>Pulling before the bite only frightens the fish.</summary>
    public required TkButton water;
    public required Label tooSoon;

    bool isWaiting;
    bool pulls;
    bool isGiantTold;
    bool isDreamTold;
    int frights;
    Sequence? told;

    public OrderedDelegate<bool> LinePulled { get; } = new();

    public override void OnModelUpdated()
    {
        if (Model.Status == MinigameStatus.WAIT_FOR_CATCH && !isWaiting)
        {
            isWaiting = true;
            // The strike is no moment to paint its button.
            var zoom = Vector2.Distance(Node.ToScreen(Vector3.Zero), Node.ToScreen(Vector3.UnitX));
            ReelFace.PaintAhead(MinigameWindowLayout.ReelWidth, zoom, MinigameReelTensionButtonPanel.ToneFor(Model));
        }
        // A quick tap may be over before the frame that sees it.
        var wants = water.isPointerDown || Keyboard.Held(KeyCode.Space) || Keyboard.Down(KeyCode.Space);
        if (wants != pulls)
            LinePulled.Invoke(pulls = wants);
        if (Model.Moment.Frights > frights)
            TellTooSoon();
        frights = Model.Moment.Frights;
        // Before the server has put a fish on the line there is nothing to let go.
        CanClose = Game.Instance.FishingManager.CurrentManager is { CanCancel: true };
        hint.Node.Active = Model.Status == MinigameStatus.WAIT_FOR_CATCH;
        // What was said of the fish before this one holds no more.
        if (Game.Instance.FishingManager.IsChangingFish)
        {
            isGiantTold = isDreamTold = false;
            hint.Text = Phrasel.GetPhrasel("fight.wait");
            return;
        }
        if (Model.DreamFishingTriggered && !isDreamTold && Model.Moment.StatusProgress > .15f)
        {
            isDreamTold = true;
            // The next one is the same object with another fish.
            superchargeAnimationElement.ForceSetup(Model.AllFish.First(fish => fish.DreamFishing.Triggered));
            superchargeAnimationElement.Show();
            // The bite may come before it has ended, and a saved-up catch waits for this.
            Model.OnDreamFishingBannerAnimationFinished();
        }
        if (Model.IsGiant && !isGiantTold && Model.Moment.StatusProgress > .4f)
        {
            isGiantTold = true;
            hint.Text = Phrasel.GetPhrasel("fight.giant");
            Sequence.Run(hint, Step.Punch(hint, .2f, .4f));
        }
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        (isWaiting, isGiantTold, isDreamTold, frights) = (false, false, false, 0);
        // What was held for the cast is not a pull.
        pulls = Keyboard.Held(KeyCode.Space);
        tooSoon.Node.Active = false;
        hint.Text = Phrasel.GetPhrasel("fight.wait");
        bossElement.Setup(newModel);
        introElement.Setup(newModel);
        base.OnModelChanged(oldModel, newModel);
    }

    void TellTooSoon()
    {
        var word = tooSoon.Node;
        told ??= Node.Sequence(
            Step.Call(() =>
            {
                word.Active = true;
                word.Scale = new(.5f);
            }),
            Step.Fade(word, 1, .01f),
            Step.Scale(word, 1, .16f, Curve.OutBack),
            Step.Wait(.55f),
            Step.Fade(word, 0, .25f),
            Step.Call(() => word.Active = false)
        );
        told.Play();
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
            var water = ui.Button(Fill, Colour.White with { A = 0 });
            water.ClickSound = null;
            ui.FightPanels(FightStage.Waiting);
            return new()
            {
                closeButton = ui.RoundButton(Spot(0, 1, 76, 76).Inset(30, 30, 0, 0), "back"),
                bossElement = Boss(ui),
                introElement = Intro(ui),
                superchargeAnimationElement = SuperchargeMinigameAnimationElement.Build(ui),
                water = water,
                tooSoon = ui.Says(Centre(700, 110).Along(-170).Up(-20), Skin.Text.Praise.Sized(70), "fight.tooSoon"),
                hint = ui.Text(Bottom(64).Wide(900).Along(-55).Up(2), Skin.Text.Title.Sized(52).Edged()).Waiting(),
            };
        }
    )
    {
        Open = Examples.Fight(wins: true),
    };

    static MinigameIntroElement Intro(Node ui)
    {
        var part = ui.Child("Intro");
        return part.Add(
            new MinigameIntroElement { textContent = part.Text(Top(120).Wide(1300).Up(-150), Skin.Text.Title.Edged()) }
        );
    }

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
