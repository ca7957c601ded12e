/*
 * Counts showings per text id and hands the counts on in batches, either to the statistics
 * endpoint or to the diary when there is no endpoint. Initialization with the core decides whether
 * counting is wanted and how large and how frequent batches are. Until then counts pile up and
 * nothing is sent. AddTranslationId may run on any thread, so the shared counts, configuration and
 * time are changed under one lock, and sending is handed to the main thread.
 */
using System.Text.Json;
using Tarnhook.Analytics;
using Tarnhook.Net;

namespace Tarnhook.Localization;

/// <summary>
/// Counts how often each text is shown, so that makers find those that nobody ever sees. A translation service says whether
/// it wants to know; without one the diary has it, if there is any.
/// </summary>
public static class LocalizationStatisticsService
{
    /// <summary>How the service wants it.</summary>
    /// <param name="min_batch_size">Texts that a batch holds at least.</param>
    /// <param name="min_interval_seconds">Between two batches.</param>
    public sealed record Config(bool enabled = false, int min_batch_size = 400, int min_interval_seconds = 60);

    const string Tag = "LocalizationsServiceStatistics";

    /// <summary>
    /// Held only for short work on the fields below; requests are awaited outside it.
    /// </summary>
    static readonly System.Threading.Lock gate = new();
    static readonly Dictionary<string, int> currentStatistics = [];

    /// <summary>None until somebody plays.</summary>
    static Config? config;
    static float lastRequestTime;

    /// <summary>
    /// Runs at the first use of this class, so initialization is not registered before something
    /// touches it.
    /// </summary>
    static LocalizationStatisticsService() =>
        CoreService.AddInitListener(core => MainThread.Forget(InitWithCore(core)));

    static string? Endpoint =>
        LocalizationSettings.Instance is { StatisticsEndpointPrefix.Length: > 0 } settings
            ? LocalizationEndpointConnection.Combine(
                settings.StatisticsEndpointPrefix,
                $"translation/stats/{settings.GameId}"
            )
            : null;

    internal static async Task InitWithCore(CoreConfig core)
    {
        // Without an endpoint the diary decides: counting is on if one is kept, with the default
        // limits of 400 texts and 60 seconds.
        var wanted = Endpoint is { } endpoint
            ? await LoadConfig($"{endpoint}/player/{core.PlayerId}/config")
            : new(Diary.IsKept);
        lock (gate)
        {
            // A configuration that failed to load is null and leaves the earlier one in force. If
            // there was none, counting goes on but no batch is sent.
            config = wanted ?? config;
            lastRequestTime = Clock.Now;
            // Counts gathered before the answer came are dropped once it is known that nobody
            // wants them.
            if (config is { enabled: false })
                currentStatistics.Clear();
        }
    }

    static async Task<Config?> LoadConfig(string address)
    {
        var answer = await NetworkRequest.Get(address).SendRequest();
        try
        {
            if (answer.Result == RequestResult.Code.Success)
                return JsonSerializer.Deserialize<Config>(answer.Data);
            Log.Warning($"Config loading failed: \"{answer.Error}\"", Tag);
        }
        catch (JsonException e)
        {
            Log.Warning($"Config loading failed: \"{e.Message}\"", Tag);
        }
        return null;
    }

    /// <summary>A text is shown. Any thread may call.</summary>
    public static void AddTranslationId(string translationId)
    {
        if (config is { enabled: false })
            return;
        Dictionary<string, int> batch;
        lock (gate)
        {
            currentStatistics[translationId] = currentStatistics.GetValueOrDefault(translationId) + 1;
            // The size is the number of different texts, not of showings: one text shown 1000
            // times counts as 1 towards the 400. Both limits must be reached, and the time runs
            // from initialization or the last batch.
            if (
                config is null
                || currentStatistics.Count < config.min_batch_size
                || Clock.Now - lastRequestTime < config.min_interval_seconds
            )
                return;
            // The batch is a copy, so the shared table can be cleared and filled again by other
            // threads while this one is being sent.
            batch = new(currentStatistics);
            currentStatistics.Clear();
            lastRequestTime = Clock.Now;
        }
        MainThread.Forget(SendStats(batch));
    }

    /// <summary>
    /// Batches go one way: a failed post is logged and its counts are not returned to the table.
    /// </summary>
    static async Task SendStats(Dictionary<string, int> batch)
    {
        if (Endpoint is not { } endpoint)
        {
            Diary.Write("texts", batch.Select(each => new KeyValuePair<string, object?>(each.Key, each.Value)));
            return;
        }
        Log.Info($"Sending {batch.Count} translation ids to endpoint: {endpoint}/key/count", Tag);
        var answer = await NetworkRequest
            .Post($"{endpoint}/key/count", JsonSerializer.SerializeToUtf8Bytes(batch))
            .SetHeader("Content-Type", "application/json")
            .SendRequest();
        if (answer.Result is RequestResult.Code.Success or RequestResult.Code.SuccessNoContent)
            Log.Info("Stats successfully sent", Tag);
        else
            Log.Warning($"Stats failed:\nresult=\"{answer.Result}\"\nerror=\"{answer.Error}\"", Tag);
    }
}
