using System.Text;

namespace Tarnhook.Net;

/// <summary>The one HTTP request of a connection: it asks the server to go on in frames.</summary>
sealed class HttpRequest(string method, string target)
{
    // In the order in which they were first set.
    readonly OrderedDictionary<string, string> headers = [];

    public void SetHeader(string name, string value) => headers[name.ToLowerInvariant()] = value.ToLowerInvariant();

    public override string ToString()
    {
        var text = new StringBuilder($"{method.ToUpperInvariant()} {target} HTTP/1.1\r\n");
        foreach (var (name, value) in headers)
            text.Append($"{name}: {value}\r\n");
        return text.Append("\r\n").ToString();
    }
}

/// <summary>The server's answer to the upgrade: its status line as it came, names and values in lower case.</summary>
sealed class HttpResponse
{
    readonly Dictionary<string, string> headers = [];

    HttpResponse(string responseLine) => ResponseLine = responseLine;

    public string ResponseLine { get; }

    public string? GetHeader(string name) => headers.GetValueOrDefault(name.ToLowerInvariant());

    /// <summary>None when this is no HTTP answer, or one of its lines is no header.</summary>
    public static HttpResponse? Parse(string text)
    {
        var lines = text.Trim().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        if (lines.Length == 0 || !lines[0].StartsWith("HTTP/", StringComparison.Ordinal))
            return null;
        var response = new HttpResponse(lines[0].Trim());
        foreach (var line in lines.Skip(1))
        {
            int colon = line.IndexOf(':');
            if (colon < 0)
                return null;
            response.headers[line[..colon].Trim().ToLowerInvariant()] = line[(colon + 1)..].Trim().ToLowerInvariant();
        }
        return response;
    }
}
