using System.Diagnostics.CodeAnalysis;
using Tarnhook.Content;
using Tarnhook.Features.Boats;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How strong the player is in each water of which the server has told.</summary>
public sealed class FisheriesPowerModel : UpdatableModel
{
    readonly Dictionary<string, FisheryPowerModel> models = [];

    public IReadOnlyCollection<FisheryPowerModel> All => models.Values;

    /// <summary>Made when it is first asked for; none for a water without power.</summary>
    public FisheryPowerModel? GetFisheryPower(string? fisheryId)
    {
        if (TryGetFisheryPower(fisheryId, out var known))
            return known;
        return LiveContent.GetFisheryPowerSettings(fisheryId) is { } settings
            ? models[settings.FisheryId] = new(settings)
            : null;
    }

    public bool TryGetFisheryPower(string? fisheryId, [NotNullWhen(true)] out FisheryPowerModel? model) =>
        models.TryGetValue(fisheryId ?? "", out model);

    public void Update(FisheryPowerNotification message) => GetFisheryPower(message.scores?.fisheryId)?.Update(message);

    public void Update(FisheryPowersNotification message) =>
        message.fisheries.ForEach(each => Faults.Run(each, Update));

    public void SetUpgradesForBoat(BoatUpgradesNotification message)
    {
        foreach (var upgrade in message.upgrades)
            if (TryGetFisheryPower(upgrade.fisheryId, out var model))
                model.SetUpgrade(upgrade);
        NotifyChanged();
    }
}

/// <summary>How strong the player is in one water, and what it brings.</summary>
public sealed class FisheryPowerModel : UpdatableModel
{
    public FisheryPowerModel(FisheryPowerSettingsContentModel settings)
    {
        Settings = settings;
        Levels = new(settings);
        Status = new(settings);
        Factors = new(settings);
        BonusUpgrade = new(settings);
        Notifications = new(BoatUpgradeAvailability, Factors.Notifications);
    }

    public FisheryPowerSettingsContentModel Settings { get; }
    public string FisheryId => Settings.FisheryId;
    public FisheryPowerLevelsModel Levels { get; }
    public FisheryPowerStatusModel Status { get; }
    public FisheryPowerFactorsModel Factors { get; }
    public FisheryPowerBonusUpgradeModel BonusUpgrade { get; }
    public FisheryPowerBoatUpgradeModel BoatUpgradeAvailability { get; } = new();

    /// <summary>What waits to be built or claimed.</summary>
    public AmountNotificationCounter Notifications { get; }
    public FisheryPowerBonusesSettingsContentModel BonusesSettings => Settings.BonusesSettings;

    public void Update(FisheryPowerNotification message)
    {
        Update(message.scores, message.maxScores);
        SetClaimedRewards(message.claimedFactorRewards);
    }

    public void Update(FisheryPower? current, FisheryPower? highest)
    {
        // Who is not told his best score keeps it, unless he has just beaten it.
        Levels.Update(highest?.total ?? Math.Max(Levels.HighestScore, current?.total ?? 0));
        Status.Update(current, highest ?? current, Levels.CurrentLevel);
        Factors.Update(current?.factors ?? []);
        BonusUpgrade.Update(Levels.CurrentLevel);
        NotifyChanged();
    }

    public void SetClaimedRewards(IEnumerable<string> names) => Factors.SetClaimedRewards(names);

    public void SetUpgrade(BoatUpgradeInfo upgrade) => BoatUpgradeAvailability.Update(upgrade);

    /// <summary>This one has been built: on to the next one, unless the server has told of that already.</summary>
    public void ClearUpgrade(int level)
    {
        if (BoatUpgradeAvailability.BoatUpgradeLevel == level)
            BoatUpgradeAvailability.ClearCurrentUpgrade();
        NotifyChanged();
    }
}

/// <summary>Something that a step of power opens for good. It stays open when the power falls.</summary>
public abstract class FisheryPowerUnlockModel(int requiredLevel)
{
    public int RequiredLevel => requiredLevel;
    public bool IsUnlocked { get; private set; }

    public void SetUnlocked() => IsUnlocked = true;
}

/// <summary>A place for a perk.</summary>
/// <param name="licenceId">The place.</param>
public sealed class FisheryPowerLicenceSlotRewardModel(int requiredLevel, string licenceId)
    : FisheryPowerUnlockModel(requiredLevel)
{
    public string LicenceId => licenceId;
}

/// <summary>A level of the boat's own skill.</summary>
/// <param name="skillTreeId">The skill.</param>
public sealed class FisheryPowerSkillTreeRewardModel(int requiredLevel, string skillTreeId, int skillTreeLevel)
    : FisheryPowerUnlockModel(requiredLevel)
{
    public string SkillTreeId => skillTreeId;
    public int SkillTreeLevel => skillTreeLevel;
}

/// <summary>The score of a water, and what its steps have opened elsewhere.</summary>
public sealed class FisheryPowerStatusModel : UpdatableModel
{
    readonly FisheryPowerSettingsContentModel settings;
    readonly List<FisheryPowerLicenceSlotRewardModel> licenceSlots = [];
    readonly List<FisheryPowerSkillTreeRewardModel> skillLevels = [];

    public FisheryPowerStatusModel(FisheryPowerSettingsContentModel settings)
    {
        this.settings = settings;
        foreach (var level in settings.Levels)
        {
            if (level.TryGetRewardType(FisheryPowerLevelRewardType.SkillLevelUnlock, out var skill))
                skillLevels.Add(new(level.Level, skill.RewardId, skillLevels.Count + 1));
            if (level.TryGetRewardType(FisheryPowerLevelRewardType.LicenceSlotUnlock, out var place))
                licenceSlots.Add(new(level.Level, place.RewardId));
        }
    }

    public long CurrentScore { get; private set; }
    public long MaxAchievedScore { get; private set; }
    public bool Enabled => settings.Enabled;
    public bool IsSkillTreeRewardUnlocked => GetLastUnlockedSkillLevel() is not null;

    public IReadOnlyList<FisheryPowerLicenceSlotRewardModel> GetLicenceSlots() => licenceSlots;

    public IReadOnlyList<FisheryPowerSkillTreeRewardModel> GetSkillTreeLevels() => skillLevels;

    public FisheryPowerSkillTreeRewardModel? GetLastUnlockedSkillLevel() =>
        skillLevels.FindLast(each => each.IsUnlocked);

    public void Update(FisheryPower? current, FisheryPower? highest, int level)
    {
        CurrentScore = current?.total ?? 0;
        MaxAchievedScore = highest?.factors.Sum(factor => factor.score) ?? 0;
        foreach (var each in licenceSlots.Concat<FisheryPowerUnlockModel>(skillLevels))
            if (each.RequiredLevel <= level)
                each.SetUnlocked();
        NotifyChanged();
    }
}

/// <summary>The things that make strong in a water.</summary>
public sealed class FisheryPowerFactorsModel(FisheryPowerSettingsContentModel settings) : UpdatableModel
{
    readonly OrderedDictionary<string, FisheryPowerFactorScoreModel> factors = [];

    /// <summary>Rewards that can be claimed.</summary>
    public AmountNotificationCounter Notifications { get; } = new();

    public List<FisheryPowerFactorScoreModel> GetAllFactors() => [.. factors.Values];

    /// <summary>None for something that has no reward here.</summary>
    public FisheryPowerFactorScoreModel? GetFisheryPowerFactorScoreModel(string factor)
    {
        if (
            !factors.TryGetValue(factor, out var model)
            && settings.FactorRewards.FirstOrDefault(each => each.FactorId == factor) is { } reward
        )
            Notifications.Add(factors[factor] = model = new(reward));
        return model;
    }

    public void Update(IEnumerable<FisheryPowerFactorScore> scores)
    {
        foreach (var score in scores)
            GetFisheryPowerFactorScoreModel(score.factor.ToString())?.Update(score);
        NotifyChanged();
    }

    /// <param name="names">Of the things whose reward was taken.</param>
    public void SetClaimedRewards(IEnumerable<string> names)
    {
        foreach (var factor in factors.Values.Where(factor => names.Contains(factor.FactorId)))
            factor.SetClaimed(true);
    }
}

/// <summary>How much the player has done of one thing, and what he gets for it once.</summary>
public sealed class FisheryPowerFactorScoreModel(FactorRewardContentModel reward) : UpdatableModel, IAmountNotification
{
    public string FactorId => reward.FactorId;
    public string FactorRewardId => reward.Id;
    public string RewardPackId => reward.RewardId;
    public long Threshold => reward.Threshold;
    public long Score { get; private set; }
    public bool IsFactorCompleted => Score >= Threshold;
    public bool IsRewardClaimed { get; private set; }

    public int GetAmountNotification() => IsFactorCompleted && !IsRewardClaimed ? 1 : 0;

    public void Update(FisheryPowerFactorScore score)
    {
        Score = score.score;
        NotifyChanged();
    }

    public void SetClaimed(bool isClaimed)
    {
        IsRewardClaimed = isClaimed;
        NotifyChanged();
    }
}

/// <summary>What the player can build onto his boat.</summary>
public sealed class FisheryPowerBoatUpgradeModel : UpdatableModel, IAmountNotification
{
    BoatContentModel? boat;
    int count;

    public bool HasUpgrade => count > 0 && Next is not null;

    /// <summary>Of the boat, with the next one built.</summary>
    public int BoatUpgradeLevel { get; private set; }

    /// <summary>The step of power that has opened it.</summary>
    public int RequiredFisheryPower => Next?.RequiredFisheryPower ?? 0;

    BoatLevelContentModel? Next => GetBoatLevelContent(BoatUpgradeLevel);

    public BoatLevelContentModel? GetBoatLevelContent(int level) => boat?.Levels.GetValueOrDefault(level);

    public int GetAmountNotification() => HasUpgrade ? count : 0;

    public void Update(BoatUpgradeInfo upgrade)
    {
        LiveContent.TryGetBoatForFishery(upgrade.fisheryId, out boat);
        (BoatUpgradeLevel, count) = (upgrade.upgradeIndex, upgrade.numOfUpgrades);
        NotifyChanged();
    }

    public void ClearCurrentUpgrade()
    {
        count--;
        BoatUpgradeLevel++;
        NotifyChanged();
    }
}

/// <summary>What the power of a water makes better there, now and before it has changed.</summary>
public sealed class FisheryPowerBonusUpgradeModel : UpdatableModel
{
    readonly Dictionary<int, FisheryPowerBonusesModel> bonuses;

    public FisheryPowerBonusUpgradeModel(FisheryPowerSettingsContentModel settings)
    {
        bonuses = settings.Levels.ToDictionarySafe(level => level.Level, level => level.Bonus);
        Bonus = PreviousBonus = settings.Levels.FirstOrDefault()?.Bonus ?? FisheryPowerBonusesModel.Of(null);
    }

    public FisheryPowerBonusesModel Bonus { get; private set; }
    public FisheryPowerBonusesModel PreviousBonus { get; private set; }

    /// <summary>None at all for a step that there is not.</summary>
    public FisheryPowerBonusesModel GetBonusForLevel(int level) =>
        bonuses.GetValueOrDefault(level) ?? FisheryPowerBonusesModel.Of(null);

    public void Update(int level)
    {
        if (level <= 0)
            return;
        (PreviousBonus, Bonus) = (Bonus, GetBonusForLevel(level));
        NotifyChanged();
    }
}
