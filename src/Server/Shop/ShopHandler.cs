using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop;

/// <summary>The counter of the shop: every shelf sells here.</summary>
public sealed class ShopHandler : Handler
{
    public BuyReply Buy(Player player, BuyRequest request) =>
        new() { result = true, reward = Sell(player, request.packId, request.priceId, request.amount) };

    public PurchaseOfferedBundleReply BuyBundle(Player player, PurchaseOfferedBundleRequest request) =>
        new() { reward = Sell(player, request.id, request.priceId, (int)Math.Min(request.amount, int.MaxValue)) };

    public void Enter(Player player, ShopEnterRequest _) => player.ShopDay.Look();

    /// <summary>Money, limit and reward change in one step, or not at all.</summary>
    ClaimableReward Sell(Player player, string? id, string? priceId, int amount)
    {
        RefusedException.Unless(player.Has(LockedFeatureType.SHOP), "the shop is still closed");
        var ware =
            World
                .Features.Of<IShelf>()
                .Select(shelf => ((IShelf)player.Part(shelf)).Find(id ?? ""))
                .FirstOrDefault(found => found != null)
            ?? throw new RefusedException($"nobody sells \"{id}\"");
        RefusedException.Unless(amount > 0 && amount <= ware.Left, $"{amount} of \"{id}\", {ware.Left} are left");
        var reward = player.RewardBook.Buy(ware.Pack, ware.Price, priceId, "Shop", amount);
        ware.Sold?.Invoke(amount);
        return reward;
    }
}
