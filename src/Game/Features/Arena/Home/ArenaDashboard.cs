using Tarnhook.Content;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>The home of an arena: both clans above the water, the rivals below, and the ways to them.</summary>
public sealed class ArenaDashboardState
    : BaseWindowState<ArenaDashboardState, ArenaDashboardController, ArenaDashboardView, ArenaModel, ArenaContext>
{
    protected override void OnStartState()
    {
        base.OnStartState();
        Context.Game.ArenaManager.EnterArena();
    }

    protected override void OnReleaseState()
    {
        Context.Game.ArenaManager.LeaveArena();
        base.OnReleaseState();
    }
}

/// <inheritdoc cref="ArenaDashboardState"/>
public sealed class ArenaDashboardController : BaseMainController<ArenaDashboardView, ArenaModel, ArenaContext>
{
    [OfPlayer]
    const string OPENED_TUTORIAL_ON_FIRST_ENTER_KEY = "arenaOpenedTutorialOnFirstEnter";

    readonly ArenaResultsController results = new();
    readonly ArenaFishPreviewController champion = new();
    readonly CurrencyPanelController currencies = new();

    ArenaManager Arena => Context.Game.ArenaManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(results, View.resultsPanel, Model);
        var price = Arena.FishingSpotModel.FishingPriceModel!;
        SetupChild(
            currencies,
            View.currencyPanel,
            new CurrencyPanelModel(Arena.WalletFor(Arena.RodModel.UpgradePrice, price.SonarPrice, price.FishingPrice))
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowArena);
        ModelObserver.Observe(Arena.RodModel, ShowRod);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.EnterFisheryButtonClicked, EnterFishery);
        Dispatcher.RegisterEvent(View.TutorialButtonClicked, Explain);
        Dispatcher.RegisterEvent(View.rankingButton.OnClick, OpenRanking);
        Dispatcher.RegisterEvent(View.goalsButton.OnClick, () => Arena.OpenLockedFishWindow(null));
        Dispatcher.RegisterEvent(
            View.rod.button.OnClick,
            () => Context.ChangeState<ArenaRodWindowState, ArenaRodModel>(Arena.RodModel)
        );
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (Prefs.Int(OPENED_TUTORIAL_ON_FIRST_ENTER_KEY) != 0)
            return;
        Prefs.Set(OPENED_TUTORIAL_ON_FIRST_ENTER_KEY, 1);
        Explain();
    }

    void ShowRod() =>
        View.rod.Show(Arena.RodModel, Arena.FishingSpotModel.Content, isOpen: Model.Status == ArenaStatus.Active);

    void ShowArena()
    {
        ShowRod();
        var keys = LiveContent.ArenaGlobalSettings.Phrasels;
        View.Show(
            Model,
            Model.Status switch
            {
                ArenaStatus.Approaching => keys.timerPrefixApproachingPhraselId,
                ArenaStatus.Active => keys.timerPrefixInProgressPhraselId,
                ArenaStatus.Finished => Model.IsAhead ? "arena.over.won" : "arena.over.lost",
                _ => keys.timerPrefixFinishedPhraselId,
            } ?? "",
            hasGoals: !Arena.LockedFishModel.IsEmpty
        );
        if (Model.Fish.Count == 0)
            return;
        // The strongest one has the depth to itself.
        SetupChild(champion, View.champion, Model.Fish[^1]);
        View.fishPanel.Setup(
            new TkUniformListAdapter<
                ArenaFishPreviewController,
                ArenaFishPreviewView,
                ArenaFishPreviewModel,
                ArenaContext
            >(this, ArenaFishPreviewView.Element, Model.Fish.Take(Model.Fish.Count - 1)).WithContext(Context)
        );
    }

    void EnterFishery()
    {
        if (Model.Status == ArenaStatus.Active)
            Context.ChangeState<ArenaFisheryState, ArenaFishingSpotModel>(Arena.FishingSpotModel);
        else if (Model.Status == ArenaStatus.NotAvailable)
            View.ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(View.enterButton, "ArenaUnavailableTooltip", isPhraselText: true),
                true
            );
    }

    void Explain()
    {
        var key = LiveContent.ArenaGlobalSettings.Phrasels.tutorialWindowPhraselId;
        if (LiveContent.GetFeatureTutorialWindowContentModel(key ?? "") is { } help)
            Context.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(help);
        else
            Log.Error($"Invalid Tutorial phrasel ID {key}", "Arena");
    }

    async Task OpenRanking()
    {
        var reply = await Arena.GetArenaRanking(Model.Id);
        Context.ChangeState<ArenaRankingState, ArenaRankingModel>(
            new(reply, Context.Game.PlayerManager.Player.Profile, Arena.LiveUpdateModel)
        );
    }
}

/// <inheritdoc cref="ArenaDashboardState"/>
public sealed class ArenaDashboardView : TkMainView<ArenaModel>
{
    /// <summary>Side by side; of more the rest is scrolled to.</summary>
    const int VisibleFishCount = 4;

    public required GroundFace background;
    public required ArenaResultsView resultsPanel;
    public required Label over;
    public required TimerTextCanvas timer;
    public required Label duration;
    public required ViewContainer fishPanel;
    public required ViewContainerAnchor anchor;
    public required TkButton leftButton;
    public required TkButton rightButton;
    public required ArenaFishPreviewView champion;
    public required ArenaDashboardRodView rod;

    /// <summary>Pale until it begins.</summary>
    public required IReadOnlyList<CanvasGroup> awaited;
    public required CurrencyPanelView currencyPanel;
    public required TkButton rankingButton;
    public required TkButton goalsButton;
    public required TkButton tutorialButton;
    public required TkButton enterButton;

    public OrderedDelegate EnterFisheryButtonClicked { get; } = new();
    public OrderedDelegate TutorialButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(enterButton.OnClick, EnterFisheryButtonClicked.Invoke);
        Listen(tutorialButton.OnClick, TutorialButtonClicked.Invoke);
        Listen(leftButton.OnClick, () => Scroll(-1));
        Listen(rightButton.OnClick, () => Scroll(1));
    }

    protected override void OnModelChanged(ArenaModel? oldModel, ArenaModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        background.Show(LiveContent.ArenaGlobalSettings.DashboardBackground);
    }

    void Scroll(int by) =>
        anchor.MoveToElement(Math.Clamp(anchor.GetNearestElement() + by, 0, Math.Max(0, fishPanel.ElementsCount - 1)));

    public void Show(ArenaModel arena, string prefix, bool hasGoals)
    {
        var isOver = arena.Status is not (ArenaStatus.Approaching or ArenaStatus.Active);
        // Not every server tells when it ends.
        timer.Node.Active = !isOver && !arena.Timer.IsFinished;
        timer.Prefix = $"{Phrasel.GetPhrasel(prefix)} ";
        timer.Setup(arena.Timer);
        over.Node.Active = isOver;
        over.Text = Phrasel.GetPhrasel(prefix);
        duration.Node.Active = arena.Status == ArenaStatus.Approaching;
        duration.Text =
            $"{Phrasel.GetPhrasel(LiveContent.ArenaGlobalSettings.Phrasels.durationPrefixPhraselId ?? "")} {Timer.RemainingTimeToStringShorten(arena.ArenaDuration)}";
        foreach (var part in awaited)
            part.Alpha = arena.Status == ArenaStatus.Approaching ? .5f : 1;
        enterButton.Interactable = arena.Status != ArenaStatus.Finished && arena.Status != ArenaStatus.Approaching;
        goalsButton.Node.Active = hasGoals;
        leftButton.Node.Active = rightButton.Node.Active = arena.Fish.Count - 1 > VisibleFishCount;
    }

    /// <summary>Where the water begins, from above.</summary>
    const float Surface = .24f;

    [Window(typeof(ArenaDashboardState))]
    public static readonly Template<ArenaDashboardView> Window = new(
        "arena/home",
        ui =>
        {
            var water = ui.Ground(Fill, Ground.CutWater);
            water.Line = Surface;
            // The stronger a fish is, the deeper it lives.
            var depth = ui.Box(Fill, Colour.White);
            depth.Node.AnchorMax = new(1, 1 - Surface);
            var dark = Colour.Hex("#04203C");
            (depth.Ramp, depth.RampAngle) = (
                new((0, dark with { A = .1f }), (.4f, dark with { A = .5f }), (1, dark with { A = .82f })),
                -90
            );
            depth.CatchesPointer = false;
            var stage = ui.Stage();
            var champion = stage.Put(ArenaFishPreviewView.Champion, Spot(.5f, 0, 900, 470).Up(58));
            var list = stage.List(Spot(.5f, .614f, 1800, 350), Flow.Right(6).InMiddle());
            var rod = stage.Put(ArenaDashboardRodView.Element, Spot(0, 0, 620, 420));
            var head = stage.Put(ArenaResultsView.Element, Top(180));
            var title = stage.Phrase(Top(78).Wide(360).Up(-18), Skin.Text.Title.Sized(66).Edged(), "arena.title");
            var timer = stage.Put(Countdowns.Edged, Top(40).Wide(320).Up(-104).Along(10));
            return new()
            {
                background = water,
                resultsPanel = head,
                closeButton = stage.RoundButton(Spot(0, 1, 80, 80).Inset(24, 26, 0, 0), "back"),
                over = stage.Text(Top(40).Wide(340).Up(-104), Skin.Text.Value.Sized(32).Edged()),
                timer = timer,
                duration = stage.Text(Top(34).Wide(320).Up(-190), Skin.Text.Small.Sized(26).Edged()),
                fishPanel = list,
                anchor = list.Node.Add(
                    new ViewContainerAnchor
                    {
                        Container = list,
                        Pivot = new(0, .5f),
                        Target = new(0, .5f),
                    }
                ),
                leftButton = stage.RoundButton(Spot(0, .62f, 72, 72).Along(12), "back"),
                rightButton = stage.RoundButton(Spot(1, .62f, 72, 72).Along(-12), "right"),
                champion = champion,
                rod = rod,
                awaited =
                [
                    .. new[] { champion.Node, list.Node, rod.image.Node }.Select(part => part.Add(new CanvasGroup())),
                ],
                currencyPanel = stage.Put(Currencies.Panel, Spot(1, 0, 440, 60).Inset(0, 0, 44, 296)),
                rankingButton = stage.RoundButton(Spot(1, 0, 80, 80).Inset(0, 0, 354, 196), "trophy", "arena.ranking"),
                goalsButton = stage.RoundButton(Spot(1, 0, 80, 80).Inset(0, 0, 202, 196), "lock", "arena.goals"),
                tutorialButton = stage.RoundButton(
                    Spot(1, 0, 80, 80).Inset(0, 0, 50, 196),
                    "info",
                    "arena.help.button"
                ),
                enterButton = stage
                    .Button(Spot(1, 0, 396, 112).Inset(0, 0, 36, 28), Skin.Red, "arena.water", "cast")
                    .AsMain(),
            };
        }
    )
    {
        Open = ArenaExamples.Home,
    };
}

/// <summary>The player's rod in the arena, and the way to make it stronger.</summary>
public sealed class ArenaDashboardRodView : Component
{
    public required LoadableImage image;
    public required Label title;
    public required Label about;
    public required TkButton button;
    public required Label choices;

    /// <summary>What it can do now, as far as bonuses make it better: the rest stands beside the rod itself.</summary>
    public required IReadOnlyList<ArenaDashboardRodPerkPreview> perks;

    /// <param name="isOpen">Nothing can be done with it before or after the arena.</param>
    public void Show(ArenaRodModel rod, ArenaContentModel? arena, bool isOpen)
    {
        image.Setup(rod.Details?.RodDashboardImage.ToDefaultEntry());
        title.Text = Phrasel.GetPhrasel(
            "arena.rod.named",
            Phrasel.GetPhrasel(arena?.RodDashboardTitlePhrasel ?? ""),
            rod.RodLevel,
            rod.RodMaxLevel
        );
        var now = rod.RodPerks;
        foreach (var (preview, perk) in perks.Zip([now.DamagePerSecond, now.CriticalDmg, now.TimeToCatchFish]))
            if (perk is not null)
                preview.Setup(perk);
        about.Text = Phrasel.GetPhrasel(rod.HasNextLevel ? "arena.rod.grows" : "arena.rod.grown");
        about.Node.Active = button.Interactable = isOpen;
        choices.Node.Parent!.Active = isOpen && rod.IsBonusDrawAvailable;
    }

    public static readonly Template<ArenaDashboardRodView> Element = new(
        "arena/rod-panel",
        ui =>
        {
            ui.Place(Centre(620, 420));
            var image = ui.Image(Spot(0, 0, 720, 160).Along(-110).Up(138));
            // Its handle is held by somebody beyond the edge, and its tip ends before the bill of the champion.
            if (ui.IsMirrored)
                (image.Node.Scale, image.Node.Euler) = (new(-1, 1, 1), new(0, 0, -9));
            else
                image.Node.Euler = new(0, 0, 9);
            var button = ui.Button(Spot(0, 0, 280, 88).Inset(48, 0, 0, 28), Skin.Blue, "arena.rod", "up");
            return new()
            {
                image = image,
                title = ui.Text(Top(52).Inset(52, 0, 0, 0), Skin.Text.Heading.Sized(42).ToLeft.Edged()),
                about = ui.Text(
                    Top(40).Inset(52, 52, 0, 0),
                    Skin.Text.Value.Sized(30).In(Skin.Green.Light).ToLeft.Edged()
                ),
                perks =
                [
                    .. Enumerable
                        .Range(0, 3)
                        .Select(place =>
                            ui.Put(
                                ArenaDashboardRodPerkPreview.Element,
                                Spot(0, 0, 300, 34).Along(344).Up(90 - place * 35)
                            )
                        ),
                ],
                button = button,
                choices = button.Badge(Spot(1, 1, 44, 44).Up(10).Along(10)),
            };
        }
    )
    {
        Open = ArenaExamples.Home,
    };
}

/// <summary>One strength of the rod, small: what it is good for is said when it is pressed.</summary>
public sealed class ArenaDashboardRodPerkPreview : BaseView<ArenaRodPerkModel>
{
    public required LoadableImage icon;
    public required Label value;
    public required TkButton tooltipButton;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(tooltipButton.OnClick, () => ArenaRodPerkView.Explain(Model, icon, ControlAccess));
    }

    protected override void OnModelChanged(ArenaRodPerkModel? oldModel, ArenaRodPerkModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon.ToDefaultEntry());
        value.Text = $"{Phrasel.GetPhrasel(newModel.NamePhrasel)} {newModel.Format(newModel.CurrentValue)}";
    }

    public static readonly Template<ArenaDashboardRodPerkPreview> Element = new(
        "arena/perk-small",
        ui =>
        {
            ui.Place(Centre(300, 34));
            return new()
            {
                icon = ui.Image(Left(32).High(32)),
                value = ui.Text(Fill.Inset(42, 0, 0, 0), Skin.Text.Value.Sized(28).ToLeft.In(Colour.White).Edged()),
                tooltipButton = ui.Button(Fill, Colour.White with { A = 0 }),
            };
        }
    );
}
