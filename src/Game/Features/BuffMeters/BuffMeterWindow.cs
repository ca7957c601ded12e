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
        View.steps.MoveToElementImmediately(selected);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ThresholdSelected, SelectThreshold);
        Dispatcher.RegisterEvent(paidRewardController.OnPurchaseCompleted, offer => MainThread.Forget(Take(offer)));
        // Whoever is in the shop meanwhile is not called away from it.
        LifeTimeDispatcher.RegisterEvent(Model.OnEndTimeReached, Context.GoBackToPreviousState);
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
        {
            View.freeReward.Active = View.paidRewardView.Node.Active = false;
            return;
        }
        var now = thresholds[selected];
        View.Show(thresholds, now);
        if (now.ContentModel.FreeReward is { } free)
            SetupChild(freeRewardController, View.freeRewardView, RewardListModel.CreateFromRewardContentModel(free));
        if (now.ContentModel.PaidReward is { } paid)
            SetupChild(paidRewardController, View.paidRewardView, new BuffMeterPaidRewardModel(paid, now.OfferState));
    }

    async Task Take(BuffMeterThresholdOfferContentModel bought)
    {
        await Context.Game.BuffMeterManager.ClaimAll();
        thresholds =
        [
            .. thresholds.Select(each =>
                each.ContentModel.PaidReward == bought
                    ? each with
                    {
                        Status = each.Status with { OfferBought = true },
                    }
                    : each
            ),
        ];
        if (Status != Status.Destroyed)
            Show();
    }
}

/// <inheritdoc cref="BuffMeterState"/>
public sealed class BuffMeterMainView : TkMainView<BuffMeterWindowModel>
{
    public required ViewContainer progressBarViewContainer;
    public required ViewContainerAnchor steps;
    public required TimerTextCanvas timeToEnd;
    public required KeepNet net;
    public required Node freeReward;
    public required Node freeRewardTaken;
    public required CanvasGroup freeRewardGroup;
    public required RewardListView freeRewardView;
    public required BuffMeterPaidRewardView paidRewardView;

    public OrderedDelegate<BuffMeterThresholdBarModel> ThresholdSelected { get; } = new();

    protected override void OnModelChanged(BuffMeterWindowModel? oldModel, BuffMeterWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        timeToEnd.Node.Parent!.Active = !newModel.EndTime.IsFinished;
        timeToEnd.Setup(newModel.EndTime);
        net.Show(
            (float)newModel.TotalPoints / (newModel.ContentModel?.Thresholds.LastOrDefault()?.RequiredPoints ?? 1)
        );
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
        freeReward.AnchoredPosition = new(freeReward.AnchoredPosition.X, apart * (isPaidDown ? 220 : -220));
        paidRewardView.Node.AnchoredPosition = new(
            paidRewardView.Node.AnchoredPosition.X,
            apart * (isPaidDown ? -160 : 160)
        );
    }

    [Window(typeof(BuffMeterState), Size = WindowSize.POPUP)]
    public static readonly Template<BuffMeterMainView> Window = new(
        "buff-meter/window",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1660, 960), "buffMeter.title", face: Ground.CutWater);
            var words = Skin.Text.Value.Edged();
            var time = popup.Child(Spot(0, 1, 260, 56).Inset(44, 36, 0, 0), "Time");
            time.Icon(Left(44).High(44), "timer");
            popup.Says(Bottom(50).Inset(50, 0, 50, 0).Up(22), words.Sized(30), "buffMeter.about");
            // It hangs down through the floats of all steps, and is turned about its middle.
            const float rope = 640;
            var down = Spot(0, .5f, rope, 16).Turn(.5f, .5f).Along(Steps + 36 - rope / 2).Up(-70);
            popup.Rope(down).Node.Euler = new(0, 0, 90);
            var net = KeepNet.Build(popup, Left(KeepNet.Width).High(KeepNet.Height).Turn(.5f, .5f).Along(112));
            net.Node.Scale = new(1.45f);
            var rewards = popup.Child(Fill.Inset(1060, 130, 50, 80), "Rewards");
            var free = rewards.Child(Centre(550, 290), "Free");
            free.Phrase(Top(50), words.Sized(36), "buffMeter.free");
            var list = free.Put(RewardElements.List, Bottom(200).Wide(550).Up(24));
            var steps = popup.List(Fill.Inset(Steps, 226, 1660 - Steps - 440, 70), Flow.Down(8));
            return new()
            {
                closeButton = popup.Close,
                timeToEnd = time.Text(Fill.Inset(56, 0, 0, 0), words.ToLeft).Node.Add(new TimerTextCanvas()),
                progressBarViewContainer = steps,
                steps = steps.Node.Add(new ViewContainerAnchor { Container = steps }),
                net = net,
                freeReward = free,
                freeRewardView = list,
                freeRewardGroup = list.Node.Add(new CanvasGroup()),
                freeRewardTaken = free.Icon(Centre(90, 90).Up(-30), "check").Node,
                paidRewardView = rewards.Put(BuffMeterPaidRewardView.Element, Centre(550, 380)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(Example(game))),
    };

    /// <summary>Where the rope hangs, behind the net.</summary>
    const float Steps = 600;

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
    public required Node reached,
        ahead;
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
        ahead.Active = !reached.Active;
        var isNext = progressBarSlider.Node.Active = newModel.State == BuffMeterThresholdBarStateEnum.IN_PROGRESS;
        goal.Node.Place(Fill.Inset(190, 8, 16, isNext ? 44 : 8));
        group.Alpha = newModel.State == BuffMeterThresholdBarStateEnum.LOCKED ? .6f : 1;
    }

    public static readonly Template<BuffMeterThresholdBarView> Row = new(
        "buff-meter/threshold",
        ui =>
        {
            ui.Place(Centre(430, 120));
            var row = ui.Button(Fill, Colour.White with { A = 0 });
            var chosen = row.ChosenRim(26);
            var reached = row.Picture(Left(72).High(72), "ui/step-float-reached");
            var ahead = row.Picture(Left(72).High(72), "ui/step-float");
            var all = row.Group(Fill);
            var bar = all.Bar(Bottom(32).Inset(190, 0, 20, 0).Up(20), Skin.Gold);
            return new()
            {
                rewardButton = row,
                selected = chosen.Node,
                group = all,
                thresholdIcon = all.Image(Left(92).High(92).Along(84)),
                goal = all.Text(Fill, Skin.Text.Value.Sized(34).ToLeft.Edged()),
                progressBarSlider = bar,
                pointsText = bar.Text(Fill, Skin.Text.Small.Edged()),
                reached = reached.Node,
                ahead = ahead.Node,
            };
        }
    );
}
