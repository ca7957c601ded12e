using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

/// <summary>How the clan does in the cup: its matches, all clans, the ladder, the best anglers.</summary>
public sealed class CupWindowState
    : BaseWindowState<CupWindowState, CupController, CupView, CupModel, TarnhookContext>,
        IClearStackState;

/// <inheritdoc cref="CupWindowState"/>
public sealed class CupController : EventsTemplateMainController<CupView, CupModel>
{
    /// <summary>Those of the day for which the tabs were made.</summary>
    ClanEventIntervalModel? tasks;

    protected override IEnumerable<TabPage> Panels
    {
        get
        {
            var match = Context.Game.CupManager.CurrentMatch;
            tasks = match?.TargetGroups.FirstOrDefault();
            yield return TabPage.Of(
                CupPages.Matches,
                "cups.matches",
                CupMatchesView.Page,
                new CupMatchesController(),
                Model
            );
            foreach (var (index, group) in (match?.TargetGroups ?? []).Index())
            {
                var page = TabPage.Of(
                    index == 0 ? CupPages.Tasks : $"{CupPages.Tasks}.{index + 1}",
                    "cups.tasks",
                    ClanEventTasksPanelView.Page,
                    new ClanEventTasksPanelController(match!),
                    group
                );
                // One needs no name.
                if (match!.TargetGroups.Count > 1)
                    page.Text = group.GroupTitle;
                yield return page;
            }
            yield return TabPage.Of(CupPages.Clans, "cups.clans", CupClansView.Page, new CupClansController(), Model);
            yield return TabPage.Of(
                CupPages.Ladder,
                "cups.ladder",
                CupLadderView.Page,
                new CupLadderController(),
                Model
            );
            yield return TabPage.Of(
                CupPages.Anglers,
                "cups.anglers",
                CupAnglersView.Page,
                new CupAnglersController(),
                Model
            );
        }
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Context.Game.ClanEventManager.EventListChanged, FollowTasks);
    }

    /// <summary>Another day has begun. Until then the player can read what was to do.</summary>
    void FollowTasks()
    {
        if (Context.Game.CupManager.CurrentMatch?.TargetGroups is [var now, ..] && now != tasks)
            RenewPanels();
    }

    protected override string? FirstPanel =>
        LiveContent.CupSettings.FirstPages.FirstOrDefault(page =>
            page != CupPages.Matches || Model.CurrentRound?.Mine is not null
        ) ?? CupPages.Clans;

    /// <summary>Where a sheet reaches down to it, half a sentence would be left.</summary>
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            View.panels.Selected,
            page => View.news.Strip.Active = page is not (CupPages.Clans or CupPages.Anglers)
        );
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        FollowTasks();
        MainThread.Forget(Context.Game.CupManager.Refresh());
        MainThread.Forget(Context.Game.ClanEventManager.Refresh(blockInput: false));
    }
}

/// <summary>What places, and rounds, of a cup bring.</summary>
static class CupPrizes
{
    /// <summary>The first row is for the clan that wins, the second for the other one.</summary>
    public static void Show(Game game, CupRoundModel? round) =>
        Show(
            game,
            [
                .. round?.Content.WinReward is { } won ? new ShortEventRankingRewardModel[] { new(1, 1, won) } : [],
                .. round?.Content.LoseReward is { } lost ? new ShortEventRankingRewardModel[] { new(2, 2, lost) } : [],
            ]
        );

    public static void Show(Game game, IEnumerable<RankingRewardContentModel> places) =>
        Show(
            game,
            [
                .. from row in places
                where row.Reward is not null
                select new ShortEventRankingRewardModel(row.MinPlace, row.MaxPlace, row.Reward!),
            ]
        );

    static void Show(Game game, List<ShortEventRankingRewardModel> rows)
    {
        if (rows.Count > 0)
            game.GameStateMachine.ChangeState<RankingRewardWindowState, RankingRewardWindowModel>(
                new(rows),
                ChangeStateFlag.Add
            );
    }
}

/// <inheritdoc cref="CupWindowState"/>
public sealed class CupView : EventsTemplateMainView<CupModel>
{
    public required CupNews news;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        news.Play(LiveContent.CupSettings.News);
    }

    public override void OnModelUpdated() { }

    [Window(typeof(CupWindowState))]
    public static readonly Template<CupView> Window = new(
        "cups/window",
        ui =>
        {
            var frame = ui.FullWindow("cup.title", Ground.CutWater);
            frame.Ground.Line = .61f;
            var stage = frame.Stage;
            // Lists lie over it.
            var strip = stage.Child(Bottom(36).Inset(460, 0, 460, 0), "News");
            var room = stage.Child(Fill.Inset(285, 222, 285, 22), "Page");
            return new()
            {
                closeButton = frame.Close,
                header = EventHeaderView.OnWater(stage, null, at: Spot(0, 1, 300, 60).Inset(690, 36, 0, 0)),
                panels = stage.Add(
                    new TabPages
                    {
                        Room = room,
                        Tabs = stage.Put(TabButtons.Row, Spot(0, 1, 600, 76).Turn(0, .5f).Along(44).Up(-126)),
                    }
                ),
                news = stage.Add(new CupNews { Strip = strip }),
            };
        }
    )
    {
        Open = Examples.Window<CupWindowState, CupModel>(_ => CupExample.Model),
    };
}

/// <param name="IsMine">It stands out.</param>
public sealed record CupClanLineModel(Clans.SimpleClanModel Clan, bool IsMine) : IModel;

/// <summary>A clan by its sign and its name, on paper.</summary>
public sealed class CupClanView : BaseView<CupClanLineModel>
{
    /// <summary>The player's own on paper: gold, as red would say that he loses.</summary>
    internal static readonly Colour Own = Colour.Hex("#B8720A");

    public required ClanAvatarView avatar;
    public required Label nameText;

    public static readonly Template<CupClanView> Element = new(
        "cups/clan",
        ui =>
        {
            ui.Place(Centre(360, 64));
            return new()
            {
                avatar = ui.Put(ClanAvatarView.Element, Left(56).High(56)),
                nameText = ui.Text(Fill.Inset(68, 0, 0, 0), Skin.Text.Value.Sized(30).ToLeft),
            };
        }
    );

    protected override void OnModelChanged(CupClanLineModel? oldModel, CupClanLineModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        avatar.Setup(new(newModel.Clan));
        nameText.Text = Label.Escape(newModel.Clan.Name);
        nameText.Style = nameText.Style.In(newModel.IsMine ? Own : Skin.OnPaper);
    }
}
