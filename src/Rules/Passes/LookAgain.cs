using Tarnhook.Protocol;

namespace Tarnhook.Rules.Passes;

/// <summary>
/// A pass brings the same looks each season, and some can be won in two ways: whoever has one already gets a chest in its
/// place.
/// </summary>
public static class LookAgain
{
    static readonly PackElementProto chest = new()
    {
        packElementType = PackElementTypeEnumProto.BOOSTER_PE,
        id = "pack.chest",
        amount = 1,
    };

    public static IEnumerable<PackElementProto> Exchange(
        IEnumerable<PackElementProto> reward,
        Func<PackElementProto, bool> isOwned
    ) => reward.Select(thing => isOwned(thing) ? chest : thing);
}
