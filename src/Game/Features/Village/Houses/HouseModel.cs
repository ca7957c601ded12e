using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>One house of the village. The server builds; this follows what it says, and counts down in between.</summary>
public abstract class HouseModel : UpdatableModel
{
    const string HOUSE_TITLE_ID = "village_house_name_level";

    /// <summary>Seconds that the question for the finished house comes after its end.</summary>
    const float SAFE_TIME_OFFSET = 0.5f;

    readonly HouseContentModel content;
    readonly TimerTask upgradeTask;
    readonly TimerTask deactivationTask;
    readonly PriceUpdater speedUpPriceUpdater;
    readonly List<RequirementModel> attached = [];

    /// <summary>Until the server has told it, all is done at once.</summary>
    float upgradeSpeed = float.MaxValue;
    bool wasSeen;

    protected HouseModel(HouseContentModel content)
    {
        this.content = content;
        Levels = [.. content.Levels.Select(level => new HouseLevelModel(level))];
        speedUpPriceUpdater = new(
            SpeedUpUpgradePrice,
            TimeToUpgrade,
            LiveContent.VillageSettings.UpdateSpeedUpPriceEverySeconds
        );
        Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_LEVEL(Id), 0);
        upgradeTask = TimerTask.Create(Upgraded.Invoke, "UpgradeTaskHouseModelTimer", this);
        deactivationTask = TimerTask.Create(Deactivate, "DeactivateTaskHouseModelTimer", this);
    }

    /// <summary>Its time to grow should be over.</summary>
    public OrderedDelegate Upgraded { get; } = new();

    /// <summary>It stood only for some time, and that is over.</summary>
    public OrderedDelegate Deactivated { get; } = new();

    /// <summary>0 where nothing stands yet.</summary>
    public int Level { get; private set; }
    public TimeCounterModel TimeToUpgrade { get; } = new();
    public TimeCounterModel TimeToDeactivate { get; } = new();
    public PriceModel SpeedUpUpgradePrice { get; } = new(0, "");

    /// <summary>Entry 0 leads to the first level.</summary>
    public IReadOnlyList<HouseLevelModel> Levels { get; }

    /// <summary>Nothing lacks for the next level, money neither.</summary>
    public UpdatableModel<bool> AreRequirementsFulfilled { get; } = new(false);
    public VillagePowerScoreModel PowerScoreModel { get; } = new();
    public bool IsTimeRestricted { get; private set; }

    public string Id => content.Id;
    public string Type => content.Type;
    public string TitleId => content.TitleId;
    public string DescriptionId => content.DescriptionId;
    public string PlacementId => content.PlacementId;
    public int Priority => content.Priority;
    public bool ShowIfUnavailable => content.ShowIfUnavailable;
    public bool AccessibleDuringUpgrade => content.AccessibleDuringUpgrade;
    public bool CountToUpgradeLimit => content.CountToUpgradeLimit;

    public bool IsNew => content.NotifyWhenAvailable && !wasSeen;
    public bool IsBuilt => Level > 0;
    public bool DuringUpgrade => !TimeToUpgrade.IsAchieved;
    public bool DuringBuild => DuringUpgrade && Level == 0;
    public bool IsOwned => Level >= 1 || DuringUpgrade;

    /// <summary>Also of one that has grown higher than the design lets it now.</summary>
    public bool MaxLevel => Level >= Levels.Count;
    public int LevelStatsIndex => Math.Clamp(Level - 1, 0, Levels.Count - 1);
    public HouseLevelModel CurrentStatsLevel => Levels[LevelStatsIndex];
    HouseLevelModel NextLevel => Levels[VillageHelper.GetNextStatsIndex(Level, Levels.Count)];
    public IReadOnlyList<RequirementModel> CurrentRequirements => NextLevel.Requirements;
    public int FullPriceToSpeedUp => NextLevel.SpeedUpPrice.Price;
    public int FullUpgradeTimeInSeconds => Duration(NextLevel.UpgradeTimeInSeconds, upgradeSpeed);

    public virtual bool IsUpgradable => !DuringUpgrade && !MaxLevel;
    public virtual bool HasAnythingToClaim => false;
    public abstract BonusModel? BonusModel { get; }

    /// <summary>A speed that nobody has told is taken for the usual one.</summary>
    internal static int Duration(float seconds, float speed) =>
        (int)Math.Min(int.MaxValue, MathF.Ceiling(seconds / (speed > 0 ? speed : 1)));

    public HouseLevelModel? GetLevelModel(int index) => index < Levels.Count ? Levels[index] : null;

    public string GetNameWithLevel() =>
        Phrasel
            .GetPhrasel(HOUSE_TITLE_ID)
            .Replace("{house_id}", Phrasel.GetPhrasel(TitleId))
            .Replace("{level}", Level.ToString(CultureInfo.InvariantCulture));

    public bool AllRequirementsExceptPriceFulfilled() =>
        CurrentRequirements.All(each => each.Type == RequirementType.PRICE || each.Fulfilled);

    public virtual void SetupRequirements(VillageModel village, ResourcesModel resources)
    {
        foreach (var level in Levels)
            level.SetupRequirements(village, resources);
        AttachRequirements();
    }

    public virtual void SetupBonuses(VillageModel village) { }

    public void Update(HouseDetails details)
    {
        if (Level != details.level)
        {
            DetachRequirements();
            Level = (int)details.level;
            Arrows.SetValue(ArrowVariables.VILLAGE_HOUSE_LEVEL(Id), Level);
        }
        // Also a house that was gone for a time follows its requirements again.
        AttachRequirements();
        uint left = details.pendingUpgradeInSeconds;
        TimeToUpgrade.Start(left);
        upgradeTask.Cancel();
        if (left > 0)
            upgradeTask.Schedule(left + SAFE_TIME_OFFSET);
        UpdateTimeLimit(details.timeToEnd);
        speedUpPriceUpdater.Update(details.speedUpPrice, NextLevel.SpeedUpPrice, FullUpgradeTimeInSeconds);
        UpdateDetails(details);
        PowerScoreModel.Update((float)details.powerScoreForUpgrade);
        BonusModel?.Update();
        NotifyChanged();
    }

    public void Update(GetHouseBonusesReply bonuses)
    {
        upgradeSpeed = bonuses.upgradeSpeed;
        // What is being built follows it, too.
        speedUpPriceUpdater.Update(null, NextLevel.SpeedUpPrice, FullUpgradeTimeInSeconds);
        NotifyChanged();
    }

    void UpdateTimeLimit(int seconds)
    {
        IsTimeRestricted = seconds != -1;
        // An end that was planned stays: the server is asked then whether the house has gone.
        if (!IsTimeRestricted)
            return;
        deactivationTask.Cancel();
        TimeToDeactivate.Start(seconds);
        if (seconds >= 1)
            deactivationTask.Schedule(seconds);
    }

    /// <summary>What only this kind of house has.</summary>
    protected virtual void UpdateDetails(HouseDetails details) { }

    protected virtual void Deactivate()
    {
        upgradeTask.Cancel();
        DetachRequirements();
        Deactivated.Invoke();
    }

    public void NotifySeen()
    {
        if (wasSeen)
            return;
        wasSeen = true;
        NotifyChanged();
    }

    void AttachRequirements()
    {
        if (attached.Count > 0)
            return;
        foreach (var requirement in CurrentRequirements)
        {
            requirement.Attach();
            requirement.Register(OnRequirementsUpdated);
            attached.Add(requirement);
        }
        OnRequirementsUpdated();
    }

    void DetachRequirements()
    {
        foreach (var requirement in attached)
        {
            requirement.Unregister(OnRequirementsUpdated);
            requirement.Detach();
        }
        attached.Clear();
    }

    void OnRequirementsUpdated() =>
        AreRequirementsFulfilled.Value = !MaxLevel && CurrentRequirements.All(each => each.Fulfilled);

    public override void Dispose()
    {
        base.Dispose();
        TimerTask.DestroyTask(upgradeTask);
        TimerTask.DestroyTask(deactivationTask);
        speedUpPriceUpdater.Dispose();
    }
}

/// <summary>What leads to one level of a house.</summary>
public sealed class HouseLevelModel(HouseLevelContentModel content)
{
    readonly List<RequirementModel> requirements = [];

    public IReadOnlyList<RequirementModel> Requirements => requirements;
    public SinglePriceContentModel SpeedUpPrice => content.UpgradeSpeedUpPrice;
    public int UpgradeTimeInSeconds => content.UpgradeTimeInSeconds;
    public LoadEntry Icon => content.Icon;
    public LoadEntry Thumbnail => content.Thumbnail;
    public LoadEntry Preview => content.Preview;

    public void SetupRequirements(VillageModel village, ResourcesModel resources)
    {
        requirements.AddRange(content.Price.Select(price => new PriceRequirementModel(price, resources)));
        requirements.AddRange(
            content
                .HouseRequirementIds.Concat(content.ResearchFieldRequirementIds)
                .Select(village.GetRequirement)
                .OfType<RequirementModel>()
        );
    }
}

/// <summary>The house that all others look up to.</summary>
public sealed class MainHouseModel(HouseContentModel content) : HouseModel(content)
{
    MainHouseBonusModel? bonusModel;

    public override BonusModel? BonusModel => bonusModel;

    public override void SetupBonuses(VillageModel village) => bonusModel = new(this, village);
}
