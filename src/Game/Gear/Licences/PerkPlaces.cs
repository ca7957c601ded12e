using System.Numerics;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A place that a drawn perk can be put into: by a press, or by dragging the perk there.</summary>
public sealed class GearWindowPerkSlotElement : BaseElement<ExtendedGearPerkSlotModel>
{
    public required PerkIconElement perkElement;
    public required Label indexText;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch highlightedStateSwitch;

    public Action<ExtendedGearPerkSlotModel>? Clicked { get; set; }

    public bool IsEligible => Model.Unlocked;

    public bool IsHighlighted { get; private set; }

    public void SetHighlight(bool isOn)
    {
        IsHighlighted = isOn;
        highlightedStateSwitch.Show(isOn);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => perkElement.ForceSetup(Model.PerkModel));
    }

    protected override void OnModelChanged(ExtendedGearPerkSlotModel? oldModel, ExtendedGearPerkSlotModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        indexText.Text = newModel.ContentItem.IsExternalSlot ? "+" : $"{newModel.ContentItem.SlotIndex + 1}";
    }

    public static readonly Template<GearWindowPerkSlotElement> Place = new(
        "perks/place",
        ui =>
        {
            ui.Place(Centre(92, 92));
            var icon = ui.Put(PerkIconElement.Icon, Fill.Inset(4, 4, 4, 4));
            var rim = ui.ChosenRim(999);
            var number = ui.Panel(Spot(0, 0, 36, 36).Inset(-4, 0, 0, -4), Skin.Label);
            return new()
            {
                perkElement = icon,
                indexText = number.Text(Fill, Skin.Text.Value.Sized(23)),
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                highlightedStateSwitch = ui.Switch("on", "off").Show(rim, "on"),
            };
        }
    );
}

/// <summary>Follows the pointer, lights up the place that it is over, and goes back unless it is dropped on one.</summary>
public sealed class GearWindowDraggableElement : Component
{
    /// <summary>How much of a place's size may lie between it and what is held over it.</summary>
    const float DETECTION_TOLERANCE = 1.4f;
    const float BackSeconds = .25f;

    /// <summary>Of its size, while it is held: or it would cover what it is held over.</summary>
    const float HeldScale = .6f;

    DragableElement drag = null!;
    GearWindowPerkSlotElement? highlightedElement;
    GearWindowPerkSlotElement? chosenBefore;
    Vector2? initPosition;

    /// <summary>None while there is nothing to choose from.</summary>
    public ViewContainer? perkSlots;

    public Action<ExtendedGearPerkSlotModel>? onElementChosen;

    /// <summary>Lies still meanwhile.</summary>
    public bool IsLocked
    {
        get => !drag.On;
        set => drag.On = !value;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        drag = Node.Add(
            new DragableElement
            {
                isTransparent = false,
                On = false,
                heldScale = HeldScale,
            }
        );
        drag.onDragStart = () =>
        {
            initPosition ??= Node.AnchoredPosition;
            chosenBefore = Places.FirstOrDefault(place => place.IsHighlighted);
        };
        drag.onDragEnd = Drop;
        drag.onEvent += (_, _) => Hold();
    }

    IEnumerable<GearWindowPerkSlotElement> Places =>
        (perkSlots?.CreatedElements ?? [])
            .Select(each => each.Element.Get<GearWindowPerkSlotElement>())
            .OfType<GearWindowPerkSlotElement>();

    void Hold()
    {
        Node.Scale = new(HeldScale);
        var over = FindClosest();
        if (over == highlightedElement && over is not null)
            return;
        highlightedElement = over;
        foreach (var place in Places)
            place.SetHighlight(place == over);
    }

    GearWindowPerkSlotElement? FindClosest() =>
        Places
            .Select(place =>
                (place, At: place.Node.RectIn(this).At(.5f, .5f) - Node.Rect.At(.5f, .5f), place.Node.Size)
            )
            .Where(each => CheckAxis(each.At.X, each.Size.X) && CheckAxis(each.At.Y, each.Size.Y))
            .OrderBy(each => each.At.Length())
            .Select(each => each.place)
            .FirstOrDefault();

    static bool CheckAxis(float distance, float size) => MathF.Abs(distance) < DETECTION_TOLERANCE * size;

    void Drop()
    {
        if (initPosition is not { } home)
            return;
        var place = highlightedElement is { IsEligible: true } found ? found : null;
        highlightedElement = null;
        initPosition = null;
        Sequence.Run(
            this,
            Step.Anchored(this, home, BackSeconds, Curve.EaseOut),
            Step.Join(Step.Scale(this, 1, BackSeconds, Curve.EaseOut))
        );
        if (place is not null)
            onElementChosen?.Invoke(place.Model);
        else
            chosenBefore.Live?.SetHighlight(true);
    }
}
