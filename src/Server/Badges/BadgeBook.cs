using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Badges;

/// <summary>What is counted about the player, and the badges that grow with it.</summary>
public sealed class BadgeBook : PlayerPart
{
    public Dictionary<VanityStatType, long> Values { get; set; } = [];

    /// <summary>Levels whose reward has been taken.</summary>
    public HashSet<string> Claimed { get; set; } = [];

    /// <summary>As the player wants to see them: the first three stand on his card.</summary>
    public List<VanityStatType> Order { get; set; } = [];

    IEnumerable<ProgressiveBadgeProto> Design => World.Content.Root.progressiveBadgeTable;

    List<(ProgressiveBadgeProto Badge, VanityStatType Type, Statistic Counted)>? all;

    public override void Begin()
    {
        foreach (var badge in Design)
            Values[Type(badge)] = StandingOf(Type(badge));
    }

    public override void Mend()
    {
        var known = Design.Select(Type).ToHashSet();
        foreach (var type in Values.Keys.Where(type => !known.Contains(type)).ToList())
            Values.Remove(type);
        foreach (var type in known.Where(type => !Values.ContainsKey(type)))
            Values[type] = StandingOf(type);
        Order.RemoveAll(type => !known.Contains(type));
    }

    long StandingOf(VanityStatType type) => Statistic.Of(type).Standing?.Invoke(Player) ?? 0;

    public override void Hear(Deed deed)
    {
        List<ProgressiveBadgeProto> grown = [];
        foreach (
            var (badge, type, counted) in all ??= [
                .. Design.Select(each => (each, Type(each), Statistic.Of(Type(each)))),
            ]
        )
        {
            if (counted.Kind != deed.Kind)
                continue;
            long before = Values.GetValueOrDefault(type);
            Values[type] = counted.After(Player, deed, before);
            if (Values[type] != before)
                grown.Add(badge);
        }
        Announce(grown);
    }

    /// <summary>The reward of each level that has been reached since the last time.</summary>
    public List<ClaimableReward> Claim(string? badgeId)
    {
        var badge =
            Design.FirstOrDefault(each => each.id == badgeId) ?? throw new RefusedException($"no badge \"{badgeId}\"");
        var rewards = badge
            .levels.Where(level => IsReached(badge, level) && Claimed.Add(level.id))
            .Select(level => Player.RewardBook.Make(level.rewardId, "Badge"))
            .OfType<ClaimableReward>()
            .ToList();
        Announce([badge]);
        return rewards;
    }

    public ClaimableReward? ClaimLevel(string? levelId)
    {
        var badge =
            Design.FirstOrDefault(each => each.levels.Exists(level => level.id == levelId))
            ?? throw new RefusedException($"no level \"{levelId}\"");
        var level = badge.levels.Find(each => each.id == levelId)!;
        RefusedException.Unless(IsReached(badge, level) && Claimed.Add(level.id), "claimed, or not reached yet");
        Announce([badge]);
        return Player.RewardBook.Make(level.rewardId, "Badge");
    }

    [Command("Sets what is counted for a badge")]
    public void Set(VanityStatType type, long value)
    {
        if (Design.FirstOrDefault(each => Type(each) == type) is not { } badge)
            return;
        Values[type] = value;
        Announce([badge]);
    }

    void Announce(IReadOnlyCollection<ProgressiveBadgeProto> grown)
    {
        if (grown.Count == 0)
            return;
        var message = new ProgressiveBadgesNotification();
        message.badges.AddRange(grown.Select(Describe));
        Player.Send(message);
    }

    public IEnumerable<ProgressiveBadge> DescribeAll() => Design.Select(Describe);

    ProgressiveBadge Describe(ProgressiveBadgeProto badge)
    {
        var info = new ProgressiveBadge { id = badge.id };
        // Who has no place yet stands where all begin.
        if (Values.GetValueOrDefault(Type(badge)) is var value && (value > 0 || !Growth.IsFalling(badge)))
            info.progress = value;
        foreach (var level in badge.levels)
            info.levels.Add(
                new()
                {
                    id = level.id,
                    achieved = IsReached(badge, level),
                    // The first level brings nothing and is nobody's success.
                    rewardsClaimed = level.level <= 1 || Claimed.Contains(level.id),
                    percentile = 100 - World.Crowd.PercentWith(Growth.HoursTo(level.level)),
                }
            );
        return info;
    }

    /// <summary>Sorted, as cards show the first three.</summary>
    public IEnumerable<VanityStatInfo> DescribeStatistics() =>
        Growth
            .Describe(Design, type => Values.GetValueOrDefault(type))
            .OrderBy(each => Order.IndexOf(each.type) is >= 0 and var place ? place : int.MaxValue)
            .Select(
                (each, place) =>
                {
                    each.order = place;
                    return each;
                }
            );

    public override void Tell(PlayerInfo info)
    {
        info.vanityItemsPublicInfo ??= Player.Looks.DescribeCard();
        info.vanityStats.AddRange(DescribeStatistics());
    }

    bool IsReached(ProgressiveBadgeProto badge, ProgressiveBadgeLevelProto level) =>
        Growth.IsReached(badge, level, Values.GetValueOrDefault(Type(badge)));

    static VanityStatType Type(ProgressiveBadgeProto badge) => Enum.Parse<VanityStatType>(badge.vanityStatId);
}
