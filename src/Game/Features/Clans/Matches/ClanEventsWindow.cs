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

    public required ClanEventTimelineSingleElementView own;
    public required ClanEventTimelineSingleElementView rival;
    public required Bar bar;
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
        float both = Model.Score + (Model.Rival?.Score ?? 0);
        bar.Value = both > 0 ? Model.Score / both : .5f;
        lead.Text = LeadText(Model);
        share.Text = Phrasel.GetPhrasel("match.share", Model.MyProgress?.ScoreText ?? "0", Model.Score);
        bestPlayers.Setup(Model);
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
            return new()
            {
                bestPlayers = ui.Put(ClanEventPlayerPreviewElement.Narrow, Top(128).Inset(16, 0, 16, 0).Up(-342)),
                own = ui.Put(ClanEventTimelineSingleElementView.Row, Top(100).Inset(16, 0, 16, 0)),
                bar = ui.Bar(Top(28).Inset(24, 0, 24, 0).Up(-110), Skin.Green),
                rival = ui.Put(ClanEventTimelineSingleElementView.Row, Top(100).Inset(16, 0, 16, 0).Up(-148)),
                lead = ui.Text(Top(50).Inset(24, 0, 24, 0).Up(-254), Skin.Text.Heading.Sized(38)),
                share = ui.Text(Top(36).Inset(24, 0, 24, 0).Up(-298), Skin.Text.Label),
            };
        }
    );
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
        isMyClanStateSwitch.Show(Model.IsMyClan);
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
