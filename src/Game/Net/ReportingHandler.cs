using System.Diagnostics;
using Tarnhook.Analytics;

namespace Tarnhook.Net;

/// <summary>Tells of each request to the web that fails: where it went, and how long that took.</summary>
sealed class ReportingHandler() : DelegatingHandler(new SocketsHttpHandler())
{
    const int LongestPath = 100;

    /// <summary>Bytes. Where it is set, what has come is told of, too.</summary>
    public long LargestAnswer { get; init; }

    protected override async Task<HttpResponseMessage> SendAsync(
        HttpRequestMessage request,
        CancellationToken cancellation
    )
    {
        var began = Stopwatch.GetTimestamp();
        try
        {
            var answer = await base.SendAsync(request, cancellation);
            if (!answer.IsSuccessStatusCode)
                Report("httpError", request.RequestUri, began);
            else if (LargestAnswer > 0)
            {
                await answer.Content.LoadIntoBufferAsync(LargestAnswer, cancellation);
                Report("httpOK", request.RequestUri, began, answer.Content.Headers.ContentLength);
            }
            return answer;
        }
        catch (HttpRequestException)
        {
            Report("httpNetworkError", request.RequestUri, began);
            throw;
        }
    }

    static void Report(string name, Uri? address, long began, long? size = null)
    {
        var path = address?.AbsolutePath ?? "";
        Reporting.LogEvent(
            name,
            new("host", address?.Host),
            new("path", path[..Math.Min(path.Length, LongestPath)]),
            new("time", LongValue: (long)Stopwatch.GetElapsedTime(began).TotalMilliseconds),
            new("size", LongValue: size)
        );
    }
}
