using Tarnhook.Protocol;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop;

/// <summary>Something that lies on a shelf, for one player at this moment.</summary>
/// <param name="Pack">What he gets, as a pack of the design.</param>
/// <param name="Left">How many he can still have.</param>
public sealed record Ware(string Pack, PriceModelProto Price, int Left)
{
    /// <summary>What he gets when it was put together for him; else it is the pack.</summary>
    public IReadOnlyList<PackElementProto>? Holds { get; init; }

    /// <summary>Notes how many have gone, in the same step as the payment.</summary>
    public Action<int>? Sold { get; init; }

    /// <summary>What a store asks for it; the price in the game is none then.</summary>
    public InAppPurchasePriceProto? Money { get; init; }

    /// <summary>Which coupons fit.</summary>
    public ShopItemTypeEnumProto? Kind { get; init; }

    /// <summary>What it has in it for the clan of whoever buys it; none for most.</summary>
    public string? ForClan { get; init; }

    /// <summary>It has been paid.</summary>
    internal void Leave(Player player, int amount)
    {
        Sold?.Invoke(amount);
        for (int i = 0; i < amount && ForClan is { Length: > 0 }; i++)
            player.ClanWall.ShareGift(ForClan);
    }
}

/// <summary>A part of a player whose feature sells something. No id may stand on two shelves.</summary>
public interface IShelf
{
    /// <summary>None for what this one has never had, has no more, or keeps from this player.</summary>
    Ware? Find(string id);
}

/// <summary>Where everything is paid, whichever message asks for it.</summary>
public static class Counter
{
    extension(Player player)
    {
        /// <summary>Money, limit and reward change in one step, or not at all.</summary>
        public ClaimableReward Buy(string? id, string? priceId, int amount)
        {
            RefusedException.Unless(player.Has(LockedFeatureType.SHOP), "the shop is still closed");
            var ware = player.OnShelf(id ?? "") ?? throw new RefusedException($"nobody sells \"{id}\"");
            return player.Buy(id!, player.Till.InGame(ware), priceId, amount);
        }

        /// <summary>None when it lies nowhere.</summary>
        public Ware? OnShelf(string id) =>
            player
                .World.Features.Of<IShelf>()
                .Select(shelf => ((IShelf)player.Part(shelf)).Find(id))
                .FirstOrDefault(found => found != null);

        /// <summary>The same for a feature whose goods have messages of their own.</summary>
        public ClaimableReward Buy(string id, Ware ware, string? priceId, int amount)
        {
            RefusedException.Unless(amount > 0 && amount <= ware.Left, $"{amount} of \"{id}\", {ware.Left} are left");
            var things = ware.Holds ?? player.World.Content.Packs.Find(ware.Pack)?.packElements;
            RefusedException.Unless(things != null, $"no pack \"{ware.Pack}\"");
            var reward = player.RewardBook.Buy(
                things!,
                player.Coupons.Price(ware.Price, id, ware.Kind),
                priceId,
                "Shop",
                amount,
                player.Coupons.Extras(id, ware.Kind)
            );
            ware.Leave(player, amount);
            return reward;
        }
    }
}
