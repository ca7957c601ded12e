using Tarnhook.Features.LuresAlbum;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>The rods of one fishery, and which of them is looked at.</summary>
public sealed class RodPanelModel : IModel
{
    public required FisheryModel Fishery { get; init; }
    public RodModel? InitialRod { get; init; }

    /// <summary>Those that the player has now.</summary>
    public required Func<List<RodModel>> Rods { get; init; }
    public required UpdatableModel<RodModel?> SelectedRod { get; init; }

    /// <summary>Leads to another page of the window.</summary>
    public required Action<GearPanelType> OpenPage { get; init; }

    /// <summary>The player has none to choose from yet.</summary>
    public bool RodsLocked { get; init; }
}

/// <summary>The rods, or the word when there will be some.</summary>
public sealed class RodPanelController : BaseController<RodPanelView, RodPanelModel, GearContext>
{
    DisplayRodsController displayRodsController = null!;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        displayRodsController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (!Model.RodsLocked)
            SetupChild(displayRodsController, View.displayRodsView, Model);
    }
}

/// <inheritdoc cref="RodPanelController"/>
public sealed class RodPanelView : BaseView<RodPanelModel>
{
    public required DisplayRodsView displayRodsView;
    public required Label lockedText;

    [States("on", "off")]
    public required TarnhookStateSwitch fisheryLockedStateSwitch;

    protected override void OnModelChanged(RodPanelModel? oldModel, RodPanelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        fisheryLockedStateSwitch.Show(newModel.RodsLocked);
        if (!newModel.RodsLocked)
            return;
        var fishery = newModel.Fishery;
        lockedText.Text = fishery switch
        {
            { IsUnlocked: false } => fishery.WhenItOpens(),
            { ExtendedGearModel: { RodsUnlockedByLevel: false, ContentItem.MinLevelToUnlockRods: var level } } =>
                Phrasel.GetPhrasel("gear.rodsLocked").Replace("{level}", $"{level}"),
            _ => Phrasel.GetPhrasel("gear.noRods"),
        };
    }
}
