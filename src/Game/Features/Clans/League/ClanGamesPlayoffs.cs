using Tarnhook.Features.Events;
using Tarnhook.Features.PowerScore;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The weekend: on the left those who play for the top, on the right those who play against the fall.</summary>
public sealed class ClanGamesPlayoffsController
    : BaseController<ClanGamesPlayoffsView, ClanGamesDashboardModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.Show(Model));
    }
}

/// <inheritdoc cref="ClanGamesPlayoffsController"/>
public sealed class ClanGamesPlayoffsView : BaseView<ClanGamesDashboardModel>
{
    public required ClanGamesPlayoffsMatchesView master;
    public required ClanGamesPlayoffsMatchesView relegation;

    /// <summary>Both groups play at the same time.</summary>
    public required PhraselText stage;
    public required Label timerText;
    public required TimerTextCanvas timer;

    public void Show(ClanGamesDashboardModel league)
    {
        if (league is not { MasterPlayoffs: { } upper, RelegationPlayoffs: { } lower })
            return;
        master.Show(upper, ClanGamesPlayoffsGroupType.MasterGroup);
        relegation.Show(lower, ClanGamesPlayoffsGroupType.RelegationGroup);
        // Between the two the next one counts, also while nobody knows yet who meets in it.
        bool isFinal = upper.SemiFinalRound.Status == ClanGamesRoundEntryStatus.FINISHED_ROUND;
        var round = isFinal ? upper.FinalRound : upper.SemiFinalRound;
        stage.Setup(isFinal ? "league.final" : "league.semifinal");
        var time = round.Status == ClanGamesRoundEntryStatus.LIVE_ROUND ? round.TimeToEnd : round.TimeToStart;
        timerText.Text = ClanGamesTexts.TimerText(round.Status, !time.IsFinished);
        timer.Node.Active = round.Status != ClanGamesRoundEntryStatus.FINISHED_ROUND && !time.IsFinished;
        timer.Setup(time);
    }

    public static readonly Template<ClanGamesPlayoffsView> Page = new(
        "clans/finals",
        ui =>
        {
            ui.EventPage();
            var title = Skin.Text.Title.Sized(56).Edged();
            ui.Phrase(Spot(0, 1, 660, 66), title.In(Colour.Hex("#D4F08C")), "league.master");
            ui.Phrase(Spot(1, 1, 660, 66), title.In(Colour.Hex("#FFB29A")), "league.relegation");
            // Floats keep the two apart, the larger the nearer.
            for (int i = 0; i < 9; i++)
            {
                float size = 16 + i * 4;
                ui.Picture(Top(size).Wide(size).Up(-14 - i * (26 + i * 8)), "ui/step-float").CatchesPointer = false;
            }
            var aside = ui.Child(Spot(1, 1, 440, 190).Along(480).Up(-60), "Stage");
            var small = Skin.Text.Value.Sized(30).Edged();
            return new()
            {
                stage = aside.Phrase(Top(70), Skin.Text.Title.Sized(56).Edged()),
                timerText = aside.Text(Top(44).Up(-76), small),
                timer = aside.Put(Countdowns.Edged, Top(44).Wide(240).Up(-124)),
                master = ui.Put(ClanGamesPlayoffsMatchesView.Group, Left(640).Inset(0, 70, 0, 0)),
                relegation = ui.Put(ClanGamesPlayoffsMatchesView.Group, Right(640).Inset(0, 70, 0, 0)),
            };
        }
    );
}

/// <summary>Four clans: those who meet today bow to bow, below them who meets tomorrow or what was decided yesterday.</summary>
public sealed class ClanGamesPlayoffsMatchesView : Component
{
    const int Matches = 2;

    /// <summary>Two of each match, side by side.</summary>
    public required ClanGamesPlayoffsClanEntryView[] boats;
    public required Node next;
    public required IReadOnlyList<ClanGamesPlayoffsScoreView> earlier;

    public void Show(ClanGamesPlayoffEntryModel playoffs, ClanGamesPlayoffsGroupType group)
    {
        var isFinal = playoffs.IsFinal;
        var round = isFinal ? playoffs.FinalRound : playoffs.SemiFinalRound;
        var places = ClanGamesTexts.EmptySlots(group);
        for (int i = 0; i < Matches; i++)
        {
            var match = round.Matches.ElementAtOrDefault(i);
            var (left, right) = (match?.Contestant1, match?.Contestant2);
            boats[2 * i].Show(left, right, places.ElementAtOrDefault(2 * i));
            boats[2 * i + 1].Show(right, left, places.ElementAtOrDefault(2 * i + 1));
            earlier[i].Node.Active = isFinal;
            if (isFinal && playoffs.SemiFinalRound.Matches.ElementAtOrDefault(i) is { } over)
                earlier[i].Show(over);
        }
        next.Active = !isFinal;
    }

    public static readonly Template<ClanGamesPlayoffsMatchesView> Group = new(
        "clans/finals-group",
        ui =>
        {
            const float Match = 274;
            ui.Place(Centre(640, 760));
            var small = Skin.Text.Value.Sized(28).Edged();
            var boats = new ClanGamesPlayoffsClanEntryView[2 * Matches];
            for (int i = 0; i < boats.Length; i++)
                boats[i] = ClanGamesPlayoffsClanEntryView.Build(
                    ui,
                    Spot(i % 2, 1, 310, Match).Up(-44 - i / 2 * Match),
                    looksLeft: i % 2 == 1
                );
            var next = ui.Child(Bottom(170), "Next");
            foreach (var side in new[] { -1, 1 })
                ClanGamesPlayoffsClanEntryView.Ring(next, Centre(190, 62).Along(side * 172).Up(24));
            next.Icon(Centre(92, 92).Up(30), "trophy");
            next.Phrase(Bottom(44), small, "league.tomorrow");
            return new()
            {
                boats = boats,
                next = next,
                earlier =
                [
                    .. Enumerable
                        .Range(0, Matches)
                        .Select(i => ClanGamesPlayoffsScoreView.Build(ui, Bottom(58).Up(88 - i * 66))),
                ],
            };
        }
    );
}

/// <summary>A match of the finals that is over, in one line.</summary>
public sealed class ClanGamesPlayoffsScoreView : Component
{
    public required Label first;
    public required Label second;
    public required Label points;

    public static ClanGamesPlayoffsScoreView Build(INode ui, At at)
    {
        var line = ui.Node.Child(at, "Score");
        var name = Skin.Text.Value.Sized(28).Edged();
        return line.Add(
            new ClanGamesPlayoffsScoreView
            {
                first = line.Text(Left(210), name.ToRight),
                second = line.Text(Right(210), name.ToLeft),
                points = line.Text(Centre(210, 50), name.Sized(30).In(Skin.Sun)),
            }
        );
    }

    public void Show(ClanGamesClanMatchModel match)
    {
        points.Text = $"{match.Contestant1.MatchPoints:N0} : {match.Contestant2.MatchPoints:N0}";
        foreach (var (label, side) in new[] { (first, match.Contestant1), (second, match.Contestant2) })
        {
            label.Text = Label.Escape(side.ClanInfoModel?.ClanName ?? "?");
            // Who is out steps back.
            label.Tint = Colour.White with
            {
                A = side.Result == ClanGamesMatchResult.WIN ? 1 : .6f,
            };
        }
    }
}

/// <summary>A clan's boat in the finals, larger while it leads, or a ring for who will come here.</summary>
public sealed class ClanGamesPlayoffsClanEntryView : Component
{
    const float Ahead = 1,
        Behind = .82f;

    static readonly string[] hulls = ["river", "fjord", "jungle", "tarn", "reef", "ocean"];

    public required TkButton button;
    public required Node boat;
    public required LoadableImage hull;
    public required ClanAvatarView badge;
    public required Node crown;
    public required Node ring;

    /// <summary>Who it is, and how he does.</summary>
    public required Node named;
    public required Label placeText;
    public required Label clanName;
    public required Label points;
    public required Label power;

    /// <summary>None while nobody has come here.</summary>
    public ClanGamesClanInfoModel? Clan { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        button.OnClick.AddListener(() => ClanGamesTexts.OpenDetails(Clan));
    }

    /// <param name="place">Said while nobody is there.</param>
    public void Show(ClanGamesClanMatchClanInfoModel? side, ClanGamesClanMatchClanInfoModel? rival, string? place)
    {
        var clan = Clan = side?.ClanInfoModel;
        (boat.Active, named.Active, ring.Active) = (clan is not null, clan is not null, clan is null);
        placeText.Text =
            clan is not null ? ""
            : place is not null ? Phrasel.GetPhrasel(place)
            : "?";
        if (clan is null)
            return;
        badge.Setup(clan.ClanBadge);
        hull.Setup(
            LoadEntry.CreateFromResource(
                clan.IsPlayerClan ? "boats/lake-sailed" : $"boats/{hulls[(int)(clan.ClanId % hulls.Length)]}-sailed"
            )
        );
        crown.Active = side!.Result == ClanGamesMatchResult.WIN;
        clanName.Text = Label.Escape(clan.ClanName);
        clanName.Tint = clan.IsPlayerClan ? Skin.Sun : Colour.White;
        power.Text = PowerScoreUtils.FormatPowerScorePoints(clan.PowerScore, shorten: true);
        points.Text = $"{side.MatchPoints:N0}";
        var leads = side.Result is ClanGamesMatchResult.WIN or ClanGamesMatchResult.WINNING;
        points.Tint = leads ? Skin.Sun : Colour.White;
        boat.Scale = new(leads || rival?.MatchPoints == side.MatchPoints ? Ahead : Behind);
    }

    /// <param name="looksLeft">Its bow is where the other one comes from.</param>
    public static ClanGamesPlayoffsClanEntryView Build(INode ui, At at, bool looksLeft)
    {
        const float Width = 290,
            Height = Width * 290 / 640;
        var place = ui.Node.Child(at, "Clan");
        var button = place.Button(Fill, Colour.White with { A = 0 });
        var boat = place.Child(Top(166).Turn(.5f, 0), "Boat");
        var hull = boat.Image(Bottom(Height).Wide(Width));
        hull.Node.Scale = new(looksLeft ? 1 : -1, 1, 1);
        var badge = boat.Child(Centre(64, 64).Along(looksLeft ? 62 : -62).Up(34), "Crest");
        badge.Scale = new(1.5f);
        var named = place.Child(Bottom(110), "Named");
        var strength = named.Child(Bottom(30).Wide(130), "Power");
        strength.Icon(Left(26).High(26), "energy");
        return place.Add(
            new ClanGamesPlayoffsClanEntryView
            {
                button = button,
                boat = boat,
                hull = hull,
                named = named,
                badge = badge.Put(ClanAvatarView.Element, Fill),
                crown = boat.Icon(Centre(50, 50).Along(looksLeft ? 62 : -62).Up(81), "crown").Node,
                ring = Ring(place, Centre(230, 76).Up(30)),
                placeText = place.Text(Centre(290, 80).Up(30), Skin.Text.Value.Sized(28).Edged() with { Wrap = true }),
                clanName = named.Text(Top(36), Skin.Text.Value.Sized(31).Edged()),
                points = named.Text(Top(46).Up(-31), Skin.Text.Heading.Sized(44).Edged()),
                power = strength.Text(Fill.Inset(30, 0, 0, 0), Skin.Text.Small.Sized(24).ToLeft.Edged()),
            }
        );
    }

    /// <summary>A free place on the water.</summary>
    internal static Node Ring(INode ui, At at)
    {
        var ring = ui.Node.Child(at, "Free").Add(new FreePlaceFace());
        ring.Picture(Centre(40, 40).Up(8), "ui/step-float").CatchesPointer = false;
        return ring.Node;
    }
}

/// <summary>What the windows of the league say.</summary>
static class ClanGamesTexts
{
    /// <summary>A press on a clan, wherever it stands; none while nobody is there.</summary>
    internal static void OpenDetails(ClanGamesClanInfoModel? clan)
    {
        if (clan is not null)
            Game.Instance.EventSink.Invoke("Event_ClanInfoOpened", clan.ClanId);
    }

    static readonly string[] masterSlots =
    [
        "new_tournament_system_matchmaking_place_1",
        "new_tournament_system_matchmaking_place_4",
        "new_tournament_system_matchmaking_place_2",
        "new_tournament_system_matchmaking_place_3",
    ];

    static readonly string[] relegationSlots =
    [
        "new_tournament_system_matchmaking_place_5",
        "new_tournament_system_matchmaking_place_8",
        "new_tournament_system_matchmaking_place_6",
        "new_tournament_system_matchmaking_place_7",
    ];

    /// <summary>For the places of a semi-final that nobody has yet: those of the design, else the usual ones.</summary>
    public static IReadOnlyList<string> EmptySlots(ClanGamesPlayoffsGroupType group)
    {
        var settings = Content.LiveContent.ClanSeasonLeaguesSettings;
        var (own, usual) =
            group == ClanGamesPlayoffsGroupType.MasterGroup
                ? (settings.PlayoffsMasterEmptySlotsPhrasels, masterSlots)
                : (settings.PlayoffsRelegationEmptySlotsPhrasels, relegationSlots);
        return [.. own.Take(usual.Length), .. usual.Skip(own.Count)];
    }

    public static string TimerText(ClanGamesRoundEntryStatus status, bool hasTimeLeft) =>
        status switch
        {
            ClanGamesRoundEntryStatus.LIVE_ROUND => Phrasel.GetPhrasel(
                hasTimeLeft ? "new_tournament_round_LIVE_TIMER_status" : "new_tournament_setup_LIVE_ENDS_SOON_status"
            ),
            ClanGamesRoundEntryStatus.UPCOMING_ROUND => Phrasel.GetPhrasel(
                hasTimeLeft ? "new_tournament_round_UPCOMING_TIMER_status" : "new_tournament_round_UPCOMING_SOON_status"
            ),
            _ => Phrasel.GetPhrasel("league.finished"),
        };
}

/// <summary>Who rises, who stays and who falls; also of the week before.</summary>
public sealed class ClanGamesResultsController
    : BaseController<ClanGamesResultsView, ClanGamesDashboardModel, TarnhookContext>
{
    bool isPrevious;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.changeResultsButton.OnClick,
            () =>
            {
                isPrevious = !isPrevious;
                Show();
            }
        );
    }

    void Show()
    {
        isPrevious &= Model.PreviousResults.Count > 0;
        View.changeResultsButton.Node.Active = Model.PreviousResults.Count > 0;
        View.changeResultsText.Text = Phrasel.GetPhrasel(isPrevious ? "league.current" : "league.previous");
        View.titleText.Text =
            isPrevious && Model.PreviousResultsLeagueName.Length > 0
                ? Phrasel.GetPhrasel("league.previousIn", Phrasel.GetPhrasel(Model.PreviousResultsLeagueName))
                : Phrasel.GetPhrasel(Model.CheckIfPlayoffsStarted ? "league.current" : "league.ifItEndedNow");
        View.results.Setup(
            new TkUniformListAdapter<ClanGamesPlayoffClanResultModel>(
                ClanGamesResultsEntryView.Row,
                isPrevious
                    ? Model.PreviousResults
                    :
                    [
                        .. new[] { Model.MasterPlayoffs, Model.RelegationPlayoffs }
                            .SelectMany(group => group?.Results ?? [])
                            .OrderBy(result => result.Place),
                    ]
            )
        );
    }
}

/// <inheritdoc cref="ClanGamesResultsController"/>
public sealed class ClanGamesResultsView : BaseView<ClanGamesDashboardModel>
{
    public required Label titleText;
    public required ViewContainer results;
    public required TkButton changeResultsButton;
    public required Label changeResultsText;

    public static readonly Template<ClanGamesResultsView> Page = new(
        "clans/results",
        ui =>
        {
            ui.EventPage();
            var change = ui.Button(Spot(1, 1, 260, 64), Skin.Blue);
            return new()
            {
                titleText = ui.Text(Top(64).Inset(10, 0, 290, 0), Skin.Text.Heading.Sized(38).ToLeft.Edged()),
                changeResultsButton = change,
                changeResultsText = change.Text(
                    Fill.Inset(16, 0, 16, 6),
                    Skin.Text.Button.Sized(32).Edged(Skin.Blue.Deep)
                ),
                results = ui.List(Fill.Inset(0, 76, 0, 0), Flow.Down(6)),
            };
        }
    );
}

/// <summary>A clan at the end of its week.</summary>
public sealed class ClanGamesResultsEntryView : BaseElement<ClanGamesPlayoffClanResultModel>
{
    public required RankingPlaceElement place;
    public required ClanAvatarView badge;
    public required Label clanName;
    public required Label stateText;
    public required TkButton button;

    [States("promotion", "demotion", "noChange")]
    public required TarnhookStateSwitch iconStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch yourClanSwitch;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => ClanGamesTexts.OpenDetails(Model.ClanInfoModel));
    }

    protected override void OnModelChanged(
        ClanGamesPlayoffClanResultModel? oldModel,
        ClanGamesPlayoffClanResultModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.Place));
        badge.Node.Active = newModel.ClanInfoModel is not null;
        if (newModel.ClanInfoModel is { } clan)
            badge.Setup(clan.ClanBadge);
        clanName.Text = Label.Escape(newModel.ClanInfoModel?.ClanName ?? "?");
        var (state, text) = newModel.State switch
        {
            ClanSeasonLeagueBucketClanState.PROMOTED => ("promotion", "league.promoted"),
            ClanSeasonLeagueBucketClanState.RELEGATED => ("demotion", "league.relegated"),
            _ => ("noChange", "league.kept"),
        };
        iconStateSwitch.ChangeState(state);
        stateText.Text = Phrasel.GetPhrasel(text);
        yourClanSwitch.Show(newModel.ClanInfoModel is { IsPlayerClan: true });
    }

    public static readonly Template<ClanGamesResultsEntryView> Row = new(
        "clans/result",
        ui =>
        {
            ui.Place(Centre(1330, 86));
            var ground = ui.Panel(Fill.Inset(2, 2, 2, 2), Skin.Well);
            var up = ui.Tile(Right(54).High(54).Along(-24), Skin.Upgrade);
            up.Icon(Fill.Inset(11, 11, 11, 11), "up");
            var down = ui.Icon(Right(46).High(46).Along(-28), "down");
            return new()
            {
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                place = ui.Put(RankingPlaceElement.Template, Left(60).High(60).Along(18)),
                badge = ui.Put(ClanAvatarView.Element, Left(72).High(72).Along(98)),
                clanName = ui.Text(Left(640).Along(188), Skin.Text.Value.Sized(34).ToLeft),
                stateText = ui.Text(Right(300).Along(-96), Skin.Text.Label.ToRight),
                iconStateSwitch = ui.Switch("promotion", "demotion", "noChange")
                    .Show(up, "promotion")
                    .Show(down, "demotion"),
                yourClanSwitch = ui.Child(Fill, "Own")
                    .Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );
}
