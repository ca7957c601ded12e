using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;

namespace Tarnhook.Rendering;

/// <summary>How a water paints whatever swims in it: with a material of its own, which leaves some things as the fish has them.</summary>
public sealed record FishPaint(ILoadEntry Water, IReadOnlyList<MaterialPropertyContentModel> Kept)
{
    /// <summary>What lies deeper than this fades, and in a window all fish are near.</summary>
    const float Near = .35f,
        Nearer = .33f;
    const string Depth = "_DepthMultiplier";

    /// <summary>What the design gives the fish in these colours, or all fish of its water; none where it gives nothing.</summary>
    public static FishPaint? Of(FishContentModel? fish, FishVariantContentModel? variant = null)
    {
        var water = fish?.Fishery?.AlbumFishMaterialSettings;
        return (variant?.AlbumMaterial ?? fish?.AlbumMaterial) is { IsValid: true } own
            ? new(own.ToDefaultEntry(), water?.MaterialCopyProperties ?? [])
            : Of(water);
    }

    public static FishPaint? Of(AlbumMaterialSettingsContentModel? settings) =>
        settings is { AlbumMaterial.IsValid: true }
            ? new(settings.AlbumMaterial.ToDefaultEntry(), settings.MaterialCopyProperties)
            : null;

    /// <summary>For one fish alone; none when the material is not there.</summary>
    public async Task<Material?> Mix(ILoadEntry fish)
    {
        if (!AssetFiles.Exists(Water.Path) || await AssetFiles.LoadAsync<Material>(Water.Path) is not { } water)
            return null;
        var mixed = water.Copy();
        if (AssetFiles.Exists(fish.Path + ".material") && await AssetFiles.LoadAsync<Material>(fish.Path) is { } own)
        {
            CopyMaterialProperties(own, mixed, Kept);
            AssetFiles.Release(own);
        }
        if (mixed.Get(Depth) is [> Near and var depth])
            mixed.Set(Depth, depth * Nearer);
        return mixed;
    }

    /// <summary>What only one of them knows stays as it is.</summary>
    public static void CopyMaterialProperties(
        Material from,
        Material to,
        IEnumerable<MaterialPropertyContentModel> properties
    )
    {
        foreach (var each in properties)
            if (Array.Find([each.Name, each.NameVariant], name => name is not null && to.Has(name)) is { } name)
                to.Take(from, each.Name, name);
    }
}
