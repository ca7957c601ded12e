using System.Text;
using System.Text.Json;
using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>What such a service answers. An error has no place of its own: there is no result then.</summary>
public sealed class JsonRPCResponse<T>
{
    public T? result { get; set; }
}

/// <summary>Calls the methods of one JSON-RPC service.</summary>
/// <param name="headers">Sent with each call.</param>
public sealed class JsonRPCClient<T>(string url, IReadOnlyDictionary<string, string> headers)
{
    /// <summary>None when the call has not succeeded.</summary>
    /// <exception cref="JsonException">The answer is no JSON.</exception>
    public async Task<T?> Request(string method)
    {
        var request = NetworkRequest.Post(
            url,
            Encoding.UTF8.GetBytes($$"""{ "method": "{{method}}", "id": 1, "jsonrpc": "2.0", "params": {} }""")
        );
        request.SetHeader("Content-Type", "application/json");
        foreach (var (name, value) in headers)
            request.SetHeader(name, value);
        var answer = await request.SendRequest();
        return answer.Result == RequestResult.Code.Success && answer.Data.Length > 0
            ? PlainJson.Read<JsonRPCResponse<T>>(answer.Data).result
            : default;
    }
}
