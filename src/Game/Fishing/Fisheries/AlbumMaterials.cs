using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The colours behind a fishery's page in the album.</summary>
public readonly record struct AlbumMaterialProperties(Colour SkyColor, Colour WaterColor, Colour BottomColor)
{
    /// <summary>On what swims there: a little of the water's colour.</summary>
    public Colour Ambient => Colour.Mix(Colour.White, SkyColor, .22f);

    public static AlbumMaterialProperties Lerp(AlbumMaterialProperties a, AlbumMaterialProperties b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return new(
            Colour.Mix(a.SkyColor, b.SkyColor, t),
            Colour.Mix(a.WaterColor, b.WaterColor, t),
            Colour.Mix(a.BottomColor, b.BottomColor, t)
        );
    }
}

/// <summary>The background of a fishery's page in the album.</summary>
public sealed class AlbumMaterialPropContentModel
{
    public static readonly AlbumMaterialProperties DEFAULT_PROPERTIES = new(
        Colour.Hex("5EA7F4"),
        Colour.Hex("082454"),
        Colour.Hex("4574CF")
    );

    public AlbumMaterialPropContentModel(AlbumMaterialPropProto? proto)
    {
        if (proto is null)
            return;
        MaterialProperties = new(
            Colour.Hex(proto.skyColor),
            Colour.Hex(proto.waterColor),
            Colour.Hex(proto.bottomColor)
        );
        BackgroundTexture = AssetBundleEntryModel.Create(proto.bottomTexture);
    }

    public AlbumMaterialProperties MaterialProperties { get; } = DEFAULT_PROPERTIES;
    public AssetBundleEntryModel? BackgroundTexture { get; }
}

/// <summary>With what a fishery's fish are drawn in the album.</summary>
public sealed class AlbumMaterialSettingsContentModel(MaterialSettingsProto proto)
{
    public string Id => proto.id;
    public AssetBundleEntryModel AlbumMaterial { get; } = AssetBundleEntryModel.Create(proto.albumMaterial);
    public IReadOnlyList<MaterialPropertyContentModel> MaterialCopyProperties { get; } =
        proto.materialProps.ConvertAll(each => new MaterialPropertyContentModel(each));
}

/// <summary>What the album's material takes over from the fish's own.</summary>
public sealed class MaterialPropertyContentModel(MaterialPropReferenceProto proto)
{
    public string Name => proto.name;

    /// <summary>Its name where the album's material knows no <see cref="Name"/>.</summary>
    public string? NameVariant => HasVariant ? proto.nameVariant : null;
    public bool HasVariant => proto.nameVariantSpecified;
    public MaterialPropEnumProto PropertyType => proto.type;
}
