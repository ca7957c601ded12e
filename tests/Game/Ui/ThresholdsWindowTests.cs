using Tarnhook.Features.Rewards;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Ui;

/// <summary>Rewards along a bar, in a popup that is only looked at.</summary>
public sealed class ThresholdsWindowTests : IDisposable
{
    public sealed class WayModel(int rewards) : UpdatableModel
    {
        public int Rewards => rewards;
    }

    public sealed class WayState
        : BaseWindowState<
            WayState,
            WayController,
            ThresholdsWindowView,
            WayModel,
            ThresholdsWindowViewModel,
            TarnhookContext
        >;

    public sealed class WayController : BaseThresholdsWindowController<WayModel>
    {
        protected override int ThresholdsCount => Model.Rewards;

        protected override ThresholdModel GetThresholdModel(int index) =>
            new(null, index, 0, index == ThresholdsCount - 1)
            {
                AllThresholdsVisible = AllThresholdsVisible,
                Points = $"{index}",
            };

        protected override ThresholdsWindowViewModel CreateViewModel() =>
            new() { Thresholds = CreateThresholdAdapter() };
    }

    readonly PlayedGame played = new();

    static ThresholdsWindowTests() =>
        GameWindows.States.Add(
            new Template<ThresholdsWindowView>("test/way", ui => ui.ThresholdsWindow("wheel.sure")),
            new(typeof(WayState)) { Size = WindowSize.POPUP }
        );

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(5, false)]
    [InlineData(9, true)]
    public void The_grand_reward_of_a_long_line_stands_beside_it_and_a_press_outside_closes(int rewards, bool beside)
    {
        var state = played.Game.GameStateMachine.ChangeState<WayState, WayModel>(new(rewards));
        played.Until(() => state.IsActive);
        played.UntilCalm();
        var view = played.View<ThresholdsWindowView>();
        Assert.Equal(beside, view.LastThreshold.Node.ActiveInTree);
        if (beside)
            Assert.Equal($"{rewards - 1}", view.LastThreshold.points.Text);

        played.Engine.Tap(view.pointsText);
        played.UntilCalm();
        Assert.True(state.IsActive);
        played.Engine.Tap(new System.Numerics.Vector2(20, 20));
        played.Until(() => !state.IsActive);
    }
}
