using Tarnhook.Features.Events;
using Tarnhook.Features.PowerScore;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The day's match: how it stands, what to do for it, who does most, and what it brings.</summary>
public sealed class ClanEventsWindowState
    : BaseWindowState<
        ClanEventsWindowState,
        ClanEventsWindowMainController,
        ClanEventsWindowMainView,
        ClanEventModel,
        TarnhookContext
    >;

/// <inheritdoc cref="ClanEventsWindowState"/>
public sealed class ClanEventsWindowMainController
    : EventsTemplateMainController<ClanEventsWindowMainView, ClanEventModel>
{
    const string ClanEventRankingPage = "mates";

    protected override IEnumerable<TabPage> Panels
    {
        get
        {
            foreach (var interval in Model.TargetGroups)
            {
                var tasks = TabPage.Of(
                    interval.Id,
                    interval.Content.TitleKey,
                    ClanEventTasksPanelView.Page,
                    new ClanEventTasksPanelController(Model),
                    interval
                );
                // With whatever its title tells.
                tasks.Text = interval.GroupTitle;
                if (interval.EndsBefore(Model))
                    tasks.Until = interval.TimeToEnd;
                yield return tasks;
            }
            yield return TabPage.Of(
                ClanEventRankingPage,
                "match.mates",
                ClanMatesRankingPanelView.Page,
                new ClanMatesRankingPanelController(),
                Model
            );
            // Of two the left side tells.
            if (Model.ClanRanking.Count > 2)
                yield return TabPage.Of(
                    "clans",
                    "match.clans",
                    ClanEventRankingSubPanelView.Page,
                    new ClanEventRankingSubPanelController(),
                    Model
                );
            yield return TabPage.Of(
                "rewards",
                "match.rewards",
                ClanEventRewardsPanelView.Page,
                new ClanEventRewardsPanelController(),
                Model
            );
        }
    }

    protected override void SendEventSeenNotification() =>
        Context.Game.ClanEventManager.SendEventSeenNotification(Model.Id);

    protected override void OnResumeRefresh() =>
        MainThread.Forget(Context.Game.ClanEventManager.Refresh(blockInput: false));

    /// <summary>The others fish on.</summary>
    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        OnResumeRefresh();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Context.Game.ClanSeasonManager.ClanSeasonModel,
            () => View.league.Show(Context.Game.ClanSeasonManager.ClanSeasonModel)
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.status.bestPlayers.RankingButtonClicked, () => MoveToPanel(ClanEventRankingPage));
        Dispatcher.RegisterEvent(View.status.bestPlayers.PlayerClicked, _ => MoveToPanel(ClanEventRankingPage));
        Dispatcher.RegisterEvent(
            View.league.openLeagueButton.OnClick,
            () => Context.Game.ClanSeasonManager.OpenLeague()
        );
    }
}

/// <inheritdoc cref="ClanEventsWindowState"/>
public sealed class ClanEventsWindowMainView : EventsTemplateMainView<ClanEventModel>
{
    public required ClanEventStatusView status;
    public required ClanLeagueTitleView league;

    public override void OnModelUpdated() => status.Setup(Model);

    /// <summary>On the sky: name, time, and what is special today.</summary>
    static readonly Template<EventHeaderView> onSky = new(
        "clans/match-header",
        ui =>
        {
            ui.Place(Centre(1920, 160));
            var timer = ui.Put(Countdowns.Edged, Spot(0, 1, 210, 40).Inset(140, 108, 0, 0));
            var words = Skin.Text.Value.Sized(30).ToLeft.Edged();
            var soon = ui.Phrase(Spot(0, 1, 200, 40).Inset(350, 108, 0, 0), words, "events.beginsIn");
            var over = ui.Phrase(Spot(0, 1, 200, 40).Inset(140, 108, 0, 0), words, "events.over");
            var info = ui.RoundButton(Spot(1, 1, 64, 64).Inset(0, 116, 46, 0), "info");
            var icon = ui.Image(Spot(0, 1, 10, 10));
            icon.Node.Active = false;
            return new()
            {
                infoButton = info,
                loyaltyClub = ui.Put(LoyaltyClubButtonView.Element, Spot(1, 1, 64, 64).Inset(0, 116, 124, 0)),
                sneakPeek = ui.Put(EventSneakPeekUIElement.Mark, Spot(1, 1, 130, 52).Inset(0, 122, 200, 0)),
                infoPulse = ui.Sequence(Step.Punch(info, .25f, .5f), Step.Punch(info, .25f, .5f)),
                iconImage = icon,
                titleText = ui.Text(Spot(0, 1, 860, 80).Inset(134, 24, 0, 0), Skin.Text.Title.ToLeft.Edged()),
                descriptionText = ui.Text(Spot(0, 1, 760, 40).Inset(360, 108, 0, 0), words),
                eventTimer = timer,
                eventStateSwitch = ui.Switch("Active", "Finished", "Approaching", "Infinite")
                    .Show(timer, "Active", "Approaching")
                    .Show(soon, "Approaching")
                    .Show(over, "Finished"),
            };
        }
    );

    [Window(typeof(ClanEventsWindowState))]
    public static readonly Template<ClanEventsWindowMainView> Window = new(
        "clans/match",
        ui =>
        {
            var frame = ui.FullWindow("match.title", Ground.Deck);
            frame.Title.Node.Active = false;
            var stage = frame.Stage;
            var status = stage.Put(ClanEventStatusView.Race, Top(ClanEventStatusView.Height));
            stage.Add(
                new ClanMatchStage
                {
                    Ground = frame.Ground,
                    Race = status.Node,
                    Deck = frame.Room,
                }
            );
            var pages = frame.Room.TabPages(Fill, areOfPaper: true);
            pages.Room.Place(Fill.Inset(0, 116, 0, 0));
            return new()
            {
                closeButton = frame.Close,
                header = stage.Put(onSky, Top(160)),
                panels = pages,
                status = status,
                // Beside what is special today: on the rail it would lie on the last tab.
                league = stage.Put(ClanLeagueTitleView.Line, Spot(0, 1, 420, 60).Inset(1130, 98, 0, 0)),
            };
        }
    )
    {
        Open = ClanExamples.In(game => game.ClanEventManager.Open()),
    };
}

/// <summary>The race lies before the rail, the tasks on the deck behind it. On a high screen both have more room.</summary>
public sealed class ClanMatchStage : Component
{
    const float Rail = 572,
        Usual = 1080,
        Share = .5f;

    public required GroundFace Ground { get; init; }
    public required Node Race { get; init; }
    public required Node Deck { get; init; }

    protected override void WhenEnabled() => Fit();

    protected override void WhenResized() => Fit();

    void Fit()
    {
        if (Node.Size.Y <= 0)
            return;
        float rail = Rail + Math.Max(0, Node.Size.Y - Usual) * Share;
        Ground.Line = rail / Node.Size.Y;
        Race.Place(Top(ClanEventStatusView.Height).Up(ClanEventStatusView.Height + 10 - rail));
        // The tabs lie on the rail.
        Deck.Place(Fill.Inset(36, rail - 92, 36, 20));
    }
}

/// <summary>How a match stands: two boats on the water, who leads and by how much, and what of it is the player's own work.</summary>
public sealed class ClanEventStatusView : BaseUpdatableView<ClanEventModel>
{
    public const float Height = 450;

    /// <summary>Where the bow of the leading boat is.</summary>
    const float Front = 1430,
        Shore = 30;

    public required ClanBoatView own;
    public required ClanBoatView rival;
    public required Label lead;
    public required Label share;
    public required ClanEventPlayerPreviewElement bestPlayers;

    public override void OnModelUpdated()
    {
        var mine = Model.MyClanInRanking;
        own.Node.Active = mine is not null;
        rival.Node.Active = Model.Rival is not null;
        if (mine is not null)
            own.Setup(mine);
        if (Model.Rival is { } other)
            rival.Setup(other);
        PlaceBoats(Model.Score, Model.Rival?.Score ?? 0);
        lead.Text = Model.Standing;
        share.Text = Phrasel.GetPhrasel("match.share", Model.MyProgress?.ScoreText ?? "0", Model.Score);
        bestPlayers.Setup(Model);
    }

    /// <summary>The second is as far behind as his points are, but never alongside.</summary>
    void PlaceBoats(float mine, float theirs)
    {
        var (first, second) = mine >= theirs ? (own, rival) : (rival, own);
        float both = mine + theirs,
            gap = both > 0 ? Math.Min(1, 2 * Math.Abs(mine - theirs) / both) : 0,
            free = Front - Shore - first.Width - second.Width;
        first.Sail(Front - first.Width);
        second.Sail(Shore + free * (1 - gap));
    }

    public static readonly Template<ClanEventStatusView> Race = new(
        "clans/match-status",
        ui =>
        {
            ui.Place(Centre(1920, Height));
            return new()
            {
                rival = ui.Put(ClanBoatView.Theirs, Spot(0, 0, 580, 212).Up(118)),
                own = ui.Put(ClanBoatView.Ours, Spot(0, 0, 770, 303).Up(72)),
                lead = ui.Text(
                    Spot(1, 1, 360, 116).Inset(0, 104, 40, 0),
                    Skin.Text.Title.Sized(46).ToRight.Edged() with
                    {
                        Wrap = true,
                    }
                ),
                share = ui.Text(Spot(1, 1, 420, 40).Inset(0, 222, 40, 0), Skin.Text.Value.Sized(26).ToRight.Edged()),
                bestPlayers = ui.Put(ClanEventPlayerPreviewElement.Narrow, Spot(1, 0, 438, 128).Along(-30).Up(30)),
            };
        }
    );
}

/// <summary>The boat of a clan in a match, under its sign. A press opens the clan.</summary>
public sealed class ClanBoatView : BaseUpdatableView<ClanEventRankingEntryModel>
{
    const float Seconds = .9f;

    public required TkButton button;
    public required ClanAvatarView badge;
    public required Label clanName;
    public required Label points;
    public required float Width { get; init; }

    float? at;

    public override void OnModelUpdated()
    {
        badge.Setup(Model.Clan.CreateBadge());
        clanName.Text = Label.Escape(Model.Clan.Name);
        points.Text = $"{(int)Model.Score:N0}";
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Game.Instance.EventSink.Invoke("Event_ClanInfoOpened", Model.Clan.Id));
    }

    /// <param name="left">Of its whole picture. It is there at once when the window opens.</param>
    internal void Sail(float left)
    {
        if (at == left)
            return;
        Sequence.Run(
            Node,
            Step.Anchored(
                Node,
                new((left + Width / 2) * (Node.IsMirrored ? -1 : 1), Node.AnchoredPosition.Y),
                at is null ? 0 : Seconds,
                Curve.EaseInOut
            )
        );
        at = left;
    }

    public static readonly Template<ClanBoatView> Ours = new("clans/match-boat", ui => Build(ui, isOurs: true));
    public static readonly Template<ClanBoatView> Theirs = new("clans/match-rival", ui => Build(ui, isOurs: false));

    static ClanBoatView Build(Node ui, bool isOurs)
    {
        float hull = isOurs ? 470 : 330,
            words = isOurs ? 300 : 250,
            sign = isOurs ? 150 : 104,
            height = hull * 290 / 640;
        ui.Place(Centre(hull + words, height + sign * .6f));
        var button = ui.Button(Fill, Colour.White with { A = 0 });
        var boat = button.Picture(Spot(1, 0, hull, height), isOurs ? "boats/lake-sailed" : "boats/river-sailed");
        // They sail to the right.
        boat.Node.Scale = new(-1, 1, 1);
        return new()
        {
            Width = hull + words,
            button = button,
            badge = button.Put(ClanAvatarView.Element, Spot(1, 0, sign, sign).Along(-hull * .42f).Up(height * .42f)),
            points = button.Text(
                Spot(0, 0, words - 12, isOurs ? 80 : 60).Up(height * .42f),
                Skin.Text.Title.Sized(isOurs ? 70 : 52).ToRight.In(isOurs ? Skin.Sun : Colour.White).Edged()
            ),
            clanName = button.Text(
                Spot(0, 0, words - 12, 44).Up(height * .42f - 42),
                Skin.Text.Value.Sized(isOurs ? 34 : 28).ToRight.Edged()
            ),
        };
    }
}

/// <summary>A clan in a match, with its points. A press opens the clan.</summary>
public sealed class ClanEventTimelineSingleElementView : BaseUpdatableView<ClanEventRankingEntryModel>
{
    public required TkButton button;
    public required ClanAvatarView badge;
    public required Label clanName;
    public required Label pointsText;
    public required PowerScoreView powerScore;
    public required RankingPlaceElement place;

    [States("on", "off")]
    public required TarnhookStateSwitch isMyClanStateSwitch;
    public required Node firstPlaceIcon;

    public override void OnModelUpdated()
    {
        badge.Setup(Model.Clan.CreateBadge());
        clanName.Text = Label.Escape(Model.Clan.Name);
        pointsText.Text = Phrasel.GetPhrasel("championshipWindow_score", (int)Model.Score);
        powerScore.Setup(
            new()
            {
                Points = { Value = PowerScoreUtils.FormatPowerScorePoints(Model.Clan.PowerScore, shorten: true) },
                EnabledState = TarnhookStateSwitch.Get(Game.Instance.PlayerManager.IsPowerScoreEnabled),
            }
        );
        place.Setup(new(Model.Place));
        isMyClanStateSwitch.Show(Model.IsMyClan);
        firstPlaceIcon.Active = Model is { Place: 1, Score: > 0 };
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Game.Instance.EventSink.Invoke("Event_ClanInfoOpened", Model.Clan.Id));
    }

    public static readonly Template<ClanEventTimelineSingleElementView> Row = new(
        "clans/match-clan",
        ui =>
        {
            ui.Place(Centre(438, 112));
            var ground = ui.Panel(Fill, Skin.Well);
            return new()
            {
                button = ground.Button(Fill, Colour.White with { A = 0 }),
                place = ground.Put(RankingPlaceElement.Template, Left(56).High(56).Along(14)),
                badge = ground.Put(ClanAvatarView.Element, Left(88).High(88).Along(82)),
                clanName = ground.Text(Top(46).Inset(184, 12, 14, 0), Skin.Text.Value.Sized(32).ToLeft),
                pointsText = ground.Text(Bottom(44).Inset(184, 0, 106, 0).Up(10), Skin.Text.Label.ToLeft),
                powerScore = PowerScoreView.Small(
                    ground,
                    Spot(1, 0, 90, 30).Inset(0, 0, 14, 17),
                    Skin.Text.Value.In(Skin.Quiet)
                ),
                firstPlaceIcon = ground.Icon(Spot(0, 1, 46, 46).Inset(140, -8, 0, 0), "crown").Node,
                isMyClanStateSwitch = ui.Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );
}
