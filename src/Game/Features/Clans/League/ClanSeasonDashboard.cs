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
) : IModel
{
    readonly (string, bool) shown = StateOf(Season);

    /// <summary>Another week has begun since, or this one has ended.</summary>
    public bool IsOld => shown != StateOf(Season);

    static (string, bool) StateOf(ClanSeasonModel season) => (season.SeasonId, season.SeasonOngoing);
}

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
        View.clanWarsButton.Interactable = Context.Game.ClanEventManager.EventModelToShowInClanWindow is not null;
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Renew();
    }

    void Renew()
    {
        if (Model.IsOld)
            MainThread.Forget(Context.Game.ClanSeasonManager.GoOn(() => Status == Status.Active));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.ClanSeasonManager.ClanSeasonModelCreatedOrUpdated, _ => Renew());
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
    public required LeagueSign sign;
    public required Label seasonName;
    public required Label seasonTooltip;
    public required TimerTextCanvas timeToEnd;
    public required TkButton clanWarsButton;
    public required TkButton viewRewardsButton;
    public required ViewContainer clanRows;

    /// <summary>Behind those who rise, and before those who fall.</summary>
    public required Node riseLine,
        fallLine;
    public required Label riseText,
        fallText;
    public required ViewContainerAnchor anchor;

    public OrderedDelegate<long> OnOpenClanRequested { get; } = new();

    protected override void OnModelChanged(ClanSeasonDashboardModel? oldModel, ClanSeasonDashboardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var season = newModel.Season;
        sign.Show(season, season.PlayerLeague);
        seasonName.Text = Phrasel.GetPhrasel(season.SeasonNameId);
        seasonTooltip.Text = Phrasel.GetPhrasel(
            season.SeasonTooltipId.Length > 0 ? season.SeasonTooltipId : "league.classic"
        );
        timeToEnd.Node.Active = season.SeasonOngoing;
        timeToEnd.Setup(season.SeasonEnd);
        ShowRows(newModel.PlayerLeagueBucketRows);
    }

    void ShowRows(IReadOnlyList<ClanSeasonLeagueClanRowModel> rows)
    {
        ClanSeasonLeagueClanRowModel.Measure(rows);
        clanRows.Setup(
            new TkUniformListAdapter<ClanSeasonLeagueClanRowModel>(
                ClanSeasonLeagueBucketRowElement.Row,
                rows
            ).WithAction(row => ((ClanSeasonLeagueBucketRowElement)row).Clicked = OnOpenClanRequested.Invoke)
        );
        if (rows.ToList().FindIndex(row => row.IsPlayerClan) is >= 0 and var own)
            anchor.MoveToElementImmediately(own);
        int rising = rows.Count(row => row.State == ClanSeasonLeagueBucketClanState.PROMOTED),
            falling = rows.Count(row => row.State == ClanSeasonLeagueBucketClanState.RELEGATED);
        Part(riseLine, rising);
        Part(fallLine, rows.Count - falling);
        riseText.Text = rising > 0 ? Phrasel.GetPhrasel("league.rise", rising) : "";
        fallText.Text = falling > 0 ? Phrasel.GetPhrasel("league.fall", falling) : "";

        // The floats lie between the last before the line and the first behind it.
        void Part(Node line, int before)
        {
            line.Active = before > 0 && before < rows.Count;
            if (line.Active)
                line.Place(Left(30).Along(LeagueBoat.Far.Between(rows[before - 1].Way, rows[before].Way)));
        }
    }

    [Window(typeof(ClanSeasonDashboardWindowState))]
    public static readonly Template<ClanSeasonDashboardWindow> Window = new(
        "clans/table",
        ui =>
        {
            var frame = ui.FullWindow("league.title", Ground.Water);
            frame.Ground.Line = .13f;
            frame.Title.Node.Active = false;
            var (stage, words) = (frame.Stage, Skin.Text.Value.Sized(28).Edged());
            // As wide as its rows: the floats lie among their boats.
            var sea = frame.Room.Child(Fill.Inset(0, 34, 0, 0)).Child(Fill.Wide(1840), "Sea");
            var (rise, fall) = (
                LeagueBoat.Line(sea, RowHeight, 0),
                LeagueBoat.Line(sea, RowHeight, 0, Colour.Hex("#7FA6B8"))
            );
            var rows = sea.List(Fill, Flow.Down(4));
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
                sign = LeagueSign.Create(stage),
                seasonName = stage.Text(Spot(0, 1, 250, 36).Inset(258, 84, 0, 0), words.ToLeft),
                timeToEnd = stage.Put(Countdowns.Edged, Spot(0, 1, 220, 40).Inset(520, 82, 0, 0)),
                seasonTooltip = frame.Room.Text(Spot(0, 0, 1380, 40), words.ToLeft),
                riseLine = rise,
                fallLine = fall,
                riseText = rise.Text(Top(40).Wide(400).Up(36), words.In(Colour.Hex("#D4F08C"))),
                fallText = fall.Text(Top(40).Wide(400).Up(-8 * RowHeight), words.In(Colour.Hex("#FFB29A"))),
                clanWarsButton = frame.Room.Button(Spot(1, 0, 440, 96).Up(98), Skin.Red, "match.open").AsMain(),
                viewRewardsButton = frame.Room.Button(Spot(1, 0, 440, 78), Skin.Blue, "league.rewards", "gift"),
                clanRows = rows,
            };
        }
    )
    {
        Open = ClanExamples.In(OpenTable),
    };

    /// <summary>With the space between two.</summary>
    const float RowHeight = 104;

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

    /// <param name="lit">Where the clan plays, or which one is looked at.</param>
    public static void ShowAll(ViewContainer list, ClanSeasonModel season, ClanSeasonLeagueModel? lit) =>
        list.Setup(
            new TkUniformListAdapter<ClanSeasonLeagueModel>(Badge, season.Leagues).WithAction(element =>
            {
                var league = (ClanSeasonDashboardLeagueElement)element;
                league.stateSwitch.ChangeState(league.Model == lit ? "PLAYER" : "BASIC");
            })
        );

    protected override void OnModelChanged(ClanSeasonLeagueModel? oldModel, ClanSeasonLeagueModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        badge.Setup(newModel.LeagueBadgeEntry);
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
    public required LeagueBoat boat;

    [States("PROMOTED", "RELEGATED", "MAINTAINED")]
    public required TarnhookStateSwitch clanStateSwitch;

    public Action<long>? Clicked { get; set; }

    public static readonly Template<ClanSeasonLeagueBucketRowElement> Row = new(
        "clans/table-row",
        ui =>
        {
            ui.Place(Centre(1840, 100));
            var boat = LeagueBoat.Create(ui, LeagueBoat.Far);
            var up = ui.Tile(Left(38).High(38).Along(640), Skin.Upgrade);
            up.Icon(Fill.Inset(8, 8, 8, 8), "up");
            var down = ui.Icon(Left(36).High(36).Along(641), "down");
            ui.Icon(Left(26).High(26).Along(168).Up(-22), "energy");
            var small = Skin.Text.Small.Sized(26).ToLeft.Edged();
            return new()
            {
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                boat = boat,
                rankElement = ui.Put(RankingPlaceElement.Template, Left(56).High(56).Along(14)),
                badge = ui.Put(ClanAvatarView.Element, Left(76).High(76).Along(82)),
                clanName = ui.Text(Left(350).High(46).Along(168).Up(16), Skin.Text.Value.Sized(34).ToLeft.Edged()),
                powerScore = ui.Text(Left(100).High(34).Along(198).Up(-22), small),
                clanEventPoints = ui.Text(Left(230).High(34).Along(306).Up(-22), small),
                tablePoints = ui.Text(Left(100).Along(530), Skin.Text.Heading.Sized(42).ToRight.Edged()),
                clanStateSwitch = ui.Switch("PROMOTED", "RELEGATED", "MAINTAINED")
                    .Show(up, "PROMOTED")
                    .Show(down, "RELEGATED"),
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
        boat.Sail(newModel.Rank, newModel.IsPlayerClan, newModel.Way);
        clanStateSwitch.ChangeState(newModel.State.ToString());
    }
}
