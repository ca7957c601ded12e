using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Calendar;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Calendar
{
    /// <summary>Where the player finds his calendar.</summary>
    public sealed class RetentionCalendarSettingsContentModel(RetentionCalendarSettingsProto proto)
    {
        public bool Enabled => proto.enabled;
        public bool ShowCalendarButtonInBurger => proto.showCalendarButtonInBurger;
        public NotificationButtonContentModel ButtonContentModel { get; } =
            new(proto.calendarMainscreenButton ?? new());
    }

    /// <summary>A row of gifts, one for each day of play.</summary>
    public sealed class RetentionCalendarContentModel(RetentionCalendarProto proto)
    {
        public string Id => proto.id;
        public int Priority => proto.priority;

        /// <summary>Days in a row.</summary>
        public int CycleLength => proto.cycleLength > 0 ? (int)proto.cycleLength : 7;
        public bool Enabled => proto.enabled;
        public string NameTranslationId => proto.nameTranslationId;
        public string DescriptionTranslationId => proto.descriptionTranslationId;

        /// <summary>Behind the gifts; none for most.</summary>
        public AssetBundleEntryModel? Background { get; } =
            proto.background is { } picture ? AssetBundleEntryModel.Create(picture) : null;

        /// <summary>It lies in the shop while a gift waits in it.</summary>
        public bool ShowInShop => proto.showInShop;

        /// <summary>And there also without one.</summary>
        public bool ForceShopVisibility => proto.forceShopVisibility;
        public AssetBundleEntryModel? IconInShop { get; } =
            proto.iconInShop is { } picture ? AssetBundleEntryModel.Create(picture) : null;
        public List<RetentionCalendarRewardContentModel> RetentionCalendarRewards { get; } =
            proto.rewards.ConvertAll(reward => new RetentionCalendarRewardContentModel(reward));
    }

    /// <summary>The gift of a day.</summary>
    public sealed class RetentionCalendarRewardContentModel(RetentionCalendarRewardProto proto)
    {
        public string Id => proto.id;

        /// <summary>A key; "{day_number}" in its text stands for the day.</summary>
        public string RewardSlotName => proto.titleTranslationId;

        /// <summary>In place of the picture of what it holds.</summary>
        public AssetBundleEntryModel? OverridingPackElementIcon { get; } =
            proto.overridingPackElementIcon is { } picture ? AssetBundleEntryModel.Create(picture) : null;
        public RewardContentModel RewardContent { get; } = new(proto.packElement is { } element ? [element] : []);
    }
}

namespace Tarnhook.Content
{
    // Gifts for days of play.
    public static partial class LiveContent
    {
        static readonly ContentRecord<
            RetentionCalendarSettingsProto,
            RetentionCalendarSettingsContentModel
        > retentionCalendarSettings = Record(
            191,
            "retentionCalendarSettings",
            c => c.retentionCalendarSettings,
            r => new RetentionCalendarSettingsContentModel(r)
        );

        static readonly ContentTable<string, RetentionCalendarProto, RetentionCalendarContentModel> retentionCalendars =
            new(192, "retentionCalendars", c => c.retentionCalendarsTable, r => r.id, r => new(r));

        public static RetentionCalendarSettingsContentModel RetentionCalendarSettings =>
            retentionCalendarSettings.Value;

        /// <summary>None for a calendar that the design does not know.</summary>
        public static RetentionCalendarContentModel? GetRetentionCalendar(string? id) =>
            retentionCalendars.Get(id, canBeNull: true);
    }
}
