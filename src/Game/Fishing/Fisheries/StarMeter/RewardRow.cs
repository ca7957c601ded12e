using System.Globalization;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>A small picture of a reward with its amount.</summary>
public sealed class RewardSlot : Component
{
    public required IconElementCanvas Icon { get; init; }
    public required Label Amount { get; init; }

    public void Show(IPackElementModel? reward)
    {
        Node.Active = reward is not null;
        Icon.Setup(reward?.IconModel);
        Amount.Text = reward?.Amount.ToString("N0", CultureInfo.CurrentCulture) ?? "";
    }
}

/// <summary>The things of a reward side by side, however many they are.</summary>
public sealed class RewardRow(Template<RewardSlot> slot) : Component
{
    readonly List<RewardSlot> slots = [];

    /// <summary>An icon with its amount below, 64 wide.</summary>
    public static readonly Template<RewardSlot> Plain = new("rewards/slot", ui => Slot(ui, 64));

    /// <summary>The same on a tile of its own.</summary>
    public static readonly Template<RewardSlot> OnTile = new(
        "rewards/slot-tile",
        ui =>
        {
            var slot = Slot(ui, 104);
            ui.Add(new PanelFace(Skin.Tile with { Radius = 22 }));
            return slot;
        }
    );

    public IReadOnlyList<RewardSlot> Slots => slots;

    public void Setup(IReadOnlyList<IPackElementModel> things)
    {
        slots.EnsureElementsCount(slot, Node, things.Count);
        for (var i = 0; i < things.Count; i++)
            slots[i].Show(things[i]);
    }

    static RewardSlot Slot(Node ui, float width)
    {
        ui.Place(Centre(width, 104));
        return new()
        {
            Icon = ui.IconElement(Fill.Inset(3, 6, 3, 38)),
            Amount = ui.Text(Bottom(36), Skin.Text.Value.Sized(28).Edged()),
        };
    }
}
