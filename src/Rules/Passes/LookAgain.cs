using Tarnhook.Protocol;

namespace Tarnhook.Rules.Passes;

/// <summary>
/// A pass brings the same looks each season, and some can be won in two ways: whoever has one already gets a chest in its
/// place.
/// </summary>
public static class LookAgain
{
    /// <summary>A design without this pack has nothing else for him.</summary>
    public const string Chest = "pack.chest";

    static readonly PackElementProto chest = new()
    {
        packElementType = PackElementTypeEnumProto.BOOSTER_PE,
        id = Chest,
        amount = 1,
    };

    public static IEnumerable<PackElementProto> Exchange(
        IEnumerable<PackElementProto> reward,
        Func<PackElementProto, bool> isOwned
    ) => reward.Select(thing => isOwned(thing) ? chest : thing);
}
