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
    public required LuresAlbumFishView fishView;
}
