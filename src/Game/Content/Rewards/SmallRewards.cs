using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>A reward for everybody between two places of a ranking.</summary>
public sealed class RankingRewardContentModel
{
    readonly RewardContentModel? reward;
    readonly string? rewardId;

    public RankingRewardContentModel(IReadOnlyCollection<PackElementProto> elements, int minPlace, int maxPlace)
        : this(new RewardContentModel(elements), maxPlace) => MinPlace = minPlace;

    public RankingRewardContentModel(string rewardId, int minPlace, int maxPlace)
    {
        this.rewardId = rewardId;
        MinPlace = minPlace;
        MaxPlace = maxPlace;
    }

    public RankingRewardContentModel(RewardContentModel reward, int? maxPlace)
    {
        this.reward = reward;
        MaxPlace = maxPlace ?? 0;
    }

    public RankingRewardContentModel(RankingRewardProto proto)
        : this(proto.rewardId, 0, proto.rangeMax) { }

    public int MinPlace { get; set; }
    public int MaxPlace { get; set; }
    public RewardContentModel? Reward => reward ?? LiveContent.GetReward(rewardId);

    /// <summary>The rewards before it end there.</summary>
    public void Update(int minPlace) => MinPlace = minPlace;

    public bool InRange(int place) => MinPlace <= place && place <= MaxPlace;
}

/// <summary>Something that can be claimed again and again for nothing.</summary>
public sealed class FreeRewardContentModel(FreeRewardProto proto)
    : TranslatableItemContentModel(proto.id, proto.translationId)
{
    public int MaxAmount => proto.maxAmount;
}

/// <summary>What some fish bring besides their price.</summary>
public sealed class FishRewardContentModel(FishRewardProto proto)
    : TranslatableItemContentModel(proto.id, proto.tooltipPhrasel)
{
    public PackAmountElementContentModel PackElement { get; } = new(proto.packElement ?? new(), 0);
    public int Limit => proto.limit;
    public string TooltipPhrasel => proto.tooltipPhrasel;
}

public static partial class LiveContent
{
    static readonly ContentTable<string, FreeRewardProto, FreeRewardContentModel> freeRewards = new(
        38,
        "freeRewards",
        c => c.freeRewardTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentTable<string, FishRewardProto, FishRewardContentModel> fishRewards = new(
        80,
        "fishRewards",
        c => c.fishRewards,
        r => r.id,
        r => new(r),
        // One that holds nothing is none.
        r => r.packElement is not null
    );

    public static FreeRewardContentModel GetFreeReward(string id) => freeRewards.Get(id);

    public static FishRewardContentModel? GetFishReward(string? id) => fishRewards.Get(id, canBeNull: true);
}
