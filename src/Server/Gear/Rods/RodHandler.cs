using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear;

/// <summary>Rods are made better, one by one or many at once, and stronger for a while.</summary>
public sealed class RodHandler : Handler
{
    public EvolveRodReply Evolve(Player player, EvolveRodRequest request)
    {
        player.RodRack.Evolve(request.mainRodInstanceId, request.resourceRodInstanceIds);
        return new();
    }

    public MassAutoUpgradeReply EvolveSpare(Player player, MassAutoUpgradeRequest request)
    {
        var reply = new MassAutoUpgradeReply();
        reply.removedResourceRodsInstanceIds.AddRange(player.RodRack.MergeSpare(request.fisheryId, request.rodLevels));
        return reply;
    }

    public RedrawRodPropertyReply Redraw(Player player, RedrawRodPropertyRequest request)
    {
        var reply = new RedrawRodPropertyReply();
        reply.drawnValues.AddRange(
            player.RodRack.Redraw(
                request.rodInstanceId,
                request.propertyId,
                request.priceId,
                request.multiplePropertyRedraw
            )
        );
        reply.redrawnValue = player
            .RodRack.Owned(request.rodInstanceId)
            .Properties.Find(each => each.Id == request.propertyId)!
            .Value;
        return reply;
    }

    public GetOptimalRodsOrderReply Order(Player player, GetOptimalRodsOrderRequest request)
    {
        var reply = new GetOptimalRodsOrderReply();
        var lure = World.Content.Lures.Find(request.lureId) ?? throw new RefusedException("no such lure");
        reply.rods.AddRange(player.RodRack.OrderFor(lure));
        return reply;
    }

    public SuperchargeRodReply Charge(Player player, SuperchargeRodRequest request)
    {
        player.Chargers.Charge(request.superchargingRodInstanceId, request.resourceRodInstanceId);
        return new();
    }

    public SuperchargeVoucherReply Charge(Player player, SuperchargeVoucherRequest request)
    {
        player.Chargers.Use(request.superchargingRodInstanceId, request.voucherId);
        return new();
    }

    /// <summary>One has run out: the client asks what is left.</summary>
    public void Refresh(Player player, RefreshSuperchargedRodsNotification message) => player.Chargers.Greet();

    [ForDevelopers]
    public EvolveRodReply Evolve(Player player, EvolveRodNoChargeRequest request)
    {
        player.RodRack.EvolveForFree(request.mainRodInstanceId);
        return new();
    }

    [ForDevelopers]
    public DebugMaxOutRodPropertyValueReply Perfect(Player player, DebugMaxOutRodPropertyValueRequest request)
    {
        var reply = new DebugMaxOutRodPropertyValueReply();
        reply.drawnValues.Add(player.RodRack.Perfect(request.rodInstanceId, request.propertyId));
        return reply;
    }

    [ForDevelopers]
    public void Add(Player player, DebugAddRandomSuperchargeVoucher message)
    {
        if (World.Dice.Pick(World.Content.Root.superchargeVouchersTable, _ => 1) is { } voucher)
            player.Chargers.Add(voucher.id, 1);
    }

    [ForDevelopers]
    public void Add(Player player, DebugAddSuperchargeVoucher message) => player.Chargers.Give(message.voucherId, 1);
}
