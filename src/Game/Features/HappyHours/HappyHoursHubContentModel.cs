using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook.Features.HappyHours
{
    /// <summary>How some hours with a bonus are presented.</summary>
    public sealed class HappyHoursHubContentModel(HappyHourPopupProto proto)
    {
        public string Id => proto.id;
        public string TitleTextId => proto.titleTextId;
        public string SubtitleTextId => proto.subtitleTextId;
        public string MainTextId => proto.mainTextId;
        public string SecondaryTextId => proto.secondaryTextId;
        public string TimerTextId => proto.timerTextId;
        public string GoButtonTextId => proto.goButtonTextId;
        public string ItemDescriptionPhraselId => proto.itemDescriptionPhraselId;
        public string ItemEffectPhraselId => proto.itemEffectPhraselId;
        public bool IsTitleHidden => proto.hideTitle;
        public AssetBundleEntryModel? BackgroundImage { get; } = Picture(proto.backgroundImage);
        public AssetBundleEntryModel? OrnamentImage { get; } = Picture(proto.ornamentImage);
        public AssetBundleEntryModel? MainscreenButtonImage { get; } = Picture(proto.mainscreenButtonImage);

        /// <summary>Where its button leads; without one the player goes back to what he was doing.</summary>
        public ShortcutContentModel? Shortcut { get; } = proto.shortcut is { } to ? new(to) : null;

        static AssetBundleEntryModel? Picture(AssetBundleEntryProto? image) =>
            image is null ? null : AssetBundleEntryModel.Create(image);
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly LazyContentTable<string, HappyHourPopupProto, HappyHoursHubContentModel> happyHoursPopups = new(
            4,
            "happyHoursPopups",
            c => c.HappyHourPopupTable,
            r => r.id,
            r => new(r)
        );

        /// <summary>None for an id that the design data does not have.</summary>
        public static HappyHoursHubContentModel? GetHappyHoursPopup(string? id) =>
            happyHoursPopups.Get(id, canBeNull: true);
    }
}
