using Tarnhook.Protocol;

namespace Tarnhook.Features.Badges;

/// <summary>How the player stands with one level of a badge.</summary>
public sealed class ProgressiveBadgeLevelModel(
    ProgressiveBadgeLevelContentModel contentModel,
    ProgressiveBadgeLevel? info,
    bool hideLevelThreshold
) : UpdatableModel
{
    public ProgressiveBadgeLevelContentModel ContentModel => contentModel;
    public string Id => contentModel.Id;

    /// <summary>So many of a hundred players do not have it.</summary>
    public int Percentile { get; private set; } = info?.percentile ?? 0;
    public bool RewardsClaimed { get; private set; } = info?.rewardsClaimed ?? false;
    public bool Achieved { get; private set; } = info?.achieved ?? false;
    public bool HideLevelThreshold => hideLevelThreshold;

    public void Update(ProgressiveBadgeLevel info)
    {
        Lock();
        (Percentile, RewardsClaimed, Achieved) = (info.percentile, info.rewardsClaimed, info.achieved);
        Unlock();
    }
}

/// <summary>How the player stands with a badge, as the server tells it.</summary>
public sealed class ProgressiveBadgeModel : UpdatableModel
{
    long? progressValue;

    /// <param name="info">None for a badge of somebody else.</param>
    public ProgressiveBadgeModel(ProgressiveBadgeContentModel contentModel, ProgressiveBadge? info)
    {
        ContentModel = contentModel;
        LevelModels = contentModel.Levels.ConvertAll(level => new ProgressiveBadgeLevelModel(
            level,
            info?.levels.Find(each => each.id == level.Id),
            contentModel.HideLevelThreshold
        ));
        CurrentLevelModel = LevelModels.FirstOrDefault();
        if (info is not null)
            Take(info);
    }

    public string Id => ContentModel.Id;
    public VanityStatType Type => ContentModel.Type;
    public ProgressiveBadgeContentModel ContentModel { get; }
    public List<ProgressiveBadgeLevelModel> LevelModels { get; }

    /// <summary>The first that is not reached; none when all are.</summary>
    public ProgressiveBadgeLevelModel? CurrentLevelModel { get; private set; }
    public ProgressiveBadgeLevelModel? LastAchievedLevelModel { get; private set; }

    /// <summary>False for whoever has no place yet where places count.</summary>
    public bool HasProgress => progressValue is not null;
    public long Progress => progressValue ?? LevelModels.FirstOrDefault()?.ContentModel.Threshold ?? 0;

    public void Update(ProgressiveBadge info)
    {
        Lock();
        foreach (var level in info.levels)
            LevelModels.Find(each => each.Id == level.id)?.Update(level);
        Take(info);
        Unlock();
    }

    /// <summary>Only here, for a developer who looks.</summary>
    public void DebugUpdate(long progress)
    {
        Lock();
        progressValue = progress;
        Unlock();
    }

    void Take(ProgressiveBadge info)
    {
        CurrentLevelModel = LevelModels.Find(level => !level.Achieved);
        LastAchievedLevelModel = LevelModels.FindLast(level => level.Achieved);
        progressValue = info.progressSpecified ? info.progress : null;
    }
}
