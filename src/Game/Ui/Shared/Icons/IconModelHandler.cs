using Tarnhook.Assets;
using Tarnhook.Features.Vanity;

namespace Tarnhook.Ui.Shared;

/// <summary>Makes icon models, and refreshes those that are shown already.</summary>
public sealed class IconModelHandler
{
    /// <summary>The empty entry for no asset.</summary>
    public ILoadEntry GetFromContext(AssetBundleEntryModel? entryModel, int amount = 0) =>
        entryModel is null ? LoadEntry.EmptyLoadEntry : entryModel.ToDefaultEntry();

    public IconModel Convert(Art sprite) => new(sprite);

    public IconModel Convert(ILoadEntry entry) => new(entry, entry, false);

    public IconModel Convert(AssetBundleEntryModel? entry, bool isAnimated, int amount = 0) =>
        isAnimated ? new(null, GetFromContext(entry), true) : new(GetFromContext(entry), null, false);

    /// <summary>A look in full size.</summary>
    public IconModel Convert(VanityItemContentModel item) => Convert(item.Graphic, item.IsAnimated);

    public void Update(IconModel model, VanityItemContentModel item) =>
        model.Update(
            item.IsAnimated ? null : GetFromContext(item.Graphic),
            item.IsAnimated ? GetFromContext(item.Graphic) : null,
            item.IsAnimated
        );

    public IconModel Update(ref IconModel? model, Art sprite)
    {
        if (model is null)
            return model = Convert(sprite);
        model.Update(sprite);
        return model;
    }

    public IconModel Update(ref IconModel? model, AssetBundleEntryModel? entry, bool isAnimated)
    {
        if (model is null)
            return model = Convert(entry, isAnimated);
        model.Update(isAnimated ? null : GetFromContext(entry), isAnimated ? GetFromContext(entry) : null, isAnimated);
        return model;
    }
}
