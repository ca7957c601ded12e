using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>What a range of places in a ranking wins: all behind the range before it.</summary>
public sealed class EventRankingRewardContentModel(RankingRewardProto proto)
{
    RewardContentModel? reward;

    /// <summary>The last place; none where the design does not say it.</summary>
    public int? RangeMax { get; } = proto.rangeMaxSpecified ? proto.rangeMax : null;

    /// <summary>None when the design has no such reward.</summary>
    public RewardContentModel? Reward => reward ??= LiveContent.GetReward(proto.rewardId);
}
