namespace Tarnhook.Features.Village;

/// <summary>What the next level of something brings, row by row.</summary>
public abstract class BonusModel : UpdatableModel
{
    readonly List<UpgradeBonusModel> currentBonuses = [];

    public IReadOnlyList<UpgradeBonusModel> CurrentBonuses => currentBonuses;

    public void Update()
    {
        currentBonuses.Clear();
        OnUpdate();
        NotifyChanged();
    }

    protected abstract void OnUpdate();

    protected void AddBonus(string? descriptionId, float currentValue, float nextValue, bool isPercentage) =>
        AddBonus(new(descriptionId, currentValue, nextValue, isPercentage));

    protected void AddBonus(UpgradeBonusModel bonus) => currentBonuses.Add(bonus);
}

/// <inheritdoc/>
public abstract class BonusModel<T>(T model) : BonusModel
{
    public T Model => model;
}

/// <summary>For what brings nothing that could be said in a row.</summary>
public sealed class NullBonusModel : BonusModel
{
    protected override void OnUpdate() { }
}

/// <summary>A value now and then, or things that become free.</summary>
public sealed class UpgradeBonusModel(
    string? descriptionId = null,
    float currentValue = 0,
    float nextValue = 0,
    bool isPercentage = false
) : UpdatableModel
{
    readonly List<UpgradeBonusItemModel> unlockedItems = [];

    public string? DescriptionId => descriptionId;
    public float CurrentValue => currentValue;
    public float NextValue => nextValue;
    public bool IsPercentage => isPercentage;
    public IReadOnlyList<UpgradeBonusItemModel> UnlockedItems => unlockedItems;
    public bool IsChanged => currentValue != nextValue || unlockedItems.Count > 0;

    public void AddUnlockedItem(UpgradeBonusItemModel item) => unlockedItems.Add(item);
}

public sealed record UpgradeBonusItemModel(string TranslationId, ILoadEntry? Image);

/// <summary>The main house lets others be built, and grow.</summary>
public sealed class MainHouseBonusModel(MainHouseModel house, VillageModel villageModel)
    : BonusModel<MainHouseModel>(house)
{
    const string NEW_HOUSES = "main_house_new_houses_bonus";
    const string LEVEL_CAP = "main_house_level_cap_bonus";

    protected override void OnUpdate()
    {
        int unlocked = villageModel.AllHouses.Count(each => each.IsOwned || !AsksForMore(each));
        var items = new UpgradeBonusModel();
        foreach (var each in villageModel.AllHouses)
        foreach (var need in each.Levels[0].Requirements.OfType<HouseLevelRequirementModel>())
            if (need.House.Id == Model.Id && need.Level == Model.Level + 1)
                items.AddUnlockedItem(new(each.Id, each.Levels[0].Icon));
        if (items.IsChanged)
        {
            AddBonus(NEW_HOUSES, unlocked, unlocked + items.UnlockedItems.Count, false);
            AddBonus(items);
        }
        AddBonus(LEVEL_CAP, Model.Level, Math.Min(Model.Level + 1, Model.Levels.Count), false);
    }

    bool AsksForMore(HouseModel house) =>
        house
            .CurrentRequirements.OfType<HouseLevelRequirementModel>()
            .Any(need => need.House.Id == Model.Id && need.Level > Model.Level);
}
