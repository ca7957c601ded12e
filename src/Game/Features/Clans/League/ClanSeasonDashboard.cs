using Tarnhook.Features.Events;
using Tarnhook.Features.PowerScore;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The table of a league in a week in which everybody plays against everybody, the first place first.</summary>
public sealed record ClanSeasonDashboardModel(
    ClanSeasonModel Season,
    IReadOnlyList<ClanSeasonLeagueClanRowModel> PlayerLeagueBucketRows
) : IModel;

/// <inheritdoc cref="ClanSeasonDashboardModel"/>
public sealed class ClanSeasonDashboardWindowState
    : BaseWindowState<
        ClanSeasonDashboardWindowState,
        ClanSeasonDashboardController,
        ClanSeasonDashboardWindow,
        ClanSeasonDashboardModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanSeasonDashboardModel"/>
public sealed class ClanSeasonDashboardController
    : BaseMainController<ClanSeasonDashboardWindow, ClanSeasonDashboardModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.clanWarsButton.Interactable =
            Context.Game.ClanEventManager.MainEventModel is { Status.State: EventState.Active };
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.viewRewardsButton.OnClick,
            () => Context.Game.ClanSeasonManager.OpenSeasonRewards(false)
        );
        Dispatcher.RegisterEvent(View.clanWarsButton.OnClick, Context.Game.ClanEventManager.Open);
        Dispatcher.RegisterEvent(View.OnOpenClanRequested, id => Context.Game.ClanManager.OpenDetails(id));
    }
}

/// <inheritdoc cref="ClanSeasonDashboardModel"/>
public sealed class ClanSeasonDashboardWindow : TkMainView<ClanSeasonDashboardModel>
{
    public required LoadableImage leagueBadge;
    public required Label leagueName;

    /// <summary>All leagues, the highest first.</summary>
    public required ViewContainer leagues;
    public required Label seasonName;
    public required Label seasonTooltip;
    public required TimerTextCanvas timeToEnd;
    public required TkButton clanWarsButton;
    public required TkButton viewRewardsButton;
    public required ViewContainer clanRows;
    public required ViewContainerAnchor anchor;

    public OrderedDelegate<long> OnOpenClanRequested { get; } = new();

    protected override void OnModelChanged(ClanSeasonDashboardModel? oldModel, ClanSeasonDashboardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var season = newModel.Season;
        leagueBadge.Setup(season.PlayerLeague?.LeagueBadgeEntry);
        leagueName.Text = season.PlayerLeague is { } league ? Phrasel.GetPhrasel(league.LeagueNameId) : "";
        ClanSeasonDashboardLeagueElement.ShowAll(
            leagues,
            season,
            season.PlayerLeague,
            ClanSeasonDashboardLeagueElement.Named
        );
        seasonName.Text = Phrasel.GetPhrasel(season.SeasonNameId);
        seasonTooltip.Text = Phrasel.GetPhrasel(
            season.SeasonTooltipId.Length > 0 ? season.SeasonTooltipId : "league.classic"
        );
        timeToEnd.Node.Active = season.SeasonOngoing;
        timeToEnd.Setup(season.SeasonEnd);
        clanRows.Setup(
            new TkUniformListAdapter<ClanSeasonLeagueClanRowModel>(
                ClanSeasonLeagueBucketRowElement.Row,
                newModel.PlayerLeagueBucketRows
            ).WithAction(row => ((ClanSeasonLeagueBucketRowElement)row).Clicked = OnOpenClanRequested.Invoke)
        );
        if (newModel.PlayerLeagueBucketRows.ToList().FindIndex(row => row.IsPlayerClan) is >= 0 and var own)
            anchor.MoveToElementImmediately(own);
    }

    [Window(typeof(ClanSeasonDashboardWindowState))]
    public static readonly Template<ClanSeasonDashboardWindow> Window = new(
        "clans/table",
        ui =>
        {
            var frame = ui.FullWindow("league.title");
            var about = frame.Room.Panel(Left(470), Skin.Panel with { Nets = false });
            var rows = frame.Room.List(Fill.Inset(498, 0, 0, 0), Flow.Down(8));
            return new()
            {
                closeButton = frame.Close,
                anchor = rows.Node.Add(
                    new ViewContainerAnchor
                    {
                        Container = rows,
                        Pivot = new(.5f, .5f),
                        Target = new(.5f, .5f),
                    }
                ),
                leagueBadge = about.Image(Top(124).Wide(124).Up(-18)),
                leagueName = about.Text(Top(52).Inset(20, 142, 20, 0), Skin.Text.Heading),
                seasonName = about.Text(Top(36).Inset(20, 194, 20, 0), Skin.Text.Label),
                timeToEnd = about.Put(Countdowns.Text, Top(40).Wide(180).Up(-232)),
                leagues = about.List(Top(250).Inset(40, 364, 40, 0), Flow.Down(2)),
                seasonTooltip = about.Text(
                    Top(84).Inset(36, 274, 36, 0),
                    Skin.Text.Body.Sized(28) with
                    {
                        Wrap = true,
                    }
                ),
                clanWarsButton = about.Button(Bottom(92).Inset(36, 0, 36, 0).Up(122), Skin.Red, "match.open").AsMain(),
                viewRewardsButton = about.Button(
                    Bottom(78).Inset(36, 0, 36, 0).Up(26),
                    Skin.Blue,
                    "league.rewards",
                    "gift"
                ),
                clanRows = rows,
            };
        }
    )
    {
        Open = ClanExamples.In(OpenTable),
    };

    static async Task OpenTable(Game game)
    {
        if (await game.ClanSeasonManager.GetDashboardModel() is { } table)
            game.GameStateMachine.ChangeState<ClanSeasonDashboardWindowState, ClanSeasonDashboardModel>(table);
    }
}

/// <summary>A league in the row of all leagues.</summary>
public sealed class ClanSeasonDashboardLeagueElement : BaseElement<ClanSeasonLeagueModel>
{
    public required LoadableImage badge;
    public Label? nameText;

    [States("BASIC", "PLAYER")]
    public required TarnhookStateSwitch stateSwitch;

    public static readonly Template<ClanSeasonDashboardLeagueElement> Badge = new(
        "clans/table-league",
        ui =>
        {
            ui.Place(Centre(82, 82));
            var ground = ui.Panel(Fill, Skin.Tile with { Radius = 41 });
            return new()
            {
                badge = ui.Image(Fill.Inset(9, 9, 9, 9)),
                stateSwitch = ui.Switch("BASIC", "PLAYER").Show(ground, "PLAYER"),
            };
        }
    );

    /// <summary>The same with its name beside it.</summary>
    public static readonly Template<ClanSeasonDashboardLeagueElement> Named = new(
        "clans/table-league-named",
        ui =>
        {
            ui.Place(Centre(390, 48));
            var ground = ui.Panel(Fill, Skin.Tile with { Radius = 24 });
            return new()
            {
                badge = ui.Image(Left(44).High(44).Along(10)),
                nameText = ui.Text(Fill.Inset(70, 0, 14, 0), Skin.Text.Value.Sized(28).ToLeft),
                stateSwitch = ui.Switch("BASIC", "PLAYER").Show(ground, "PLAYER"),
            };
        }
    );

    /// <param name="lit">Where the clan plays, or which one is looked at.</param>
    public static void ShowAll(
        ViewContainer list,
        ClanSeasonModel season,
        ClanSeasonLeagueModel? lit,
        Template<ClanSeasonDashboardLeagueElement>? look = null
    ) =>
        list.Setup(
            new TkUniformListAdapter<ClanSeasonLeagueModel>(look ?? Badge, season.Leagues).WithAction(element =>
            {
                var league = (ClanSeasonDashboardLeagueElement)element;
                league.stateSwitch.ChangeState(league.Model == lit ? "PLAYER" : "BASIC");
            })
        );

    protected override void OnModelChanged(ClanSeasonLeagueModel? oldModel, ClanSeasonLeagueModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        badge.Setup(newModel.LeagueBadgeEntry);
        nameText.Live?.Text = Phrasel.GetPhrasel(newModel.LeagueNameId);
    }
}

/// <summary>A clan in the table.</summary>
public sealed class ClanSeasonLeagueBucketRowElement : BaseElement<ClanSeasonLeagueClanRowModel>
{
    public required RankingPlaceElement rankElement;
    public required ClanAvatarView badge;
    public required TkButton button;
    public required Label clanName;
    public required Label powerScore;
    public required Label clanEventPoints;
    public required Label tablePoints;

    [States("PROMOTED", "RELEGATED", "MAINTAINED")]
    public required TarnhookStateSwitch clanStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch myClanSwitch;

    public Action<long>? Clicked { get; set; }

    public static readonly Template<ClanSeasonLeagueBucketRowElement> Row = new(
        "clans/table-row",
        ui =>
        {
            ui.Place(Centre(1330, 102));
            var ground = ui.Panel(Fill.Inset(2, 2, 2, 2), Skin.Well);
            var up = ui.Tile(Right(50).High(50).Along(-24), Skin.Upgrade);
            up.Icon(Fill.Inset(10, 10, 10, 10), "up");
            var down = ui.Icon(Right(44).High(44).Along(-28), "down");
            ui.Icon(Left(34).High(34).Along(596), "energy");
            return new()
            {
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                rankElement = ui.Put(RankingPlaceElement.Template, Left(64).High(64).Along(18)),
                badge = ui.Put(ClanAvatarView.Element, Left(84).High(84).Along(100)),
                clanName = ui.Text(Left(380).Along(200), Skin.Text.Value.Sized(34).ToLeft),
                powerScore = ui.Text(Left(120).Along(634), Skin.Text.Label.ToLeft),
                clanEventPoints = ui.Text(Right(260).Along(-320), Skin.Text.Label.ToRight),
                tablePoints = ui.Text(Right(190).Along(-100), Skin.Text.Heading.Sized(40).ToRight),
                clanStateSwitch = ui.Switch("PROMOTED", "RELEGATED", "MAINTAINED")
                    .Show(up, "PROMOTED")
                    .Show(down, "RELEGATED"),
                myClanSwitch = ui.Child(Fill, "Own")
                    .Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model.ClanId));
    }

    protected override void OnModelChanged(
        ClanSeasonLeagueClanRowModel? oldModel,
        ClanSeasonLeagueClanRowModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        rankElement.Setup(new(newModel.Rank));
        badge.Setup(newModel.ClanBadge);
        clanName.Text = Label.Escape(newModel.ClanName);
        powerScore.Text = PowerScoreUtils.FormatPowerScorePoints(newModel.PowerScore, shorten: true);
        clanEventPoints.Text = Phrasel.GetPhrasel("league.points", newModel.ClanEventPoints);
        tablePoints.Text = $"{newModel.TablePoints}";
        clanStateSwitch.ChangeState(newModel.State.ToString());
        myClanSwitch.Show(newModel.IsPlayerClan);
    }
}
