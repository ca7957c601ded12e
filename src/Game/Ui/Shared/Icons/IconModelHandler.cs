using Tarnhook.Assets;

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
