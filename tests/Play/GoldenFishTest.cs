using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Village;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Tests.Play.Fishing;

namespace Tarnhook.Tests.Play;

/// <summary>From the bench of the village to a golden fish in the album: each step leads to the next one.</summary>
[Trait("Speed", "Slow")]
public sealed class GoldenFishTest
{
    [Fact]
    public void Worms_from_the_workshop_bring_a_golden_fish_into_the_album()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Tuesday));
        played.ReachMainScreen();
        var game = played.Game;
        var worm = game.BaitManager.Model.Baits["worm.1"];
        int had = worm.Amount;

        game.VillageManager.Navigator.OpenHouseDetails(game.WorkshopManager.WorkshopModel!);
        played.Press(
            () => SceneTree.Top.Below<NewWorkshopItemsPopupView>()?.okButton,
            () => played.Window is WorkshopState { IsActive: true } && !game.WindowManager.IsBlocking
        );
        var bench = played.Find<WorkshopView>();
        played.Press(
            () =>
                bench
                    .items.CreatedElements.Select(each => each.Element.Get<WorkshopItemView>()!)
                    .First(each => each.Model.Id == "worm_tin")
                    .button,
            () => bench.promise.Node.ActiveInTree
        );
        played.Press(
            () => bench.craftButton,
            () => game.WorkshopManager.WorkshopModel!.CurrentlyCraftedItem is not null
        );
        played.Shoot("golden-1-bench");
        game.Command("Maker.Wait", ("hours", 1));
        // What is ready while one stands there comes by itself.
        played.Until(() => worm.Amount > had);
        played.Engine.Run(60);
        game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        var lure = game.FishVariantManager.FishFor(worm)!;
        game.LureManager.EquipLure(lure.Id, waitForResponse: true);
        played.Until(() => game.PlayerManager.Player.Equipment.LureModel == lure);
        game.BaitManager.EquipBait(worm);
        played.Until(() => game.BaitManager.Model.ActiveBait == worm);
        game.Command("Helpers.Dye", ("colour", 1));
        played.Engine.Run(30);
        var angler = new Angler(played);
        angler.Catch();
        var catchWindow = played.Find<MinigameOutcomeWindow>();
        played.Until(() => catchWindow.moment.Node.ActiveInTree);
        played.Engine.Run(80);
        played.Shoot("golden-2-landed");
        played.Until(() => catchWindow.IsRevealed);
        played.Engine.Run(20);
        played.Shoot("golden-3-told");

        // Now and then it is another one than the lure calls.
        var fish = game.FishingManager.CurrentMinigame!.MainFish.Fish!;
        Assert.Equal(had + 2, worm.Amount);
        var colours = game.FishVariantManager.ColoursOf(fish);
        played.Until(() => colours.Has("variant_1"));
        Assert.False(colours.Has("variant_2"));
        played.Engine.Tap(catchWindow.claimButton);
        new Newcomer(played).TakeAll();
        game.LureManager.OpenFishPreview(fish);
        played.UntilOpen<LuresAlbumWindowState>();
        played.Engine.Run(90);
        played.Shoot("golden-4-album");
    }
}
