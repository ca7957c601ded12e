using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>The ladder of a fishery: so many stars, such a reward.</summary>
    public sealed class StarMeterContentModel(StarMeterProto proto)
    {
        List<StarMeterThresholdContentModel>? thresholds;

        public string Id => proto.id;
        public List<StarMeterThresholdContentModel> Thresholds =>
            thresholds ??= proto.thresholds.ConvertAll(threshold => new StarMeterThresholdContentModel(threshold));
    }

    /// <summary>A step of the ladder.</summary>
    public sealed class StarMeterThresholdContentModel(StarMeterThresholdProto proto)
    {
        public string Id => proto.id;
        public int StarsRequired => proto.starsRequired;
        public RewardContentModel Reward { get; } = new(proto.packElements);
    }

    /// <summary>What each size of a fish brings when it is caught for the first time.</summary>
    public sealed class StarMeterRewardsContentModel(StarMeterSizeRewardsProto proto)
    {
        Dictionary<FishSizeCategoryContentModel, RewardContentModel>? rewards;

        public string Id => proto.id;
        public IReadOnlyDictionary<FishSizeCategoryContentModel, RewardContentModel> RewardsForFishSize =>
            rewards ??= proto.rewards.ToDictionarySafe(
                reward => LiveContent.FindFishSizeCategory(reward.sizeId),
                reward => new RewardContentModel(reward.packElement is { } element ? [element] : [])
            );

        public RewardContentModel? GetRewardForFishSize(FishSizeCategoryContentModel? size) =>
            size is null ? null : RewardsForFishSize.GetValueOrDefault(size);

        /// <summary>The smallest size above this one that brings anything.</summary>
        public FishSizeCategoryContentModel? GetFishSizeForNextReward(FishSizeCategoryContentModel? size) =>
            RewardsForFishSize
                .Keys.Where(other => other.StarsCount > (size?.StarsCount ?? 0))
                .MinBy(other => other.StarsCount);
    }
}

namespace Tarnhook.Content
{
    // The stars of the fisheries.
    public static partial class LiveContent
    {
        static readonly ContentTable<string, StarMeterProto, StarMeterContentModel> starMeters = new(
            88,
            "starMeters",
            c => c.starMeterTable,
            r => r.id,
            r => new(r)
        );

        static readonly ContentTable<string, StarMeterSizeRewardsProto, StarMeterRewardsContentModel> starMeterRewards =
            new(89, "starMeterRewards", c => c.starMeterSizeRewardsTable, r => r.id, r => new(r));

        public static StarMeterContentModel? GetStarMeter(string? id) => starMeters.Get(id, canBeNull: true);

        public static StarMeterRewardsContentModel? GetStarMeterRewards(string? id) =>
            starMeterRewards.Get(id, canBeNull: true);
    }
}
