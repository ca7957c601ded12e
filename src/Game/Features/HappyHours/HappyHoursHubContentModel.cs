using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.HappyHours;
using Tarnhook.Protocol;

namespace Tarnhook.Features.HappyHours
{
    /// <summary>How some hours with a bonus are presented.</summary>
    public sealed class HappyHoursHubContentModel(HappyHourPopupProto proto)
    {
        public string Id => proto.id;
        public string TitleTextId => proto.titleTextId;
        public string ItemDescriptionPhraselId => proto.itemDescriptionPhraselId;
        public string ItemEffectPhraselId => proto.itemEffectPhraselId;
        public AssetBundleEntryModel? MainscreenButtonImage { get; } =
            proto.mainscreenButtonImage is { } image ? AssetBundleEntryModel.Create(image) : null;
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
