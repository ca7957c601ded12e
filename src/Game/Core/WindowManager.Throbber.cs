using Tarnhook.Net;

namespace Tarnhook;

public partial class WindowManager
{
    ConnectivityPopup? throbber;

    /// <summary>Lies over everything else and is shown while somebody waits for the server.</summary>
    public ConnectivityPopup Throbber =>
        throbber.Live ?? (throbber = ConnectivityPopupLayout.Popup.Make(CanvasControl.CanvasTransform));

    /// <summary>A request is under way that nothing may interfere with.</summary>
    public override bool IsBlocking => throbber.Live is { IsShown: true } && !Game.GameStateMachine.IsOver;

    /// <summary>Keeps all input back until every request that asked for it has ended.</summary>
    public void ShowThrobber() => Throbber.Show();

    public void HideThrobber() => Throbber.Close();

    /// <summary>While the connection is being made anew, nothing can be done.</summary>
    public void ShowConnectivity(bool isConnected)
    {
        if (isConnected)
            HideThrobber();
        else
            ShowThrobber();
        Throbber.SetWifiProblem(!isConnected);
        Game.SplashScreenManager.SetTooLongLoadingCheck(isConnected);
    }
}
