using Tarnhook.Protocol;

namespace Tarnhook.Server.Badges;

/// <summary>How badges grow with the hours; their levels were laid where simulated players were after these.</summary>
static class Growth
{
    static readonly double[] hours = [0, 0.25, 1, 4, 15, 60];

    /// <summary>After how many hours of fishing people reach a level, from 1 on.</summary>
    public static double HoursTo(int level) => hours[Math.Clamp(level - 1, 0, hours.Length - 1)];

    /// <summary>What somebody has reached of this badge after so many hours.</summary>
    public static long After(double played, ProgressiveBadgeProto badge)
    {
        for (int i = 1; i < hours.Length && i < badge.levels.Count; i++)
            if (played < hours[i])
            {
                int from = badge.levels[i - 1].threshold,
                    to = badge.levels[i].threshold;
                return from + (long)((to - from) * (played - hours[i - 1]) / (hours[i] - hours[i - 1]));
            }
        return badge.levels[^1].threshold;
    }

    /// <summary>Less is better, as with places; 0 is none yet.</summary>
    public static bool IsFalling(ProgressiveBadgeProto badge) => badge.levels[^1].threshold < badge.levels[0].threshold;

    /// <summary>Everybody has the first level.</summary>
    public static bool IsReached(ProgressiveBadgeProto badge, ProgressiveBadgeLevelProto level, long value) =>
        level.level <= 1 || (IsFalling(badge) ? value > 0 && value <= level.threshold : value >= level.threshold);

    public static IEnumerable<VanityStatInfo> Describe(
        IEnumerable<ProgressiveBadgeProto> badges,
        Func<VanityStatType, long> value
    )
    {
        foreach (var badge in badges)
        {
            var type = Enum.Parse<VanityStatType>(badge.vanityStatId);
            long reached = value(type);
            yield return new()
            {
                type = type,
                value = reached,
                progressiveBadgeLevelId = badge.levels.FindLast(level => IsReached(badge, level, reached))?.id,
            };
        }
    }
}
