using System.Globalization;
using Tarnhook.Core.Sharing;
using Tarnhook.Localization;

namespace Tarnhook;

// What the player takes out of the game: a letter to its makers, or a few words to others.
public sealed partial class NativeManager
{
    /// <summary>The program's own, in bytes.</summary>
    public static long MemoryUsage => Environment.WorkingSet;

    /// <summary>The machine's, in megabytes.</summary>
    public static long TotalMemory => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    public override void OnGameStarted()
    {
        base.OnGameStarted();
        // While the game loads nobody touches anything. From the first press on the display follows the system.
        Desktop.MaySleep = false;
        Game.PlayerManager.initialized.Add(() => Desktop.MaySleep = true);
    }

    /// <summary>The game has an address where its makers read. Else a letter would go to nobody.</summary>
    public static bool CanWriteToMakers => !string.IsNullOrEmpty(Config.HelpshiftFeedbackEmailAddress);

    /// <summary>What the player has to say, with who he is and the end of the log of this run below it.</summary>
    public void SendFeedbackMail(string body) => SendFeedbackMail("feedback_email_subject", body);

    /// <param name="titleId">The key of the subject.</param>
    public void SendFeedbackMail(string titleId, string body) =>
        SendMail(Phrasel.GetPhrasel(titleId), body + CreatePlayerMailInfo(isCrash: false), LastLog());

    /// <summary>The game has broken down: the log tells more than the player can.</summary>
    public void SendCrashMail() =>
        SendMail(Phrasel.GetPhrasel("crash_feedback_email_subject"), CreatePlayerMailInfo(isCrash: true), LastLog());

    void SendMail(string subject, string body, Dictionary<string, string> attachments)
    {
        if (KilnSharingManager.SendMail(Config.HelpshiftFeedbackEmailAddress ?? "", subject, body, attachments))
            return;
        Desktop.Clipboard = KilnSharingManager.Compose(body, attachments);
        Game.ToastManager.ShowTextToast("mail.copied");
    }

    string CreatePlayerMailInfo(bool isCrash) =>
        string.Format(
            CultureInfo.InvariantCulture,
            Phrasel.GetPhrasel(isCrash ? "crash_feedback_email_body" : "feedback_email_body"),
            Game.PlayerManager.PlayerNumber,
            Game.PlayerManager.Player.Profile.Name,
            Environment.ProcessorCount,
            TotalMemory,
            System.Runtime.InteropServices.RuntimeInformation.OSDescription,
            Config.VersionName
        );

    /// <summary>That of this run. It is written while it is read.</summary>
    static Dictionary<string, string> LastLog()
    {
        var path = FileLogProcessor.LogFilePaths.FirstOrDefault();
        if (path is null)
            return [];
        using var log = new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        return new() { [Path.GetFileName(path)] = log.ReadToEnd() };
    }

    /// <summary>Lays it where the player can paste it into any chat or letter.</summary>
    public void ShareText(string subject, string text)
    {
        Desktop.Clipboard = $"{subject}\n\n{text}";
        Game.ToastManager.ShowTextToast("share.copied");
    }
}
