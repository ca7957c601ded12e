using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The parts of the gear window.</summary>
public enum GearPanelType
{
    RODS = 0,
    PERKS = 1,
    SKILL_TREE = 2,
}

/// <summary>What the gear window opens with: without a fishery or a rod it shows the water that the player is at.</summary>
public sealed class GearStateModel(GearPanelType type) : IModel
{
    public GearStateModel()
        : this(GearPanelType.RODS) { }

    public FisheryModel? InitialFishery { get; set; }
    public RodModel? InitialRod { get; set; }
    public LureModel? InitialLure { get; set; }
    public UpdatableModel<GearPanelType> PanelType { get; } = new(type);
    public UpdatableModel<FisheryModel?> SelectedFishery { get; } = new(null);
    public UpdatableModel<RodModel?> SelectedRod { get; } = new(null);
}

/// <summary>The services of the gear window and of what belongs to it.</summary>
public class GearContext : TarnhookContext;

/// <summary>The rods of a fishery: to look at, to choose, and to make better.</summary>
public sealed class GearWindowState
    : BaseWindowState<GearWindowState, GearMainController, GearMainView, GearStateModel, GearContext>;
