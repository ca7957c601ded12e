/*
 * Turns the protocol records of a navigation popup into models that the popup can show. Plain
 * values are read from the record at each access, while images, sections and shortcuts are built
 * once with the model and kept. A popup is reached in two ways: from a currency's or lure's
 * settings, which carry their own, or by id from the live content table. Either way may give null,
 * so callers check before they open a window.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook.Features.MainScreen
{
    /// <summary>The ways to a thing, as the design has them.</summary>
    public sealed class NavigationPopupContentModel(NavigationPopupProto proto)
    {
        public string Id => proto.id;
        public bool Enabled => proto.enabled;
        public string TitleId => proto.titleId;
        public AssetBundleEntryModel BackgroundImage { get; } = AssetBundleEntryModel.Create(proto.backgroundImage);
        public AssetBundleEntryModel HeroImage { get; } = AssetBundleEntryModel.Create(proto.heroImage);
        /// <summary>
        /// Converted once, so the sections keep their identity and a changed HideShortcutButton
        /// stays changed.
        /// </summary>
        public IReadOnlyList<NavigationPopupSectionContentModel> Sections { get; } =
            proto.sections.ConvertAll(section => new NavigationPopupSectionContentModel(section));
    }

    /// <summary>One way to a thing.</summary>
    public sealed class NavigationPopupSectionContentModel(NavigationPopupSectionProto proto)
    {
        public NavigationPopupSectionProto.SectionType Type => proto.type;
        /// <summary>
        /// Null where the record has no shortcut; HideShortcutButton then starts as true, so the
        /// row shows no button.
        /// </summary>
        public ShortcutContentModel? Shortcut { get; } = proto.shortcut is { } shortcut ? new(shortcut) : null;
        public bool TitleIdSpecified => proto.titleIdSpecified;
        public string TitleId => proto.titleId;
        public bool DescriptionIdSpecified => proto.descriptionIdSpecified;
        public string DescriptionId => proto.descriptionId;
        public string ButtonTextId => proto.buttonTextId;

        /// <summary>It only explains.</summary>
        public bool HideShortcutButton { get; set; } = proto.shortcut is null;
    }
}

namespace Tarnhook.Content
{
    public partial class SettingsContentModel
    {
        /// <summary>The ways to copies of a lure.</summary>
        public NavigationPopupContentModel? NavigationPopup { get; } =
            proto.navigationPopup is { } popup ? new(popup) : null;
    }

    // Where to get things.
    public static partial class LiveContent
    {
        static readonly ContentTable<string, NavigationPopupProto, NavigationPopupContentModel> navigationPopups = new(
            193,
            "navigationPopups",
            c => c.navigationPopupTable,
            r => r.id,
            r => new(r)
        );

        /// <summary>
        /// A null id is accepted, and the result is nullable.
        /// </summary>
        public static NavigationPopupContentModel? GetNavigationPopup(string? id) =>
            navigationPopups.Get(id, canBeNull: true);
    }
}
