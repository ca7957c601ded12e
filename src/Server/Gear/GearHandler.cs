using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

/// <summary>Lures, rods, buffs and baits: equipped, made better, sold.</summary>
public sealed class GearHandler : Handler
{
    public EquipLureReply EquipLure(Player player, EquipLureRequest request)
    {
        RefusedException.Unless(LureTimes.CanBeUsed(player.World, request.lureId), "not the time for this lure");
        RefusedException.Unless(
            player.World.Content.Lures.Find(request.lureId) is not { } lure || LureLocks.IsOpen(player, lure),
            "the lure is still locked"
        );
        player.Travels.EquipLure(request.lureId);
        return new() { result = true, lureId = request.lureId };
    }

    public UpgradeLureReply UpgradeLure(Player player, UpgradeLureRequest request)
    {
        player.LureBox.Upgrade(request.lureId, request.priceId);
        return new() { result = true };
    }

    public LureMultiUpgradeReply UpgradeLureOften(Player player, LureMultiUpgradeRequest request)
    {
        foreach (var price in request.priceId)
            player.LureBox.Upgrade(request.lureId, price);
        return new() { result = request.priceId.Count > 0 };
    }

    public UncoverMysteriousLureReply Uncover(Player player, UncoverMysteriousLureRequest request)
    {
        player.LureBox.Uncover(request.lureId);
        return new();
    }

    public MarkLureAsSeenReply SeeLures(Player player, MarkLureAsSeenRequest request)
    {
        var seen = request.lureIds.Select(player.LureBox.Find).OfType<OwnedLure>().ToList();
        seen.ForEach(lure => lure.IsNew = false);
        return new() { result = seen.Count > 0 };
    }

    public SellLuresReply SellLures(Player player, SellLuresRequest request)
    {
        foreach (var each in request.luresToSell)
            player.LureBox.Sell(each.lureId, each.amount);
        return new();
    }

    public GetAllRodsAtFisheryReply Rods(Player player, GetAllRodsAtFisheryRequest request)
    {
        var reply = new GetAllRodsAtFisheryReply();
        reply.rods.AddRange(player.RodRack.RodsOf(request.fisheryId).Select(player.RodRack.Describe));
        return reply;
    }

    public MarkRodsAsSeenReply SeeRods(Player player, MarkRodsAsSeenRequest request)
    {
        foreach (var rod in player.RodRack.Rods.Where(rod => request.rods.Exists(seen => seen.instanceId == rod.Id)))
            rod.IsNew = false;
        return new();
    }

    public SetRodAsFavouriteReply PreferRod(Player player, SetRodAsFavouriteRequest request)
    {
        player.RodRack.Owned(request.rodInstance?.instanceId ?? 0).IsFavourite = request.isFavourite;
        return new();
    }

    public ForceAssignLureToRodReply ChooseRod(Player player, ForceAssignLureToRod request)
    {
        player.RodRack.Choose(request.rodInstanceId, request.lureId);
        return new();
    }

    public UnassignForcedLureFromRodReply ReleaseLure(Player player, UnassignForcedLureFromRod request)
    {
        player.RodRack.Release(request.lureId);
        return new();
    }

    public EquipBuffReply EquipBuff(Player player, EquipBuffRequest request)
    {
        player.Helpers.EquipBuff(request.buffId);
        return new() { result = true };
    }

    public UnequipBuffReply UnequipBuff(Player player, UnequipBuffRequest request) =>
        new() { result = player.Helpers.EquippedBuffs.Remove(request.buffId ?? "") };

    public EquipBaitReply EquipBait(Player player, EquipBaitRequest request)
    {
        player.Helpers.EquipBait(request.baitId);
        return new();
    }

    public UnequipBaitReply UnequipBait(Player player, UnequipBaitRequest request)
    {
        player.Helpers.EquippedBaits.Remove(request.baitId ?? "");
        return new();
    }

    public UpgradeBaitsReply UpgradeBaits(Player player, UpgradeBaitsRequest request)
    {
        int times = (int)Math.Min(request.multiplier, 1000);
        var better = player.Helpers.MergeBaits(request.baitId, times);
        return new()
        {
            reward = player.RewardBook.Make(
                [
                    new()
                    {
                        packElementType = PackElementTypeEnumProto.BAIT_PE,
                        id = better.id,
                        amount = times,
                    },
                ],
                "UpgradeBaits"
            ),
        };
    }
}
