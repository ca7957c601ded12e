using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account;

/// <summary>Opens features to players who have come far enough, as the design has it.</summary>
sealed class FeatureLocks
{
    readonly Dictionary<LockedFeatureType, LockFeatureProto> all = [];

    public FeatureLocks(GameContent content)
    {
        foreach (var design in content.Root.lockFeatureTable)
            if (Enum.TryParse<LockedFeatureType>(design.id, ignoreCase: true, out var feature))
                all[feature] = design;
    }

    /// <summary>What the design does not lock is open.</summary>
    public static bool IsOpen(Player player, LockedFeatureType feature) =>
        player.Profile.Level >= LevelOf(player.World, feature);

    /// <summary>The level that opens it.</summary>
    public static int LevelOf(World world, LockedFeatureType feature) =>
        world.Locks.all.TryGetValue(feature, out var design) ? LevelOf(design.lockStrategy) : 1;

    /// <summary>Names what is locked for the player now, and of that what he may see.</summary>
    public static void Describe(Player player, MyProfileReply profile)
    {
        int level = player.Profile.Level;
        foreach (var (feature, design) in player.World.Locks.all)
        {
            if (level >= LevelOf(design.lockStrategy))
                continue;
            profile.lockedFeatures.Add(feature);
            if (design.showLockStrategy is { } shown && level >= LevelOf(shown))
                profile.showLockedFeatures.Add(feature);
        }
    }

    /// <summary>Tells what has opened, or come into sight, since the player was on another level.</summary>
    public static void Announce(Player player, int before)
    {
        int level = player.Profile.Level;
        foreach (var (feature, design) in player.World.Locks.all)
            if (IsBetween(design.lockStrategy))
                player.Send(new UnlockedFeatureMessage { type = feature });
            else if (level < LevelOf(design.lockStrategy) && IsBetween(design.showLockStrategy))
                player.Send(new ShowLockedFeatureMessage { type = feature });

        bool IsBetween(LockStrategyProto? strategy) =>
            strategy != null && before < LevelOf(strategy) && level >= LevelOf(strategy);
    }

    /// <summary>Only levels count so far; what waits for anything else is open.</summary>
    static int LevelOf(LockStrategyProto? strategy) =>
        strategy is { type: LockTypeEnumProto.LVL } ? strategy.unlockValue : 1;
}
