/*
 * Shows the time left of a running job beside a button that carries the price for finishing it
 * now. The model only bundles the price and the timer it is given; the controller hands the price
 * to a child controller, while the view itself follows the timer. A press is passed on through
 * SpeedUp, and whoever listens there has to do the rest.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>A job under way: how long it still takes, and what it costs to end it now.</summary>
public sealed class SpeedUpUpgradeModel(PriceModel price, TimeCounterModel time) : UpdatableModel
{
    public PriceModel Price => price;
    public TimeCounterModel Time => time;
    /// <summary>
    /// Rests on the price alone; a timer that has run out does not change it.
    /// </summary>
    public bool IsValid => price.IsValid;
}

/// <inheritdoc cref="SpeedUpUpgradeModel"/>
public sealed class SpeedUpUpgradeController : BaseController<SpeedUpUpgradeView, SpeedUpUpgradeModel, VillageContext>
{
    readonly PriceController priceController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(priceController, View.price, Model.Price);
    }
}

/// <inheritdoc cref="SpeedUpUpgradeModel"/>
public sealed class SpeedUpUpgradeView : BaseView<SpeedUpUpgradeModel>
{
    public required TkButton speedUpButton;
    public required TimeCounterView timeCounterView;
    public required PriceView price;

    public OrderedDelegate SpeedUp { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(speedUpButton.OnClick, SpeedUp.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // The timer is observed directly, because the model around it does not pass on the changes
        // of its parts.
        ModelObserver.Observe(Model.Time, () => timeCounterView.Setup(Model.Time));
    }

    public static readonly Template<SpeedUpUpgradeView> Element = new(
        "village/speed-up",
        ui =>
        {
            ui.Place(Centre(520, 150));
            var button = ui.Button(Bottom(92).Wide(420), Skin.Green);
            return new()
            {
                speedUpButton = button,
                price = button.Put(Prices.OnButton, Fill.Inset(16, 0, 16, 4)).For("village.finish"),
                timeCounterView = ui.Put(TimeCounterView.Text, Top(48).Wide(220)),
            };
        }
    );
}
