using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A value that rods can raise, such as the chance of a rare fish.</summary>
public sealed class RodSlotModel : IModel
{
    public bool IsActive { get; init; } = true;
    public UpdatableModel<string> SlotValue { get; } = new("");

    /// <summary>The key of what it is.</summary>
    public string DescriptionId { get; init; } = "";
    public UpdatableModel<bool> IsLocked { get; } = new(false);
    public ILoadEntry? Icon { get; init; }

    /// <summary>A share, shown per cent.</summary>
    public void SetValue(float value) => SetValue(Phrasel.Values.Share(value, "0.0"));

    public void SetValue(string value) => SlotValue.Value = value;
}

/// <inheritdoc cref="RodSlotModel"/>
public sealed class RodPropertySlot : BaseElement<RodSlotModel>
{
    public required Label propertyValue;
    public required TkButton button;
    public required LoadableImage icon;

    [States("on", "off")]
    public required TarnhookStateSwitch isLockedSwitch;

    public static readonly Template<RodPropertySlot> Element = new(
        "shared/rod-slot",
        ui =>
        {
            ui.Place(Centre(220, 64));
            var tile = ui.Tile(Fill, Skin.Small);
            var value = tile.Text(Fill.Inset(72, 0, 18, 0), Skin.Text.Value.Sized(30).ToLeft);
            var locked = tile.Icon(Right(36).High(36).Along(-18), "lock");
            return new()
            {
                button = tile,
                icon = tile.Image(Left(48).High(48).Along(14)),
                propertyValue = value,
                isLockedSwitch = ui.Switch("on", "off").Show(locked, "on").Show(value, "off"),
            };
        }
    )
    {
        Example = view =>
        {
            var model = new RodSlotModel { Icon = LoadEntry.CreateFromResource("icons/star") };
            model.SetValue(.125f);
            view.Setup(model);
        },
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            button.OnClick,
            () =>
                ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(this, Model.DescriptionId, true, TooltipPosition.Left),
                    nonBlocking: true
                )
        );
    }

    protected override void OnModelChanged(RodSlotModel? oldModel, RodSlotModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Node.Active = newModel.IsActive;
        icon.Setup(newModel.Icon);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.SlotValue, value => propertyValue.Text = value);
        ModelObserver.Observe(Model.IsLocked, locked => isLockedSwitch.ChangeState(TarnhookStateSwitch.Get(locked)));
    }
}
