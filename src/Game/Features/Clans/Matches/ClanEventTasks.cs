using System.Numerics;
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>What everybody can do for the clan today.</summary>
public sealed class ClanEventTasksPanelController(ClanEventModel match)
    : BaseController<ClanEventTasksPanelView, ClanEventIntervalModel, TarnhookContext>
{
    ClanEventManager Matches => Context.Game.ClanEventManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.ShowTime(Model));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.beginsIn.Finished, AskWhetherItBegins);
        Dispatcher.RegisterEvent(View.GoClicked, row => Matches.OpenShortcut(row.Model, match));
        Dispatcher.RegisterEvent(
            View.GoalDebugClicked,
            (goal, isAll) => Matches.RequestCompleteGoalWithDebug(goal, match, isAll)
        );
        Dispatcher.RegisterEvent(
            View.RankingClicked,
            row =>
                Context.ChangeState<ClanGoalRankingWindowState, ClanGoalRankingModel>(
                    new(row.Model, match, row.Node),
                    ChangeStateFlag.Add
                )
        );
    }

    void AskWhetherItBegins()
    {
        if (Model is { Status: EventTargetGroupStatus.APPROACHING, TimeToStart.IsFinished: true })
            MainThread.Forget(Matches.Refresh(blockInput: false));
    }
}

/// <inheritdoc cref="ClanEventTasksPanelController"/>
public sealed class ClanEventTasksPanelView : BaseView<ClanEventIntervalModel>
{
    public required ViewContainer goals;

    /// <summary>Its stage is to come, or over, while the match goes on.</summary>
    public required Node soon,
        over;
    public required TimerTextCanvas beginsIn;

    public OrderedDelegate<ClanEventGoalElement> GoClicked { get; } = new();
    public OrderedDelegate<ClanEventGoalElement> RankingClicked { get; } = new();

    /// <summary>For developers: once, or all that is missing.</summary>
    public OrderedDelegate<ClanEventGoalModel, bool> GoalDebugClicked { get; } = new();

    protected override void OnModelChanged(ClanEventIntervalModel? oldModel, ClanEventIntervalModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        goals.Setup(
            new TkUniformListAdapter<ClanEventGoalModel>(ClanEventGoalElement.Ticket, newModel.Goals).WithAction(
                element =>
                {
                    var row = (ClanEventGoalElement)element;
                    (row.GoClicked, row.RankingClicked) = (GoClicked.Invoke, RankingClicked.Invoke);
                    row.GoalDebugClicked = GoalDebugClicked.Invoke;
                }
            )
        );
    }

    public void ShowTime(ClanEventIntervalModel stage)
    {
        soon.Active = stage.Status == EventTargetGroupStatus.APPROACHING;
        over.Active = stage.Status == EventTargetGroupStatus.PAST;
        beginsIn.Setup(stage.TimeToStart);
    }

    public static readonly Template<ClanEventTasksPanelView> Page = new(
        "clans/match-tasks",
        ui =>
        {
            ui.Place(Centre(1848, 460));
            var goals = ui.List(Fill.High(460), Flow.Right(14).InMiddle());
            // Where the button of the easiest would be.
            var sign = Bottom(64).Wide(460).Up(6);
            var (soon, over) = (ui.Panel(sign, Skin.Small), ui.Panel(sign, Skin.Small));
            soon.Phrase(Left(230), Skin.Text.Value.Sized(32).ToRight, "events.beginsIn");
            over.Phrase(Fill, Skin.Text.Value.Sized(32), "events.over");
            return new()
            {
                goals = goals,
                soon = soon.Node,
                over = over.Node,
                beginsIn = soon.Put(Countdowns.Text, Right(200).High(40).Along(-10)),
            };
        }
    );
}

/// <summary>A goal: how often the player has done it, what all have brought with it, and the ways there.</summary>
public sealed class ClanEventGoalElement : BaseElement<ClanEventGoalModel>
{
    public required LoadableImage icon;

    /// <summary>A goal that leads to the arena has it behind its words.</summary>
    public required LoadableImage arenaGoalBackground;
    public required Label descriptionText;
    public required Label pointsPerContribution;
    public required Bar playerAmountBar;
    public required Label playerAmountText;
    public required Label clanScoreText;
    public required TkButton rankingButton;
    public required TkButton goButton;
    public required Label onlyForChampionsText;

    /// <summary>Also seen by the champions themselves.</summary>
    public required Node onlyForChampionsMark;
    public required Node debugButtons;
    public required TkButton passGoalDebugButton;
    public required TkButton fillGoalDebugButton;

    [States("open", "done", "blocked")]
    public required TarnhookStateSwitch stateSwitch;

    public Action<ClanEventGoalElement>? GoClicked { get; set; }
    public Action<ClanEventGoalElement>? RankingClicked { get; set; }
    public Action<ClanEventGoalModel, bool>? GoalDebugClicked { get; set; }

    public const float Width = 1320,
        Height = 146;

    public static readonly Template<ClanEventGoalElement> Row = new(
        "clans/match-goal",
        ui =>
        {
            ui.Place(Centre(Width, Height));
            var plate = ui.Panel(Fill.Inset(6, 4, 6, 4), Skin.Panel with { Nets = false, Shadow = 4 });
            var arena = plate.FramedPicture(Fill.Inset(6, 6, 6, 6), shade: .7f, radius: 20, hasRim: false);
            var text = plate.Child(Fill.Inset(126, 12, 560, 12), "Text");
            var bar = text.Bar(Bottom(36).Up(4), Skin.Blue);
            var go = plate.Button(Right(180).High(76).Along(-24), Skin.Blue, "events.go");
            var done = plate.Icon(Right(70).High(70).Along(-80), "check");
            var debug = plate.Child(Spot(0, 1, 130, 56).Inset(-8, -8, 0, 0), "Debug");
            var only = plate.Text(Right(190).Along(-18), Skin.Text.Small with { Wrap = true });
            return new()
            {
                arenaGoalBackground = arena,
                icon = plate.Image(Left(88).High(88).Along(20)),
                descriptionText = text.Text(Top(54), Skin.Text.Value.Sized(34).ToLeft),
                playerAmountBar = bar,
                playerAmountText = bar.Text(Fill, Skin.Text.Small.Edged()),
                pointsPerContribution = plate.Text(
                    Spot(1, 1, 200, 50).Inset(0, 14, 330, 0),
                    Skin.Text.Value.Sized(30).In(Skin.Sun)
                ),
                clanScoreText = plate.Text(Spot(1, 0, 200, 44).Inset(0, 0, 330, 14), Skin.Text.Label),
                rankingButton = plate.RoundButton(Right(76).High(76).Along(-230), "friends"),
                goButton = go,
                debugButtons = debug,
                passGoalDebugButton = debug.RoundButton(Left(56), "plus"),
                fillGoalDebugButton = debug.RoundButton(Right(56), "check"),
                onlyForChampionsText = only,
                onlyForChampionsMark = plate.Icon(Spot(0, 0, 48, 48).Along(76).Up(12), "crown").Node,
                stateSwitch = ui.Switch("open", "done", "blocked").Show(done, "done").Show(only, "blocked"),
            };
        }
    );

    /// <summary>On paper, and pressed itself; only the easiest wears a button.</summary>
    public static readonly Template<ClanEventGoalElement> Ticket = new(
        "clans/match-ticket",
        ui =>
        {
            ui.Place(Centre(358, 450));
            var paper = ui.Tile(Fill.Inset(4, 14, 4, 46), Skin.Sheet);
            var arena = paper.FramedPicture(Top(150).Inset(8, 8, 8, 0), radius: 6, hasRim: false);
            var bar = paper.Bar(Top(38).Inset(26, 214, 26, 0), Skin.Gold, isOnPaper: true);
            var go = ui.Button(Bottom(72).Wide(250).Up(12), Skin.Red, "events.go");
            var done = paper.Icon(Spot(1, 1, 84, 84).Along(10).Up(14), "check");
            var debug = paper.Child(Spot(0, 1, 130, 56), "Debug");
            var only = paper.Text(
                Bottom(84).Inset(20, 0, 84, 0).Up(6),
                Skin.Text.OnPaper.Sized(24) with
                {
                    Wrap = true,
                }
            );
            var clan = paper.Text(Bottom(40).Inset(26, 0, 100, 0).Up(46), Skin.Text.OnPaper.Sized(26).ToLeft);
            return new()
            {
                paper = paper,
                arenaGoalBackground = arena,
                icon = paper.Image(Top(124).Wide(310).Up(-10)),
                descriptionText = paper.Text(
                    Top(72).Inset(20, 136, 20, 0),
                    Skin.Text.Value.Sized(32).In(Skin.OnPaper) with
                    {
                        Wrap = true,
                    }
                ),
                playerAmountBar = bar,
                playerAmountText = bar.Text(Fill, Skin.Text.Value.Sized(26).In(Skin.OnPaper)),
                pointsPerContribution = paper.Text(
                    Top(50).Inset(20, 256, 20, 0),
                    Skin.Text.Value.Sized(34).In(Colour.Hex("#8A5A0C"))
                ),
                clanScoreText = clan,
                rankingButton = paper.RoundButton(Spot(1, 0, 64, 64).Along(-16).Up(34), "friends"),
                goButton = go,
                debugButtons = debug,
                passGoalDebugButton = debug.RoundButton(Left(56), "plus"),
                fillGoalDebugButton = debug.RoundButton(Right(56), "check"),
                onlyForChampionsText = only,
                onlyForChampionsMark = paper.Icon(Spot(0, 1, 48, 48).Inset(22, 256, 0, 0), "crown").Node,
                stateSwitch = ui.Switch("open", "done", "blocked")
                    .Show(clan, "open", "done")
                    .Show(done, "done")
                    .Show(only, "blocked"),
            };
        }
    );

    /// <summary>Of a ticket.</summary>
    TkButton? paper;

    bool CanGo => Model is { CanBeDone: true, HasWay: true };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goButton.OnClick, () => GoClicked?.Invoke(this));
        if (paper is not null)
            Listen(
                paper.OnClick,
                () =>
                {
                    if (CanGo)
                        GoClicked?.Invoke(this);
                }
            );
        Listen(rankingButton.OnClick, () => RankingClicked?.Invoke(this));
        Listen(passGoalDebugButton.OnClick, () => GoalDebugClicked?.Invoke(Model, false));
        Listen(fillGoalDebugButton.OnClick, () => GoalDebugClicked?.Invoke(Model, true));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
    }

    void UpdateElement()
    {
        icon.Setup(
            (paper is null ? null : FishFor(Model.Content)?.AssetModel?.ToDefaultEntry())
                ?? AssetBundleEntryModel.Create("icons", IconOf(Model.Content.Type)).ToDefaultEntry()
        );
        arenaGoalBackground.Node.Parent!.Active = Model.IsArenaGoal;
        if (Model.IsArenaGoal)
            arenaGoalBackground.Setup(Model.ArenaGoalBackground.ToDefaultEntry());
        descriptionText.Text = Model.Description;
        pointsPerContribution.Text = Model.Content.PointsForContributionSpecified
            ? Phrasel.GetPhrasel("match.perTime", Model.Content.PointsForContribution)
            : "";
        clanScoreText.Text = Model.ClanContributionLimit is > 0 and var most
            ? Phrasel.GetPhrasel("match.clanOf", Model.ClanContributions, most)
            : Phrasel.GetPhrasel(
                "match.clan",
                // What stands above it counts fish, and other deeds.
                Model.Content.UseWeightUnit
                    ? Model.ClanScoreText
                    : Phrasel.GetPhrasel("championshipWindow_score", (int)Model.ClanScore)
            );
        debugButtons.Active = Config.DebugButtonsShown && Model is { IsFinished: false, IsPlayerFinished: false };
        int limit = Model.PlayerContributionLimit ?? 0;
        playerAmountBar.Value = limit > 0 ? (float)Model.PlayerContributions / limit : 0;
        // Without an end there is nothing to count, only what it has brought.
        playerAmountText.Text =
            limit > 0
                ? Phrasel.GetPhrasel("match.mine", Model.PlayerContributions, limit)
                : Phrasel.GetPhrasel("match.mineAll", Model.PlayerScoreText);
        onlyForChampionsMark.Active = Model.IsOnlyForChampions;
        onlyForChampionsText.Text = Model.AllowedChampionsPlaces is { } places
            ? Phrasel
                .GetPhrasel("new_tournament_setup_champions_only_with_places")
                .Replace("{places}", string.Join(", ", places))
            : Phrasel.GetPhrasel("new_tournament_setup_champions_only");
        goButton.Node.Active = CanGo && (paper is null || (Model.IsEasiest && LiveContent.Settings.GoGoButtonEnabled));
        stateSwitch.ChangeState(
            Model.IsBlocked ? "blocked"
            : Model.IsFinished || Model.IsPlayerFinished ? "done"
            : "open"
        );
    }

    /// <summary>One of the player's water that counts.</summary>
    static FishContentModel? FishFor(ClanEventGoalContentModel goal) =>
        goal.Type == ClanEventGoalType.CATCH_FISH
            ? Game.Instance.FisheryManager.CurrentFisheryModel?.ContentItem.Fish.FirstOrDefault(fish =>
                goal.FishRarity is not { } counted
                || counted.StartsWith(fish.Rarity.ToString(), StringComparison.Ordinal)
            )
            : null;

    static string IconOf(ClanEventGoalType type) =>
        type switch
        {
            ClanEventGoalType.UPGRADE_LURE or ClanEventGoalType.GET_LURE => "lure",
            ClanEventGoalType.DONATE_LURE => "heart",
            ClanEventGoalType.PLAY_DUEL or ClanEventGoalType.DUEL_WIN_STREAK => "duel",
            ClanEventGoalType.OPEN_BOOSTER or ClanEventGoalType.OPEN_CHEST => "gift",
            ClanEventGoalType.USE_BUFF or ClanEventGoalType.GET_BUFF => "sonar",
            ClanEventGoalType.ADD_CHEST_HOOK => "hook",
            ClanEventGoalType.GET_ARENA_POINTS or ClanEventGoalType.FINISH_ARENA => "trophy",
            ClanEventGoalType.GET_ROD or ClanEventGoalType.EVOLVE_ROD or ClanEventGoalType.REDRAW_ROD => "rod",
            _ => "fish",
        };
}

/// <param name="SourceTransform">The row that was pressed.</param>
public sealed record ClanGoalRankingModel(ClanEventGoalModel EventGoal, ClanEventModel Event, Node SourceTransform)
    : IModel;

/// <summary>Who has given how much to one goal.</summary>
public sealed class ClanGoalRankingWindowState
    : BaseWindowState<
        ClanGoalRankingWindowState,
        ClanGoalRankingMainController,
        ClanGoalRankingMainView,
        ClanGoalRankingModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanGoalRankingWindowState"/>
public sealed class ClanGoalRankingMainController
    : BaseMainController<ClanGoalRankingMainView, ClanGoalRankingModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.bestPlayersContainer.Setup(
            RankingRowController.List(
                this,
                Model
                    .EventGoal.Ranking.Where(row => row.Score > 0 || row.IsMe)
                    .Select(row => new RankingRowModel(row.Place, row.Player, row.ScoreText)
                    {
                        Reward = ClanChampions.Crown(row.IsChampion),
                    })
            )
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.GoClicked,
            () => Context.Game.ClanEventManager.OpenShortcut(Model.EventGoal, Model.Event)
        );
        Dispatcher.RegisterEvent(View.closeButton.OnClick, Close);
    }

    async Task Close()
    {
        await View.FlyBack();
        Context.GoBackToPreviousState();
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        View.Lift();
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        View.PutBack();
    }
}

/// <summary>The goal that was pressed comes out of its list, and goes back there when the window closes.</summary>
public sealed class ClanGoalRankingMainView : BaseMainView<ClanGoalRankingModel>
{
    const float Flight = .35f,
        Return = .2f;

    public required TkButton closeButton;
    public required ClanEventGoalElement goalElement;
    public required ViewContainer bestPlayersContainer;

    /// <summary>All but the goal.</summary>
    public required Node frame;

    public OrderedDelegate GoClicked { get; } = new();

    Vector2? place;

    protected override void OnModelChanged(ClanGoalRankingModel? oldModel, ClanGoalRankingModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        goalElement.GoClicked = _ => GoClicked.Invoke();
        goalElement.Setup(newModel.EventGoal);
        goalElement.rankingButton.Node.Active = false;
    }

    public void Lift()
    {
        place ??= goalElement.Node.AnchoredPosition;
        goalElement.Node.WorldPosition = Model.SourceTransform.WorldPosition;
        Sequence.Run(Model.SourceTransform, Step.Fade(Model.SourceTransform, 0, 0));
        Sequence.Run(goalElement, Step.Anchored(goalElement, place.Value, Flight, Curve.EaseOut));
        Sequence.Run(frame, Step.Fade(frame, 0, 0), Step.Wait(Flight / 2), Step.Fade(frame, 1, Flight / 2));
    }

    public Task FlyBack()
    {
        var way = goalElement.Node.Parent!.FromWorld(Model.SourceTransform.WorldPosition) - goalElement.Node.Position;
        Sequence.Run(frame, Step.Fade(frame, 0, Return));
        return Sequence.RunAsync(
            goalElement,
            CancellationToken.None,
            Step.By(goalElement, new(way.X, way.Y), Return, Curve.EaseInOut)
        );
    }

    /// <summary>Whichever way the window was left: the list may show something else in this row by now.</summary>
    public void PutBack() => Sequence.Run(Model.SourceTransform, Step.Fade(Model.SourceTransform, 1, 0));

    [Window(typeof(ClanGoalRankingWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanGoalRankingMainView> Window = new(
        "clans/goal-ranking",
        ui =>
        {
            var frame = ui.Child(Fill, "Frame");
            var popup = frame.PopupWindow(Centre(1400, 940), "match.who", thing: "friends");
            return new()
            {
                frame = frame,
                closeButton = popup.Close,
                bestPlayersContainer = popup.List(Fill.Inset(270, 236, 260, 34), Flow.Down(8)),
                goalElement = ui.Stage()
                    .Put(
                        ClanEventGoalElement.Row,
                        Centre(ClanEventGoalElement.Width, ClanEventGoalElement.Height).Up(296)
                    ),
            };
        }
    )
    {
        Open = ClanExamples.In(OpenFirst),
    };

    static async Task OpenFirst(Game game)
    {
        await game.ClanEventManager.Refresh();
        if (game.ClanEventManager.MainEventModel is { TargetGroups: [var group, ..] } match)
            game.GameStateMachine.ChangeState<ClanGoalRankingWindowState, ClanGoalRankingModel>(
                new(group.Goals[0], match, new()),
                ChangeStateFlag.Add
            );
    }
}
