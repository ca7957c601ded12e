using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>Who has played before may have earned a saved-up catch already, so this player is a new one.</summary>
[Trait("Speed", "Slow")]
public sealed class SavedCatchTest : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_saved_up_catch_needs_no_fight()
    {
        played.ReachMainScreen();
        var angler = new Angler(played);
        angler.Cast();
        var saved = angler.Fight!.InstantCatch;
        angler.Until(() => angler.Fight!.FishingStarted);
        saved.Update(new InstantCatchInfo { amount = 2, maxAmount = 3 });
        angler.WaitForBite();
        played.Engine.Run(2);
        var button = played.Find<InstantCatchElement>();
        Assert.Equal("×2", button.amount.Text);
        played.Engine.Tap(button.button);
        angler.Until(() => angler.Fight is not { MinigameResult: MinigameResult.NONE });
        Assert.Equal(MinigameResult.SUCCESS, angler.Fight!.MinigameResult);
        // The server has not given any, and does not believe it.
        angler.WaitFor<MinigameOutcomeFailedState>();
        saved.Update(new InstantCatchInfo());
        played.Engine.Tap(played.Find<MinigameOutcomeFailedWindow>().closeButton);
        played.UntilOpen<MainScreenWindowState>();
    }
}
