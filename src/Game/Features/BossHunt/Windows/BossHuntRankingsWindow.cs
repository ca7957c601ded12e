using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>Who leads in a hunt.</summary>
public sealed class BossHuntRankingsWindowState
    : BaseWindowState<
        BossHuntRankingsWindowState,
        BossHuntRankingsController,
        BossHuntRankingsWindow,
        BossHuntModel,
        TarnhookContext
    >
{
    protected override void OnStopState()
    {
        base.OnStopState();
        Context.Game.BossHuntRankingsManager.ClearCachedRankings();
    }
}

/// <inheritdoc cref="BossHuntRankingsWindowState"/>
public sealed class BossHuntRankingsController
    : BaseMainController<BossHuntRankingsWindow, BossHuntModel, TarnhookContext>
{
    protected override void SetupControllers()
    {
        base.SetupControllers();
        View.tabs.Setup(
            this,
            [
                .. Model.Rankings.RankingsEntryCollections.Select(ranking =>
                    TabPage.Of(
                        ranking.Id,
                        ranking.TabId,
                        BossHuntRankingsEntriesPanel.Page,
                        new BossHuntRankingsEntriesPanelController(Model),
                        ranking
                    )
                ),
            ]
        );
    }
}

/// <inheritdoc cref="BossHuntRankingsWindowState"/>
public sealed class BossHuntRankingsWindow : TkMainView<BossHuntModel>
{
    public required TabPages tabs;

    [Window(typeof(BossHuntRankingsWindowState))]
    public static readonly Template<BossHuntRankingsWindow> Window = new(
        "hunt/rankings",
        ui =>
        {
            var frame = ui.FullWindow("hunt.rankings.title");
            return new() { closeButton = frame.Close, tabs = frame.Room.TabPages(Fill) };
        }
    )
    {
        Open = Examples.In(BossHuntExamples.Rank),
    };
}

/// <summary>One ranking: asked for when its tab is shown, unless the answer is still fresh.</summary>
public sealed class BossHuntRankingsEntriesPanelController(BossHuntModel hunt)
    : BaseController<BossHuntRankingsEntriesPanel, BossHuntRankingsEntryCollection, TarnhookContext>
{
    readonly RankingRowController me = new();

    protected override void OnResumeState()
    {
        base.OnResumeState();
        View.Show(new(Model, [], null, hunt.EndTimeModel));
        MainThread.Forget(Load());
    }

    async Task Load()
    {
        var ranking = await Context.Game.BossHuntRankingsManager.RequestRankings(
            hunt,
            Model,
            GetCancellationTokenOnRelease()
        );
        if (Status == Status.Destroyed)
            return;
        var panel = new BossHuntRankingsEntriesPanelModel(
            Model,
            ranking.Entries,
            ranking.LocalPlayerEntry,
            hunt.EndTimeModel
        );
        View.Show(panel);
        var rows = panel.Entries.Select(Row).ToList();
        View.entriesGroup.Setup(RankingRowController.List(this, rows));
        if (rows.Count > 0)
            View.anchor.MoveToElementImmediately(Math.Clamp(ranking.LocalPlayerEntry.Ranking - 1, 0, rows.Count - 1));
        View.ownLine.Show(rows, hasLine: panel.HasEntryForLocalPlayer);
        if (me.Status == Status.Invalid)
            SetupChild(me, View.localPlayerEntry, Row(ranking.LocalPlayerEntry));
        else
            me.Setup(Row(ranking.LocalPlayerEntry));
    }

    static RankingRowModel Row(BossHuntRankingsEntry entry) =>
        new(entry.Ranking, entry.ProfileModel, $"{entry.Points:N0}")
        {
            Reward = entry.RewardContent?.FirstPackElement is { } prize
                ? ModelHandlers.PackModelHandlerInstance.Convert(prize).IconModel
                : null,
        };
}

/// <inheritdoc cref="BossHuntRankingsEntriesPanelController"/>
public sealed class BossHuntRankingsEntriesPanel : BaseView<BossHuntRankingsEntryCollection>
{
    const float Room = 124;

    public required TimerTextCanvas endsInText;
    public required PhraselText descriptionText;
    public required HintBubbleElement descriptionTooltip;
    public required ViewContainer entriesGroup;
    public required ViewContainerAnchor anchor;
    public required RankingRowView localPlayerEntry;
    public required OwnRankingLine ownLine;

    public void Show(BossHuntRankingsEntriesPanelModel model)
    {
        if (model.EndTime is { } end)
            endsInText.Setup(end);
        descriptionText.Setup(model.DescriptionId);
        descriptionTooltip.TextId = model.DescriptionTooltipId;
        // The rows of another ranking are gone before its own have come.
        if (model.Entries.Count == 0)
            entriesGroup.Setup(null);
    }

    public static readonly Template<BossHuntRankingsEntriesPanel> Page = new(
        "hunt/ranking",
        ui =>
        {
            ui.Place(Centre(1840, 830));
            var about = ui.Panel(Left(470), Skin.Panel with { Nets = false });
            var list = ui.List(Fill.Inset(498, 0, 0, Room), Flow.Down(8));
            var mine = ui.Put(RankingRowView.Row, Bottom(100).Inset(498, 0, 0, 0));
            mine.Node.Active = false;
            var hint = about.Hint(Spot(0, 1, 60, 60).Inset(18, 18, 0, 0), "hunt.rankings.title");
            about.Icon(Top(120).Wide(120).Up(-24), "trophy");
            return new()
            {
                endsInText = about.Put(Countdowns.Text, Top(40).Wide(180).Up(-160)),
                descriptionText = about.Phrase(Top(160).Inset(30, 0, 30, 0).Up(-220), Skin.Text.Body),
                descriptionTooltip = hint.Get<HintBubbleElement>()!,
                entriesGroup = list,
                anchor = list.Node.Add(
                    new ViewContainerAnchor
                    {
                        Container = list,
                        Pivot = new(.5f, .5f),
                        Target = new(.5f, .5f),
                    }
                ),
                localPlayerEntry = mine,
                ownLine = ui.Add(
                    new OwnRankingLine
                    {
                        List = list,
                        Line = mine.Node,
                        Room = Room,
                    }
                ),
            };
        }
    );
}
