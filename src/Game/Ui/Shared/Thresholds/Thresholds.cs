using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>One reward of several that wait along a rope.</summary>
/// <param name="Pack">What it brings.</param>
/// <param name="Index">Its place among them.</param>
/// <param name="CurrentIndex">Of the one that comes next.</param>
/// <param name="IsLast">The grand one.</param>
public sealed record ThresholdModel(
    PackAmountElementContentModel? Pack,
    int Index,
    int CurrentIndex,
    bool IsLast = false
) : IModel
{
    public bool AllRewardsClaimed { get; init; }

    /// <summary>In a long line the grand reward stands beside it, and its slot in the line is empty.</summary>
    public bool AllThresholdsVisible { get; init; } = true;

    /// <summary>The last one can be had again and again.</summary>
    public bool IsRepeated { get; init; }

    /// <summary>What it takes, as it is shown.</summary>
    public string Points { get; init; } = "";
}

public sealed class ThresholdViewModel : IModel
{
    public IPackElementModel? Reward { get; init; }

    /// <summary>claimed, active, locked</summary>
    public string Status { get; init; } = "locked";

    /// <summary>normal, grand</summary>
    public string Type { get; init; } = "normal";
    public string RewardVisibility { get; init; } = "on";
    public string Points { get; init; } = "";
}

/// <inheritdoc cref="ThresholdModel"/>
public sealed class ThresholdView : BaseView<ThresholdViewModel>
{
    public const float Width = 180;

    public required BaseRewardElement rewardElement;
    public required Label points;

    [States("claimed", "active", "locked")]
    public required StateSwitchPro statusStateSwitch;

    [States("normal", "grand")]
    public required StateSwitchPro typeStateSwitch;

    [States("on", "off")]
    public required StateSwitchPro rewardVisibilityStateSwitch;

    public BaseRewardElement RewardElement => rewardElement;

    public static readonly Template<ThresholdView> Element = new(
        "shared/threshold",
        ui =>
        {
            ui.Place(Centre(Width, 296));
            // It goes on in the next one.
            ui.Rope(Bottom(14).Inset(-8, 0, -8, 0).Up(64));
            var ahead = ui.Picture(Spot(.5f, 0, 88, 88).Up(28), "ui/step-float");
            var reached = ui.Picture(Spot(.5f, 0, 88, 88).Up(28), "ui/step-float-reached");
            ahead.CatchesPointer = reached.CatchesPointer = false;
            var reward = ui.Put(RewardElements.Bare, Top(200));
            var tick = ui.Icon(Spot(1, 1, 54, 54).Along(-14).Up(-6), "check");
            return new()
            {
                rewardElement = reward,
                points = ui.Text(Bottom(30).Inset(8, 0, 8, 0), Skin.Text.Small.Edged()),
                statusStateSwitch = ui.Switch("claimed", "active", "locked")
                    .Show(tick, "claimed")
                    .Show(reached, "claimed")
                    .Show(ahead, "active", "locked"),
                typeStateSwitch = ui.Child(Fill, "Type")
                    .Switch("normal", "grand")
                    .Change(
                        reward,
                        r => r.Node.Scale.X,
                        (r, size) => r.Node.Scale = new(size, size, 1),
                        null,
                        .86f,
                        ("grand", 1f)
                    ),
                rewardVisibilityStateSwitch = ui.Child(Fill, "Visibility").Switch("on", "off").Show(reward, "on"),
            };
        }
    );

    protected override void OnModelChanged(ThresholdViewModel? oldModel, ThresholdViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.Reward is { } reward)
            rewardElement.Setup(reward);
        points.Text = newModel.Points;
        statusStateSwitch.ChangeState(newModel.Status);
        typeStateSwitch.ChangeState(newModel.Type);
        rewardVisibilityStateSwitch.ChangeState(newModel.RewardVisibility);
    }
}

/// <inheritdoc cref="ThresholdModel"/>
public sealed class ThresholdController
    : BaseController<ThresholdView, ThresholdModel, ThresholdViewModel, TarnhookContext>
{
    protected override ThresholdViewModel CreateViewModel() =>
        Model is null
            ? new()
            : new()
            {
                Reward = ModelHandlers.PackModelHandlerInstance.Convert(Model.Pack),
                Type = Model.IsLast ? "grand" : "normal",
                Status =
                    Model.AllRewardsClaimed || Model.Index < Model.CurrentIndex ? "claimed"
                    : Model.Index == Model.CurrentIndex ? "active"
                    : "locked",
                RewardVisibility = TarnhookStateSwitch.Get(
                    !Model.IsLast || Model.IsRepeated || Model.AllThresholdsVisible
                ),
                Points = Model.Points,
            };

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.RewardElement.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    /// <summary>For a list: <c>View.thresholds.Setup(ThresholdController.List(this, thresholds))</c>.</summary>
    public static Adapter List(IController window, IEnumerable<ThresholdModel> thresholds) =>
        new TkUniformListAdapter<
            ThresholdController,
            ThresholdView,
            ThresholdModel,
            ThresholdViewModel,
            TarnhookContext
        >(window, ThresholdView.Element, thresholds);
}
