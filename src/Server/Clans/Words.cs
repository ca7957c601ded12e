namespace Tarnhook.Server.Clans;

/// <summary>What a player has written for others.</summary>
static class Words
{
    /// <summary>In one line: no sign in it moves what others read.</summary>
    public static string Of(string? written) =>
        string.Concat((written ?? "").Select(sign => char.IsControl(sign) ? ' ' : sign)).Trim();
}
