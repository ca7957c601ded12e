using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Achievements;

/// <summary>How far the player is with an achievement.</summary>
public sealed class AchievementModel : ClaimableModel, IAmountNotification
{
    readonly AchievementContentModel contentModel;
    readonly List<AchievementLevelModel> achievementLevels = [];
    readonly ILockFeatureModel lockFeatureModel = LockFeature.GetLockModel(LockFeatureType.ACHIEVEMENTS);

    public AchievementModel(
        AchievementContentModel contentModel,
        Func<AchievementQuestContentModel, AchievementQuestModel> questOf
    )
    {
        this.contentModel = contentModel;
        for (int level = 0; level < contentModel.AchievementLevelCount; level++)
        {
            var content = contentModel.GetAchievementLevel(level);
            var model = new AchievementLevelModel(content, questOf(content.Quest));
            model.Register(NotifyChanged);
            achievementLevels.Add(model);
        }
    }

    public string Id => contentModel.Id;
    public string TitleTranslationId => contentModel.TranslationId;
    public int LevelCount => achievementLevels.Count;

    /// <summary>What can be claimed stands first, what is done last.</summary>
    public int DisplayPriority { get; private set; } = 2;

    /// <summary>The last one when all are done.</summary>
    public AchievementLevelModel CurrentLevelModel =>
        achievementLevels[Math.Min(CurrentLevel, achievementLevels.Count - 1)];
    public RewardContentModel? CurrentPack => CurrentLevelModel.Reward;

    public int GetAmountNotification() =>
        State == ClaimableModelState.READY_TO_CLAIM && !lockFeatureModel.Locked ? 1 : 0;

    public void Update(Achievement info)
    {
        var state =
            info.level >= achievementLevels.Count ? ClaimableModelState.COMPLETED
            : info.readyToClaim ? ClaimableModelState.READY_TO_CLAIM
            : ClaimableModelState.IN_PROGRESS;
        DisplayPriority = state switch
        {
            ClaimableModelState.READY_TO_CLAIM => 1,
            ClaimableModelState.IN_PROGRESS => 2,
            _ => 3,
        };
        Update((int)info.level, state);
    }
}

/// <summary>One step of an achievement.</summary>
public sealed class AchievementLevelModel : UpdatableModel
{
    readonly AchievementLevelContentModel contentModel;

    public AchievementLevelModel(AchievementLevelContentModel contentModel, AchievementQuestModel quest)
    {
        this.contentModel = contentModel;
        AchievementQuest = quest;
        quest.Register(NotifyChanged);
    }

    public AchievementQuestModel AchievementQuest { get; }
    public RewardContentModel? Reward => contentModel.Reward;
}

/// <summary>How far the player is with a quest.</summary>
public sealed class AchievementQuestModel(QuestContentModel contentModel) : UpdatableModel
{
    /// <summary>Unknown until the server tells.</summary>
    float currentValue = float.NaN;
    bool forceFinished;

    public event Action? progressUpdate;

    public string Id => contentModel.Id;
    public string ConditionTranslation => contentModel.ConditionTranslation;
    public ILoadEntry Icon => contentModel.Icon;

    /// <summary>The value has grown since it was first known.</summary>
    public bool HasProgress { get; private set; }

    public float CurrentValue
    {
        get => currentValue;
        set
        {
            // Nothing equals what is not known.
            if (currentValue == value)
                return;
            HasProgress = !float.IsNaN(currentValue);
            currentValue = value;
            NotifyChanged();
            progressUpdate?.Invoke();
        }
    }

    public float TargetValue => forceFinished ? currentValue : contentModel.TargetValue;
    public float TargetValueWithUnit => forceFinished ? CurrentValueWithUnit : contentModel.TargetValueWithUnit;
    public float CurrentValueWithUnit =>
        contentModel.IsWeightGoal ? PhraselValues.KgToLbsIfEnabled(currentValue) : currentValue;
    public float NormalizedProgress => CurrentValueWithUnit / TargetValueWithUnit;

    public void Update(Quest info)
    {
        if (info.id != Id)
        {
            Log.Error($"Proto quest id: {info.id} doesn't match quest id: {Id}");
            return;
        }
        CurrentValue = (float)Math.Min(info.progress, TargetValue);
        forceFinished = info.finished;
    }

    public void MarkCompleted() => CurrentValue = TargetValue;

    public void ClearProgress() => HasProgress = false;
}
