using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>Something that the design data gives an id.</summary>
public class ItemContentModel(string id)
{
    public virtual string Id { get; set; } = id;
}

/// <summary>An item with a name.</summary>
/// <param name="translationId">The text key of the name.</param>
public class TranslatableItemContentModel(string id, string translationId) : ItemContentModel(id)
{
    public virtual string TranslationId { get; set; } = translationId;
}

/// <summary>An item with pictures. They can be exchanged while the game runs, so views read them anew.</summary>
public class IconItemContentModel : TranslatableItemContentModel
{
    public IconItemContentModel(string id, string translationId)
        : base(id, translationId) { }

    public IconItemContentModel(
        string id,
        string translationId,
        AssetBundleEntryModel? smallIcon,
        AssetBundleEntryModel? largeIcon
    )
        : base(id, translationId) => Setup(smallIcon, largeIcon);

    public IconItemContentModel(
        string id,
        string translationId,
        AssetBundleEntryProto? smallIcon,
        AssetBundleEntryProto? largeIcon
    )
        : this(id, translationId, AssetBundleEntryModel.Create(smallIcon), AssetBundleEntryModel.Create(largeIcon)) { }

    public AssetBundleEntryModel? SmallIcon { get; set; }
    public virtual AssetBundleEntryModel? LargeIcon { get; set; }
    public virtual AssetBundleEntryModel? PackIcon => LargeIcon;

    public void Setup(AssetBundleEntryModel? smallIcon, AssetBundleEntryModel? largeIcon)
    {
        SmallIcon = smallIcon;
        LargeIcon = largeIcon;
    }

    public void OverrideIcons(AssetBundleEntryModel? smallIcon, AssetBundleEntryModel? largeIcon) =>
        Setup(smallIcon, largeIcon);
}

/// <summary>An item that can be looked at as a thing, not only as a picture.</summary>
public class ModelItemContentModel : IconItemContentModel
{
    public ModelItemContentModel(string id, string translationId)
        : base(id, translationId) { }

    public ModelItemContentModel(
        string id,
        string translationId,
        AssetBundleEntryModel? smallIcon,
        AssetBundleEntryModel? largeIcon,
        AssetBundleEntryModel? assetModel
    )
        : base(id, translationId, smallIcon, largeIcon) => Setup(assetModel);

    public ModelItemContentModel(
        string id,
        string translationId,
        AssetBundleEntryProto? smallIcon,
        AssetBundleEntryProto? largeIcon,
        AssetBundleEntryProto? assetModel
    )
        : base(id, translationId, smallIcon, largeIcon) => Setup(AssetBundleEntryModel.Create(assetModel));

    public virtual AssetBundleEntryModel? AssetModel { get; set; }

    public void Setup(AssetBundleEntryModel? assetModel) => AssetModel = assetModel;

    public void Setup(AssetBundleEntryModel? smallIcon, AssetBundleEntryModel? largeIcon, AssetBundleEntryModel? model)
    {
        Setup(smallIcon, largeIcon);
        Setup(model);
    }

    public void OverrideModel(AssetBundleEntryModel? model) => Setup(model);
}
