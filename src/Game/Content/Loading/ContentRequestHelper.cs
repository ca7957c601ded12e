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
    const int LargestPatch = 1 << 28;

    static readonly HttpClient client = new(new ReportingHandler()) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>A slow line may take as long as it needs, a dead one is given up.</summary>
    internal static TimeSpan LongestSilence { get; set; } = TimeSpan.FromSeconds(60);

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
                TkProfiler.OnActionStarted("CONTENT_HTTP");
                var patch = await Get(url, cancel);
                TkProfiler.OnActionFinished("CONTENT_HTTP");
                Log.Info($"Content data received, bytes count: {patch.Length} ", LogTags.LIVE_CONTENT_TAG);
                return patch;
            }
            catch (Exception e)
                when (e is HttpRequestException or IOException or OperationCanceledException
                    && !cancel.IsCancellationRequested
                )
            {
                var status = (e as HttpRequestException)?.StatusCode ?? default(HttpStatusCode);
                Log.Error($"Error during load content {e.Message}, {(long)status}", LogTags.LIVE_CONTENT_TAG);
            }
            await Task.Delay(TimeSpan.FromSeconds(Math.Min(attempt, LongestPause)), cancel);
        }
    }

    static async Task<byte[]> Get(Uri url, CancellationToken cancel)
    {
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        silence.CancelAfter(LongestSilence);
        using var answer = await client.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, silence.Token);
        answer.EnsureSuccessStatusCode();
        using var coming = await answer.Content.ReadAsStreamAsync(silence.Token);
        var patch = new MemoryStream();
        var part = new byte[1 << 16];
        while (await coming.ReadAsync(part, silence.Token) is > 0 and var length)
        {
            if (patch.Length + length > LargestPatch)
                throw new InvalidDataException("The patch is larger than any content");
            patch.Write(part, 0, length);
            silence.CancelAfter(LongestSilence);
        }
        return patch.ToArray();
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
