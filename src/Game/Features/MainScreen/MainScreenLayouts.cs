using Tarnhook.Content;
using static Tarnhook.Engine.At;
using static Tarnhook.Features.MainScreen.ElementType;

namespace Tarnhook.Features.MainScreen;

/// <summary>Which elements the main screen holds, and where each of them lies.</summary>
public sealed record MainScreenLayout(string Name, params (ElementType Type, At At)[] Places);

/// <summary>The layouts that there are; the first is the usual one.</summary>
public static class MainScreenLayouts
{
    public static readonly IReadOnlyList<MainScreenLayout> All =
    [
        Layout(
            "Default",
            (EquipmentButton, Spot(0, 0, 220, 236).Inset(342, 0, 0, 44)),
            (Bucket, Spot(0, 0, 190, 230).Inset(585, 0, 0, 26))
        ),
        Layout(
            "GearBehindBucket",
            (Bucket, Spot(0, 0, 190, 230).Inset(357, 0, 0, 26)),
            (EquipmentButton, Spot(0, 0, 220, 236).Inset(565, 0, 0, 44))
        ),
    ];

    /// <summary>That of the design, until somebody chooses another one.</summary>
    public static MainScreenLayout OfDesign =>
        All[LiveContent.Settings.GearIconPlacement == GearIconPlacementType.GEAR_ICON_PLACEMENT_NEW ? 1 : 0];

    /// <summary>The keyboard goes through the elements in this order.</summary>
    /// <param name="tackle">Beside the lure.</param>
    static MainScreenLayout Layout(string name, params (ElementType Type, At At)[] tackle) =>
        new(
            name,
            [
                (CastPanel, Spot(1, 0, 284, 284).Inset(0, 0, 78, 52)),
                (LuresAlbumButton, Spot(0, 0, 300, 400).Inset(40, 0, 0, 30)),
                .. tackle,
                (PlayerProfile, Spot(0, 1, 405, 158).Inset(33, 30, 0, 0)),
                (TipPanel, Spot(0, 1, 520, 112).Inset(44, 196, 0, 0)),
                // Below the name of the water.
                (ServerRestartPanel, Spot(.5f, 1, 500, 56).Inset(0, 146, 0, 0).Along(-55)),
                (TopBarElement, Spot(1, 1, 722, 76).Inset(0, 30, 140, 0)),
                (Doors, Spot(1, 1, 94, 680).Inset(0, 29, 31, 0)),
            ]
        );
}
