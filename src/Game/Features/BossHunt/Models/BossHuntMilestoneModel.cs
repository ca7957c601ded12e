using Tarnhook.Assets;
using Tarnhook.Content;

namespace Tarnhook.Features.BossHunt;

/// <summary>Something to reach on the path of a hunt, and whether the player has.</summary>
public sealed class BossHuntMilestoneModel : UpdatableModel
{
    /// <summary>Where on its stretch it stands.</summary>
    public enum MilestoneType
    {
        Default = 0,
        First = 1,
        Last = 2,
    }

    public BossHuntMilestoneModel(
        BossHuntMilestoneContentModel content,
        MilestoneType type,
        AssetBundleEntryModel? currentBossIcon,
        AssetBundleEntryModel? nextBossIcon
    )
    {
        (Id, Type, DisplayPosition) = (content.Id, type, content.DisplayPositionX);
        (CurrentBossIcon, NextBossIcon) = (currentBossIcon, nextBossIcon);
        OriginalPoints = Points = PreviousPoints = content.Points;
        FreeReward = LiveContent.GetReward(content.FreeRewardId);
        BossPassReward = LiveContent.GetReward(content.BossPassRewardId);
    }

    public string Id { get; }

    /// <summary>When the player comes along for the first time.</summary>
    public int OriginalPoints { get; }

    /// <summary>This time.</summary>
    public int Points { get; set; }

    /// <summary>As it was shown last.</summary>
    public int PreviousPoints { get; set; }
    public bool IsCompleted { get; set; }
    public RewardContentModel? FreeReward { get; }

    /// <summary>For who has the pass.</summary>
    public RewardContentModel? BossPassReward { get; }

    /// <summary>Along its stretch, from 0 to 1.</summary>
    public float DisplayPosition { get; }
    public MilestoneType Type { get; }
    public AssetBundleEntryModel? CurrentBossIcon { get; }
    public AssetBundleEntryModel? NextBossIcon { get; }

    /// <param name="accumulation">By how much it lies further up than the first time.</param>
    public void Update(long playerPoints, int accumulation)
    {
        Points = OriginalPoints + accumulation;
        IsCompleted = playerPoints >= Points;
        NotifyChanged();
    }

    /// <summary>It has been shown as it is.</summary>
    public void RefreshPreviousPoints() => PreviousPoints = Points;
}
