using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The league of the player's clan, small: its badge, its name, and the time that is left. A press opens it.</summary>
public sealed class ClanLeagueTitleView : Component
{
    public required TkButton openLeagueButton;
    public required LoadableImage leagueBadge;
    public required Label leagueName;
    public required TimerTextCanvas timer;

    /// <summary>Not there without a season.</summary>
    public void Show(ClanSeasonModel season)
    {
        Node.Active = season is { ShowSeason: true, PlayerLeague: not null };
        if (season.PlayerLeague is not { } league)
            return;
        leagueBadge.Setup(league.LeagueBadgeEntry);
        leagueName.Text = Phrasel.GetPhrasel(league.LeagueNameId);
        timer.Node.Active = season.SeasonOngoing;
        timer.Setup(season.SeasonEnd);
        if (followsName)
            timer.Node.Place(Left(260).High(44).Along(NameAt + leagueName.Measure().X + 22));
    }

    const float NameAt = 72;
    bool followsName;

    /// <summary>On a flag: one line, as long as it has to be.</summary>
    public static readonly Template<ClanLeagueTitleView> Line = new(
        "clans/league-line",
        ui =>
        {
            ui.Place(Centre(700, 60));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            return new()
            {
                openLeagueButton = button,
                leagueBadge = button.Image(Left(60).High(60)),
                leagueName = button.Text(
                    Fill.Inset(NameAt, 0, 0, 0),
                    Skin.Text.Value.Sized(36).In(Colour.White).ToLeft.Edged()
                ),
                timer = button.Put(Countdowns.Edged, Left(260).High(44).Along(420)),
                followsName = true,
            };
        }
    );

    public static readonly Template<ClanLeagueTitleView> Element = new(
        "clans/league-title",
        ui =>
        {
            ui.Place(Centre(438, 104));
            var tile = ui.Tile(Fill, Skin.Tile);
            tile.Icon(Right(34).High(34).Along(-16), "right");
            return new()
            {
                openLeagueButton = tile,
                leagueBadge = tile.Image(Left(84).High(84).Along(14)),
                leagueName = tile.Text(Top(48).Inset(112, 10, 56, 0), Skin.Text.Value.Sized(32).ToLeft),
                timer = tile.Put(Countdowns.Text, Spot(0, 0, 220, 36).Inset(112, 0, 0, 14)),
            };
        }
    );
}

/// <summary>A trophy for each match of the season; those that are won shine.</summary>
public sealed class ClanGamesTrophiesElement : BaseView<ClanGamesTrophiesModel>
{
    public required List<TarnhookStateSwitch> trophies;

    protected override void OnModelChanged(ClanGamesTrophiesModel? oldModel, ClanGamesTrophiesModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        while (trophies.Count < newModel.MatchesCount)
            trophies.Add(Trophy(Node, trophies.Count));
        foreach (var (match, trophy) in trophies.Index())
        {
            trophy.Node.Active = match < newModel.MatchesCount;
            trophy.ChangeState(newModel.StateOf(match));
        }
    }

    /// <summary>Matches before the finals, as a rule.</summary>
    const int Usual = 5;
    const float Step = 36;

    public static readonly Template<ClanGamesTrophiesElement> Element = new(
        "clans/trophies",
        ui =>
        {
            ui.Place(Centre(Usual * Step, 34));
            return new() { trophies = [.. Enumerable.Range(0, Usual).Select(match => Trophy(ui, match))] };
        }
    )
    {
        Example = view => view.Setup(new([ClanGamesMatchResult.WIN, ClanGamesMatchResult.LOSE], Usual)),
    };

    static TarnhookStateSwitch Trophy(INode ui, int match)
    {
        var place = ui.Child(Left(32).High(32).Along(match * Step), "Trophy");
        place.Panel(Centre(14, 14), Skin.Well with { Radius = 7 });
        var won = place.Icon(Fill, "trophy");
        var nearly = won.Node.Add(new CanvasGroup { BlocksPointer = false });
        return place
            .Switch("Win", "Winning", "Lose")
            .Show(won, "Win", "Winning")
            .Change(nearly, n => n.Alpha, (n, alpha) => n.Alpha = alpha, null, 1f, ("Winning", .55f));
    }
}

/// <summary>One of the two in a match, with its points and trophies.</summary>
public sealed class ClanGamesClanMatchClanInfoView : BaseView<ClanGamesClanMatchClanInfoModel>
{
    public required ClanAvatarView badge;
    public required Label clanName;
    public required Label clanPoints;
    public required ClanGamesTrophiesElement trophies;
    public required TkButton slotIcon;

    [States("Winner", "Winning", "Normal")]
    public required TarnhookStateSwitch resultStateSwitch;

    public Action<ClanGamesClanInfoModel>? ClanClicked { get; set; }

    protected override void OnModelChanged(
        ClanGamesClanMatchClanInfoModel? oldModel,
        ClanGamesClanMatchClanInfoModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        badge.Node.Active = newModel.ClanInfoModel is not null;
        if (newModel.ClanInfoModel is { } clan)
            badge.Setup(clan.ClanBadge);
        clanName.Text = Label.Escape(newModel.ClanInfoModel?.ClanName ?? "?");
        clanPoints.Text = $"{newModel.MatchPoints:N0}";
        trophies.Setup(newModel.TrophiesStates);
        resultStateSwitch.ChangeState(
            newModel.Result switch
            {
                ClanGamesMatchResult.WIN => "Winner",
                ClanGamesMatchResult.WINNING => "Winning",
                _ => "Normal",
            }
        );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            slotIcon.OnClick,
            () =>
            {
                if (Model.ClanInfoModel is { } clan)
                    ClanClicked?.Invoke(clan);
            }
        );
    }

    const float Width = 650;

    public static readonly Template<ClanGamesClanMatchClanInfoView> LeftSide = new(
        "clans/match-left",
        ui => Build(ui, isLeft: true)
    );

    public static readonly Template<ClanGamesClanMatchClanInfoView> RightSide = new(
        "clans/match-right",
        ui => Build(ui, isLeft: false)
    );

    /// <summary>The two look at each other.</summary>
    static ClanGamesClanMatchClanInfoView Build(Node ui, bool isLeft)
    {
        ui.Place(Centre(Width, 140));
        float side = isLeft ? 0 : 1,
            inwards = isLeft ? 1 : -1;
        var crown = ui.Icon(Spot(1 - side, 0, 40, 40).Along(inwards * -150).Up(18), "crown");
        var points = ui.Text(
            Spot(1 - side, .5f, 150, 60).Along(inwards * -18),
            isLeft ? Skin.Text.Heading.Sized(44).ToRight : Skin.Text.Heading.Sized(44).ToLeft
        );
        return new()
        {
            slotIcon = ui.Button(Fill, Colour.White with { A = 0 }),
            badge = ui.Put(ClanAvatarView.Element, Spot(side, .5f, 104, 104).Along(inwards * 16)),
            clanName = ui.Text(
                Spot(side, 1, 340, 48).Along(inwards * 136).Up(-22),
                isLeft ? Skin.Text.Value.Sized(32).ToLeft : Skin.Text.Value.Sized(32).ToRight
            ),
            trophies = ui.Put(ClanGamesTrophiesElement.Element, Spot(side, 0, 180, 34).Along(inwards * 136).Up(26)),
            clanPoints = points,
            resultStateSwitch = ui.Switch("Winner", "Winning", "Normal")
                .Show(crown, "Winner")
                .Change(
                    points,
                    p => p.Style,
                    (p, style) => p.Style = style,
                    null,
                    points.Style,
                    ("Winner", points.Style.In(Skin.Sun)),
                    ("Winning", points.Style.In(Skin.Sun))
                ),
        };
    }
}

/// <summary>Two clans that meet.</summary>
public sealed class ClanGamesClanMatchView : BaseElement<ClanGamesClanMatchModel>
{
    public required ClanGamesClanMatchClanInfoView leftClan;
    public required ClanGamesClanMatchClanInfoView rightClan;

    [States("on", "off")]
    public required TarnhookStateSwitch isOfPlayerSwitch;

    public Action<ClanGamesClanInfoModel>? ClanClicked { get; set; }

    protected override void OnModelChanged(ClanGamesClanMatchModel? oldModel, ClanGamesClanMatchModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        leftClan.Setup(newModel.Contestant1);
        rightClan.Setup(newModel.Contestant2);
        leftClan.ClanClicked = rightClan.ClanClicked = clan => ClanClicked?.Invoke(clan);
        isOfPlayerSwitch.Show(newModel.IsOfPlayer);
    }

    public static readonly Template<ClanGamesClanMatchView> Row = new(
        "clans/round-match",
        ui =>
        {
            ui.Place(Centre(1330, 156));
            var ground = ui.Panel(Fill.Inset(4, 6, 4, 6), Skin.Well);
            ui.Text(Centre(40, 60), Skin.Text.Heading).Text = ":";
            return new()
            {
                leftClan = ui.Put(ClanGamesClanMatchClanInfoView.LeftSide, Left(640).High(140).Along(4)),
                rightClan = ui.Put(ClanGamesClanMatchClanInfoView.RightSide, Right(640).High(140).Along(-4)),
                isOfPlayerSwitch = ui.Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );
}
