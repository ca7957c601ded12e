using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>The wheels that there are, to choose one.</summary>
public sealed class WheelOfFortunePickerController : BasePickerController<SingleWheelOfFortuneModel>
{
    /// <summary>Another wheel is to be shown.</summary>
    public OrderedDelegate<SingleWheelOfFortuneModel> OnChange { get; } = new();

    protected override PickerElementModel Describe(
        SingleWheelOfFortuneModel model,
        UpdatableModel<SingleWheelOfFortuneModel> selected
    ) =>
        new(
            new TabButtonModel<SingleWheelOfFortuneModel>(
                model,
                selected,
                Phrasel.GetPhrasel(model.TitleId)
            ).WithNotification(new AmountNotificationCounter(model)),
            model.Icon.ToDefaultEntry(),
            new(model.SecondsLeft)
        );

    protected override void OnSelectedChanged(SingleWheelOfFortuneModel model)
    {
        base.OnSelectedChanged(model);
        OnChange.Invoke(model);
    }
}

/// <summary>All sure rewards of a wheel, along a bar.</summary>
public sealed class WheelOfFortuneThresholdsWindowState
    : BaseWindowState<
        WheelOfFortuneThresholdsWindowState,
        WheelOfFortuneThresholdsWindowController,
        ThresholdsWindowView,
        SingleWheelOfFortuneModel,
        ThresholdsWindowViewModel,
        TarnhookContext
    >;

/// <inheritdoc cref="WheelOfFortuneThresholdsWindowState"/>
public sealed class WheelOfFortuneThresholdsWindowController : BaseThresholdsWindowController<SingleWheelOfFortuneModel>
{
    protected override int ThresholdsCount => Model.GuaranteedRewards.Count;

    protected override ThresholdModel GetThresholdModel(int index)
    {
        var stage = Model.GuaranteedRewards[index];
        return new(
            stage.Reward?.FirstPackElement,
            index,
            Model.GetGuaranteedRewardCurrentIndex(),
            index == ThresholdsCount - 1
        )
        {
            AllRewardsClaimed = !Model.ShouldCounterBeActive,
            AllThresholdsVisible = AllThresholdsVisible,
            IsRepeated = stage.Loop,
            Points = stage.Loop
                ? Phrasel.GetPhrasel("wheel.every", stage.MaxSpins)
                : $"{Model.GetGuaranteedRewardPreviousRewardsSpinsSum(index + 1)}",
        };
    }

    protected override ThresholdsWindowViewModel CreateViewModel() =>
        Model is null
            ? new()
            : new()
            {
                Thresholds = CreateThresholdAdapter(),
                Progress = CalcProgress(Model),
                PointsText =
                    $"{Model.Spins - Model.GetGuaranteedRewardPreviousRewardsSpinsSum()} / {Model.CurrentGuaranteedRewardMaxSpins}",
                EndCounterModel = new(Model.SecondsLeft),
                AnchoredElement = Model.GetGuaranteedRewardCurrentIndex(),
            };

    /// <summary>Each of them has the same share of the bar.</summary>
    public static float CalcProgress(SingleWheelOfFortuneModel wheel)
    {
        if (wheel.GuaranteedRewards.Count == 0 || wheel.CurrentGuaranteedRewardMaxSpins == 0)
            return 0;
        double within =
            (double)(wheel.Spins - wheel.GetGuaranteedRewardPreviousRewardsSpinsSum())
            / wheel.CurrentGuaranteedRewardMaxSpins;
        return (float)Math.Min(1, (wheel.GetGuaranteedRewardCurrentIndex() + within) / wheel.GuaranteedRewards.Count);
    }

    [Window(typeof(WheelOfFortuneThresholdsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ThresholdsWindowView> Window = new(
        "guests/wheel-rewards",
        ui => ui.ThresholdsWindow("wheel.sure", "wheel")
    )
    {
        Open = WheelOfFortuneManager.Example(
            (game, wheel) =>
                game.GameStateMachine.ChangeState<WheelOfFortuneThresholdsWindowState, SingleWheelOfFortuneModel>(wheel)
        ),
    };
}
