/*
 * Turns a protocol asset entry into its model and lets null through as null.
 */
using Tarnhook.Assets;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

static class SeasonAssets
{
    extension(AssetBundleEntryProto? asset)
    {
        public AssetBundleEntryModel? OrNone => asset is null ? null : AssetBundleEntryModel.Create(asset);
    }
}
