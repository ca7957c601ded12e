using Tarnhook.Features.Events;
using Tarnhook.Features.Ranks;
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
            var frame = ui.FullWindow("hunt.rankings.title", Ground.Water);
            var stage = frame.Stage;
            var planks = stage.Picture(Bottom(BossHuntRankingsEntriesPanel.Jetty), "ui/deck");
            (planks.Mode, planks.CatchesPointer) = (PictureMode.Cover, false);
            stage.Box(Bottom(6).Up(BossHuntRankingsEntriesPanel.Jetty - 3), Skin.Ink).CatchesPointer = false;
            return new()
            {
                closeButton = frame.Close,
                tabs = stage.Add(
                    new TabPages
                    {
                        Room = stage.Child(Fill, "Page"),
                        Tabs = stage.Put(TabButtons.Row, Spot(1, 1, 600, 76).Turn(0, .5f).Along(-228).Up(-104)),
                    }
                ),
            };
        }
    )
    {
        Open = Examples.In(BossHuntExamples.Rank),
    };
}

/// <summary>One ranking: asked for when its tab is shown, unless the answer is still fresh.</summary>
public sealed class BossHuntRankingsEntriesPanelController
    : BaseController<BossHuntRankingsEntriesPanel, BossHuntRankingsEntryCollection, TarnhookContext>
{
    readonly BossHuntModel hunt;
    readonly PodiumStepController[] podium;
    bool isLoaded;

    public BossHuntRankingsEntriesPanelController(BossHuntModel hunt)
    {
        this.hunt = hunt;
        podium = [.. Enumerable.Range(0, 3).Select(_ => new PodiumStepController { PrizesClicked = ShowPrizes })];
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        // Whoever comes back from a player of the list finds it as he left it.
        if (!isLoaded)
            Show([], null);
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
        isLoaded = true;
        Show(ranking.Entries, ranking.LocalPlayerEntry);
    }

    /// <param name="own">None until it is known.</param>
    void Show(IReadOnlyList<BossHuntRankingsEntry> entries, BossHuntRankingsEntry? own)
    {
        View.Show(new(Model, entries, own, hunt.EndTimeModel));
        var rows = entries.Select(Row).ToList();
        foreach (var (index, step) in podium.Index())
        {
            Model.TryGetRewardContentForPlacement(index + 1, out var prize);
            SetupChild(step, View.podium[index], new PodiumStepModel(index + 1, rows.ElementAtOrDefault(index), prize));
        }
        // There his prizes are known.
        var me = rows.Find(row => row.Player.IsCurrentPlayer) ?? (own is null ? null : Row(own));
        // Until the answer has come nobody knows whether he is alone.
        if (isLoaded)
            View.list.Show(this, [.. rows.Skip(podium.Length)], me, isNews: true);
    }

    void ShowPrizes() =>
        Context.ChangeState<RankingRewardWindowState, RankingRewardWindowModel>(new(Model.Prizes), ChangeStateFlag.Add);

    static RankingRowModel Row(BossHuntRankingsEntry entry) =>
        new(entry.Ranking, entry.ProfileModel, $"{entry.Points:N0}") { Prizes = entry.RewardContent };
}

/// <inheritdoc cref="BossHuntRankingsEntriesPanelController"/>
public sealed class BossHuntRankingsEntriesPanel : BaseView<BossHuntRankingsEntryCollection>
{
    /// <summary>Of the planks on which the podium stands.</summary>
    public const float Jetty = 144;

    public required TimerTextCanvas endsInText;
    public required PhraselText descriptionText;
    public required HintBubbleElement descriptionTooltip;
    public required IReadOnlyList<PodiumStepView> podium;
    public required PaperRankList list;

    public void Show(BossHuntRankingsEntriesPanelModel model)
    {
        endsInText.Node.Active = model.EndTime is not null;
        if (model.EndTime is { } end)
            endsInText.Setup(end);
        descriptionText.Setup(model.DescriptionId);
        descriptionTooltip.TextId = model.DescriptionTooltipId;
    }

    public static readonly Template<BossHuntRankingsEntriesPanel> Page = new(
        "hunt/ranking",
        ui =>
        {
            ui.Place(Centre(1920, 1080));
            var about = ui.Child(Spot(0, 1, 940, 60).Inset(134, 108, 0, 0), "About");
            var hint = about.Hint(Left(60), "hunt.rankings.title");
            var sheet = ui.Panel(Right(796).Inset(0, 188, 32, 24), Skin.Sheet);
            return new()
            {
                podium = PodiumStepView.BuildAll(ui, Spot(0, 0, 906, 386).Along(84).Up(Jetty), isWhole: true),
                endsInText = about.Put(Countdowns.Edged, Left(210).High(40).Along(76)),
                descriptionText = about.Phrase(Fill.Inset(282, 0, 0, 0), Skin.Text.Value.Sized(28).ToLeft.Edged()),
                descriptionTooltip = hint.Get<HintBubbleElement>()!,
                list = PaperRankList.Build(sheet, Fill.Inset(22, 22, 22, 22), isWhole: true),
            };
        }
    );
}
