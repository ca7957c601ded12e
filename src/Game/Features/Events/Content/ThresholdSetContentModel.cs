using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events
{
    /// <summary>How the rewards along a bar look, by their kind.</summary>
    public sealed class ThresholdSetContentModel(ThresholdSetProto proto)
    {
        public IReadOnlyList<ThresholdSetThresholdContentModel> Thresholds { get; } =
            proto.thresholds.ConvertAll(each => new ThresholdSetThresholdContentModel(each));

        /// <param name="type">In small letters.</param>
        public ThresholdSetThresholdContentModel? Find(string? type) =>
            Thresholds.FirstOrDefault(each => each.Type == type);
    }

    /// <summary>Rewards along a bar that several events share.</summary>
    public sealed class ShortEventThresholdSetContentModel(EventThresholdsSetProto proto)
    {
        public IReadOnlyList<EventThresholdRewardContentModel> Thresholds { get; } =
            proto.thresholds.ConvertAll(each => new EventThresholdRewardContentModel(each));
    }

    /// <inheritdoc cref="ThresholdSetContentModel"/>
    public sealed class ThresholdSetThresholdContentModel(ThresholdSetEntryProto proto)
    {
        public string Type { get; } = (proto.type ?? "").ToLowerInvariant();
        public string TitleId => proto.titleId ?? "";
        public string Color => proto.color ?? "";

        /// <summary>From 0 to 1.</summary>
        public float PositionOnBar => proto.positionOnBar;
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.icon);
        public AssetBundleEntryModel Arrow { get; } = AssetBundleEntryModel.Create(proto.arrow);
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentTable<string, ThresholdSetProto, ThresholdSetContentModel> thresholdSets = new(
            54,
            "thresholdSets",
            c => c.thresholdSetTable,
            r => r.id,
            r => new(r)
        );

        static readonly LazyContentTable<
            string,
            EventThresholdsSetProto,
            ShortEventThresholdSetContentModel
        > eventThresholdsSets = new(63, "eventThresholdsSets", c => c.EventThresholdsSet, r => r.id, r => new(r));

        public static ThresholdSetContentModel? GetThresholdSet(string? id) => thresholdSets.Get(id, canBeNull: true);

        public static ShortEventThresholdSetContentModel GetEventThresholdsSet(string? id) =>
            eventThresholdsSets.Get(id);
    }
}
