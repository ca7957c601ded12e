using System.Net;

namespace Tarnhook.Net;

/// <summary>How a web request ended, and the body of the answer.</summary>
public readonly record struct RequestResult(byte[] Data, RequestResult.Code Result, string Error = "")
{
    public enum Code
    {
        InProgress = 0,
        Success = 1,
        SuccessNoContent = 2,
        WebRequestError = 3,
        UserCancelled = 4,
        DeserializationError = 5,
    }
}

/// <summary>
/// One question to a web service, put together call by call. It never fails with an exception: how it ended stands in
/// its result.
/// </summary>
public sealed class NetworkRequest
{
    const string Tag = "NetworkRequest";

    static readonly HttpClient client = new(new ReportingHandler())
    {
        Timeout = TimeSpan.FromSeconds(60),
        MaxResponseContentBufferSize = 1 << 26,
    };

    /// <summary>Before each try, in milliseconds.</summary>
    static readonly int[] delays = [0, 0, 1000, 2000, 4000, 8000];

    readonly HttpMethod method;
    readonly string url;
    readonly byte[]? body;
    readonly Dictionary<string, string> headers = [];
    bool shouldRetry;
    CancellationToken cancellation;

    NetworkRequest(HttpMethod method, string url, byte[]? body) =>
        (this.method, this.url, this.body) = (method, url, body);

    public static NetworkRequest Get(string url) => new(HttpMethod.Get, url, null);

    public static NetworkRequest Post(string url, byte[] body) => new(HttpMethod.Post, url, body);

    public NetworkRequest SetHeader(string name, string value)
    {
        headers.Add(name, value);
        return this;
    }

    /// <summary>A try that fails is repeated a few times, with longer and longer pauses.</summary>
    public NetworkRequest ShouldRetry(bool retry)
    {
        shouldRetry = retry;
        return this;
    }

    public NetworkRequest SetCancellation(CancellationToken token)
    {
        cancellation = token;
        return this;
    }

    public async Task<RequestResult> SendRequest()
    {
        var error = "";
        try
        {
            for (var attempt = 0; attempt < (shouldRetry ? delays.Length : 1); attempt++)
            {
                if (attempt > 0)
                    Log.Warning($"Request to URL={url} is tried again. Error={error}", Tag);
                await Task.Delay(delays[attempt], cancellation);
                Log.Info($"Sending {method} request to URL={url}. Try number {attempt}.", Tag);
                try
                {
                    return await Send();
                }
                catch (Exception e) when (!cancellation.IsCancellationRequested)
                {
                    error = e.Message;
                }
            }
        }
        catch (OperationCanceledException)
        {
            return new([], RequestResult.Code.UserCancelled, "Request cancelled.");
        }
        Log.Error($"Request to URL={url} failed. Error={error}", Tag);
        return new([], RequestResult.Code.WebRequestError, error);
    }

    async Task<RequestResult> Send()
    {
        using var message = new HttpRequestMessage(method, url);
        if (body is not null)
            message.Content = new ByteArrayContent(body);
        foreach (var (name, value) in headers)
            if (!message.Headers.TryAddWithoutValidation(name, value))
                message.Content?.Headers.TryAddWithoutValidation(name, value);
        using var answer = await client.SendAsync(message, cancellation);
        answer.EnsureSuccessStatusCode();
        return answer.StatusCode == HttpStatusCode.NoContent
            ? new([], RequestResult.Code.SuccessNoContent)
            : new(await answer.Content.ReadAsByteArrayAsync(cancellation), RequestResult.Code.Success);
    }
}
