using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.LittleShops;

/// <summary>The way to the next present of a shop.</summary>
public sealed class StandaloneShopProgressBarView : BaseView<StandaloneShopProgressBarModel>
{
    public required Bar progressBar;
    public required Label amountText;
    public required CompositeRewardElement reward;
    public required TkButton detailButton;

    [States("on", "off")]
    public required TarnhookStateSwitch isRewardVisibleStateSwitch;

    public required StandaloneShopProgressBarAnimation animation;

    public OrderedDelegate<RewardData> RewardClicked { get; } = new();
    public OrderedDelegate DetailsClicked { get; } = new();

    public static readonly Template<StandaloneShopProgressBarView> Element = new(
        "little-shop/bar",
        ui =>
        {
            ui.Place(Centre(1060, 118));
            var plate = ui.Panel(Fill, Skin.Small with { Radius = 30 });
            plate.Phrase(Spot(0, 1, 620, 38).Inset(36, 10, 0, 0), Skin.Text.Label.ToLeft, "littleShop.bar");
            var bar = plate.Bar(Spot(0, 0, 640, 40).Inset(36, 0, 0, 22), Skin.Gold);
            var reward = plate.Put(RewardElements.Bare, Spot(1, .5f, 180, 200).Inset(0, 0, 190, 0).Up(4));
            reward.Node.Scale = new(.56f, .56f, 1);
            var view = new StandaloneShopProgressBarView
            {
                progressBar = bar,
                amountText = bar.Text(Fill, Skin.Text.Small.Edged()),
                reward = reward,
                detailButton = plate.RoundButton(Right(76).High(76).Along(-26), "info"),
                isRewardVisibleStateSwitch = ui.Switch("on", "off").Show(reward, "on"),
                animation = ui.Add(new StandaloneShopProgressBarAnimation { reward = reward }),
            };
            view.animation.progressBar = view;
            return view;
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(detailButton.OnClick, DetailsClicked.Invoke);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        reward.RewardClicked.Add(RewardClicked.Invoke);
    }

    protected override void OnModelChanged(
        StandaloneShopProgressBarModel? oldModel,
        StandaloneShopProgressBarModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        Refresh();
    }

    /// <summary>Before the view has a shop there is nothing to show.</summary>
    public void Refresh()
    {
        if (Model is null)
            return;
        progressBar.Tone = Model.Tone;
        Setup(Model.Points, Model.PointsRequiredForNextThreshold);
        SetupReward(Model.CurrentThresholdReward);
    }

    /// <param name="requiredPoints">-1 when there are no more presents: the bar is full and only counts.</param>
    public void Setup(float points, int requiredPoints)
    {
        progressBar.Value = requiredPoints < 0 ? 1 : Math.Clamp(points / Math.Max(1, requiredPoints), 0, 1);
        amountText.Text = requiredPoints < 0 ? $"{(int)points}" : $"{(int)points}/{requiredPoints}";
    }

    public void SetupReward(PackAmountElementContentModel? next)
    {
        isRewardVisibleStateSwitch.Show(next is not null);
        if (next is not null)
            reward.Setup(ModelHandlers.PackModelHandlerInstance.Convert(next));
    }
}

/// <summary>Runs the bar through all presents that a purchase has brought. The server's word comes after that.</summary>
public sealed class StandaloneShopProgressBarAnimation : Component
{
    public required CompositeRewardElement reward;
    public StandaloneShopProgressBarView progressBar = null!;

    const float Delay = .25f;
    const float Seconds = .7f;
    const float DelayAfterFullFill = .35f;

    StandaloneShopProgressBarModel? model;
    ProgressBarAnimationData animationData;

    /// <summary>One stretch on the bar.</summary>
    /// <param name="Threshold">To which it leads; -1 behind the last.</param>
    public readonly record struct Stretch(int From, int To, int Group, int Threshold, int Required)
    {
        public bool IsFilled => To == Required;
    }

    public void InitBeforeAnimation(StandaloneShopProgressBarModel shop, ProgressBarAnimationData data)
    {
        (model, animationData) = (shop, data);
        Show(data.InitialPoints, data.InitialGroupIndex, data.InitialThresholdIndex);
    }

    void Show(int points, int group, int threshold)
    {
        progressBar.Setup(points, model!.GetRequiredPoints(threshold, group));
        progressBar.SetupReward(model.GetReward(threshold, group));
    }

    public async Task Run(CancellationToken token)
    {
        if (model is null || !await Sequence.RunAsync(this, token, Step.Wait(Delay)))
            return;
        foreach (var stretch in Way(model, animationData))
        {
            Show(stretch.From, stretch.Group, stretch.Threshold);
            if (stretch.Threshold < 0)
                return;
            var fill = Step.Value(
                stretch.From,
                stretch.To,
                Seconds,
                points => progressBar.Setup(points, stretch.Required),
                stretch.IsFilled ? Curve.EaseIn : Curve.EaseOut
            );
            if (!await Sequence.RunAsync(this, token, fill))
                return;
            if (
                stretch.IsFilled
                && !await Sequence.RunAsync(this, token, Step.Punch(reward, .3f, .4f), Step.Wait(DelayAfterFullFill))
            )
                return;
        }
    }

    /// <param name="shop">As it is after the purchase.</param>
    public static IEnumerable<Stretch> Way(StandaloneShopProgressBarModel shop, ProgressBarAnimationData data)
    {
        var (points, group, threshold, more) = data;
        while (more > 0)
        {
            if (threshold < 0)
            {
                yield return new(points + more, points + more, group, -1, -1);
                yield break;
            }
            var required = shop.GetRequiredPoints(threshold, group);
            var to = Math.Min(points + more, required);
            yield return new(points, to, group, threshold, required);
            more -= to - points;
            points = to;
            if (to < required)
                yield break;
            (points, threshold) = (0, threshold + 1);
            if (threshold < shop.RewardGroups[group].Thresholds.Count)
                continue;
            threshold = 0;
            if (group + 1 < shop.RewardGroups.Count)
                group++;
            else if (!shop.RepeatLastRewardGroup && shop.AllThresholdsClaimed)
                threshold = -1;
            // Presents for nothing would be handed out for ever.
            else if (shop.RewardGroups[group].Thresholds.All(each => each.Points <= 0))
                yield break;
        }
    }
}

/// <inheritdoc cref="StandaloneShopProgressBarView"/>
public sealed class StandaloneShopProgressBarController
    : BaseController<StandaloneShopProgressBarView, StandaloneShopProgressBarModel, TarnhookContext>
{
    /// <summary>Not while it is locked: then the bar still has to run there.</summary>
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, View.Refresh);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
        Dispatcher.RegisterEvent(View.DetailsClicked, OnDetailsClicked);
    }

    void OnDetailsClicked() =>
        Context.Game.GameStateMachine.ChangeState<StandaloneShopThresholdsWindowState, StandaloneShopProgressBarModel>(
            Model,
            ChangeStateFlag.Add
        );
}

/// <summary>All presents of a shop that can be had now.</summary>
public sealed class StandaloneShopThresholdsWindowState
    : BaseWindowState<
        StandaloneShopThresholdsWindowState,
        StandaloneShopThresholdsWindowController,
        ThresholdsWindowView,
        StandaloneShopProgressBarModel,
        ThresholdsWindowViewModel,
        TarnhookContext
    >
{
    [Window(typeof(StandaloneShopThresholdsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ThresholdsWindowView> Layout = new(
        "little-shop/presents",
        ui => ui.ThresholdsWindow("littleShop.presents")
    )
    {
        Open = Examples.Window<StandaloneShopThresholdsWindowState, StandaloneShopProgressBarModel>(_ =>
            ShopExamples.Shop().ProgressBarModel!
        ),
    };
}

/// <inheritdoc cref="StandaloneShopThresholdsWindowState"/>
public sealed class StandaloneShopThresholdsWindowController
    : BaseThresholdsWindowController<StandaloneShopProgressBarModel>
{
    protected override int ThresholdsCount => Model.CurrentThresholds.Count;

    /// <summary>Each present has the same share of the bar.</summary>
    float Progress =>
        Model.AllThresholdsClaimed
            ? 1
            : (
                Model.ThresholdIndex
                + Math.Clamp(Model.Points / (float)Math.Max(1, Model.PointsRequiredForNextThreshold), 0, 1)
            ) / ThresholdsCount;

    protected override ThresholdsWindowViewModel CreateViewModel() =>
        Model is null
            ? new()
            : new()
            {
                Tone = Model.Tone,
                Thresholds = CreateThresholdAdapter(),
                Progress = Progress,
                PointsText = $"{Model.Points} / {Model.PointsRequiredForNextThreshold}",
                EndCounterModel = new(Model.TimeModel.TimeToEnd),
                AnchoredElement = Math.Max(0, Model.ThresholdIndex),
            };

    protected override ThresholdModel GetThresholdModel(int index) =>
        new(Model.GetReward(index, Model.GroupIndex), index, Model.ThresholdIndex, index == ThresholdsCount - 1)
        {
            AllRewardsClaimed = Model.AllThresholdsClaimed,
            AllThresholdsVisible = AllThresholdsVisible,
            IsRepeated = Model.RepeatLastRewardGroup && Model.GroupIndex == Model.RewardGroups.Count - 1,
            Points = $"{Model.GetRequiredPoints(index, Model.GroupIndex)}",
        };
}
