using Tarnhook.Content;
using Tarnhook.Rendering;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>A design that dresses a water and a fish anew once the player has come so far.</summary>
[Trait("Speed", "Slow")]
public sealed class ChangedLooksTest
{
    [Fact]
    public void The_water_changes_around_whoever_is_there_and_the_fish_in_all_pictures()
    {
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        using var played = new PlayedGame(new Trial(Level: 30), design: OtherDesign.Content);
        played.ReachMainScreen();
        var game = played.Game;
        var sea = game.FisheryManager.GetFishery("ocean")!;
        game.LureManager.EquipLure(sea.BasicLure!.Id, waitForResponse: true);
        played.Until(() => played.Find<FisheryScene>().Bundle == "fishery-ocean");

        game.Command("Wallet.Add", ("resource", "default"), ("amount", Looks.Tokens));
        played.Until(() => played.Find<FisheryScene>().Bundle == "fishery-reef");
        played.Engine.Run(60);
        played.Shoot("other/looks-water");

        var pike = LiveContent.GetFish("pike")!;
        game.Command("LureBox.BringTo", ("lure", "pike.lure"), ("level", 5));
        played.Until(() => pike.LargeIcon!.DefaultModel.Path.Contains("mossback"));
    }
}
