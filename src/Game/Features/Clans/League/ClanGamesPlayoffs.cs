using Tarnhook.Features.Events;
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

    public void Show(ClanGamesDashboardModel league)
    {
        if (league is not { MasterPlayoffs: { } upper, RelegationPlayoffs: { } lower })
            return;
        master.Show(upper, ClanGamesPlayoffsGroupType.MasterGroup);
        relegation.Show(lower, ClanGamesPlayoffsGroupType.RelegationGroup);
    }

    public static readonly Template<ClanGamesPlayoffsView> Page = new(
        "clans/finals",
        ui =>
        {
            ui.EventPage();
            ui.Phrase(Spot(0, 1, 660, 48), Skin.Text.Heading.Sized(38).Edged(), "league.master");
            ui.Phrase(Spot(1, 1, 660, 48), Skin.Text.Heading.Sized(38).Edged(), "league.relegation");
            return new()
            {
                master = ui.Put(ClanGamesPlayoffsMatchesView.Group, Left(660).Inset(0, 54, 0, 0)),
                relegation = ui.Put(ClanGamesPlayoffsMatchesView.Group, Right(660).Inset(0, 54, 0, 0)),
            };
        }
    );
}

/// <summary>Semi-final and final of four clans.</summary>
public sealed class ClanGamesPlayoffsMatchesView : Component
{
    public required ClanGamesPlayoffsStageView semiFinalStage;
    public required ClanGamesPlayoffsStageView finalStage;

    public void Show(ClanGamesPlayoffEntryModel playoffs, ClanGamesPlayoffsGroupType group)
    {
        semiFinalStage.Show(playoffs.SemiFinalRound, ClanGamesTexts.EmptySlots(group));
        finalStage.Show(playoffs.FinalRound, ["league.winner", "league.winner", "league.loser", "league.loser"]);
    }

    public static readonly Template<ClanGamesPlayoffsMatchesView> Group = new(
        "clans/finals-group",
        ui =>
        {
            ui.Place(Centre(660, 776));
            return new()
            {
                semiFinalStage = ClanGamesPlayoffsStageView.Build(ui.Child(Top(384), "Semi-final"), "league.semifinal"),
                finalStage = ClanGamesPlayoffsStageView.Build(ui.Child(Bottom(384), "Final"), "league.final"),
            };
        }
    );
}

/// <summary>A day of the finals with its two matches.</summary>
public sealed class ClanGamesPlayoffsStageView : Component
{
    public required Label timerText;
    public required TimerTextCanvas timer;
    public required ClanGamesPlayoffsClanEntryView[] entries;

    public void Show(ClanGamesRoundEntryModel round, IReadOnlyList<string> emptySlots)
    {
        var time = round.Status == ClanGamesRoundEntryStatus.LIVE_ROUND ? round.TimeToEnd : round.TimeToStart;
        timerText.Text = ClanGamesTexts.TimerText(round.Status, !time.IsFinished);
        timer.Node.Active = round.Status != ClanGamesRoundEntryStatus.FINISHED_ROUND && !time.IsFinished;
        timer.Setup(time);
        var sides = round.Matches.SelectMany(match => new[] { match.Contestant1, match.Contestant2 }).ToList();
        foreach (var (i, entry) in entries.Index())
            entry.Show(sides.ElementAtOrDefault(i), emptySlots.ElementAtOrDefault(i));
    }

    internal static ClanGamesPlayoffsStageView Build(Node ui, string titleKey)
    {
        ui.Phrase(Spot(0, 1, 260, 40), Skin.Text.Value.Sized(30).ToLeft.Edged(), titleKey);
        var entries = new ClanGamesPlayoffsClanEntryView[4];
        for (int match = 0; match < 2; match++)
        {
            var plate = ui.Panel(Top(156).Inset(0, 46 + match * 166, 0, 0), Skin.Well);
            for (int side = 0; side < 2; side++)
                entries[2 * match + side] = plate.Put(
                    ClanGamesPlayoffsClanEntryView.Row,
                    Top(74).Inset(10, 4 + side * 74, 10, 0)
                );
        }
        return ui.Add(
            new ClanGamesPlayoffsStageView
            {
                timerText = ui.Text(Spot(1, 1, 210, 40).Inset(0, 0, 190, 0), Skin.Text.Value.Sized(26).ToRight.Edged()),
                timer = ui.Put(Countdowns.Text, Spot(1, 1, 176, 40)),
                entries = entries,
            }
        );
    }
}

/// <summary>A clan in the finals, or the place that will come here.</summary>
public sealed class ClanGamesPlayoffsClanEntryView : Component
{
    public required TkButton button;
    public required Node ground;
    public required ClanAvatarView badge;
    public required Label clanName;
    public required Label points;

    [States("Win", "Winning", "Normal")]
    public required TarnhookStateSwitch winnerStateSwitch;

    ClanGamesClanInfoModel? shown;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        button.OnClick.AddListener(() => ClanGamesTexts.OpenDetails(shown));
    }

    /// <param name="place">Said while nobody is there.</param>
    public void Show(ClanGamesClanMatchClanInfoModel? side, string? place)
    {
        var clan = shown = side?.ClanInfoModel;
        badge.Node.Active = points.Node.Active = clan is not null;
        if (clan is not null)
            badge.Setup(clan.ClanBadge);
        ground.Active = clan is { IsPlayerClan: true };
        clanName.Text =
            clan is not null ? Label.Escape(clan.ClanName)
            : place is not null ? Phrasel.GetPhrasel(place)
            : "?";
        points.Text = $"{side?.MatchPoints:N0}";
        winnerStateSwitch.ChangeState(
            side?.Result switch
            {
                ClanGamesMatchResult.WIN => "Win",
                ClanGamesMatchResult.WINNING => "Winning",
                _ => "Normal",
            }
        );
    }

    public static readonly Template<ClanGamesPlayoffsClanEntryView> Row = new(
        "clans/finals-clan",
        ui =>
        {
            ui.Place(Centre(640, 74));
            var ground = ui.Panel(Fill.Inset(0, 2, 0, 2), Skin.Tile).Node;
            var crown = ui.Icon(Right(36).High(36).Along(-150), "crown");
            var points = ui.Text(Right(130).Along(-16), Skin.Text.Value.Sized(32).ToRight);
            return new()
            {
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                ground = ground,
                badge = ui.Put(ClanAvatarView.Element, Left(62).High(62).Along(12)),
                clanName = ui.Text(Fill.Inset(88, 0, 196, 0), Skin.Text.Value.Sized(30).ToLeft),
                points = points,
                winnerStateSwitch = ui.Switch("Win", "Winning", "Normal")
                    .Show(crown, "Win")
                    .Change(
                        points,
                        p => p.Style,
                        (p, style) => p.Style = style,
                        null,
                        points.Style,
                        ("Win", points.Style.In(Skin.Sun)),
                        ("Winning", points.Style.In(Skin.Sun))
                    ),
            };
        }
    );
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
