using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A part of the gear window; a happy hour may be good for it.</summary>
public sealed class HappyHourTabModel(
    GearPanelType value,
    UpdatableModel<GearPanelType> selected,
    string text,
    LockFeatureType lockFeature
) : TabButtonModel<GearPanelType>(value, selected, text, lockFeature)
{
    public UpdatableModel<bool> HasHappyHourEffect { get; } = new(false);
}

/// <inheritdoc cref="HappyHourTabModel"/>
public sealed class HappyHourTabElement : NotificationTabButtonElement<HappyHourTabModel>
{
    [States("on", "off")]
    public required TarnhookStateSwitch hasHappyHourStateSwitch;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.HasHappyHourEffect, isOn => hasHappyHourStateSwitch.Show(isOn));
    }

    public static readonly Template<HappyHourTabElement> Tab = new(
        "gear/tab",
        ui =>
        {
            ui.Place(Centre(190, 66));
            var button = ui.Tab(Fill);
            var happy = ui.Icon(Spot(0, 1, 34, 34).Inset(-4, -8, 0, 0), "timer");
            return new()
            {
                button = button,
                text = button.Node.Below<Label>()!,
                notification = ui.Put(TabButtons.Badge, Spot(1, 1, 34, 34).Inset(0, -6, 2, 0)),
                hasHappyHourStateSwitch = ui.Switch("on", "off").Show(happy, "on"),
            };
        }
    );
}
