using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BuffMeters;

/// <summary>All rewards of the meter: what each brings, and what can be bought beside it.</summary>
public sealed class BuffMeterState
    : BaseWindowState<
        BuffMeterState,
        BuffMeterMainController,
        BuffMeterMainView,
        BuffMeterWindowModel,
        TarnhookContext
    >,
        IPopup;

/// <inheritdoc cref="BuffMeterState"/>
public sealed class BuffMeterMainController
    : BaseMainController<BuffMeterMainView, BuffMeterWindowModel, TarnhookContext>
{
    readonly RewardListController freeRewardController = new();
    readonly BuffMeterPaidRewardController paidRewardController = new();
    List<BuffMeterThresholdBarModel> thresholds = [];
    int selected;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        thresholds = [.. Model.GetThresholds()];
        selected = thresholds.FindIndex(each => each.State == BuffMeterThresholdBarStateEnum.IN_PROGRESS);
        // Who has reached them all looks at what he can buy.
        if (selected < 0)
            selected = Math.Max(0, thresholds.FindIndex(each => each.OfferState == BuffMeterOfferStateEnum.Available));
        Show();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ThresholdSelected, SelectThreshold);
        Dispatcher.RegisterEvent(paidRewardController.OnPurchaseCompleted, () => ClaimRewards(selected));
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        Model.Dispose();
    }

    void SelectThreshold(BuffMeterThresholdBarModel threshold)
    {
        selected = thresholds.IndexOf(threshold);
        Show();
    }

    void Show()
    {
        if (thresholds.Count == 0)
            return;
        var now = thresholds[selected];
        View.Show(thresholds, now);
        if (now.ContentModel.FreeReward is { } free)
            SetupChild(freeRewardController, View.freeRewardView, RewardListModel.CreateFromRewardContentModel(free));
        if (now.ContentModel.PaidReward is { } paid)
            SetupChild(paidRewardController, View.paidRewardView, new BuffMeterPaidRewardModel(paid, now.OfferState));
    }

    async Task ClaimRewards(int bought)
    {
        await Context.Game.BuffMeterManager.ClaimAll();
        thresholds[bought] = thresholds[bought] with { Status = thresholds[bought].Status with { OfferBought = true } };
        if (Status != Status.Destroyed)
            Show();
    }
}

/// <inheritdoc cref="BuffMeterState"/>
public sealed class BuffMeterMainView : TkMainView<BuffMeterWindowModel>
{
    public required ViewContainer progressBarViewContainer;
    public required TimerTextCanvas timeToEnd;
    public required Node freeReward;
    public required Node freeRewardTaken;
    public required CanvasGroup freeRewardGroup;
    public required RewardListView freeRewardView;
    public required BuffMeterPaidRewardView paidRewardView;

    public OrderedDelegate<BuffMeterThresholdBarModel> ThresholdSelected { get; } = new();

    protected override void OnModelChanged(BuffMeterWindowModel? oldModel, BuffMeterWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        timeToEnd.Setup(newModel.EndTime);
    }

    public void Show(IReadOnlyList<BuffMeterThresholdBarModel> thresholds, BuffMeterThresholdBarModel selected)
    {
        progressBarViewContainer.Setup(
            new TkUniformListAdapter<BuffMeterThresholdBarModel>(BuffMeterThresholdBarView.Row, thresholds).WithAction(
                element =>
                {
                    var row = (BuffMeterThresholdBarView)element;
                    row.ThresholdClicked = ThresholdSelected.Invoke;
                    row.IsSelected = row.Model == selected;
                }
            )
        );
        freeReward.Active = selected.ContentModel.HasFreeReward;
        freeRewardTaken.Active = selected.Status.FreeRewardClaimed;
        freeRewardGroup.Alpha = selected.Status.FreeRewardClaimed ? .45f : 1;
        paidRewardView.Node.Active = selected.ContentModel.HasPaidReward;
        // One alone stands in the middle.
        float apart = selected.ContentModel is { HasFreeReward: true, HasPaidReward: true } ? 1 : 0;
        bool isPaidDown = LiveContent.GetAbOption("buff_meter_paid_offer_down", false);
        freeReward.AnchoredPosition = new(freeReward.AnchoredPosition.X, apart * (isPaidDown ? 205 : -205));
        paidRewardView.Node.AnchoredPosition = new(
            paidRewardView.Node.AnchoredPosition.X,
            apart * (isPaidDown ? -150 : 150)
        );
    }

    [Window(typeof(BuffMeterState), Size = WindowSize.POPUP)]
    public static readonly Template<BuffMeterMainView> Window = new(
        "buff-meter/window",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1400, 880), "buffMeter.title", thing: "helper-arm");
            popup.Says(Top(44).Inset(270, 86, 60, 0), Skin.Text.Label, "buffMeter.about");
            var time = popup.Panel(Spot(0, 1, 210, 56).Inset(44, 80, 0, 0), Skin.Small);
            time.Icon(Left(38).High(38).Along(14), "timer");
            var rewards = popup.Child(Fill.Inset(640, 140, 40, 40), "Rewards");
            var free = rewards.Panel(Centre(700, 290), Skin.Well);
            free.Phrase(Top(46).Up(-14), Skin.Text.Value, "buffMeter.free");
            var list = free.Put(RewardElements.List, Bottom(200).Wide(660).Up(24));
            return new()
            {
                closeButton = popup.Close,
                timeToEnd = time.Text(Fill.Inset(58, 0, 14, 0), Skin.Text.Value).Node.Add(new TimerTextCanvas()),
                progressBarViewContainer = popup.List(Fill.Inset(40, 146, 790, 34), Flow.Down(12)),
                freeReward = free.Node,
                freeRewardView = list,
                freeRewardGroup = list.Node.Add(new CanvasGroup()),
                freeRewardTaken = free.Icon(Spot(1, 1, 60, 60).Inset(0, 14, 18, 0), "check").Node,
                paidRewardView = rewards.Put(BuffMeterPaidRewardView.Element, Centre(700, 380)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(Example(game))),
    };

    internal static async Task Begin(Game game, int points)
    {
        game.Command("BuffMeter.Start");
        await Frames.Until(() => game.BuffMeterManager.Model.IsAvailable);
        game.Command("BuffMeter.Fill", ("points", $"{points}"));
        await Frames.Until(() => game.BuffMeterManager.Model.BuffMeterPreviewModel.CurrentProgress >= points);
    }

    static async Task Example(Game game)
    {
        await Begin(game, 90);
        while (game.BuffMeterManager.Model.BuffMeterPreviewModel.IsReadyToClaim)
            await game.BuffMeterManager.ClaimThreshold();
        game.BuffMeterManager.Model.ClearRewards();
        await game.BuffMeterManager.Open();
    }
}

/// <summary>One reward of the meter, with the way there.</summary>
public sealed class BuffMeterThresholdBarView : BaseElement<BuffMeterThresholdBarModel>
{
    public required TkButton rewardButton;
    public required LoadableImage thresholdIcon;
    public required Bar progressBarSlider;
    public required Label pointsText;
    public required Label goal;
    public required Node selected;
    public required Node reached;
    public required CanvasGroup group;

    public Action<BuffMeterThresholdBarModel>? ThresholdClicked { get; set; }

    public bool IsSelected
    {
        set => selected.Active = value;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(rewardButton.OnClick, () => ThresholdClicked?.Invoke(Model));
    }

    protected override void OnModelChanged(BuffMeterThresholdBarModel? oldModel, BuffMeterThresholdBarModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        thresholdIcon.Setup(newModel.ContentModel.ThresholdIcon.ToDefaultEntry());
        progressBarSlider.Value = newModel.Progress;
        pointsText.Text = newModel.ProgressText;
        goal.Text = Phrasel.GetPhrasel("buffMeter.points", newModel.ContentModel.RequiredPoints);
        reached.Active = newModel.State == BuffMeterThresholdBarStateEnum.FINISHED;
        group.Alpha = newModel.State == BuffMeterThresholdBarStateEnum.LOCKED ? .6f : 1;
    }

    public static readonly Template<BuffMeterThresholdBarView> Row = new(
        "buff-meter/threshold",
        ui =>
        {
            ui.Place(Centre(560, 126));
            var tile = ui.Tile(Fill.Inset(6, 6, 6, 6), Skin.Tile);
            var rim = tile.ChosenRim();
            var all = tile.Group(Fill);
            var bar = all.Bar(Bottom(36).Inset(130, 0, 30, 0).Up(20), Skin.Gold);
            return new()
            {
                rewardButton = tile,
                selected = rim.Node,
                group = all,
                thresholdIcon = all.Image(Left(84).High(84).Along(26)),
                goal = all.Text(Top(44).Inset(132, 10, 80, 0), Skin.Text.Value.Sized(30).ToLeft),
                progressBarSlider = bar,
                pointsText = bar.Text(Fill, Skin.Text.Small.Edged()),
                reached = tile.Icon(Spot(1, 1, 48, 48).Inset(0, 8, 16, 0), "check").Node,
            };
        }
    );
}
