namespace Tarnhook.Fishing.Fisheries;

/// <param name="SkillLevel">That of the boat's skill which it opens; 0 for anything else.</param>
public sealed record FisheryPowerLevelRewardModel(
    string RewardId,
    FisheryPowerLevelRewardType RewardType,
    int SkillLevel
);

/// <inheritdoc cref="FisheryPowerLevelContentModel"/>
/// <param name="skillLevel">How far the boat's skill can be learnt with it.</param>
public sealed class FisheryPowerLevelModel(FisheryPowerLevelContentModel content, int skillLevel)
{
    public string Id => content.Id;
    public int Level => content.Level;
    public long Threshold => content.Threshold;
    public int SkillLevel => skillLevel;
    public bool HasRewards => content.HasRewards;
    public bool HasClanRewards => content.HasClanRewards;
    public bool HasSkillLevelReward => content.HasSkillLevelReward;
    public IReadOnlyList<FisheryPowerLevelRewardModel> Rewards { get; } =
    [
        .. content.Rewards.Select(each => new FisheryPowerLevelRewardModel(
            each.RewardId,
            each.RewardType,
            each.RewardType == FisheryPowerLevelRewardType.SkillLevelUnlock ? skillLevel : 0
        )),
    ];
}

/// <summary>
/// The steps of one water, and how far the player has come. What his best score has reached counts as claimed. Most can be
/// asked about all steps, or only about those with rewards.
/// </summary>
public sealed class FisheryPowerLevelsModel(FisheryPowerSettingsContentModel settings)
{
    const int None = -1;

    int reached = None,
        reachedWithReward = None;

    public IReadOnlyList<FisheryPowerLevelModel> Levels { get; } = GetLevelModels(settings.Levels);
    public IReadOnlyList<FisheryPowerLevelModel> LevelsWithReward =>
        field ??= [.. Levels.Where(level => level.HasRewards)];

    public long HighestScore { get; private set; }

    /// <summary>The last news has brought another step.</summary>
    public bool WasLevelUpdated { get; private set; }

    /// <summary>0 before the first one.</summary>
    public int CurrentLevel => GetCurrentLevelModel(false)?.Level ?? 0;

    public void Update(long maxScore)
    {
        HighestScore = maxScore;
        int before = reached;
        reached = Find(Levels, reached);
        reachedWithReward = Find(LevelsWithReward, reachedWithReward);
        WasLevelUpdated = reached != before;
    }

    /// <summary>Once some step is reached, there is always one.</summary>
    int Find(IReadOnlyList<FisheryPowerLevelModel> levels, int before)
    {
        for (int i = levels.Count - 1; i >= 0; i--)
            if (levels[i].Threshold <= HighestScore)
                return i;
        return before;
    }

    IReadOnlyList<FisheryPowerLevelModel> Of(bool withReward) => withReward ? LevelsWithReward : Levels;

    int IndexOf(bool withReward) => withReward ? reachedWithReward : reached;

    public int GetLevelForFisheryPowerScore(long score) =>
        Levels.LastOrDefault(level => level.Threshold <= score)?.Level ?? 0;

    public FisheryPowerLevelModel? GetCurrentLevelModel(bool withReward) =>
        Of(withReward).ElementAtOrDefault(IndexOf(withReward));

    public FisheryPowerLevelModel? GetLevel(int level) => Levels.FirstOrDefault(each => each.Level == level);

    public bool HasAnyLevel(bool withReward) => Of(withReward).Count > 0;

    public bool AreAllLevelsClaimed(bool withReward) => IndexOf(withReward) == Of(withReward).Count - 1;

    public bool IsAnyLevelClaimed(bool withReward) => IndexOf(withReward) >= 0;

    public FisheryPowerLevelModel? GetNextLevelModel(bool withReward) =>
        AreAllLevelsClaimed(withReward) ? null : Of(withReward)[GetNextLevelIndex(withReward)];

    /// <summary>-1 when there is nothing left to reach.</summary>
    public long GetCurrentThresholdToComplete(bool withReward) => GetNextLevelModel(withReward)?.Threshold ?? -1;

    public long GetLastCompletedThreshold(bool withReward) => GetCurrentLevelModel(withReward)?.Threshold ?? 0;

    public int GetMaxLevel(bool withReward) => Of(withReward) is [.., var last] ? last.Level : 0;

    public int GetNextLevelIndex(bool withReward) => IndexOf(withReward) + 1;

    public bool IsNextLevelWithReward => GetNextLevelModel(false) is { HasRewards: true };

    /// <summary>On the way to the next step, from 0 to 1. A score that has fallen since is at its beginning.</summary>
    public float GetProgress(long score) =>
        GetNextLevelModel(false) is { } next && GetLastCompletedThreshold(false) is var last
            ? Math.Clamp((score - last) / (float)(next.Threshold - last), 0, 1)
            : 1;

    /// <summary>The boat's skill goes on with the step after the one that has opened it.</summary>
    public static List<FisheryPowerLevelModel> GetLevelModels(IEnumerable<FisheryPowerLevelContentModel> levels)
    {
        int skill = 1;
        return
        [
            .. levels
                .Select(each => new FisheryPowerLevelModel(each, each.HasSkillLevelReward ? skill++ : skill))
                .OrderBy(level => level.Level),
        ];
    }
}
