using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>Which elements the main screen holds, and where each of them lies.</summary>
public sealed record MainScreenLayout(string Name, params (ElementType Type, At Place)[] Elements);

/// <summary>The layouts that there are; the first is the usual one.</summary>
public static class MainScreenLayouts
{
    /// <summary>A place is taken only when a feature brings such an element. The keyboard goes through them in this order.</summary>
    public static readonly IReadOnlyList<MainScreenLayout> All =
    [
        new(
            "Default",
            (ElementType.CastPanel, Spot(1, 0, 284, 284).Inset(0, 0, 88, 58)),
            (ElementType.LuresAlbumButton, Spot(0, 0, 300, 372).Inset(40, 0, 0, 30)),
            (ElementType.EquipmentButton, Spot(0, 0, 214, 214).Inset(352, 0, 0, 40)),
            (ElementType.PlayerProfile, Spot(0, 1, 410, 126).Inset(26, 20, 0, 0)),
            (ElementType.CollectionsButton, Spot(0, 1, 96, 130).Inset(26, 188, 0, 0)),
            (ElementType.DuelBoostersPanel, Spot(0, 1, 96, 130).Inset(26, 340, 0, 0)),
            (ElementType.BuffsPanel, Spot(1, 1, 96, 400).Inset(0, 150, 26, 0)),
            (ElementType.TopBarElement, Spot(1, 1, 520, 76).Inset(0, 30, 140, 0)),
            (ElementType.SideMenuButton, Spot(1, 1, 76, 76).Inset(0, 30, 36, 0))
        ),
    ];
}
