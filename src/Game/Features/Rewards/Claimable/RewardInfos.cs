using Tarnhook.Assets;

namespace Tarnhook.Features.Rewards;

/// <summary>What in an event has brought a reward.</summary>
public enum EventRewardTypeState
{
    BASIC = 0,

    /// <summary>A place in its ranking.</summary>
    PLACE = 1,

    /// <summary>A goal on the way.</summary>
    THRESHOLD = 2,
}

/// <summary>For rewards of events: the window names the event and what the player has reached.</summary>
public sealed class EventAdditionalInfo : ClaimableRewardAdditionalInfoModel
{
    public int Place { get; set; }
    public int Points { get; set; }
    public EventRewardTypeState RewardType { get; set; }
    public AssetBundleEntryModel? Icon { get; set; }

    /// <summary>As it is shown.</summary>
    public string? EventName { get; set; }
    public AssetBundleEntryModel? ThresholdIcon { get; set; }
    public string? ThresholdName { get; set; }
    public bool IsClan { get; set; }

    /// <summary>How a match has ended that the player's clan had.</summary>
    public string? Ending { get; set; }

    public void SetThresholdReward() => RewardType = EventRewardTypeState.THRESHOLD;

    public void SetRankingReward() => RewardType = EventRewardTypeState.PLACE;

    public void SetClanReward() => RewardType = EventRewardTypeState.PLACE;
}

/// <summary>For the end of a match of many: the window shows the place, also when it has brought nothing.</summary>
public sealed class BattleRoyaleAdditionalInfo(int place) : ClaimableRewardAdditionalInfoModel
{
    public int Place => place;

    /// <summary>Who has taken the place that would have been enough; none where nobody did.</summary>
    public string? PassedBy { get; init; }

    /// <summary>Opens the places of all others; none where they are not known.</summary>
    public Action? ShowResults { get; init; }

    /// <summary>Tells the clan. Offered to the winner; none without a clan.</summary>
    public Func<Task>? Share { get; init; }
}

/// <summary>For prizes that are drawn: the jackpot looks like one.</summary>
public sealed class JackpotAdditionalInfo(bool enabled) : ClaimableRewardAdditionalInfoModel
{
    public bool Enabled => enabled;
}
