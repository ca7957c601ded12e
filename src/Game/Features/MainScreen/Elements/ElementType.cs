namespace Tarnhook.Features.MainScreen;

/// <summary>What lies on the main screen itself. Everything else stands behind its doors, see <see cref="Plank"/>.</summary>
public enum ElementType
{
    CastPanel,
    LuresAlbumButton,
    EquipmentButton,
    Bucket,
    PlayerProfile,
    TipPanel,
    ServerRestartPanel,
    TopBarElement,
    Doors,
}
