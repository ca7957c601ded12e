using Tarnhook.Assets;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>
/// There are many rods of one name. The reel of each has the colour of its first strength, which it keeps for good: so they
/// can be told apart wherever they are seen, in the hand as well.
/// </summary>
static class RodColours
{
    static readonly Dictionary<RodModificatorTypeEnumProto, Colour> colours = new()
    {
        [RodModificatorTypeEnumProto.ROD_WEIGHT_MODIFICATOR] = Colour.Hex("#E4ECEE"),
        [RodModificatorTypeEnumProto.ROD_DPS_MODIFICATOR] = Colour.Hex("#2E9BF0"),
        [RodModificatorTypeEnumProto.ROD_STRIKE_DAMAGE_MODIFICATOR] = Colour.Hex("#EE3A2A"),
        [RodModificatorTypeEnumProto.ROD_LINE_STRENGTH_MODIFICATOR] = Colour.Hex("#4DB832"),
        [RodModificatorTypeEnumProto.ROD_SC_MODIFICATOR_PERCENT] = Colour.Hex("#FFB60E"),
        [RodModificatorTypeEnumProto.ROD_CHANCE_MODIFICATOR] = Colour.Hex("#9A52F2"),
    };

    /// <summary>Of those that make only fish of some rarities heavier.</summary>
    static readonly Colour forSome = Colour.Hex("#FF6FB0");

    static RodColours()
    {
        foreach (var (strength, colour) in colours)
            Dye(strength.ToString(), colour);
        Dye(nameof(forSome), forSome);
    }

    /// <summary>The picture of this rod, from the one of all its kind.</summary>
    public static AssetBundleEntryModel? Of(RodModel rod, AssetBundleEntryModel? picture) =>
        picture is { DefaultModel: { Source: AssetBundleEntrySource.AssetBundle } usual }
        && rod.Properties.FirstOrDefault()?.Content is { } first
        && colours.ContainsKey(first.Strength)
            ? AssetBundleEntryModel.Create(
                usual.BundleName,
                $"{usual.AssetName}@{(first.Rarities.Count > 0 ? nameof(forSome) : first.Strength)}"
            )
            : picture;

    /// <summary>Light and shade stay.</summary>
    static void Dye(string name, Colour colour)
    {
        const float Least = .38f,
            Light = 1.05f;
        float[] Row(float own) => [own * Light * .3f, own * Light * .59f, own * Light * .11f, 0, own * Least];
        AssetFiles.Dye(
            name,
            [
                [.. Row(colour.R), .. Row(colour.G), .. Row(colour.B), 0, 0, 0, 1, 0],
            ],
            part: "reel"
        );
    }
}
