/*
 * Runs the screen on which the player fishes in the arena. The state loads a temporary fishery for
 * the current spot before the window opens, and another whenever the controller raises
 * ChangeFishery; it keeps them all until its release. The controller hands the models of the
 * ArenaManager to its child controllers, watches for another spot, and takes the player away once
 * the arena has finished. The view builds the layout and holds the two animations for the end: the
 * pulsing timer and the closing ribbon.
 */
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Loading;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>The water of the arena: here the player casts, or looks first who is there.</summary>
public sealed class ArenaFisheryState
    : BaseWindowState<
        ArenaFisheryState,
        ArenaFisheryController,
        ArenaFisheryMainView,
        ArenaFishingSpotModel,
        ArenaContext
    >
{
    /// <summary>One for each choice of a spot: the one that is shown is not always the last to be ready.</summary>
    readonly List<TemporaryFishery> waters = [];

    public override bool LoadingRequired => true;

    protected override void OverrideLoadingState() =>
        StateMachine.OverrideLoadingState<GenericWindowLoadingState>().Setup(new(0));

    /// <summary>Water, rod and lure of the arena; the player's own come back when he leaves.</summary>
    protected override async Task<bool> LoadDependencies()
    {
        await ShowFishery();
        // True also when the spot has no usable assets: ShowFishery then returns without a new
        // water, and the window opens all the same.
        return true;
    }

    /// <summary>
    /// Takes the spot and rod that are current at the time of the call, so a change of spot must
    /// have reached the model before this runs. Both the first load and Change come through here.
    /// </summary>
    async Task ShowFishery()
    {
        var arena = Context.Game.ArenaManager;
        // Without any the player fishes where he is.
        if (arena.FishingSpotModel.GetFisheryAssets() is not { } assets)
            return;
        var shown = await Context.Game.FisheryManager.ShowTemporaryFishery(
            assets,
            arena.RodModel.RodAssets?.ModelTemplate,
            arena.FishingSpotModel.LureAsset,
            arena.RodModel.RodAssets?.LineTemplate
        );
        // The state can be destroyed while the water loads. Its release may then have gone through
        // the list already, so a late water has to be disposed of here.
        if (IsDestroyed)
            shown.Dispose();
        else
            waters.Add(shown);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        EventDispatcher.RegisterEvent(Controller.ChangeFishery, () => MainThread.Forget(Change()));
    }

    /// <summary>
    /// The panel covers the screen while the next water loads. The finally block hides it after a
    /// failed load too, but leaves the controller alone once the state is destroyed.
    /// </summary>
    async Task Change()
    {
        Controller.ShowLoadingPanel(true);
        try
        {
            await ShowFishery();
        }
        finally
        {
            if (!IsDestroyed)
                Controller.ShowLoadingPanel(false);
        }
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        // A change of spot adds a water without disposing of the one before, so after the first
        // load and two changes, each with assets, three are disposed of here.
        waters.ForEach(water => water.Dispose());
    }
}

/// <inheritdoc cref="ArenaFisheryState"/>
public sealed class ArenaFisheryController
    : BaseMainController<ArenaFisheryMainView, ArenaFishingSpotModel, ArenaContext>
{
    readonly ArenaResultsController results = new();
    readonly ArenaFisheryFishingController fishing = new();
    readonly ArenaSonarController sonar = new();
    readonly ArenaAvatarsController avatars = new();
    readonly CurrencyPanelController currencies = new();

    /// <summary>
    /// The Id of the spot whose water was last asked for. ShowSpot compares against it.
    /// </summary>
    string spot = "";
    /// <summary>
    /// Set once and not reset, so the sound, the ribbon and the way out are started at most once
    /// for each controller.
    /// </summary>
    bool isLeaving;

    /// <summary>Another spot has been chosen: it lies in another water.</summary>
    public OrderedDelegate ChangeFishery { get; } = new();

    ArenaManager Arena => Context.Game.ArenaManager;

    /// <summary>
    /// Needs a dashboard reply to have reached the spot model before: its Update sets Content and
    /// FishingPriceModel, and both are used here without a check for null.
    /// </summary>
    protected override void SetupControllers()
    {
        base.SetupControllers();
        // LoadDependencies has asked for this spot's water already. With its Id noted, a first
        // ShowSpot for the same spot does not load it again.
        spot = Model.CurrentFishingSpotContent.Id;
        SetupChild(results, View.results, Arena.InfoModel);
        SetupChild(fishing, View.fishingView, Model);
        SetupChild(sonar, View.arenaSonarView, Arena.SonarModel);
        SetupChild(avatars, View.avatarsView, Arena.LiveUpdateModel);
        SetupChild(
            currencies,
            View.currencyPanelView,
            new CurrencyPanelModel(
                Arena.WalletFor(Model.FishingPriceModel!.SonarPrice, Model.FishingPriceModel.FishingPrice)
            )
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowSpot);
        ModelObserver.Observe(Arena.InfoModel, ShowArena);
        ModelObserver.Observe(Arena.InfoModel.ArenaIsEnding, View.Hurry);
    }

    void ShowSpot()
    {
        if (spot == Model.CurrentFishingSpotContent.Id)
            return;
        // Noted before the event is raised, so another notification for the same spot during the
        // load does not start a second one.
        spot = Model.CurrentFishingSpotContent.Id;
        ChangeFishery.Invoke();
    }

    /// <summary>
    /// Runs on each change of the arena's info: it hides the timer once that has run out and sets
    /// up the list of fish anew.
    /// </summary>
    void ShowArena()
    {
        View.timer.Node.Active = !Arena.InfoModel.Timer.IsFinished;
        View.timer.Setup(Arena.InfoModel.Timer);
        View.fishListContainer.Setup(
            new TkUniformListAdapter<
                ArenaFishPreviewController,
                ArenaFishPreviewView,
                ArenaFishPreviewModel,
                ArenaContext
            >(this, ArenaFishPreviewView.Small, Arena.InfoModel.Fish).WithContext(Context)
        );
        // While another state covers this one, leaving is put off: OnResumeState asks again when
        // the player is back.
        if (Status == Status.Active)
            LeaveWhenOver();
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        LeaveWhenOver();
    }

    /// <summary>The player sees that it is over, and stands at home, where both clans have their points.</summary>
    void LeaveWhenOver()
    {
        if (isLeaving || Arena.InfoModel.Status != ArenaStatus.Finished)
            return;
        isLeaving = true;
        MainThread.Forget(Leave());

        // The token is cancelled on release, so a player who has left by himself meanwhile is not
        // moved again. States are popped only if the animation has played through and this state
        // is on top once more.
        async Task Leave()
        {
            Sound.PlaySoundEffect(SoundName.PVP_WIN_DONG);
            // Who has gone to the shop just then is not torn out of it.
            if (await View.timeoutAnimation.PlayAsync(GetCancellationTokenOnRelease()) && await IsBackOnTop())
                Context.PopManyStates(static state => state is ArenaDashboardState);
        }
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        // The sonar model belongs to the ArenaManager and can outlive this screen, so it is turned
        // off rather than left on for the next visit.
        Arena.SonarModel.TurnOff();
    }

    public void ShowLoadingPanel(bool isShown)
    {
        if (isShown)
            View.loadingPanelElement.ForceSetup(new());
        else
            MainThread.Forget(View.loadingPanelElement.Hide());
    }
}

/// <inheritdoc cref="ArenaFisheryState"/>
public sealed class ArenaFisheryMainView : TkMainView<ArenaFishingSpotModel>
{
    public required LoadingPanelElement loadingPanelElement;
    public required CurrencyPanelView currencyPanelView;
    public required ArenaResultsView results;
    public required ArenaFisheryFishingView fishingView;
    public required ArenaSonarView arenaSonarView;
    public required ArenaAvatarsView avatarsView;
    public required ViewContainer fishListContainer;
    public required TimerTextCanvas timer;

    /// <summary>There is little time left.</summary>
    public required Sequence timerAnimation;

    /// <summary>It is over.</summary>
    public required Sequence timeoutAnimation;

    public void Hurry(bool isEnding)
    {
        // The pulse loops without end, so rewinding is what ends it and brings the timer back to
        // its usual size. A repeated true leaves a running pulse alone instead of starting it
        // over.
        if (!isEnding)
            timerAnimation.Rewind();
        else if (!timerAnimation.IsPlaying)
            timerAnimation.Play();
    }

    [Window(typeof(ArenaFisheryState), ShowFishery = true)]
    public static readonly Template<ArenaFisheryMainView> Window = new(
        "arena/water",
        ui =>
        {
            ui.Place(Fill);
            var stage = ui.Stage();
            var avatars = stage.Put(ArenaAvatarsView.Element, Fill);
            var results = stage.Put(ArenaResultsView.Element, Top(180));
            var title = stage.Phrase(Top(66).Wide(360).Up(-14), Skin.Text.Title.Sized(56).Edged(), "arena.title");
            var timer = stage.Put(Countdowns.Edged, Top(44).Wide(200).Up(-96).Along(20));
            var over = stage.Ribbon(Centre(900, 76).Up(60), "arena.ends").Node.Parent!;
            // The ribbon lies across the middle of the stage all the time, only transparent.
            // Without BlocksPointer = false it would catch clicks meant for what is beneath it.
            over.Add(new CanvasGroup { BlocksPointer = false, Alpha = 0 });
            var loading = ui.Put(LoadingPanelElement.Panel, Fill);
            // Starts switched off, because the first water is loaded before the window opens.
            // ShowLoadingPanel brings it up for later ones.
            loading.SetRootActive(false);
            // The length of timeoutAnimation is also the delay before the player is taken away,
            // since Leave awaits all of it: fading in, a hold of 1.8 seconds and fading out.
            return new()
            {
                closeButton = stage.RoundButton(Spot(0, 1, 80, 80).Inset(24, 26, 0, 0), "back"),
                results = results,
                timer = timer,
                avatarsView = avatars,
                fishListContainer = stage.List(Left(390).High(700).Along(18).Up(-36), Flow.Down(6, new(8, 12, 8, 12))),
                currencyPanelView = stage.Put(Currencies.Panel, Spot(0, 0, 300, 60).Inset(20, 0, 0, 26)),
                fishingView = stage.Put(ArenaFisheryFishingView.Element, Spot(1, 0, 900, 640)),
                arenaSonarView = stage.Put(ArenaSonarView.Element, Centre(1180, 600).Along(70)),
                loadingPanelElement = loading,
                timerAnimation = timer.Node.Add(
                    new Sequence(Step.Scale(timer, 1.25f, .3f), Step.Scale(timer, 1, .5f)) { Loops = -1 }
                ),
                timeoutAnimation = ui.Sequence(
                    Step.Fade(over, 1, .3f),
                    Step.Join(Step.Punch(over, .2f, .6f)),
                    Step.Wait(1.8f),
                    Step.Fade(over, 0, .3f)
                ),
            };
        }
    )
    {
        Open = ArenaExamples.Water,
    };
}
