using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Village;

/// <summary>The house of books: fields that build on each other, each read level by level.</summary>
public sealed class LibraryModel : HouseModel
{
    readonly OrderedDictionary<string, ResearchFieldModel> fields = [];
    int parallelFieldResearches;

    public LibraryModel(HouseContentModel content)
        : base(content)
    {
        // Of one without levels nothing can be read.
        foreach (var field in LiveContent.AllResearchFields.Where(field => field.Levels.Count > 0))
            fields.Add(field.Id, new(field, RefreshResearchField));
        foreach (var field in fields.Values)
            field.SetupParents(fields);
        Tree =
        [
            .. LiveContent.ResearchTree.Levels.Select(level => new ResearchTreeLevelModel([
                .. level.ResearchFieldIds.Where(fields.ContainsKey).Select(id => fields[id]),
            ])),
        ];
    }

    /// <summary>Something should have been found out by now.</summary>
    public OrderedDelegate RefreshResearchField { get; } = new();
    public IReadOnlyList<ResearchTreeLevelModel> Tree { get; }
    public int MaxParallelFieldResearches { get; private set; }
    public IReadOnlyCollection<ResearchFieldModel> Fields => fields.Values;
    public bool IsParallelResearchAvailable => parallelFieldResearches < MaxParallelFieldResearches;

    public override BonusModel BonusModel { get; } = new NullBonusModel();
    public override bool IsUpgradable =>
        base.IsUpgradable && (AccessibleDuringUpgrade || fields.Values.All(static each => !each.DuringResearch));

    public bool TryGetField(string? id, [NotNullWhen(true)] out ResearchFieldModel? field) =>
        fields.TryGetValue(id ?? "", out field);

    /// <summary>The first one that can be begun, and its column.</summary>
    public (ResearchFieldModel? Field, int Level) GetFirstUnlocked()
    {
        for (int level = 0; level < Tree.Count; level++)
            if (Tree[level].Fields.FirstOrDefault(field => field is { IsUnlocked: true, Level: < 1 }) is { } field)
                return (field, level);
        return (null, 0);
    }

    public override void SetupRequirements(VillageModel village, ResourcesModel resources)
    {
        base.SetupRequirements(village, resources);
        foreach (var field in fields.Values)
            field.SetupRequirements(village, resources);
    }

    protected override void UpdateDetails(HouseDetails details)
    {
        if (details.libraryDetails is { } library)
            Update(library);
        else
            Log.Error($"HouseDetails for library: {Id} does not contain libraryDetails!", "Village");
    }

    public void Update(LibraryDetails details)
    {
        foreach (var field in fields.Values)
            field.Update(details.upgradeSpeed);
        foreach (var told in details.fields)
            if (TryGetField(told.id, out var field))
                field.Update(told);
        MaxParallelFieldResearches = details.parallelUpgradesSpecified
            ? details.parallelUpgrades
            : LiveContent.VillageSettings.ParallelFieldResearches;
        parallelFieldResearches = fields.Values.Count(field => field.DuringResearch);
        NotifyChanged();
    }

    public override void Dispose()
    {
        base.Dispose();
        foreach (var field in fields.Values)
            field.Dispose();
    }
}

/// <summary>A column of the tree.</summary>
public sealed class ResearchTreeLevelModel(IReadOnlyList<ResearchFieldModel> fields) : UpdatableModel
{
    public IReadOnlyList<ResearchFieldModel> Fields => fields;
}

/// <summary>How far the village has come with one field.</summary>
public sealed class ResearchFieldModel : UpdatableModel
{
    const string RESEARCH_FIELD_TITLE_ID = "village_research_field_name_level";
    const float SAFE_TIME_OFFSET = 0.5f;

    readonly ResearchFieldContentModel content;
    readonly List<ResearchFieldModel> parents = [];
    readonly List<RequirementModel> attached = [];
    readonly PriceUpdater priceUpdater;
    readonly TimerTask researchTask;
    float researchSpeed = float.MaxValue;

    public ResearchFieldModel(ResearchFieldContentModel content, OrderedDelegate refresh)
    {
        this.content = content;
        researchTask = TimerTask.Create(refresh.Invoke, "ResearchFieldModelTimer", this);
        Levels = [.. content.Levels.Select(level => new ResearchFieldLevelModel(level))];
        priceUpdater = new(
            SpeedUpResearchPrice,
            TimeToResearch,
            LiveContent.VillageSettings.UpdateSpeedUpPriceEverySeconds
        );
        UpgradeBonus = new(this);
        UpgradeBonus.Update();
    }

    public int Level { get; private set; }

    /// <summary>Something is known of all that it builds on.</summary>
    public bool IsUnlocked { get; private set; }
    public TotalTimeCounterModel TimeToResearch { get; } = new(0, 0);
    public IReadOnlyList<ResearchFieldLevelModel> Levels { get; }
    public PriceModel SpeedUpResearchPrice { get; } = new(0, "");
    public ResearchFieldBonusModel UpgradeBonus { get; }
    public VillagePowerScoreModel PowerScoreModel { get; } = new();

    public string Id => content.Id;
    public string TitleId => content.TitleId;
    public string DescriptionId => content.DescriptionId;
    public string? BonusDescriptionId => content.BonusDescriptionId;
    public bool IsBonusDefined => content.IsBonusDefined;
    public string Type => content.Type;
    public ILoadEntry Icon => content.Icon;

    /// <summary>Of what it brings more; none for what concerns all goods, or none.</summary>
    public string? ResourceId => content.ResourceId;
    public IReadOnlyList<string> ParentIds => content.ParentIds;
    public bool PercentageBonus => content.PercentageBonus;

    public int LevelStatsIndex => Math.Clamp(Level - 1, 0, Levels.Count - 1);
    internal ResearchFieldLevelModel NextLevel => Levels[VillageHelper.GetNextStatsIndex(Level, Levels.Count)];
    public IReadOnlyList<RequirementModel> CurrentRequirements => NextLevel.Requirements;
    public int FullResearchTimeInSeconds => GetResearchTimeInSeconds(NextLevel.ResearchTimeInSeconds);
    public int FullPriceToSpeedUp => NextLevel.SpeedUpPrice.Price;
    public bool MaxLevel => Level >= Levels.Count;
    public bool IsResearched => Level > 0;
    public bool DuringResearch => !TimeToResearch.IsAchieved;

    public int GetResearchTimeInSeconds(int seconds) => HouseModel.Duration(seconds, researchSpeed);

    public string GetNameWithLevel(int? level = null) =>
        Phrasel
            .GetPhrasel(RESEARCH_FIELD_TITLE_ID)
            .Replace("{id}", Phrasel.GetPhrasel(TitleId))
            .Replace("{level}", (level ?? Level).ToString(CultureInfo.InvariantCulture));

    /// <summary>The field that it hangs on in the tree.</summary>
    public ResearchFieldModel? FirstParent => parents.FirstOrDefault();

    /// <summary>What becomes known opens what builds on it, and so on down the tree.</summary>
    internal void SetupParents(IReadOnlyDictionary<string, ResearchFieldModel> all)
    {
        foreach (string id in ParentIds)
            if (all.TryGetValue(id, out var parent))
            {
                parents.Add(parent);
                parent.Register(UpdateUnlock);
            }
        UpdateUnlock();
    }

    void UpdateUnlock()
    {
        IsUnlocked = parents.TrueForAll(parent => parent.Level > 0);
        NotifyChanged();
    }

    internal void SetupRequirements(VillageModel village, ResourcesModel resources)
    {
        foreach (var level in Levels)
            level.SetupRequirements(village, resources);
        AttachRequirements();
    }

    void AttachRequirements()
    {
        attached.AddRange(CurrentRequirements);
        foreach (var requirement in attached)
            requirement.Attach();
    }

    public void Update(float speed)
    {
        if (MathF.Abs(speed - researchSpeed) <= 1e-6f * Math.Max(speed, researchSpeed))
            return;
        researchSpeed = speed;
        NotifyChanged();
    }

    public void Update(ResearchField details)
    {
        if (Level != details.level)
        {
            foreach (var requirement in attached)
                requirement.Detach();
            attached.Clear();
            Level = (int)details.level;
            AttachRequirements();
        }
        uint left = details.pendingResearchInSeconds;
        TimeToResearch.Update(FullResearchTimeInSeconds, left);
        researchTask.Cancel();
        if (left > 0)
            researchTask.Schedule(left + SAFE_TIME_OFFSET);
        priceUpdater.Update(details.speedUpPrice, NextLevel.SpeedUpPrice, FullResearchTimeInSeconds);
        PowerScoreModel.Update((float)details.powerScoreForUpgrade);
        UpdateBonus();
        NotifyChanged();
    }

    public void UpdateBonus() => UpgradeBonus.Update();

    public override void Dispose()
    {
        base.Dispose();
        TimerTask.DestroyTask(researchTask);
        priceUpdater.Dispose();
    }
}

/// <summary>What leads to one level of a field.</summary>
public sealed class ResearchFieldLevelModel(ResearchFieldLevelContentModel content)
{
    readonly List<RequirementModel> requirements = [];

    public IReadOnlyList<RequirementModel> Requirements => requirements;
    public SinglePriceContentModel SpeedUpPrice => content.ResearchSpeedUpPrice;
    public int ResearchTimeInSeconds => (int)content.ResearchTimeInSeconds;
    public float BonusValue => content.BonusValue;
    public bool HasBonus => content.HasBonus;

    internal void SetupRequirements(VillageModel village, ResourcesModel resources)
    {
        if (content.ResearchPrice is { } price)
            requirements.Add(new PriceRequirementModel(price, resources));
        requirements.AddRange(
            content
                .HouseRequirementIds.Concat(content.ResearchFieldRequirementIds)
                .Select(village.GetRequirement)
                .OfType<RequirementModel>()
        );
    }
}

/// <summary>What the next level of a field adds.</summary>
public sealed class ResearchFieldBonusModel(ResearchFieldModel field) : BonusModel<ResearchFieldModel>(field)
{
    protected override void OnUpdate()
    {
        if (Model.IsBonusDefined)
            AddBonus(
                Model.BonusDescriptionId,
                Model.Level >= 1 ? Model.Levels[Model.LevelStatsIndex].BonusValue : 0,
                Model.NextLevel.BonusValue,
                Model.PercentageBonus
            );
    }
}
