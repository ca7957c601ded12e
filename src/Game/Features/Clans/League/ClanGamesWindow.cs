using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The league of the player's clan: rounds, ranking, finals, results.</summary>
public sealed class ClanGamesWindowState
    : BaseWindowState<
        ClanGamesWindowState,
        ClanGamesMainController,
        ClanGamesMainView,
        ClanGamesModel,
        TarnhookContext
    >;

/// <summary>The same of the highest league, to dream of.</summary>
public sealed class ClanGamesHighestLeagueWindowState
    : BaseWindowState<
        ClanGamesHighestLeagueWindowState,
        ClanGamesMainController,
        ClanGamesMainView,
        ClanGamesModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanGamesWindowState"/>
public sealed class ClanGamesMainController : BaseMainController<ClanGamesMainView, ClanGamesModel, TarnhookContext>
{
    const string Help = "new_tournament_setup_season_tooltip_tutorial_window";

    ClanSeasonManager Seasons => Context.Game.ClanSeasonManager;
    ClanGamesDashboardModel League => Model.ClanGamesDashboardModel;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.panels.Setup(this, [.. Pages], FirstPage);
    }

    IEnumerable<TabPage> Pages
    {
        get
        {
            yield return TabPage.Of(
                "schedule",
                "league.schedule",
                ClanGamesRoundScheduleView.Page,
                new ClanGamesRoundScheduleController(),
                League
            );
            yield return TabPage.Of(
                "clanRank",
                "league.clans",
                ClanGamesClanRankingView.Page,
                new ClanGamesClanRankingController(),
                Model
            );
            if (!Model.IsHighestLeague)
                yield return TabPage.Of(
                    "clanMateRank",
                    "league.champions",
                    ClanGamesChampionsRankingView.Page,
                    new ClanGamesChampionsRankingController(),
                    Model.ClanGamesChampionsRankingModel
                );
            yield return TabPage.Of(
                "playoffs",
                "league.finals",
                ClanGamesPlayoffsView.Page,
                new ClanGamesPlayoffsController(),
                League
            );
            yield return TabPage.Of(
                "results",
                "league.results",
                ClanGamesResultsView.Page,
                new ClanGamesResultsController(),
                League
            );
        }
    }

    /// <summary>Where something happens.</summary>
    string FirstPage =>
        League.MasterPlayoffs is { FinalRound.Status: ClanGamesRoundEntryStatus.FINISHED_ROUND } ? "results"
        : League.CheckIfPlayoffsStarted ? "playoffs"
        : "clanRank";

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(League, Show);
        ModelObserver.Observe(Seasons.ClanSeasonModel, Show);
        // Whenever another page is turned to, a round can have ended since.
        ModelObserver.Observe(View.panels.Selected, _ => Seasons.RefreshDynamicLeagueRoundsNotification());
    }

    void Show() =>
        View.Show(
            Seasons.ClanSeasonModel,
            Model,
            hasMatch: Context.Game.ClanEventManager.MainEventModel is { Status.State: EventState.Active }
        );

    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Renew());
    }

    /// <summary>When another week has begun, the window goes on with that.</summary>
    async Task Renew()
    {
        if (!Model.IsHighestLeague && Seasons.ClanSeasonModel.MatchmakingType == ClanSeasonMatchmakingType.CLASSIC)
        {
            await Seasons.GoOn(() => Status == Status.Active);
            return;
        }
        await Seasons.RequestUpdatedClanGamesDashboardModel(Model.IsHighestLeague, blockInput: false);
        if (Status != Status.Active)
            return;
        var now = Model.IsHighestLeague ? Seasons.HighestLeagueClanGamesModel : Seasons.CurrentLeagueClanGamesModel;
        if (now is null || now == Model)
            return;
        if (Model.IsHighestLeague)
            Context.ChangeState<ClanGamesHighestLeagueWindowState, ClanGamesModel>(now, ChangeStateFlag.Replace);
        else
            Context.ChangeState<ClanGamesWindowState, ClanGamesModel>(now, ChangeStateFlag.Replace);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Context.Game.ClanEventManager.EventListChanged, Show);
        Dispatcher.RegisterEvent(
            Seasons.ClanSeasonModelCreatedOrUpdated,
            season =>
            {
                if (season.SeasonId != League.SeasonId)
                    MainThread.Forget(Renew());
            }
        );
        Dispatcher.RegisterEvent(View.openClanMatchButton.OnClick, Context.Game.ClanEventManager.Open);
        Dispatcher.RegisterEvent(
            View.viewRewardsButton.OnClick,
            () => Seasons.OpenSeasonRewards(Model.IsHighestLeague)
        );
        Dispatcher.RegisterEvent(
            View.championsRewardsButton.OnClick,
            () => Seasons.OpenChampionsRewardsWindow(Model.IsHighestLeague)
        );
        Dispatcher.RegisterEvent(View.otherLeagueButton.OnClick, () => Seasons.OpenLeague(!Model.IsHighestLeague));
        Dispatcher.RegisterEvent(View.openTutorialButton.OnClick, OpenTutorialWindow);
    }

    void OpenTutorialWindow()
    {
        if (LiveContent.GetFeatureTutorialWindowContentModel(Help) is { } help)
            Context.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(
                help,
                ChangeStateFlag.Add
            );
        else
            Log.Error($"Invalid Tutorial phrasel ID {Help}", LogTags.CLAN_GAMES_TAG);
    }
}

/// <inheritdoc cref="ClanGamesWindowState"/>
public sealed class ClanGamesMainView : TkMainView<ClanGamesModel>
{
    public required LeagueSign sign;
    public required Label yourLeagueText;
    public required Label seasonName;
    public required TimerTextCanvas timer;
    public required TkButton openClanMatchButton;
    public required TkButton viewRewardsButton;
    public required TkButton championsRewardsButton;
    public required TkButton otherLeagueButton;
    public required Label otherLeagueText;
    public required TkButton openTutorialButton;
    public required TabPages panels;

    public void Show(ClanSeasonModel season, ClanGamesModel model, bool hasMatch)
    {
        var league = model.IsHighestLeague ? season.HighestLeague : season.PlayerLeague;
        sign.Show(season, league);
        yourLeagueText.Text = Phrasel.GetPhrasel(
            model.IsHighestLeague
                ? "new_tournament_setup_obsidian_ranking_dashboard"
                : "new_tournament_setup_your_league"
        );
        seasonName.Text = season.SeasonNameId.Length > 0 ? Phrasel.GetPhrasel(season.SeasonNameId) : "";
        timer.Node.Active = season.SeasonOngoing;
        timer.Setup(season.SeasonEnd);
        openClanMatchButton.Node.Active = !model.IsHighestLeague;
        openClanMatchButton.Interactable = hasMatch;
        championsRewardsButton.Node.Active = season.ChampionsRewardsEnabled;
        otherLeagueButton.Node.Active =
            LiveContent.ClanSeasonLeaguesSettings.ShowHighestLeagueEnabled
            && season is { HighestLeague: not null, IsHighestLeague: false };
        otherLeagueText.Text = Phrasel.GetPhrasel(model.IsHighestLeague ? "league.own" : "league.highest");
    }

    [Window(typeof(ClanGamesWindowState))]
    [Window(typeof(ClanGamesHighestLeagueWindowState))]
    public static readonly Template<ClanGamesMainView> Window = new(
        "clans/league",
        ui =>
        {
            var frame = ui.FullWindow("league.title", Ground.Water);
            frame.Ground.Line = .2f;
            frame.Title.Node.Active = false;
            var (stage, words) = (frame.Stage, Skin.Text.Value.Sized(28).ToLeft.Edged());
            var about = frame.Room.Child(Right(440), "About");
            var other = about.Button(Bottom(78), Skin.Blue);
            return new()
            {
                closeButton = frame.Close,
                sign = LeagueSign.Create(stage),
                yourLeagueText = stage.Text(Spot(0, 1, 250, 36).Inset(258, 84, 0, 0), words),
                seasonName = about.Text(Top(44).Inset(0, 8, 80, 0), words.ToRight),
                timer = stage.Put(Countdowns.Edged, Spot(0, 1, 220, 40).Inset(520, 82, 0, 0)),
                openTutorialButton = about.RoundButton(Spot(1, 1, 64, 64), "info"),
                openClanMatchButton = about.Button(Bottom(96).Up(292), Skin.Red, "match.open").AsMain(),
                viewRewardsButton = about.Button(Bottom(78).Up(196), Skin.Blue, "league.rewards", "gift"),
                championsRewardsButton = about.Button(Bottom(78).Up(98), Skin.Blue, "league.championRewards", "crown"),
                otherLeagueButton = other,
                otherLeagueText = other.Text(
                    Fill.Inset(16, 0, 16, 6),
                    Skin.Text.Button.Sized(32).Edged(Skin.Blue.Deep)
                ),
                panels = frame.Room.TabPages(Fill.Inset(0, 0, 468, 0)),
            };
        }
    )
    {
        Open = ClanExamples.In(game => game.ClanSeasonManager.OpenLeague()),
    };
}
