using Tarnhook.Net;

namespace Tarnhook.Analytics;

/// <summary>By which advertisers know a machine.</summary>
/// <param name="IsTrackingEnabled">The player lets them.</param>
/// <param name="Error">Why nobody can say.</param>
public readonly record struct AdvertisingId(string Id, bool IsTrackingEnabled, string Error = "");

/// <summary>Tells an address outside by which advertising id somebody plays.</summary>
/// <param name="platform">Knows the id. Desktops have none, and then nobody is told.</param>
public sealed class AdvertisingIdTracking(string appId, string trackingUrl, Func<Task<AdvertisingId>>? platform = null)
{
    const string Tag = "AdvertisingIdTracking";

    public async Task TrackUserId(string userId)
    {
        var (id, isEnabled, error) = platform is null
            ? new("", false, "this platform has no advertising id")
            : await platform();
        if (error.Length > 0 || !isEnabled)
        {
            Log.Warning(error.Length > 0 ? error : "tracking disabled by user", Tag);
            return;
        }
        if (id.Length == 0)
            Log.Warning("advertiser id is null", Tag);
        using var query = new FormUrlEncodedContent([
            new("app", appId),
            new("playerPortalId", userId),
            new("advertisingId", id),
        ]);
        var answer = await NetworkRequest
            .Post($"{trackingUrl}?{await query.ReadAsStringAsync()}", "ensurePost="u8.ToArray())
            .SetHeader("Content-Type", "application/x-www-form-urlencoded")
            .SendRequest();
        Log.Info(answer.Error.Length > 0 ? "Error: " + answer.Error : "OK!", Tag);
    }
}
