using Tarnhook.Ui.Shared;

namespace Tarnhook.Net;

/// <summary>
/// Keeps all input back while somebody waits for the server. A throbber appears when the wait lasts, and a sign when
/// the connection itself is gone. It goes when everyone who has shown it has closed it.
/// </summary>
public sealed class ConnectivityPopup : Component
{
    readonly List<Action<ConnectivityPopup>> onClosedDelegates = [];
    int throbberReferenceCounter;
    float? throbberIn;
    float? signIn;

    /// <summary>Seconds until the throbber shows: most answers come sooner.</summary>
    public float TimerTime { get; set; } = 1;

    /// <summary>Seconds until the player reads that there is no connection.</summary>
    public float TimeToShowWifiProblem { get; set; } = 5;

    /// <summary>Seconds after which a server that does not answer counts as gone for the player, whatever the line says.</summary>
    public float LongestSilence { get; set; } = 10;

    /// <summary>Everything that is seen, and what catches the pointer.</summary>
    public required Node Content { get; init; }

    /// <summary>Out of sight while the loading screen shows a progress of its own.</summary>
    public required Node ThrobberPartRoot { get; init; }
    public required Node Throbber { get; init; }
    public required ThrobberCanvasView ThrobberAnimatedView { get; init; }
    public required Node WifiContainer { get; init; }

    /// <summary>For players who do not want to wait for the next try.</summary>
    public required TkButton Restart { get; init; }

    public bool IsShown => throbberReferenceCounter > 0;

    public void Show()
    {
        if (throbberReferenceCounter++ > 0)
            return;
        Content.Active = true;
        throbberIn = TimerTime;
        signIn ??= LongestSilence;
    }

    public void Close(Action<ConnectivityPopup>? onClosed = null)
    {
        if (throbberReferenceCounter == 0)
        {
            onClosed?.Invoke(this);
            return;
        }
        if (onClosed != null)
            onClosedDelegates.Add(onClosed);
        throbberIn = null;
        if (--throbberReferenceCounter > 0)
            return;
        Throbber.Active = Content.Active = WifiContainer.Active = false;
        signIn = null;
        ThrobberAnimatedView.Hide();
        var waiting = onClosedDelegates.ToArray();
        onClosedDelegates.Clear();
        foreach (var each in waiting)
            Faults.Run(each, this, static (closed, popup) => closed(popup));
    }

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

    protected override void WhenCreated() =>
        Restart.OnClick.AddListener(() => Game.Instance.Restart("Connection lost"));

    protected override void EachFrame()
    {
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
