using Tarnhook.Assets;
using Tarnhook.Features.Tutorials;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Tutorials
{
    /// <summary>What a feature tells about itself, page by page.</summary>
    public sealed class FeatureTutorialWindowContentModel(FeatureTutorialWindowProto proto) : IModel
    {
        public string Id { get; } = proto.id ?? "";
        public string TitleTranslationId { get; } = proto.titleTranslationId ?? "";
        public List<FeatureTutorialTabContentModel> Tabs { get; } =
        [.. proto.tabs.Select(tab => new FeatureTutorialTabContentModel(tab))];
    }

    /// <summary>One page, with a picture or without.</summary>
    public sealed class FeatureTutorialTabContentModel(FeatureTutorialTabProto proto)
    {
        public string NameTranslationId { get; } = proto.nameTranslationId ?? "";
        public string DescriptionTranslationId { get; } = proto.descriptionTranslationId ?? "";
        public AssetBundleEntryModel? Banner { get; } =
            AssetBundleEntryModel.Create(proto.banner) is { IsValid: true } banner ? banner : null;
    }
}

namespace Tarnhook.Content
{
    // What features tell about themselves.
    public static partial class LiveContent
    {
        static readonly LazyContentTable<
            string,
            FeatureTutorialWindowProto,
            FeatureTutorialWindowContentModel
        > featureTutorialWindow = new(
            137,
            "featureTutorialWindow",
            c => c.FeatureTutorialWindowTable,
            r => r.id ?? "",
            r => new(r)
        );

        public static FeatureTutorialWindowContentModel? GetFeatureTutorialWindowContentModel(string id) =>
            featureTutorialWindow.Get(id, canBeNull: true);
    }
}
