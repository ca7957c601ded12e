using Tarnhook.Features.Village;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Village;

/// <summary>A design with pictures of its own for the village. What they lack is as usual.</summary>
public sealed class WinterVillageTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("tarnhook-winter-").FullName;
    readonly PlayedGame played;

    public WinterVillageTests()
    {
        played = new(change: design =>
        {
            (design.villageSettings!.scene, design.villageSettings.scaffolding) = (Paint("ground-1"), Paint("ladders"));
            design.workshop!.background = Paint("ice-house");
        });
        AssetFiles.AddRoot(root);
    }

    AssetBundleEntryProto Paint(string name)
    {
        using var picture = Art.FromPixels(1, 1, new byte[4]);
        File.WriteAllBytes(
            Path.Combine(Directory.CreateDirectory(Path.Combine(root, "winter")).FullName, name + ".png"),
            picture.ToPng()
        );
        return new() { bundleName = "winter", assetName = name };
    }

    public void Dispose()
    {
        played.Dispose();
        Directory.Delete(root, recursive: true);
    }

    [Fact]
    public void Shore_scaffolding_and_workshop_look_as_it_says()
    {
        var ui = SceneTree.Top.Child("Ui");
        ui.Add(new Canvas());
        List<Picture> shore = [];
        VillageScene.Make(ui).Node.All(shore);
        foreach (var path in (string[])["winter/ground-1", "village/ground-2", "village/sky-1"])
            Assert.Contains(shore, picture => picture.Art == AssetFiles.Load<Art>(path));

        var village = played.Game.VillageManager.Model;
        village.Update(
            new HouseDetails
            {
                id = "workshop",
                pendingUpgradeInSeconds = 60,
                workshopDetails = new(),
            }
        );
        var workshop = village.AllHouses.Single(house => house.Id == "workshop");
        var house = HouseOverviewView.House.Make(ui);
        house.Show(workshop);
        played.Game.GameStateMachine.ChangeState<NewHousePopupState, HouseModel>(workshop);
        played.UntilCalm();
        played.Until(() =>
            house.scaffolding.Sprite == AssetFiles.Load<Art>("winter/ladders")
            && played.View<NewHousePopupView>().background.Sprite == AssetFiles.Load<Art>("winter/ice-house")
        );
    }
}
