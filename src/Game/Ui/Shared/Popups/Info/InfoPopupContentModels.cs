/*
 * Turns the design data of info popups into content models: a popup, its pages and the lines of
 * each page. GetInfoPopup finds a popup by its id in a lazy table, which wraps the row in an
 * InfoPopupContentModel, and the constructors build the pages and lines below it. Properties with
 * an initializer are made once, at construction, while those with an arrow read the row at each
 * call. Optional texts come out as empty strings, so that users test the length and not for null.
 */
using Tarnhook.Assets;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        /// <summary>
        /// The row's id is the key, and the last function builds the model with all its pages and
        /// lines at once.
        /// </summary>
        static readonly LazyContentTable<string, InfoPopupProto, InfoPopupContentModel> infoPopups = new(
            3,
            "infoPopups",
            c => c.InfoPopupTable,
            r => r.id,
            r => new(r)
        );

        /// <summary>A feature explained, page by page.</summary>
        public static InfoPopupContentModel GetInfoPopup(string id) => infoPopups.Get(id)!;
    }
}

namespace Tarnhook.Ui.Shared
{
    using Content;

    /// <summary>How much room a line of an info popup takes.</summary>
    public enum InfoPopupDescriptionSize
    {
        /// <summary>
        /// ToProto casts by number, so these values have to equal those of the protocol's enum.
        /// </summary>
        Small = 1,
        Medium = 2,
        Large = 3,

        /// <summary>All of the line is text.</summary>
        Scaled = 4,
    }

    /// <summary>The pages that explain a feature.</summary>
    public sealed class InfoPopupContentModel(InfoPopupProto proto)
    {
        public string Id => proto.id;
        /// <summary>
        /// Built once and in the order of the data; InfoPopupModel takes the last entry for the
        /// last page.
        /// </summary>
        public IReadOnlyList<InfoPopupSingleWindowContentModel> InfoPopups { get; } =
        [.. proto.infoPopups.Select(page => new InfoPopupSingleWindowContentModel(page))];
    }

    /// <summary>One page: lines that explain, or a reward to claim.</summary>
    public sealed class InfoPopupSingleWindowContentModel(InfoPopupSingleWindowProto proto)
    {
        public string TitleId => proto.titleId;
        /// <summary>
        /// White when the data names no colour.
        /// </summary>
        public Colour TitleColor { get; } = proto.titleColor?.ToColour() ?? Colour.White;

        /// <summary>The key of a line below the title; empty for none.</summary>
        public string TitleDescriptionId => proto.titleDescriptionId ?? "";
        public Colour TitleDescriptionColor { get; } = proto.titleDescriptionColor?.ToColour() ?? Colour.White;
        /// <summary>
        /// Null on a page without a picture; the page then gives its lines the room.
        /// </summary>
        public AssetBundleEntryModel? Image { get; } =
            proto.image is null ? null : AssetBundleEntryModel.Create(proto.image);
        public AssetBundleEntryModel BackgroundImage { get; } = AssetBundleEntryModel.Create(proto.backgroundBackImage);

        /// <summary>None on a page with a reward.</summary>
        public IReadOnlyList<InfoPopupDescriptionContentModel> Descriptions { get; } =
            proto.rewardId is { Length: > 0 }
                ? []
                : [.. proto.descriptions.Select(line => new InfoPopupDescriptionContentModel(line))];
        /// <summary>
        /// Empty when the data has no text of its own; the page's controller then picks a usual
        /// one.
        /// </summary>
        public string NextButtonTextId => proto.nextButtonTextId ?? "";
        public string ClaimButtonTextId => proto.claimButtonTextId ?? "";
        public bool HasReward => RewardId is not null;
        /// <summary>
        /// An empty id counts as none, just like null. Descriptions makes the same test, so the two
        /// must change together, or a page could have both lines and a reward, or neither.
        /// </summary>
        public string? RewardId => proto.rewardId is { Length: > 0 } id ? id : null;

        /// <summary>Where the next button leads in place of the next page.</summary>
        public ShortcutContentModel NextButtonShortcut { get; } = new(proto.nextButtonShortcut);
    }

    /// <summary>One line of a page.</summary>
    public sealed class InfoPopupDescriptionContentModel(InfoPopupDescriptionProto proto)
    {
        /// <summary>
        /// For lines whose data names no colour; titles fall back to white instead.
        /// </summary>
        static readonly Colour usual = new(0.792f, 0.925f, 1, 1);

        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
        public string DescriptionId => proto.descriptionId ?? "";
        public bool ActionEnabled => proto.actionEnabled;
        /// <summary>
        /// A shortcut in the data is dropped when the action is off, so the data may keep one that
        /// is switched off.
        /// </summary>
        public ShortcutContentModel Shortcut { get; } = new(proto.actionEnabled ? proto.shortcut : null);
        public Colour DescriptionColor { get; } = proto.descriptionColor?.ToColour() ?? usual;
        public InfoPopupDescriptionSize Size { get; } = InfoPopupEnumHelper.ToContent(proto.size);
    }

    /// <summary>The sizes as the design data calls them.</summary>
    public static class InfoPopupEnumHelper
    {
        /// <summary>
        /// Matches by name, not by number. Whatever is not one of the three named sizes becomes
        /// Small, so a new size in the data shows as a small line until it gets a case here.
        /// </summary>
        public static InfoPopupDescriptionSize ToContent(InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum size) =>
            size switch
            {
                InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum.MEDIUM => InfoPopupDescriptionSize.Medium,
                InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum.LARGE => InfoPopupDescriptionSize.Large,
                InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum.SCALED => InfoPopupDescriptionSize.Scaled,
                _ => InfoPopupDescriptionSize.Small,
            };

        /// <summary>
        /// Goes by number and checks no range: Medium becomes whatever the protocol has as 2.
        /// </summary>
        public static InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum ToProto(InfoPopupDescriptionSize size) =>
            (InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum)size;
    }
}
