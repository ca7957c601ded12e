using System.Numerics;
using Tarnhook.Fishing.Fight;
using Tarnhook.Net;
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

    [Fact]
    public void The_hand_at_the_reel_waits_for_no_server()
    {
        played.ReachMainScreen();
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        played.Engine.Run(2);
        var water = new Vector2(700, 900);
        played.Engine.Press(water);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        played.StopServer();
        angler.Until(() => !played.Game.ConnectionManager.Connected);
        played.Engine.Run(5);
        Assert.True(angler.Frame.InputPressed);
        played.Engine.Release();
        played.Engine.Run(10);
        Assert.False(angler.Frame.InputPressed);
        played.Engine.Press(water);
        played.Engine.Run(10);
        Assert.True(angler.Frame.InputPressed);
    }

    [Theory]
    [InlineData(MinigameStatus.FIGHTING)]
    [InlineData(MinigameStatus.PULL_IN)]
    [InlineData(MinigameStatus.PULL_OUT)]
    public void A_catch_is_paid_once_when_the_connection_comes_back(MinigameStatus cutAt)
    {
        using var wire = new Wire(played.Server.Port);
        ConfigManager.StartLocalServer = () => wire.Port;
        played.ReachMainScreen();
        var player = played.Game.PlayerManager.Player;
        var before = player.Resources.SoftCurrency.Amount;
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        angler.Hold(true);
        angler.Until(() => angler.Is(MinigameStatus.FIGHTING));
        if (cutAt == MinigameStatus.FIGHTING)
            wire.Cut();
        angler.Land();
        angler.Until(() => angler.Fight!.Status >= cutAt);
        wire.Cut();
        wire.Mend();
        // The connection tries again in real time: until it stands, the clock of the game does so, too.
        var (frame, connection) = (played.Engine.FrameTime, played.Game.ConnectionManager);
        played.Engine.FrameTime = 0;
        angler.EachFrame = () => Thread.Sleep(15);
        angler.Until(() => !connection.Connected);
        angler.Until(() => connection.Connected);
        played.Engine.FrameTime = frame;
        angler.WaitFor<MinigameOutcomeState>();
        Assert.Equal(before + angler.Fight!.FinishedModel!.SoftCurrencyReward, player.Resources.SoftCurrency.Amount);
        Assert.Equal(1, player.Profile.CaughtFishAmount);
    }
}
