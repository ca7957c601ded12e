namespace Tarnhook.States;

/// <summary>Tells the player why the game does not begin, and offers a way on.</summary>
public static class StartTrouble
{
    static CrashPopupView? shown;

    /// <summary>One at a time: the first cause counts.</summary>
    /// <param name="buttonKey">The text on the button; that of a new start when there is none.</param>
    public static void Show(string titleKey, string descriptionKey, string? buttonKey = null, Action? onButton = null)
    {
        if (shown.Live is not null)
            return;
        shown = CrashPopupView.Show(
            titleKey,
            descriptionKey,
            null,
            onButton ?? (() => Game.Instance.Restart(titleKey)),
            buttonKey
        );
    }

    /// <summary>Says in the player's words what has gone wrong.</summary>
    public static void Explain(Exception cause)
    {
        Log.Exception("The game cannot begin", cause);
        Show("start.trouble.title", DescriptionOf(cause));
    }

    static string DescriptionOf(Exception cause) =>
        DiskRoom.IsFull ? "start.trouble.diskFull"
        : cause is InvalidDataException or FileNotFoundException or FormatException ? "start.trouble.damaged"
        : "start.trouble.server";
}
