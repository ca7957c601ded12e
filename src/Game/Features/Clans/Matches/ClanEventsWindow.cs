using Tarnhook.Features.Events;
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
                yield return TabPage.Of(
                    interval.Id,
                    interval.Content.TitleKey,
                    ClanEventTasksPanelView.Page,
                    new ClanEventTasksPanelController(Model),
                    interval
                );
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
        Dispatcher.RegisterEvent(
            View.status.playerRankingButton.OnClick,
            () => View.panels.Selected.Value = ClanEventRankingPage
        );
        Dispatcher.RegisterEvent(
            View.league.openLeagueButton.OnClick,
            () => MainThread.Forget(Context.Game.ClanSeasonManager.OpenLeague())
        );
    }
}

/// <inheritdoc cref="ClanEventsWindowState"/>
public sealed class ClanEventsWindowMainView : EventsTemplateMainView<ClanEventModel>
{
    public required ClanEventStatusView status;
    public required ClanLeagueTitleView league;

    public override void OnModelUpdated() => status.Setup(Model);

    [Window(typeof(ClanEventsWindowState))]
    public static readonly Template<ClanEventsWindowMainView> Window = new(
        "clans/match",
        ui =>
        {
            var frame = ui.EventWindow("match.title");
            return new()
            {
                closeButton = frame.Close,
                header = frame.Header,
                panels = frame.Panels,
                status = frame.About.Put(
                    ClanEventStatusView.Element,
                    Top(ClanEventStatusView.Height).Up(-EventHeaderView.Height)
                ),
                league = frame.About.Put(ClanLeagueTitleView.Element, Bottom(104).Inset(16, 0, 16, 0).Up(16)),
            };
        }
    )
    {
        Open = ClanExamples.In(game => game.ClanEventManager.Open()),
    };
}

/// <summary>How a match stands: the two clans, who leads and by how much, and what of it is the player's own work.</summary>
public sealed class ClanEventStatusView : BaseUpdatableView<ClanEventModel>
{
    public const float Height = 500;
    const int Best = 5;

    public required ClanEventTimelineSingleElementView own;
    public required ClanEventTimelineSingleElementView rival;
    public required Bar bar;
    public required Label lead;
    public required Label share;
    public required IReadOnlyList<ClanEventBestPlayerElement> bestPlayers;
    public required TkButton playerRankingButton;

    public override void OnModelUpdated()
    {
        var mine = Model.MyClanInRanking;
        own.Node.Active = mine is not null;
        rival.Node.Active = Model.Rival is not null;
        if (mine is not null)
            own.Setup(mine);
        if (Model.Rival is { } other)
            rival.Setup(other);
        float all = Model.ClanRanking.Sum(clan => clan.Score);
        bar.Value = all > 0 ? Model.Score / all : .5f;
        lead.Text = LeadText(Model);
        share.Text = Phrasel.GetPhrasel("match.share", Model.MyProgress?.ScoreText ?? "0", Model.Score);
        foreach (var (i, element) in bestPlayers.Index())
        {
            element.Node.Active = i < Model.MemberProgress.Count;
            if (element.Node.Active)
                element.Setup(Model.MemberProgress[i]);
        }
    }

    static string LeadText(ClanEventModel match)
    {
        int lead = match.Score - (int)(match.Rival?.Score ?? 0);
        return match.Status.State == EventState.Finished ? Phrasel.GetPhrasel(lead >= 0 ? "match.won" : "match.lost")
            : lead > 0 ? Phrasel.GetPhrasel("match.ahead", lead)
            : lead < 0 ? Phrasel.GetPhrasel("match.behind", -lead)
            : Phrasel.GetPhrasel("match.even");
    }

    public static readonly Template<ClanEventStatusView> Element = new(
        "clans/match-status",
        ui =>
        {
            ui.Place(Centre(470, Height));
            var best = ui.Button(Top(96).Inset(16, 0, 16, 0).Up(-370), Colour.White with { A = 0 });
            return new()
            {
                playerRankingButton = best,
                bestPlayers =
                [
                    .. Enumerable
                        .Range(0, Best)
                        .Select(i => best.Put(ClanEventBestPlayerElement.Face, Left(84).High(96).Along(4 + i * 88))),
                ],
                own = ui.Put(ClanEventTimelineSingleElementView.Row, Top(112).Inset(16, 0, 16, 0)),
                bar = ui.Bar(Top(32).Inset(24, 0, 24, 0).Up(-126), Skin.Green),
                rival = ui.Put(ClanEventTimelineSingleElementView.Row, Top(112).Inset(16, 0, 16, 0).Up(-172)),
                lead = ui.Text(Top(50).Inset(24, 0, 24, 0).Up(-290), Skin.Text.Heading.Sized(38)),
                share = ui.Text(Top(36).Inset(24, 0, 24, 0).Up(-334), Skin.Text.Label),
            };
        }
    );
}

/// <summary>One of the best of a match, small; the player himself stands out.</summary>
public sealed class ClanEventBestPlayerElement : BaseElement<ClanEventPlayerProgressModel>
{
    public required LoadableImage avatar;
    public required Label pointsText;
    public required Node isChampion;

    [States("on", "off")]
    public required TarnhookStateSwitch isMeStateSwitch;

    public static readonly Template<ClanEventBestPlayerElement> Face = new(
        "clans/match-best",
        ui =>
        {
            ui.Place(Centre(84, 96));
            var points = ui.Text(Bottom(30), Skin.Text.Small);
            return new()
            {
                avatar = ui.Image(Top(62).Wide(62).Up(-2)),
                pointsText = points,
                isChampion = ui.Icon(Spot(0, 1, 26, 26).Inset(4, 0, 0, 0), "crown").Node,
                isMeStateSwitch = ui.Switch("on", "off")
                    .Change(
                        points,
                        p => p.Style,
                        (p, style) => p.Style = style,
                        null,
                        points.Style,
                        ("on", points.Style.In(Skin.Sun))
                    ),
            };
        }
    );

    protected override void OnModelChanged(
        ClanEventPlayerProgressModel? oldModel,
        ClanEventPlayerProgressModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        avatar.Setup(newModel.Player.Avatar);
        pointsText.Text = newModel.ScoreText;
        isChampion.Active = newModel.IsChampion;
        isMeStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.IsMe));
    }
}

/// <summary>A clan in a match, with its points.</summary>
public sealed class ClanEventTimelineSingleElementView : BaseUpdatableView<ClanEventRankingEntryModel>
{
    public required ClanAvatarView badge;
    public required Label clanName;
    public required Label pointsText;

    [States("on", "off")]
    public required TarnhookStateSwitch isMyClanStateSwitch;
    public required Node firstPlaceIcon;

    public override void OnModelUpdated()
    {
        badge.Setup(Model.Clan.CreateBadge());
        clanName.Text = Label.Escape(Model.Clan.Name);
        pointsText.Text = Phrasel.GetPhrasel("championshipWindow_score", (int)Model.Score);
        isMyClanStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.IsMyClan));
        firstPlaceIcon.Active = Model is { Place: 1, Score: > 0 };
    }

    public static readonly Template<ClanEventTimelineSingleElementView> Row = new(
        "clans/match-clan",
        ui =>
        {
            ui.Place(Centre(438, 112));
            var ground = ui.Panel(Fill, Skin.Well);
            return new()
            {
                badge = ground.Put(ClanAvatarView.Element, Left(88).High(88).Along(12)),
                clanName = ground.Text(Top(46).Inset(114, 12, 14, 0), Skin.Text.Value.Sized(32).ToLeft),
                pointsText = ground.Text(Bottom(44).Inset(114, 0, 60, 0).Up(10), Skin.Text.Label.ToLeft),
                firstPlaceIcon = ground.Icon(Spot(1, 0, 46, 46).Inset(0, 0, 12, 12), "crown").Node,
                isMyClanStateSwitch = ui.Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );
}
