using Tarnhook.Content;
using Tarnhook.Rules.Progress;

namespace Tarnhook.States;

/// <summary>Tells the player why the game does not begin, and offers a way on.</summary>
public static class StartTrouble
{
    const int MostTries = 3;

    /// <summary>Who has played for so long has a connection that was only lost, not one that never works.</summary>
    const float LongEnough = 60;

    static CrashPopupView? shown;
    static int tries;
    static float? playsSince;

    /// <summary>One at a time: the first cause counts.</summary>
    /// <param name="buttonKey">The text on the button; that of a new start when there is none.</param>
    public static void Show(string titleKey, string descriptionKey, string? buttonKey = null, Action? onButton = null)
    {
        if (shown.Live is not null)
            return;
        shown = CrashPopupView.Show(
            new(titleKey, descriptionKey, _ => (onButton ?? (() => Game.Instance.Restart(titleKey)))())
            {
                ButtonTextId = buttonKey,
            }
        );
    }

    /// <summary>The server's answers lead nowhere: the game starts anew by itself, but not for ever without a word.</summary>
    public static void TryAgain(string cause)
    {
        // Then nothing is wrong: the player reads why he cannot go on. Whoever plays elsewhere would be thrown out there.
        if (Game.Instance.GameStateMachine.IsOver)
            return;
        if (Clock.Now - playsSince > LongEnough)
            tries = 0;
        playsSince = null;
        if (++tries < MostTries)
        {
            Game.Instance.Restart(cause);
            return;
        }
        tries = 0;
        Log.Warning($"The game has tried to start {MostTries} times: {cause}");
        Show("start.trouble.title", "start.trouble.refused");
    }

    /// <summary>The main screen is there: what has been in the way is none any more.</summary>
    public static void OnPlaying()
    {
        playsSince ??= Clock.Now;
        shown.Live?.Close();
        shown = null;
    }

    /// <summary>A new run of the program, which knows nothing of the one before.</summary>
    public static void Forget() => (tries, playsSince) = (0, null);

    /// <summary>Says in the player's words what has gone wrong.</summary>
    public static void Explain(Exception cause)
    {
        Log.Exception("The game cannot begin", cause);
        Show("start.trouble.title", DescriptionOf(cause));
    }

    static string DescriptionOf(Exception cause) =>
        DiskRoom.IsFull ? "start.trouble.diskFull"
        : cause is UnauthorizedAccessException ? "start.trouble.closed"
        : cause is NewerVersionException ? "start.trouble.newer"
        : cause is ContentOutOfReachException ? "start.trouble.elsewhere"
        : cause is InvalidDataException or FileNotFoundException or FormatException ? "start.trouble.damaged"
        : "start.trouble.server";
}
