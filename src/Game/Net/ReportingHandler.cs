using System.Diagnostics;
using Tarnhook.Analytics;

namespace Tarnhook.Net;

/// <summary>Tells of each request to the web that fails: where it went, and how long that took.</summary>
sealed class ReportingHandler() : DelegatingHandler(new SocketsHttpHandler())
{
    const int LongestPath = 100;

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
            return answer;
        }
        catch (HttpRequestException)
        {
            Report("httpNetworkError", request.RequestUri, began);
            throw;
        }
    }

    static void Report(string name, Uri? address, long began)
    {
        var path = address?.AbsolutePath ?? "";
        Reporting.LogEvent(
            name,
            new("host", address?.Host),
            new("path", path[..Math.Min(path.Length, LongestPath)]),
            new("time", LongValue: (long)Stopwatch.GetElapsedTime(began).TotalMilliseconds)
        );
    }
}
