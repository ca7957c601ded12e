using Tarnhook.Fishing.Fight;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>The season of a water may end while a fish is fought there.</summary>
public sealed class ClosingWaterTest : IDisposable
{
    readonly PlayedGame played = new(new(Level: 24));

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_fish_that_has_bitten_is_landed_where_it_bit()
    {
        played.ReachMainScreen();
        var waters = played.Game.FisheryManager;
        var here = waters.CurrentFisheryModel;
        var home = waters.ActiveFisheries.First(water => water.IsUnlocked && water != here);
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        var (fight, scene) = (angler.Fight, waters.Tackle);
        played.Game.Command(
            "Maker.Say",
            ("message", "PlayerInfo"),
            ("values", $$"""{"currentFishery": "{{home.Id}}"}""")
        );
        played.Until(() => waters.CurrentFisheryModel == home);
        played.Engine.Run(120);
        Assert.Same(fight, angler.Fight);

        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        Assert.Same(scene, waters.Tackle);
        angler.CastAgain();
        Assert.NotSame(scene, waters.Tackle);
        Assert.Same(home, angler.Fight!.Fishery);
    }
}
