using Tarnhook.Features.PowerScore;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class PowerScoreViewModel : IModel
{
    public UpdatableModel<string> Points { get; } = new("");

    /// <summary>Stays as it was when the element was made.</summary>
    public string EnabledState { get; init; } = TarnhookStateSwitch.Off;
}

/// <summary>The strength of a player or a clan in one number.</summary>
public sealed class PowerScoreView : BaseView<PowerScoreViewModel>
{
    [States("on", "off")]
    public TarnhookStateSwitch? enabledStateSwitch;
    public required Label points;
    public TkButton? button;

    public OrderedDelegate Clicked { get; } = new();

    /// <summary>Nothing is seen of it while the feature is closed.</summary>
    public static readonly Template<PowerScoreView> Element = new(
        "profile/power-score",
        ui =>
        {
            ui.Place(Centre(130, 40));
            var plate = ui.Tile(Fill, Skin.Small);
            plate.Icon(Left(40).High(40), "energy");
            return new()
            {
                button = plate,
                points = plate.Text(Fill.Inset(42, 0, 12, 0), Skin.Text.Small),
                enabledStateSwitch = ui.Switch("on", "off").Show(plate, "on"),
            };
        }
    )
    {
        Example = view => view.Setup(new() { Points = { Value = "12.3K" }, EnabledState = "on" }),
    };

    /// <summary>A small number with its bolt, below others that count more.</summary>
    public static PowerScoreView Small(INode ui, At at, TextStyle style)
    {
        var plate = ui.Child(at, "Strength");
        plate.Icon(Right(24).High(24), "energy");
        return plate.Add(
            new PowerScoreView
            {
                points = plate.Text(Fill.Inset(0, 0, 28, 0), style.Sized(24).ToRight),
                enabledStateSwitch = ui.Child().Switch("on", "off").Show(plate, "on"),
            }
        );
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.Live?.OnClick, Clicked.Invoke);
    }

    protected override void OnModelChanged(PowerScoreViewModel? oldModel, PowerScoreViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        enabledStateSwitch.Live?.ChangeState(newModel.EnabledState);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Points, value => points.Text = value);
    }
}

/// <inheritdoc cref="PowerScoreView"/>
public sealed class PowerScoreController
    : BaseController<PowerScoreView, PowerScorePointsModel, PowerScoreViewModel, PlayerProfileContext>
{
    Action<PowerScorePointsModel>? onClicked;

    public PowerScoreController OverrideOnClickAction(Action<PowerScorePointsModel> action)
    {
        onClicked = action;
        return this;
    }

    protected override PowerScoreViewModel CreateViewModel() =>
        new() { EnabledState = TarnhookStateSwitch.Get(Model.PowerScoreEnabled) };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => ViewModel.Points.Value = Model.FormattedPoints);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.Clicked,
            () =>
            {
                if (onClicked is not null)
                    onClicked(Model);
                else
                    Context.Game.PowerScoreManager.ShowPowerScoreWindow();
            }
        );
    }
}
