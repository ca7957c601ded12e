using Tarnhook.Assets;
using Tarnhook.Player;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The first fishery of a season, with a picture of its own.</summary>
public sealed class FeaturedFisheryWrapperModel(FisheryModel fishery) : FisheryWrapperModel(fishery)
{
    public override AssetBundleEntryModel? Icon => Fishery.FeaturedIcon;
}
