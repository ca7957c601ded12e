using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The album with its parts.</summary>
public sealed class LuresAlbumMainView : TkMainView<LuresAlbumWindowModel>
{
    public required FisheryListView fisheryListView;
    public required LuresListView luresListView;
    public required LuresAlbumFishInfoView fishInfoView;
    public required LuresAlbumControlPanelView controlPanelView;
    public required LuresAlbumDebugPanelView debugPanelView;
    public required LuresAlbumBackgroundView backgroundView;

    /// <summary>To all waters at once.</summary>
    public required TkButton collectionButton;

    /// <summary>To the other colours of the fish, and the baits that bring them.</summary>
    public required TkButton variantsButton;

    /// <summary>On that button: which colours of the fish the player has caught.</summary>
    public required GoldenPlaces colours;

    /// <summary>They are more frequent at the moment.</summary>
    public required Node happyHours;
    public required LuresAlbumFishView fishView;
}
