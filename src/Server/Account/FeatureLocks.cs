using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account;

/// <summary>Opens features to players who have come far enough, as the design has it.</summary>
static class FeatureLocks
{
    /// <summary>What the design does not lock is open.</summary>
    public static bool IsOpen(Player player, LockedFeatureType feature) =>
        All(player).All(each => each.Item1 != feature || IsReached(each.Item2.lockStrategy, player.Profile.Level));

    /// <summary>Names what is locked for the player now, and of that what he may see.</summary>
    public static void Describe(Player player, MyProfileReply profile)
    {
        foreach (var (feature, design) in All(player))
        {
            if (IsReached(design.lockStrategy, player.Profile.Level))
                continue;
            profile.lockedFeatures.Add(feature);
            if (design.showLockStrategy is { } shown && IsReached(shown, player.Profile.Level))
                profile.showLockedFeatures.Add(feature);
        }
    }

    /// <summary>Tells what has opened, or come into sight, since the player was on another level.</summary>
    public static void Announce(Player player, int before)
    {
        foreach (var (feature, design) in All(player))
        {
            if (IsReached(design.lockStrategy, before))
                continue;
            if (IsReached(design.lockStrategy, player.Profile.Level))
                player.Send(new UnlockedFeatureMessage { type = feature });
            else if (
                design.showLockStrategy is { } shown
                && !IsReached(shown, before)
                && IsReached(shown, player.Profile.Level)
            )
                player.Send(new ShowLockedFeatureMessage { type = feature });
        }
    }

    static IEnumerable<(LockedFeatureType, LockFeatureProto)> All(Player player)
    {
        foreach (var design in player.World.Content.Root.lockFeatureTable)
            if (Enum.TryParse<LockedFeatureType>(design.id, ignoreCase: true, out var feature))
                yield return (feature, design);
    }

    /// <summary>Only levels count so far; what waits for anything else is open.</summary>
    static bool IsReached(LockStrategyProto? lockedUntil, int level) =>
        lockedUntil is not { type: LockTypeEnumProto.LVL } || level >= lockedUntil.unlockValue;
}
