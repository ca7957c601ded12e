using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Net;

/// <summary>
/// Keeps all input back while somebody waits for the server. A throbber appears when the wait lasts, and a sign when
/// the connection itself is gone. It goes when everyone who has shown it has closed it.
/// </summary>
public sealed class ConnectivityPopup : ThrobberPopup
{
    float? throbberIn;
    float? signIn;

    /// <summary>Seconds until the throbber shows: most answers come sooner.</summary>
    public float TimerTime { get; set; } = 1;

    /// <summary>Seconds until the player reads that there is no connection.</summary>
    public float TimeToShowWifiProblem { get; set; } = 5;

    /// <summary>Seconds after which a server that does not answer counts as gone for the player, whatever the line says.</summary>
    public float LongestSilence { get; set; } = 10;

    /// <summary>Out of sight while the loading screen shows a progress of its own.</summary>
    public required Node ThrobberPartRoot { get; init; }
    public required Node Throbber { get; init; }
    public required ThrobberCanvasView ThrobberAnimatedView { get; init; }
    public required Node WifiContainer { get; init; }

    /// <summary>For players who do not want to wait for the next try.</summary>
    public required TkButton Restart { get; init; }

    public void SetWifiProblem(bool hasWifiProblem)
    {
        if (!hasWifiProblem)
        {
            signIn = null;
            WifiContainer.Active = false;
        }
        else if (!WifiContainer.Active)
            signIn = Math.Min(signIn ?? TimeToShowWifiProblem, TimeToShowWifiProblem);
    }

    public void SetThrobberPartVisible(bool visible) => ThrobberPartRoot.Active = visible;

    protected override void OnThrobberOpen()
    {
        throbberIn = LiveContent.IsInitialized ? LiveContent.GetAbOption("throbberWaitTime", TimerTime) : TimerTime;
        signIn ??= LongestSilence;
    }

    protected override void OnBeforeHide() => throbberIn = null;

    protected override void OnCloseThrobber()
    {
        Throbber.Active = WifiContainer.Active = false;
        signIn = null;
        ThrobberAnimatedView.Hide();
    }

    protected override void WhenCreated() =>
        Restart.OnClick.AddListener(() => Game.Instance.Restart("Connection lost"));

    protected override void EachFrame()
    {
        // A fish on the line asks no server, and the hand at the reel must not wait for one. Nor does who has to go.
        Content.Active =
            IsShown
            && Game.Instance?.GameStateMachine is not { IsOver: true }
            && Game.Instance?.FishingManager?.CurrentMinigame
                is not { Status: MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.FIGHTING };
        if (IsDue(ref throbberIn))
        {
            ThrobberAnimatedView.Show();
            Throbber.Active = true;
        }
        if (IsDue(ref signIn))
            WifiContainer.Active = true;
    }

    static bool IsDue(ref float? left)
    {
        left -= Clock.RealDelta;
        if (left is not <= 0)
            return false;
        left = null;
        return true;
    }
}
