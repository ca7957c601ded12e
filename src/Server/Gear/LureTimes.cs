using Tarnhook.Protocol;
using Tarnhook.Rules.Time;

namespace Tarnhook.Server.Gear;

/// <summary>
/// Some lures are shown, won and used only for a time. Its days are the design's; each of the three may begin some seconds
/// after the first of them, and last shorter.
/// </summary>
static class LureTimes
{
    public static IEnumerable<TimeLimitedLureInfo> Now(World world)
    {
        foreach (var lure in world.Content.Root.timeLimitedLureTable)
        {
            var info = new TimeLimitedLureInfo { lureId = lure.lureId };
            (info.isVisible, var visible) = At(world, lure, lure.visible);
            (info.isUsable, var usable) = At(world, lure, lure.usable);
            (info.isReceivable, var receivable) = At(world, lure, lure.receivable);
            // What stays as it is has no next change.
            if (visible is { } shown)
                info.visibilityChangeIn = shown;
            if (usable is { } used)
                info.usabilityChangeIn = used;
            if (receivable is { } won)
                info.receivabilityChangeIn = won;
            yield return info;
        }
    }

    public static bool CanBeWon(World world, string? lure) => Find(world, lure)?.isReceivable != false;

    public static bool CanBeUsed(World world, string? lure) => Find(world, lure)?.isUsable != false;

    static TimeLimitedLureInfo? Find(World world, string? lure) =>
        Now(world).FirstOrDefault(each => each.lureId == lure);

    static (bool IsOn, int? ChangesIn) At(World world, TimeLimitedLureProto lure, StartDurationRangeProto? part)
    {
        var now = world.Now.UtcDateTime;
        var from = (lure.startDate.Moment ?? DateTime.UnixEpoch).AddSeconds(part?.start ?? 0);
        var until = lure.endDate.Moment;
        if (part is { duration: > 0 } && from.AddSeconds(part.duration) is var end && !(until < end))
            until = end;
        return now < from ? (false, SecondsTo(from))
            : until is null ? (true, null)
            : now < until ? (true, SecondsTo(until.Value))
            : (false, null);

        int SecondsTo(DateTime moment) => (int)Math.Min(int.MaxValue, Math.Ceiling((moment - now).TotalSeconds));
    }
}
