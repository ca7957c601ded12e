using Tarnhook.Fishing.Fight;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>The server can go at any moment of a fight; the player is told, and does not wait for ever.</summary>
[Trait("Speed", "Slow")]
public sealed class LostConnectionTest : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(MinigameStatus.ROD_THROWING)]
    [InlineData(MinigameStatus.WAIT_FOR_CATCH)]
    [InlineData(MinigameStatus.FIGHTING)]
    public void Without_a_server_the_fight_ends_with_a_word(MinigameStatus lostAt)
    {
        played.ReachMainScreen();
        var angler = new Angler(played);
        angler.Cast();
        if (lostAt == MinigameStatus.FIGHTING)
        {
            angler.WaitForBite();
            angler.Hold(true);
        }
        angler.Until(() => angler.Is(lostAt));
        played.StopServer();
        // Without a fish on the line there is none to fight for.
        angler.Until(() => angler.Fight is null || played.Window is DefaultMinigameWindowState { IsActive: true });
        if (angler.Fight is not null)
            angler.Land();
        angler.WaitFor<SimplePopupState>();
        Assert.Null(angler.Fight);
    }
}
