/*
 * Plays a game on the content of OtherDesign and checks, in one run, which factors the hub of
 * OtherBoats.Water lists and that a toast names Marlin Bank once the lures of that water have been
 * raised. The toast is looked for only after the hub has been left for the main screen.
 */
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Boats;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Boats;

/// <summary>A design in which the ocean makes strong in its own way.</summary>
[Trait("Speed", "Slow")]
public sealed class OtherBoatTest
{
    [Fact]
    public void The_hub_shows_what_counts_there_and_a_note_says_where_one_has_grown()
    {
        // Handed over before the game is built, and the same object goes to PlayedGame, so that
        // the game starts on this design.
        ContentManager.PrepareAhead(Task.FromResult(OtherDesign.Content));
        using var played = new PlayedGame(new Trial(Level: 30), design: OtherDesign.Content);
        played.ReachMainScreen();
        MainThread.Forget(played.Game.BoatManager.OpenHub(OtherBoats.Water));
        played.UntilOpen<BoatHubState>();
        List<SingleFactorView> factors = [];
        played.Find<BoatHubView>().Node.All(factors);
        // Sequences are compared in order, so a factor that is added, missing or moved fails here.
        Assert.Equal(["LURES", "STARS", "LICENCE", "SKILLS"], factors.Select(each => each.Model.FactorId));
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();

        foreach (var lure in OtherDesign.Content.Lures.Where(each => each.fisheryId == OtherBoats.Water))
            played.Game.Command("LureBox.BringTo", ("lure", lure.id!), ("level", 20));
        played.Game.Command("LureBox.Give", ("lure", "tuna.lure"), ("cards", 1));
        // Each step has brought a present, and the note waits behind it.
        played.UntilOpen<SingleRewardWindowState>();
        played.ReachMainScreen();
        played.Until(() =>
            SceneTree.Top.Below<FisheryPowerUpgradeToastElement>()?.fisheryText.Text.StartsWith("Marlin Bank") == true
        );
    }
}
