using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnhook.Net;

/// <summary>How closely a service wants the game to be watched.</summary>
public sealed record ClientConfiguration
{
    public bool AnrTestsEnabled { get; init; } = true;

    [JsonPropertyName("anrDetectionTimeoutMs")]
    public int AnrDetectionTimeoutMs { get; init; } = 5000;
}

/// <summary>What runs well on machines like this one.</summary>
public sealed record GraphicsSettings
{
    public int Quality { get; init; } = -1;

    [JsonPropertyName("fps")]
    public int FpsCap { get; init; }

    [JsonPropertyName("scaling")]
    public float ResolutionScaling { get; init; } = 1;
}

/// <summary>How the game looks on this machine; what nobody has chosen is 0.</summary>
public sealed record PlayerContext(
    int quality = 0,
    int fps = 0,
    float scaling = 0,
    bool hasSavedGraphicsSettings = false
);

/// <summary>
/// A service that looks after machines: it says how the game is to be watched, and hears when it has stood still. A build
/// names its address as "deviceHealth"; without one the usual answers stand, and nobody is told anything.
/// </summary>
public static class CinderjugService
{
    /// <summary>What every call tells of the machine.</summary>
    /// <param name="stacktrace">Of what stood still.</param>
    sealed record Params(
        string app,
        string playerId,
        string deviceModel,
        int graphicsShaderLevel,
        int systemMemorySize,
        int graphicsMemorySize,
        int screenWidth,
        int screenHeight,
        int processorCount,
        int processorFrequency,
        string osVersion,
        PlayerContext playerContext,
        int applicationExitInfo,
        string? stacktrace,
        string? description,
        int importance,
        int status
    );

    const string Tag = "Cinderjug";
    const int LongestDescription = 1024;

    static readonly JsonSerializerOptions anyCase = new() { PropertyNameCaseInsensitive = true };
    static ulong packetId;

    /// <summary>Raised at the end of every start.</summary>
    public static event Action? OnInitialize;

    public static ClientConfiguration Config { get; private set; } = new();

    static string? Address => Framework.Common.Config.File.GetString("deviceHealth") is { Length: > 0 } at ? at : null;

    /// <summary>From now on it hears who plays.</summary>
    public static void Begin() => CoreService.AddInitListener(InitWithCore);

    static void InitWithCore(CoreConfig core) => MainThread.Forget(Start());

    internal static async Task Start()
    {
        Config = await Ask<ClientConfiguration>("getClientConfig");
        OnInitialize?.Invoke();
    }

    public static Task<GraphicsSettings> RequestRecommendedGraphicsSettings(CancellationToken cancel = default) =>
        Ask<GraphicsSettings>("getQuality", cancel);

    public static void ReportAnr(string stacktrace, int importance = 0) =>
        MainThread.Forget(Send("reportANR", About(stacktrace: stacktrace, importance: importance)));

    public static void ReportSystemExit(int exitReason, string description, int importance = 0, int status = 0) =>
        MainThread.Forget(
            Send(
                "reportSystemExit",
                About(
                    description: description[..Math.Min(description.Length, LongestDescription)],
                    exitReason: exitReason,
                    importance: importance,
                    status: status
                )
            )
        );

    static Params About(
        string? stacktrace = null,
        string? description = null,
        int exitReason = 0,
        int importance = 0,
        int status = 0
    ) =>
        new(
            CoreService.Config?.AppId ?? "",
            $"{CoreService.Config?.PlayerId}",
            Machine.Model,
            Machine.Card.ShaderLevel,
            Machine.Memory,
            Machine.Card.Memory,
            Screen.Width,
            Screen.Height,
            Environment.ProcessorCount,
            Machine.ProcessorFrequency,
            Environment.OSVersion.VersionString,
            new(),
            exitReason,
            stacktrace,
            description,
            importance,
            status
        );

    /// <summary>What it answers, or the usual.</summary>
    static async Task<T> Ask<T>(string method, CancellationToken cancel = default)
        where T : new()
    {
        if (await Send(method, About(), cancel) is not { Length: > 0 } answer)
            return new();
        try
        {
            if (JsonSerializer.Deserialize<JsonRPCResponse<T>>(answer, anyCase) is { result: { } result })
                return result;
            Log.Error($"\"{method}\" has brought no result.", Tag);
        }
        catch (JsonException e)
        {
            Log.Error($"Error while deserializing \"{method}\" response: {e.Message}", Tag);
        }
        return new();
    }

    /// <summary>None when it has not arrived.</summary>
    static async Task<byte[]?> Send(string method, Params about, CancellationToken cancel = default)
    {
        if (Address is not { } address)
            return null;
        var answer = await NetworkRequest
            .Post(
                address,
                JsonSerializer.SerializeToUtf8Bytes(
                    new
                    {
                        jsonrpc = "2.0",
                        id = $"{packetId++}",
                        method,
                        @params = about,
                    }
                )
            )
            .SetHeader("Content-Type", "application/json")
            .ShouldRetry(true)
            .SetCancellation(cancel)
            .SendRequest();
        return answer.Result == RequestResult.Code.Success ? answer.Data : null;
    }
}
