using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.MainScreen;

/// <summary>Designs may have the gear and the shop elsewhere, and a rod on a ground of its own.</summary>
public sealed class OtherDeckTests
{
    [Theory]
    [InlineData(false, Door.Harbour, "icons/lock")]
    [InlineData(true, Door.Menu, "icons/crown")]
    public void Gear_and_shop_are_where_the_design_wants_them_and_look_so(bool isOther, Door shop, string locked)
    {
        using var played = new PlayedGame(change: design =>
        {
            if (!isOther)
                return;
            design.settings!.equipmentButtonIcon = EquipmentButtonIconEnumProto.EQUIPMENT_BUTTON_BLUE;
            design.settings.gearIconPlacement = GearIconPlacementEnumProto.GEAR_ICON_PLACEMENT_NEW;
            design.settings.newShopIconPositionEnabled = true;
            design.gearManagerSettings!.mainscreenGearLockedIcon = new() { bundleName = "icons", assetName = "crown" };
        });
        played.Hear(new UnlockedFeatureMessage { type = LockedFeatureType.SHOP });
        var screen = played.Game.MainScreenWindowManager;
        Assert.Equal(shop, screen.GetPlanks().First(plank => plank.Key == "shop.title").Door);
        var kinds = screen.GetCurrentLayout().Places.Select(place => place.Type).ToList();
        Assert.Equal(isOther, kinds.IndexOf(ElementType.Bucket) < kinds.IndexOf(ElementType.EquipmentButton));

        var gear = EquipmentButtonLayout.Element.Make(SceneTree.Top);
        gear.Setup(new EquipmentButtonViewModel { IsGearLocked = true });
        Assert.Equal(isOther, gear.ground.Node.Active);
        played.Until(() => gear.lockedGear.Sprite == AssetFiles.Load<Art>(locked));
    }
}
