namespace Tarnhook;

public partial class WindowManager
{
    int throbbers;

    /// <summary>A request is under way that nothing may interfere with.</summary>
    public override bool IsBlocking => throbbers > 0;

    /// <summary>Keeps all input back until every request that asked for it has ended.</summary>
    public void ShowThrobber() => throbbers++;

    public void HideThrobber() => throbbers = Math.Max(0, throbbers - 1);
}
