/*
 * Wraps the badge content in read-only models and offers them through LiveContent. Simple values
 * are read from the proto when asked for, while the statistic type, the lists and the picture
 * entries are built once with the model. A badge owns its levels and the looks for the places of a
 * ranking; a level finds its reward only when somebody asks for it. The part of LiveContent at the
 * end holds the table of badges and the record of settings, and looks badges up by id or by
 * statistic.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Badges;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Badges
{
    /// <summary>A badge that grows with something that is counted about the player.</summary>
    public sealed class ProgressiveBadgeContentModel(ProgressiveBadgeProto proto)
    {
        public string Id => proto.id;

        /// <summary>The name of its statistic.</summary>
        public string VanityStatId => proto.vanityStatId;
        /// <summary>
        /// The text must name a member of VanityStatType in the same case. Enum.Parse throws for an
        /// unknown name, so such a badge cannot be built at all.
        /// </summary>
        public VanityStatType Type { get; } = Enum.Parse<VanityStatType>(proto.vanityStatId);
        public string NameTranslationId => proto.nameTranslationId;

        /// <summary>"{value}" in it stands for a threshold.</summary>
        public string DescriptionTranslationId => proto.descriptionTranslationId;
        /// <summary>
        /// Built once, so the level objects stay the same for the life of the badge. They keep the
        /// order of the proto and are not sorted here; whoever needs the lowest or highest has to
        /// sort by Level, as the profile's element model does.
        /// </summary>
        public List<ProgressiveBadgeLevelContentModel> Levels { get; } =
            proto.levels.ConvertAll(level => new ProgressiveBadgeLevelContentModel(level));
        public List<ProgressiveBadgeTopContentModel> Top { get; } =
            proto.top.ConvertAll(top => new ProgressiveBadgeTopContentModel(top));
        public bool HideLevelThreshold => proto.hideLevelThreshold;

        /// <summary>What calls the player to his profile; without either both do.</summary>
        public bool UpdateNotification => proto.updateNotification;
        /// <summary>
        /// Set alone, it keeps quiet about levels that were reached but bring no reward.
        /// </summary>
        public bool RewardNotification => proto.rewardNotification;
    }

    /// <summary>One level of a badge. Everybody has the first.</summary>
    public sealed class ProgressiveBadgeLevelContentModel(ProgressiveBadgeLevelProto proto)
    {
        public string Id => proto.id;
        public string LevelNameTranslationId => proto.levelNameTranslationId;
        /// <summary>
        /// Sorting, greying and the check for upgrades go by this number and not by the place in
        /// the list, and they treat 1 as the level that everybody has.
        /// </summary>
        public int Level => proto.level;

        /// <summary>What the statistic has to reach.</summary>
        public int Threshold => proto.threshold;
        /// <summary>
        /// Both sizes are made up front; the element model picks the small or the large pair each
        /// time it is updated.
        /// </summary>
        public AssetBundleEntryModel SmallFrame { get; } = AssetBundleEntryModel.Create(proto.smallFrame);
        public AssetBundleEntryModel SmallIcon { get; } = AssetBundleEntryModel.Create(proto.smallIcon);
        public AssetBundleEntryModel LargeFrame { get; } = AssetBundleEntryModel.Create(proto.largeFrame);
        public AssetBundleEntryModel LargeIcon { get; } = AssetBundleEntryModel.Create(proto.largeIcon);
        /// <summary>
        /// Hex text. It may be blank: the element model then takes white.
        /// </summary>
        public string FrameColor => proto.frameColor;
        public string IconColor => proto.iconColor;
        /// <summary>
        /// Looked up at the first access and then kept, so building a level does not need the
        /// rewards. A level without a reward keeps nothing and asks again each time, since ??=
        /// stores only what was found.
        /// </summary>
        public RewardContentModel? Reward => field ??= Content.LiveContent.GetReward(proto.rewardId);
    }

    /// <summary>How the badges of the first places of a ranking look.</summary>
    public sealed class ProgressiveBadgeTopContentModel(ProgressiveBadgeTopProto proto)
    {
        public string Id => proto.id;
        public int Place => proto.place;
        public AssetBundleEntryModel SmallFrame { get; } = AssetBundleEntryModel.Create(proto.smallFrame);
        public AssetBundleEntryModel SmallIcon { get; } = AssetBundleEntryModel.Create(proto.smallIcon);
        public AssetBundleEntryModel LargeFrame { get; } = AssetBundleEntryModel.Create(proto.largeFrame);
        public AssetBundleEntryModel LargeIcon { get; } = AssetBundleEntryModel.Create(proto.largeIcon);
        public string FrameColor => proto.frameColor;
        public string IconColor => proto.iconColor;
    }

    /// <summary>What is shown of badges.</summary>
    public sealed class ProgressiveBadgesSettingsContentModel(ProgressiveBadgesSettingsProto? proto)
    {
        /// <summary>
        /// The whole record may be missing from the content; each of these switches is then off.
        /// </summary>
        public bool PlayerProfileVanityItemsEnabled { get; } = proto?.playerProfileVanityItemsEnabled ?? false;
        public bool LevelProgressionOnProfileEnabled { get; } = proto?.levelProgressionOnProfileEnabled ?? false;
        public bool LevelIndicatorOnProfileEnabled { get; } = proto?.levelIndicatorOnProfileEnabled ?? false;
    }
}

namespace Tarnhook.Content
{
    // Badges that grow.
    public static partial class LiveContent
    {
        /// <summary>
        /// Rows are keyed by their id, and each is wrapped in a model by the last function.
        /// </summary>
        static readonly ContentTable<string, ProgressiveBadgeProto, ProgressiveBadgeContentModel> progressiveBadges =
            new(145, "progressiveBadges", c => c.progressiveBadgeTable, r => r.id, r => new(r));

        /// <summary>
        /// A single record and not a table, so it has no key.
        /// </summary>
        static readonly ContentRecord<
            ProgressiveBadgesSettingsProto,
            ProgressiveBadgesSettingsContentModel
        > badgeSettings = new(146, "progressiveBadgesSettings", c => c.progressiveBadgesSettings, r => new(r));

        public static ProgressiveBadgesSettingsContentModel ProgressiveBadgesSettings => badgeSettings.Value;
        public static IReadOnlyCollection<ProgressiveBadgeContentModel> GetProgressiveBadgeContentModels =>
            progressiveBadges.All;

        /// <summary>None for an id that a server alone knows.</summary>
        public static ProgressiveBadgeContentModel? GetProgressiveBadgeContentModel(string? id) =>
            progressiveBadges.Get(id, canBeNull: true);

        /// <summary>The badge of a statistic; of several the last.</summary>
        public static ProgressiveBadgeContentModel? GetProgressiveBadge(VanityStatType type) =>
            progressiveBadges.All.LastOrDefault(badge => badge.Type == type);
    }
}
