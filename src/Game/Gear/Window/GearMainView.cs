using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The gear window with its parts.</summary>
public sealed class GearMainView : TkMainView<GearStateModel>
{
    public required ViewContainer tabsContainer;
    public required FisheryListView picker;
    public required RodPanelView rodPanelView;
    public required PerksPanelView perksPanelView;
    public required SkillTreePanelView skillTreePanelView;

    /// <summary>Through which the river of the skills runs.</summary>
    public required Node meadow;
}
