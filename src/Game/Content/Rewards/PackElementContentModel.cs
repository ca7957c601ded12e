using Tarnhook.Assets;

namespace Tarnhook.Content;

/// <summary>A thing that a reward can hold, as the windows of rewards show it. There is one for each kind and id.</summary>
public abstract class PackElementContentModel(
    string id,
    string translationId,
    AssetBundleEntryModel? smallIcon,
    AssetBundleEntryModel? largeIcon
) : IComparable
{
    protected PackElementContentModel()
        : this("", "", null, null) { }

    protected PackElementContentModel(IconItemContentModel item)
        : this(item.Id, item.TranslationId, item.PackIcon, item.PackIcon) { }

    public string Id => id;
    public virtual string TranslationId => translationId;
    public virtual AssetBundleEntryModel? SmallIcon => smallIcon;
    public virtual AssetBundleEntryModel? LargeIcon => largeIcon;
    public virtual AssetBundleEntryModel? PackIcon => LargeIcon;
    public abstract PackElementType Type { get; }

    /// <summary>By kind, then by id.</summary>
    public virtual int CompareTo(object? obj)
    {
        if (obj is not PackElementContentModel other)
            throw new ArgumentException("Object is not a PackElementContentModel");
        int byType = Type.CompareTo(other.Type);
        return byType != 0 ? byType : string.CompareOrdinal(Id, other.Id);
    }
}
