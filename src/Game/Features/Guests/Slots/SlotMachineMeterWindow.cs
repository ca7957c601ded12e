using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>All marks of a meter, along a bar.</summary>
public sealed class SlotMachineMeterWindowState
    : BaseWindowState<
        SlotMachineMeterWindowState,
        SlotMachineMeterWindowController,
        ThresholdsWindowView,
        SlotMachineModel,
        ThresholdsWindowViewModel,
        TarnhookContext
    >;

/// <inheritdoc cref="SlotMachineMeterWindowState"/>
public sealed class SlotMachineMeterWindowController : BaseThresholdsWindowController<SlotMachineModel>
{
    List<SlotMachineSymbolScoreRewardContentModel> Marks => [.. Model.RewardGroups.SelectMany(g => g.SymbolRewards)];
    protected override int ThresholdsCount => Marks.Count;

    /// <summary>That which comes next; behind the last one when all are reached.</summary>
    int Current => Model.Meter.Next is { } next ? Marks.IndexOf(next) : ThresholdsCount;

    protected override ThresholdModel GetThresholdModel(int index) =>
        new(Marks[index].Reward?.FirstPackElement, index, Current, index == ThresholdsCount - 1)
        {
            AllRewardsClaimed = Model.Meter.Next is null,
            AllThresholdsVisible = AllThresholdsVisible,
            // Only the last group comes again.
            IsRepeated =
                Model.RepeatLastScoreRewardGroup
                && index >= ThresholdsCount - Model.RewardGroups[^1].SymbolRewards.Count,
            Points = $"+{Marks[index].Points}",
        };

    protected override ThresholdsWindowViewModel CreateViewModel() =>
        Model is null
            ? new()
            : new()
            {
                Thresholds = CreateThresholdAdapter(),
                Progress = Model.Meter.Next is { } next
                    ? (Current + (float)Model.Points / next.Points) / ThresholdsCount
                    : 1,
                PointsText = $"{Model.Points} / {Model.Meter.Required}",
                EndCounterModel = new(Model.EndTime.TimeToEnd),
                AnchoredElement = Math.Min(Current, ThresholdsCount - 1),
            };

    [Window(typeof(SlotMachineMeterWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ThresholdsWindowView> Window = new(
        "guests/slots-meter",
        ui => ui.ThresholdsWindow("wheel.sure", "slots")
    )
    {
        Open = GuestVisit.Example(
            game => game.SlotMachineManager.Visit,
            game =>
                game.GameStateMachine.ChangeState<SlotMachineMeterWindowState, SlotMachineModel>(
                    game.SlotMachineManager.AvailableMachines.SlotMachines[0]
                )
        ),
    };
}
