using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop;

/// <summary>The messages of the shop.</summary>
public sealed class ShopHandler : Handler
{
    public BuyReply Buy(Player player, BuyRequest request) =>
        new() { result = true, reward = player.Buy(request.packId, request.priceId, request.amount) };

    public PurchaseOfferedBundleReply BuyBundle(Player player, PurchaseOfferedBundleRequest request) =>
        new() { reward = player.Buy(request.id, request.priceId, (int)Math.Min(request.amount, int.MaxValue)) };

    public void Enter(Player player, ShopEnterRequest _) => player.ShopDay.Look();

    public void Leave(Player player, ShopClosedNotification _) { }
}
