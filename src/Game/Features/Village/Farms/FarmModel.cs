using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Village;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>A house that fills while its owner fishes. Between two answers of the server it fills by itself.</summary>
public sealed class FarmModel : HouseModel, IAmountNotification
{
    readonly FarmContentModel content;
    readonly TimerTask producingTask;
    FarmBonusModel? bonusModel;

    public FarmModel(FarmContentModel content, HouseContentModel house)
        : base(house)
    {
        this.content = content;
        Stats = [.. content.LevelStats.DefaultIfEmpty(new()).Select(stats => new FarmLevelStatsModel(stats))];
        producingTask = TimerTask.Create(ProduceResources, "FarmModelTimer", this);
        ProducedResourceType = new(content.ResourceId);
        ProducedResourceIconAsset = LiveContent.GetResourcePackElement(content.ResourceId)?.SmallIcon;
        ProducedResourceIcon = ProducedResourceIconAsset?.ToDefaultEntry();
    }

    public ResourceType ProducedResourceType { get; }
    public string ProducedResourceName =>
        Phrasel.GetPhrasel(LiveContent.GetResourcePackElement(content.ResourceId)?.TranslationId);
    public LoadEntry? ProducedResourceIcon { get; }
    public AssetBundleEntryModel? ProducedResourceIconAsset { get; }

    /// <summary>What waits to be fetched.</summary>
    public int ProducedResources { get; private set; }
    public TimeCounterModel TimeToNextResources { get; } = new();
    public IReadOnlyList<FarmLevelStatsModel> Stats { get; }
    public FarmStatsModel CurrentStats { get; } = new();
    public FarmStatsModel NextStats { get; } = new();
    public FarmLevelStatsModel CurrentLevelStats => Stats[Math.Min(LevelStatsIndex, Stats.Count - 1)];
    public SinglePriceContentModel ProductionTimeUnitPrice => content.ProductionTimeUnitPrice;
    public bool IsStorageFull => Level >= 1 && ProducedResources >= CurrentStats.StorageCap;

    public override bool HasAnythingToClaim => ProducedResources > 0;
    public override BonusModel? BonusModel => bonusModel;

    public override void SetupBonuses(VillageModel village) => bonusModel = new(this);

    protected override void UpdateDetails(HouseDetails details)
    {
        if (details.farmDetails is { } farm)
            Update(farm);
        else
            Log.Error($"HouseDetails for farm: {Id} does not contain farmDetails!", "Village");
    }

    public void Update(FarmDetails details)
    {
        ProducedResources = (int)details.producedResources;
        CurrentStats.Update(details.currentStats ?? Usual(LevelStatsIndex));
        NextStats.Update(details.nextStats ?? Usual(VillageHelper.GetNextStatsIndex(Level, Stats.Count)));
        UpdateTimeToNextResources(details.nextResourcesInSeconds);
        NotifyChanged();
    }

    /// <summary>By design, where the server does not say it.</summary>
    FarmStats Usual(int level)
    {
        var stats = Stats[Math.Min(level, Stats.Count - 1)];
        return new() { storageCap = stats.StorageCap, resourcesIncrease = stats.ProducedResources };
    }

    public void UpdateTimeToNextResources(int seconds)
    {
        TimeToNextResources.Start(seconds);
        producingTask.Cancel();
        if (seconds >= 1)
            producingTask.Schedule(seconds);
    }

    /// <summary>A full store makes nothing more.</summary>
    public void ProduceResources()
    {
        if (IsStorageFull)
            return;
        ProducedResources = Math.Min(ProducedResources + CurrentStats.ResourcesIncrease, CurrentStats.StorageCap);
        UpdateTimeToNextResources(CurrentLevelStats.TimeInterval);
        NotifyChanged();
    }

    public void OnResourcesClaimed()
    {
        bool wasFull = IsStorageFull;
        ProducedResources = 0;
        if (wasFull)
            UpdateTimeToNextResources(CurrentLevelStats.TimeInterval);
        NotifyChanged();
    }

    /// <summary>It calls when nothing more fits in.</summary>
    public int GetAmountNotification() => IsBuilt && !DuringUpgrade && IsStorageFull ? 1 : 0;

    protected override void Deactivate()
    {
        producingTask.Cancel();
        base.Deactivate();
    }

    public override void Dispose()
    {
        TimerTask.DestroyTask(producingTask);
        base.Dispose();
    }
}

/// <summary>What a level makes by design.</summary>
public sealed class FarmLevelStatsModel(FarmLevelStatsContentModel statsContent)
{
    public int StorageCap => statsContent.StorageCap;
    public int ProducedResources => statsContent.ProducedResources;
    public int TimeInterval => statsContent.TimeInterval;
}

/// <summary>What a level makes with all that the library has added.</summary>
public sealed class FarmStatsModel
{
    public int StorageCap { get; private set; }
    public int ResourcesIncrease { get; private set; }

    public void Update(FarmStats stats) =>
        (StorageCap, ResourcesIncrease) = (stats.storageCap, (int)stats.resourcesIncrease);
}

/// <summary>More room, and more in an hour.</summary>
public sealed class FarmBonusModel(FarmModel farm) : BonusModel<FarmModel>(farm)
{
    const string STORAGE_CAP = "farm_storage_cap_bonus";
    const string PRODUCTION_SPEED = "farm_production_speed_bonus";
    const float TO_HOURS_MULTIPLIER = 3600;

    protected override void OnUpdate()
    {
        AddBonus(STORAGE_CAP, Model.CurrentStats.StorageCap, Model.NextStats.StorageCap, false);
        int next = VillageHelper.GetNextStatsIndex(Model.Level, Model.Stats.Count);
        AddBonus(
            PRODUCTION_SPEED,
            Model.Level == 0 ? 0 : InAnHour(Model.CurrentStats, Model.CurrentLevelStats),
            InAnHour(Model.NextStats, Model.Stats[next]),
            false
        );
    }

    static float InAnHour(FarmStatsModel stats, FarmLevelStatsModel level)
    {
        float made = stats.ResourcesIncrease * TO_HOURS_MULTIPLIER / Math.Max(1, level.TimeInterval);
        return made > 1 ? MathF.Round(made) : made;
    }
}

/// <summary>Some hours of a farm's work, to be had at once.</summary>
public sealed class BuyFarmResourcesModel : UpdatableModel
{
    /// <summary>A day's work; the server sells no more at once.</summary>
    const int Most = 24;

    public BuyFarmResourcesModel(FarmModel farm)
    {
        Farm = farm;
        Price = new(farm.ProductionTimeUnitPrice);
        Recalculate();
    }

    public FarmModel Farm { get; }
    public int NumberOfTimeUnits { get; private set; } = 1;
    public PriceModel Price { get; }
    public int ResourceAmount { get; private set; }
    public LoadEntry? ResourceIcon => Farm.ProducedResourceIcon;

    public void Increment() => Change(Math.Min(NumberOfTimeUnits + 1, Most));

    public void Decrement() => Change(Math.Max(NumberOfTimeUnits - 1, 1));

    void Change(int units)
    {
        NumberOfTimeUnits = units;
        Recalculate();
        NotifyChanged();
    }

    public void Recalculate()
    {
        ResourceAmount = Farming.Bought(
            Farm.CurrentStats.ResourcesIncrease,
            Farm.CurrentLevelStats.TimeInterval,
            LiveContent.VillageSettings.ProductionTimeUnitInMinutes,
            NumberOfTimeUnits
        );
        Price.Update(NumberOfTimeUnits * Farm.ProductionTimeUnitPrice.Price);
    }
}
