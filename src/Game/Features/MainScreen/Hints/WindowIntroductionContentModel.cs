using Tarnhook.Assets;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook.Features.MainScreen
{
    /// <summary>Who introduces a window to those who see it for the first time, and with which words.</summary>
    public sealed class WindowIntroductionContentModel(WindowIntroductionProto proto)
    {
        /// <summary>Of the window.</summary>
        public string Id => proto.id;
        public string TranslationId => proto.translationId;
        public AssetBundleEntryModel Character { get; } = AssetBundleEntryModel.Create(proto.character);
    }
}

namespace Tarnhook.Content
{
    // Hints of the interface.
    public static partial class LiveContent
    {
        static readonly ContentTable<
            string,
            WindowIntroductionProto,
            WindowIntroductionContentModel
        > windowIntroduction = new(39, "windowIntroduction", c => c.windowIntroductionTable, r => r.id, r => new(r));

        /// <summary>None for an id that the design data does not have.</summary>
        public static WindowIntroductionContentModel? GetWindowIntroduction(string? id) =>
            windowIntroduction.Get(id, canBeNull: true);
    }
}
