using Tarnhook.Engine;
using Tarnhook.Fishing.Fight;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>The same fish once more, for pearls.</summary>
[Trait("Speed", "Slow")]
public sealed class SecondTryTest : IDisposable
{
    readonly PlayedGame played = new(new(Level: 3));

    public void Dispose() => played.Dispose();

    int Pearls => played.Game.PlayerManager.Player.Resources.HardCurrency.Amount;

    [Fact]
    public void Who_lacks_pearls_is_told_so_and_who_has_them_fights_it_again()
    {
        played.ReachMainScreen();
        var angler = new Angler(played);
        Have(5);
        angler.Cast();
        angler.WaitForBite();
        angler.Lose(tight: false);
        // Whoever still reels does not pay for it.
        for (var i = 0; i < 5; i++, played.Engine.Run(22))
            played.Engine.Tap(played.Find<MinigameOutcomeFailedWindow>().paidRestartButton);
        Assert.Equal((5, true), (Pearls, played.Window is MinigameOutcomeFailedState));
        var lost = angler.Fight!;
        var fish = lost.MainFish.Fish;
        Have(0);
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<MinigameOutcomeFailedWindow>().paidRestartButton);
        angler.Until(() => played.Window is { IsActive: true } and not MinigameOutcomeFailedState);
        Assert.Same(lost, angler.Fight);
        played.Engine.Run(30);
        played.Engine.Tap(KeyCode.Escape);
        angler.WaitFor<MinigameOutcomeFailedState>();
        Assert.NotEqual(Colour.White, played.Find<MinigameOutcomeFailedWindow>().paidRestartPrice.Amount.Tint);

        Have(5);
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<MinigameOutcomeFailedWindow>().paidRestartButton);
        angler.WaitForBite();
        Assert.Same(fish, angler.Fight!.MainFish.Fish);
        Assert.InRange(Pearls, 0, 4);

        // Whoever goes on pressing means it.
        Have(50);
        angler.Lose(tight: false);
        for (var i = 0; i < 7 && played.Window is MinigameOutcomeFailedState; i++, played.Engine.Run(28))
            played.Engine.Tap(played.Find<MinigameOutcomeFailedWindow>().paidRestartButton);
        angler.WaitForBite();
        Assert.InRange(Pearls, 1, 49);
    }

    void Have(int pearls)
    {
        played.Game.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", pearls - Pearls));
        played.Until(() => Pearls == pearls);
    }
}
