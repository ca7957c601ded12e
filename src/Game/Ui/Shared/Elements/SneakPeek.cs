using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Something that the player may look at before he is far enough for it.</summary>
public sealed class EventSneakPeekModel : UpdatableModel
{
    public bool IsSneakPeek { get; private set; }
    public int SneakPeekRequiredLevel { get; private set; }

    public void Update(bool isSneakPeek, int requiredLevel)
    {
        // Without a level there is nothing to wait for.
        (IsSneakPeek, SneakPeekRequiredLevel) = (isSneakPeek && requiredLevel > 0, requiredLevel);
        NotifyChanged();
    }
}

/// <summary>Says from which level on he can take part.</summary>
public sealed class EventSneakPeekUIElement : BaseElement<EventSneakPeekModel>
{
    public required Label sneakPeekLevelRequirement;

    [States("on", "off")]
    public required TarnhookStateSwitch sneakPeekStateSwitch;

    public static readonly Template<EventSneakPeekUIElement> Mark = new(
        "shared/sneak-peek",
        ui =>
        {
            ui.Place(Centre(130, 52));
            var plate = ui.Panel(Fill, Skin.Small);
            plate.Icon(Left(48).High(48).Along(2), "lock");
            return new()
            {
                sneakPeekLevelRequirement = plate.Text(Fill.Inset(52, 0, 16, 0), Skin.Text.Value.Sized(30)),
                sneakPeekStateSwitch = ui.Switch("on", "off").Show(plate, "on"),
            };
        }
    );

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                sneakPeekStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.IsSneakPeek));
                sneakPeekLevelRequirement.Text = $"{Model.SneakPeekRequiredLevel}";
            }
        );
    }
}
