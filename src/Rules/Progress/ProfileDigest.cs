using System.Security.Cryptography;
using Tarnhook.Protocol;

namespace Tarnhook.Rules.Progress;

/// <summary>
/// A client keeps the large parts of a profile. By these few letters its server sees whether it still has to send them.
/// The order in which things lie there makes no difference.
/// </summary>
public static class ProfileDigest
{
    public static string Of(Backpack backpack)
    {
        var sorted = new Backpack();
        sorted.rods.AddRange(backpack.rods.OrderBy(rod => rod.rodInstanceInfo?.instanceId));
        sorted.lures.AddRange(backpack.lures.OrderBy(lure => lure.id, StringComparer.Ordinal));
        sorted.buffs.AddRange(backpack.buffs.OrderBy(buff => buff.id, StringComparer.Ordinal));
        sorted.boosters.AddRange(backpack.boosters.OrderBy(booster => booster.id, StringComparer.Ordinal));
        return Of(sorted.ToBytes());
    }

    public static string Of(IEnumerable<Fishery> fisheries) =>
        Of([
            .. fisheries
                .OrderBy(fishery => fishery.fisheryId, StringComparer.Ordinal)
                .SelectMany(fishery => Sorted(fishery).ToBytes()),
        ]);

    static Fishery Sorted(Fishery fishery)
    {
        var sorted = new Fishery { fisheryId = fishery.fisheryId, extendedGearInfo = fishery.extendedGearInfo };
        sorted.caughtFish.AddRange(fishery.caughtFish.Order(StringComparer.Ordinal));
        sorted.caughtBosses.AddRange(fishery.caughtBosses.Order(StringComparer.Ordinal));
        return sorted;
    }

    static string Of(byte[] bytes) => Convert.ToBase64String(MD5.HashData(bytes));
}
