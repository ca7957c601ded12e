using System.Globalization;
using System.Text;

namespace Tarnhook.Server.Wire;

/// <summary>What a client asks for before its first frame: a new session, or to go on with one.</summary>
sealed record Handshake(string? Session, int LastReceived)
{
    public const int LongestRequest = 8192;
    public static readonly byte[] Refusal = "HTTP/1.1 400 Bad Request\r\n\r\n"u8.ToArray();

    /// <summary>None when this is no request for frames.</summary>
    public static Handshake? Parse(ReadOnlySpan<byte> request)
    {
        var lines = Encoding.UTF8.GetString(request).Split("\r\n");
        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var line in lines.Skip(1))
        {
            int colon = line.IndexOf(':');
            if (colon < 0)
                return null;
            headers[line[..colon].Trim()] = line[(colon + 1)..].Trim();
        }
        if (lines[0] != "GET / HTTP/1.1" || headers.GetValueOrDefault("upgrade") != "vessik")
            return null;
        var last = headers.GetValueOrDefault("vessik-last-seq-received", "0");
        return int.TryParse(last, NumberStyles.None, CultureInfo.InvariantCulture, out int received)
            ? new Handshake(headers.GetValueOrDefault("vessik-session"), received)
            : null;
    }

    public static byte[] Acceptance(Session session) =>
        Encoding.ASCII.GetBytes(
            "HTTP/1.1 101 Switching Protocols\r\nconnection: upgrade\r\nupgrade: vessik\r\n"
                + $"vessik-session: {session.Token}\r\n\r\n"
        );
}
