using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

/// <summary>A design can keep lures back until the player has come so far. What waits for anything else is open.</summary>
static class LureLocks
{
    public static bool IsOpen(Player player, LureProto lure) => !Of(player, lure).Any();

    static IEnumerable<SingleLock> Of(Player player, LureProto lure) =>
        from each in lure.locks
        let left = each.lockType switch
        {
            LockTypeEnumProto.LVL => player.Profile.Level < each.value ? each.value : 0,
            LockTypeEnumProto.ELO_LCK => player.DuelBook.Trophies < each.value ? each.value : 0,
            LockTypeEnumProto.DATE_LCK => new DateProto { date = each.strValue }.SecondsFrom(player.World.Now),
            _ => 0,
        }
        where left > 0
        select new SingleLock { type = (LockType)((int)each.lockType + 1), parameter = (uint)left };

    public static void Tell(Player player, PlayerInfo info)
    {
        var kept = player.World.Content.Lures.Where(lure => lure.locks.Count > 0).ToList();
        if (kept.Count == 0)
            return;
        // Told also when all are open: else the last one would stay locked.
        var told = new ActivationElementCollectionInfo { type = ActivationElementCollectionInfo.Type.LURE };
        foreach (var lure in kept.Where(lure => !IsOpen(player, lure)))
        {
            var locked = new Protocol.Lock { id = lure.id };
            locked.locks.AddRange(Of(player, lure));
            told.elements.Add(locked);
        }
        info.activationElements.Add(told);
    }
}
