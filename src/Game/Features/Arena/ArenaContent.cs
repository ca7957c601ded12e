using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Arena;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Arena
{
    /// <summary>What holds for every arena.</summary>
    public sealed class ArenaGlobalSettingsContentModel(ArenaGlobalSettingsProto proto)
    {
        /// <summary>So many seconds before its end an arena hurries the player.</summary>
        public int TimeToArenaEndNotification => proto.timeInSecToArenaEndNotification;

        /// <summary>Seconds in which one of the fish that the sonar has shown can be chosen.</summary>
        public int SonarSelectFishTimeLimit => proto.sonarSelectFishTimeLimit;

        /// <summary>Until the sonar can be used again.</summary>
        public int SonarCooldownMs => proto.sonarCooldownMs;

        /// <summary>How much of a strike gathers in a second.</summary>
        public float CriticalStrikeChargeRate { get; } = 1 / proto.critChargeLoadDuration;

        /// <summary>Seconds for which somebody else is seen on the water.</summary>
        public float LiveAvatarPresentDuration => proto.liveAvatarPresentDuration;

        /// <summary>For a spot without its own.</summary>
        public ArenaAssetsContentModel Assets { get; } = new(proto.defaultAssets ?? new());

        /// <summary>Any picture of the water in which the windows of the arena are set.</summary>
        public AssetBundleEntryModel DashboardBackground { get; } =
            AssetBundleEntryModel.Create(proto.dashboardBackground);
        public AssetBundleEntryModel PointsSmallIcon { get; } = AssetBundleEntryModel.Create(proto.pointsSmallIcon);
        public AssetBundleEntryModel PointsLargeIcon { get; } = AssetBundleEntryModel.Create(proto.pointsLargeIcon);
        public AssetBundleEntryModel DpsPerkIcon { get; } = AssetBundleEntryModel.Create(proto.dpsPerkIcon);
        public AssetBundleEntryModel CriticalPerkIcon { get; } = AssetBundleEntryModel.Create(proto.criticalPerkIcon);
        public AssetBundleEntryModel TimePerkIcon { get; } = AssetBundleEntryModel.Create(proto.timePerkIcon);
        public AssetBundleEntryModel MaxCriticalPerkIcon { get; } =
            AssetBundleEntryModel.Create(proto.maxCriticalPerkIcon);
        public AssetBundleEntryModel SonarPerkIcon { get; } = AssetBundleEntryModel.Create(proto.sonarPerkIcon);
        public AssetBundleEntryModel MainscreenIcon { get; } = AssetBundleEntryModel.Create(proto.mainscreenIcon);

        /// <summary>Behind a goal of a clan's match that leads here.</summary>
        public AssetBundleEntryModel ClanEventGoalBackground { get; } =
            AssetBundleEntryModel.Create(proto.clanEventGoalBackground);

        /// <summary>Keys of texts.</summary>
        public ArenaGlobalIdsProto Phrasels { get; } = proto.globalIds ?? new();

        /// <summary>Those of what a rod can do.</summary>
        public ArenaPerksPhraselProto PerkPhrasels { get; } = proto.perkPhrasels ?? new();

        internal AssetBundleEntryModel IconOf(BonusType bonus) =>
            bonus switch
            {
                BonusType.CriticalDmg => CriticalPerkIcon,
                BonusType.TimeToCatch => TimePerkIcon,
                _ => DpsPerkIcon,
            };

        internal string NameOf(BonusType bonus) =>
            bonus switch
            {
                BonusType.CriticalDmg => PerkPhrasels.criticalPhraselId,
                BonusType.TimeToCatch => PerkPhrasels.timeToCatchPhraselId,
                _ => PerkPhrasels.dpsPhraselId,
            } ?? "";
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
        /// <summary>The key of the rod's name.</summary>
        public string RodDashboardTitlePhrasel => proto.phrasels?.rodDashboardTitlePhrasel ?? "";
        public IReadOnlyList<ArenaFishingSpotContentModel> FishingSpots { get; } =
            proto.fishingSpots.ConvertAll(spot => new ArenaFishingSpotContentModel(spot));
    }

    /// <summary>A place in the water of an arena.</summary>
    public sealed class ArenaFishingSpotContentModel(ArenaFishingSpotProto proto) : IModel
    {
        public string Id => proto.id;

        /// <summary>It bites here, as long as there is any.</summary>
        public bool Has(string fishId) =>
            proto.availableFish.Exists(fish => fish.fishId == fishId && fish.drawWeight > 0);

        /// <summary>Of a cast.</summary>
        public SinglePriceContentModel FishingPricePrice { get; } = new(proto.fishingPrice ?? new());

        /// <summary>The ways to pay for the sonar, in the order of the design.</summary>
        public PriceContentModel SonarPrice { get; } = new(proto.sonarUsePrice, sortPricesViaType: false);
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

        /// <summary>What can be seen of it while it is locked: all of it where nobody has painted a shadow.</summary>
        public ILoadEntry Shape =>
            $"{proto.smallIcon?.bundleName}/{proto.smallIcon?.assetName}-shape" is var path && AssetFiles.Exists(path)
                ? LoadEntry.CreateFromResource(path)
                : SmallIcon.ToDefaultEntry();
    }

    /// <summary>What is about the card of a fish.</summary>
    public enum ArenaFishFrameAnimationTypeEnum
    {
        NONE = 1,
        GOLD_ANIMATION = 2,
        RED_ANIMATION = 3,
    }

    public sealed class ArenaFishRarityContentModel(ArenaFishRarityProto proto)
    {
        public string Id => proto.id;
        public AssetBundleEntryModel LargeBackground { get; } = AssetBundleEntryModel.Create(proto.largeBackground);
        public AssetBundleEntryModel SmallBackground { get; } = AssetBundleEntryModel.Create(proto.smallBackground);

        /// <summary>White without one.</summary>
        public Colour RarityColor { get; } =
            string.IsNullOrWhiteSpace(proto.color) ? Colour.White : ColorHelper.FromHex(proto.color);
        public string RarityName => proto.namePhraselId;

        /// <summary>For several of them.</summary>
        public string PluralRarityName => proto.pluralNamePhraselId;
        public ArenaFishFrameAnimationTypeEnum AnimationType { get; } =
            proto.frameAnimationType switch
            {
                ArenaFishRarityProto.ArenaFishFrameAnimationTypeProto.GOLD_ANIMATION =>
                    ArenaFishFrameAnimationTypeEnum.GOLD_ANIMATION,
                ArenaFishRarityProto.ArenaFishFrameAnimationTypeProto.RED_ANIMATION =>
                    ArenaFishFrameAnimationTypeEnum.RED_ANIMATION,
                _ => ArenaFishFrameAnimationTypeEnum.NONE,
            };
    }

    /// <summary>Names and pictures of the rod of an arena.</summary>
    public sealed class ArenaRodDetailsContentModel(ArenaRodDetailsProto proto)
    {
        public string Title => proto.title;
        public string Description => proto.description;
        public AssetBundleEntryModel RodDashboardImage { get; } = AssetBundleEntryModel.Create(proto.rodDashboardImage);
        public AssetBundleEntryModel RodBackgroundPattern { get; } =
            AssetBundleEntryModel.Create(proto.rodBackgroundPattern);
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

        static readonly LazyContentTable<string, ArenaRodDetailsProto, ArenaRodDetailsContentModel> arenaRodDetails =
            new(185, "arenaRodDetails", c => c.ArenaRodDetailsTable, r => r.id, r => new(r));

        public static ArenaGlobalSettingsContentModel ArenaGlobalSettings => arenaGlobalSettings.Value;

        /// <summary>None for one that the design does not have.</summary>
        public static ArenaContentModel? FindArena(string? id) => arenas.Get(id, canBeNull: true);

        public static ArenaFishRarityContentModel GetArenaFishRarity(string? id) => arenaFishRarity.Get(id);

        /// <summary>One that the design does not have looks like the first.</summary>
        internal static ArenaFishRarityContentModel GetArenaFishRarityOrFirst(string? id) =>
            arenaFishRarity.Get(id, canBeNull: true) ?? arenaFishRarity.All.First();

        public static IReadOnlyCollection<ArenaFishRarityContentModel> ArenaFishRarities => arenaFishRarity.All;

        /// <summary>None for one that the design does not have.</summary>
        internal static Fishing.Fisheries.FisheryAssetsContentModel? FindFisheryAssets(string id) =>
            fisheryAssets.Get(id, canBeNull: true);

        public static ArenaRodDetailsContentModel? GetArenaRodDetails(string? id, bool canBeNull = false) =>
            arenaRodDetails.Get(id, canBeNull);

        public static ArenaFishModelContentModel GetArenaFishModel(string? id) => arenaFishModel.Get(id);

        /// <summary>One that the design has dropped can't be shown beside the others.</summary>
        internal static bool HasArenaFish(Protocol.ArenaFish fish) =>
            arenaFishModel.Get(fish.fishId, canBeNull: true) is not null;
    }
}
