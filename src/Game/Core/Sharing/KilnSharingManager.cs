namespace Tarnhook.Core.Sharing;

/// <summary>Puts a letter with the end of the log into the player's mail program.</summary>
public static class KilnSharingManager
{
    /// <summary>Links with more of them some programs cut, or refuse.</summary>
    const int BODY_CHARS_LIMIT = 2000;

    /// <returns>False when there is no such program.</returns>
    public static bool SendMail(
        string to,
        string subject,
        string body,
        IReadOnlyDictionary<string, string> attachments
    ) => Desktop.WriteMail(to, subject, Compose(body, attachments));

    /// <summary>What the player has written is whole; of the attachments the end is, as the last thing that happened says most.</summary>
    internal static string Compose(string body, IReadOnlyDictionary<string, string> attachments)
    {
        var all = "\n";
        foreach (var (name, text) in attachments.OrderBy(each => each.Key, StringComparer.Ordinal))
            all += $"------ {name} ------- \n {text} \n ";
        var room = Math.Clamp(BODY_CHARS_LIMIT - body.Length, 0, all.Length);
        return $"{body}\n\n{all[^room..]}";
    }
}
