using Tarnhook.Assets;
using Tarnhook.Features.Arena;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena
{
    /// <summary>What holds for every arena.</summary>
    public sealed class ArenaGlobalSettingsContentModel(ArenaGlobalSettingsProto proto)
    {
        /// <summary>How much of a strike gathers in a second.</summary>
        public float CriticalStrikeChargeRate { get; } = 1 / proto.critChargeLoadDuration;

        /// <summary>For a spot without its own.</summary>
        public ArenaAssetsContentModel Assets { get; } = new(proto.defaultAssets ?? new());
        public AssetBundleEntryModel MainscreenIcon { get; } = AssetBundleEntryModel.Create(proto.mainscreenIcon);
    }

    /// <summary>The water of an arena, and the lure that is fished with there.</summary>
    public sealed class ArenaAssetsContentModel(ArenaAssetsProto proto)
    {
        public string FisheryAssetId => proto.fisheryAssetsId;
        public AssetBundleEntryModel? LureModel { get; } =
            proto.lureModel is { } lure ? AssetBundleEntryModel.Create(lure) : null;
    }

    public sealed class ArenaContentModel(ArenaProto proto)
    {
        public IReadOnlyList<ArenaFishingSpotContentModel> FishingSpots { get; } =
            proto.fishingSpots.ConvertAll(spot => new ArenaFishingSpotContentModel(spot));
    }

    /// <summary>A place in the water of an arena.</summary>
    public sealed class ArenaFishingSpotContentModel(ArenaFishingSpotProto proto)
    {
        public string Id => proto.id;
        public bool HasCustomAssets => Assets is not null;
        public ArenaAssetsContentModel? Assets { get; } =
            proto.assets is { } assets ? new ArenaAssetsContentModel(assets) : null;
    }

    /// <summary>A fish of an arena. It need not live in any other water.</summary>
    public sealed class ArenaFishModelContentModel(ArenaFishModelProto proto)
    {
        public string Id => proto.id;
        public string Name => proto.name;
        public ArenaFishAssetsContentModel Assets { get; } = new(proto.assets ?? new());

        /// <summary>None for a fish without one.</summary>
        public ArenaFishRarityContentModel? Rarity =>
            string.IsNullOrEmpty(proto.rarity) ? null : field ??= Content.LiveContent.GetArenaFishRarity(proto.rarity);
    }

    public sealed class ArenaFishAssetsContentModel(ArenaFishAssetsProto proto)
    {
        public AssetBundleEntryModel SmallIcon { get; } = AssetBundleEntryModel.Create(proto.smallIcon);
        public AssetBundleEntryModel Model { get; } = AssetBundleEntryModel.Create(proto.model);
    }

    public sealed class ArenaFishRarityContentModel(ArenaFishRarityProto proto)
    {
        public string Id => proto.id;

        /// <summary>White without one.</summary>
        public Colour RarityColor { get; } =
            string.IsNullOrWhiteSpace(proto.color) ? Colour.White : ColorHelper.FromHex(proto.color);
        public string RarityName => proto.namePhraselId;
    }
}

namespace Tarnhook.Content
{
    // The arena.
    public static partial class LiveContent
    {
        static readonly ContentRecord<ArenaGlobalSettingsProto, ArenaGlobalSettingsContentModel> arenaGlobalSettings =
            Record(181, "arenaGlobalSettings", c => c.arenaGlobalSettings, r => new ArenaGlobalSettingsContentModel(r));

        static readonly LazyContentTable<string, ArenaProto, ArenaContentModel> arenas = new(
            182,
            "arena",
            c => c.ArenaTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<string, ArenaFishRarityProto, ArenaFishRarityContentModel> arenaFishRarity = new(
            183,
            "arenaFishRarity",
            c => c.arenaFishRarityTable,
            r => r.id,
            r => new(r)
        );

        static readonly LazyContentTable<string, ArenaFishModelProto, ArenaFishModelContentModel> arenaFishModel = new(
            184,
            "arenaFishModel",
            c => c.ArenaFishModelTable,
            r => r.id,
            r => new(r)
        );

        public static ArenaGlobalSettingsContentModel ArenaGlobalSettings => arenaGlobalSettings.Value;

        public static ArenaContentModel GetArena(string? id) => arenas.Get(id);

        public static ArenaFishRarityContentModel GetArenaFishRarity(string? id) => arenaFishRarity.Get(id);

        public static ArenaFishModelContentModel GetArenaFishModel(string? id) => arenaFishModel.Get(id);
    }
}
