using Tarnhook.Protocol;

namespace Tarnhook.Server.Shop;

/// <summary>Something that lies on a shelf, for one player at this moment.</summary>
/// <param name="Pack">What he gets, as a pack of the design.</param>
/// <param name="Left">How many he can still have.</param>
public sealed record Ware(string Pack, PriceModelProto Price, int Left)
{
    /// <summary>Notes how many have gone, in the same step as the payment.</summary>
    public Action<int>? Sold { get; init; }
}

/// <summary>A part of a player whose feature sells something. No id may stand on two shelves.</summary>
public interface IShelf
{
    /// <summary>None for what this one has never had, has no more, or keeps from this player.</summary>
    Ware? Find(string id);
}
