using Tarnhook.Net;

namespace Tarnhook.Tests.Net;

public sealed class ConnectivityPopupTests : IDisposable
{
    readonly Headless engine = new();
    readonly WindowManager windows;
    readonly ConnectivityPopup popup;

    public ConnectivityPopupTests()
    {
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        windows = Game.Instance.LegacyWindowManager;
        popup = windows.Throbber;
    }

    public void Dispose() => engine.Dispose();

    [Fact]
    public void It_blocks_at_once_shows_itself_late_and_goes_with_the_last_request()
    {
        windows.ShowThrobber();
        windows.ShowThrobber();
        Assert.True(windows.IsBlocking);
        engine.Run(50);
        Assert.False(popup.Throbber.Active);
        engine.Run(20);
        Assert.True(popup.Throbber.Active);

        var closed = 0;
        popup.Close(_ => closed++);
        Assert.True(windows.IsBlocking);
        popup.Close(_ => closed++);
        Assert.Equal((false, 2), (windows.IsBlocking, closed));
        popup.Close(_ => closed++);
        Assert.Equal(3, closed);
    }

    [Fact]
    public void A_lost_connection_is_told_after_five_seconds_and_forgotten_when_it_is_back()
    {
        windows.ShowConnectivity(false);
        engine.Run(3 * 60);
        popup.SetWifiProblem(true);
        engine.Run(115);
        Assert.False(popup.WifiContainer.Active);
        engine.Run(10);
        Assert.True(popup.WifiContainer.Active);
        windows.ShowConnectivity(true);
        Assert.Equal((false, false), (windows.IsBlocking, popup.WifiContainer.Active));
    }

    [Fact]
    public void A_server_that_says_nothing_is_told_as_well_and_forgotten_with_its_answer()
    {
        windows.ShowThrobber();
        engine.Run(590);
        Assert.False(popup.WifiContainer.Active);
        engine.Run(20);
        Assert.True(popup.WifiContainer.Active);
        windows.HideThrobber();
        engine.Run(700);
        Assert.False(popup.WifiContainer.Active);
    }

    /// <summary>The loading screen hides the throbber, but not the reason why it stands still.</summary>
    [Fact]
    public void Who_does_not_want_to_wait_for_the_server_starts_again()
    {
        popup.SetThrobberPartVisible(false);
        windows.ShowConnectivity(false);
        engine.Run(6 * 60);
        var game = Game.Instance;
        engine.Tap(popup.Restart);
        Assert.True(engine.Until(() => game.IsDestroyed, 5));
    }
}
