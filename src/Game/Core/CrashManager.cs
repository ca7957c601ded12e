using Tarnhook.Content;
using ServerError = Tarnhook.Protocol.ServerError;

namespace Tarnhook;

/// <summary>Notices that the game is broken: the player reads it, and the game starts anew.</summary>
/// <remarks>
/// A single failure is no crash: it has been kept from the rest, and the game goes on. Failures in frame after frame
/// are, the same one or several that take turns, as nobody can play on beside them.
/// </remarks>
public partial class CrashManager : AbstractGameManager
{
    const int FramesInARow = 30;

    readonly Lock memoryLock = new();
    int lastFrame;
    int brokenFrames;
    CrashPopupView? crashPopup;

    public bool IsCrashPopupActive => crashPopup.Live is not null;

    public override void OnCreated()
    {
        base.OnCreated();
        EngineLog.Line += OnLogEntry;
    }

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        Game.ConnectionManager.Register<ServerError>(HandleServerCrash, false);
    }

    public override void OnGameStopped()
    {
        EngineLog.Line -= OnLogEntry;
        base.OnGameStopped();
    }

    /// <param name="issueId">By which the maker finds the report.</param>
    public void ShowCrashPopup(string? issueId)
    {
        crashPopup.Live?.Close();
        // There is another reason now why nothing goes on.
        Game.SplashScreenManager.SetTooLongLoadingCheck(false);
        var texts = LiveContent.IsInitialized ? LiveContent.Settings.CrashWindowSettings : null;
        crashPopup = CrashPopupView.Show(
            new(
                Or(texts?.TitlePhraselId, "crash_popup_title"),
                Or(texts?.DescriptionPhraselId, "crash_popup_description_new"),
                _ => OnCrashPopupClosed()
            )
            {
                IssueId = issueId,
            }
        );
    }

    static string Or(string? key, string usual) => string.IsNullOrEmpty(key) ? usual : key;

    /// <summary>The server has lost the player's session. One request that it could not answer has no report, and fails alone.</summary>
    internal void HandleServerCrash(ServerError error)
    {
        if (!string.IsNullOrEmpty(error.sentryId))
            ShowCrashPopup(error.sentryId);
    }

    void OnCrashPopupClosed() => Game.Restart("Crash");

    // On the thread that wrote the line.
    void OnLogEntry(LogKind kind, string entry, string stackTrace)
    {
        if (kind == LogKind.Exception && !CrashBlacklist.Has(entry) && GoesOnAndOn())
            MainThread.Now(() =>
            {
                // What happens between the popup's end and the new start shows no second one.
                if (crashPopup is not null || IsReleased)
                    return;
                Game.OnGameCrashed();
                ShowCrashPopup(Number());
            });
    }

    /// <summary>Log and diary name it as well: whoever is sent a picture of the popup finds the place there.</summary>
    static string Number()
    {
        var issueId = Guid.NewGuid().ToString("N")[..8];
        // Nobody hears a line that is written while another one is being told.
        MainThread.Post(() => CrashReportsManager.SetTag("crash", issueId));
        Analytics.Diary.Write("crash", [new("issue", issueId)]);
        return issueId;
    }

    bool GoesOnAndOn()
    {
        lock (memoryLock)
        {
            var frames = Clock.Frame - lastFrame;
            if (frames is < 0 or > 2)
                brokenFrames = 0;
            else if (frames > 0)
                brokenFrames++;
            lastFrame = Clock.Frame;
            return brokenFrames >= FramesInARow;
        }
    }
}

/// <summary>Sets how much is logged as soon as the design data says so.</summary>
public class LoggerManager : AbstractGameManager
{
    /// <summary>Levels that do not exist count as Info.</summary>
    public static LogLevel GetLogLevel(int level) => level is >= 0 and <= 5 ? (LogLevel)level : LogLevel.Info;

    public override void OnCreated()
    {
        base.OnCreated();
        Logger.Initialize(LogLevel.Info);
    }

    public override void SetupWithContentModel()
    {
        base.SetupWithContentModel();
        Logger.Initialize(GetLogLevel((int)LiveContent.Settings.LogLevel));
    }
}
