using System.Net;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>The server plays with other content than the game, and does not say where it can be had.</summary>
sealed class ContentOutOfReachException(string message) : Exception(message);

/// <summary>Asks the server for what turns the content that came with the game into its own.</summary>
static class ContentRequestHelper
{
    const int LongestPause = 10;

    static readonly HttpClient client = new(new ReportingHandler())
    {
        Timeout = TimeSpan.FromSeconds(60),
        MaxResponseContentBufferSize = 1 << 28,
    };

    /// <summary>Tries until it succeeds or is cancelled, with a longer pause after each failure.</summary>
    /// <returns>The patch.</returns>
    public static async Task<byte[]> SendContentHttpRequest(
        LoginReply loginReply,
        string clientHash,
        string? httpAddress,
        CancellationToken cancel
    )
    {
        var url = AddressOf(httpAddress, clientHash, loginReply.modelMD5 ?? "");
        Log.Info($"Loading content via http, url = {url}", LogTags.LIVE_CONTENT_TAG);
        for (int attempt = 1; ; attempt++)
        {
            try
            {
                var patch = await client.GetByteArrayAsync(url, cancel);
                Log.Info($"Content data received, bytes count: {patch.Length} ", LogTags.LIVE_CONTENT_TAG);
                return patch;
            }
            catch (Exception e)
                when (e is HttpRequestException or TaskCanceledException && !cancel.IsCancellationRequested)
            {
                var status = (e as HttpRequestException)?.StatusCode ?? default(HttpStatusCode);
                Log.Error($"Error during load content {e.Message}, {(long)status}", LogTags.LIVE_CONTENT_TAG);
            }
            await Task.Delay(TimeSpan.FromSeconds(Math.Min(attempt, LongestPause)), cancel);
        }
    }

    internal static Uri AddressOf(string? httpAddress, string clientHash, string serverHash)
    {
        if (!Uri.TryCreate(httpAddress, UriKind.Absolute, out var server) || server.Scheme is not ("http" or "https"))
            throw new ContentOutOfReachException($"This server has no address for content: '{httpAddress}'");
        return new Uri(
            server,
            $"model/content?clientHash={Uri.EscapeDataString(clientHash)}&serverHash={Uri.EscapeDataString(serverHash)}"
        );
    }
}
