using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The album with its parts.</summary>
public sealed class LuresAlbumMainView : BaseMainView<LuresAlbumWindowModel>
{
    public required TkButton closeButton;
    public required FisheryListView fisheryListView;
    public required LuresListView luresListView;
    public required LuresAlbumFishInfoView fishInfoView;
    public required LuresAlbumControlPanelView controlPanelView;
    public required LuresAlbumDebugPanelView debugPanelView;
    public required LuresAlbumBackgroundView backgroundView;
    public required LuresAlbumFishView fishView;
    public required CurrencyPanelView currencyPanelView;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.OnClick, CloseButtonClicked.Invoke);
    }
}
