using Tarnhook.Protocol;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Server.Rewards;

/// <summary>
/// Things that a player has won and that only count: passes, vouchers, coupons, looks. A feature that has more to say of
/// its things brings a <see cref="RewardKind"/> of its own, and takes over what is here.
/// </summary>
public sealed class Belongings : PlayerPart
{
    /// <summary>Kind, id, amount.</summary>
    public Dictionary<PackElementTypeEnumProto, Dictionary<string, int>> Things { get; set; } = [];

    public int this[PackElementTypeEnumProto kind, string id] =>
        Things.GetValueOrDefault(kind)?.GetValueOrDefault(id) ?? 0;

    public void Add(PackElementTypeEnumProto kind, string id, int amount)
    {
        if (!Things.TryGetValue(kind, out var some))
            Things[kind] = some = [];
        some[id] = some.GetValueOrDefault(id) + amount;
    }

    /// <exception cref="RefusedException">There are too few.</exception>
    public void Take(PackElementTypeEnumProto kind, string id, int amount = 1)
    {
        RefusedException.Unless(amount > 0 && this[kind, id] >= amount, $"too few of {kind} \"{id}\"");
        if ((Things[kind][id] -= amount) == 0)
            Things[kind].Remove(id);
    }

    /// <summary>All of one kind: they are somebody else's from now on.</summary>
    public Dictionary<string, int> TakeAll(PackElementTypeEnumProto kind) =>
        Things.Remove(kind, out var some) ? some : [];
}

/// <summary>Everything that no feature has a kind of its own for.</summary>
sealed class BelongingReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => Enum.GetValues<PackElementTypeEnumProto>();

    public override void Give(Player player, Gift gift) => player.Belongings.Add(gift.Kind, gift.Id, gift.Amount);

    public override void Describe(Gift gift, ClaimableRewardPart part)
    {
        switch (gift.Kind)
        {
            case GEAR_PE:
                part.extendedGears.Add(new() { id = gift.Id, amount = gift.Amount });
                break;
            case MAGIC_ITEM_PE:
                part.magicItems.Add(new() { id = gift.Id, amount = gift.Amount });
                break;
        }
    }
}
