using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fight;

/// <summary>What a fight has brought.</summary>
public interface IMinigameFinishedModel
{
    int SoftCurrencyReward { get; }
    int ScVipBonus { get; }

    /// <summary>For a boss; claimed when the player has seen the catch.</summary>
    ClaimableReward? BossReward { get; }
    FishingCapModel? FishingCap { get; }
    bool HasBestFishPlace { get; }
    int BestFishPlace { get; }
    bool IsLuckActive { get; }

    /// <summary>What the fish has brought besides its price, and what it can still bring.</summary>
    FishRewardsModel? FishRewards => null;
}

/// <inheritdoc/>
public sealed class DefaultFishingMinigameFinishedModel : IMinigameFinishedModel
{
    DefaultFishingMinigameFinishedModel() { }

    public int StarPoints { get; private init; }
    public int SoftCurrencyReward { get; private init; }
    public int ScVipBonus { get; private init; }
    public ClaimableReward? BossReward { get; private init; }
    public FishingCapModel? FishingCap { get; private init; }
    public bool HasBestFishPlace { get; private init; }
    public int BestFishPlace { get; private init; }
    public bool IsLuckActive { get; private init; }
    public FishRewardsModel? FishRewards { get; private init; }

    /// <summary>What got away; none after a catch.</summary>
    public DefaultMinigameFailureFishInfoModel? FailureFishInfo { get; private init; }

    public static DefaultFishingMinigameFinishedModel Create(
        FinishFishingReply reply,
        bool hasSubscriptionFishCapIncrease = false
    ) =>
        reply.successInfo is { mainFish: { } fish } success
            ? new()
            {
                StarPoints = fish.starPoints + success.otherFishes.Sum(other => other.starPoints),
                SoftCurrencyReward = fish.scReward + success.otherFishes.Sum(other => other.scReward),
                ScVipBonus = fish.scVipBonus + success.otherFishes.Sum(other => other.scVipBonus),
                BossReward = fish.bossReward,
                FishingCap = success.capInfo is { } cap ? new(cap, hasSubscriptionFishCapIncrease) : null,
                HasBestFishPlace = fish.placeInRankingSpecified,
                BestFishPlace = fish.placeInRanking,
                IsLuckActive = fish.luckActive,
                FishRewards = RewardsOf(reply),
            }
            : new() { FailureFishInfo = new(reply.failureInfo ?? new()), FishRewards = RewardsOf(reply) };

    static FishRewardsModel RewardsOf(FinishFishingReply reply) =>
        new(reply.availableFishRewards, reply.givenFishRewardIds);
}

/// <summary>The least sizes, counted in stars, of the fish that got away.</summary>
public sealed class DefaultMinigameFailureFishInfoModel(FailureFinishFishingInfo info)
{
    public int MainFishSize { get; } = info.mainFish?.atLeastSize ?? 0;
    public List<int> OtherFishSize { get; } = [.. info.otherFishes.Select(fish => fish.atLeastSize)];
    public List<int> AllFishSize => [MainFishSize, .. OtherFishSize];
}

/// <summary>So many catches pay in full, until the count starts anew.</summary>
public sealed class FishingCapModel(FishingCap cap, bool hasSubscriptionFishCapIncrease)
{
    public int Caught { get; } = cap.caught;
    public int Limit { get; } = cap.limit;

    /// <summary>On the game clock.</summary>
    public float ResetTimestamp { get; } = Timer.TimeFromStart + cap.timeToNext;
    public float Progress => Limit > 0 ? Caught / (float)Limit : 0;
    public bool HasSubscriptionFishCapIncrease { get; } = hasSubscriptionFishCapIncrease;
}
