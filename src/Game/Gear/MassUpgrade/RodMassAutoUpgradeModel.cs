using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>Which spare rods of a water become better ones, many at once, and which levels of them the player wants to.</summary>
public sealed class RodMassAutoUpgradeModel : UpdatableModel
{
    readonly OrderedDictionary<int, RodMassAutoUpgradeRodLevelModel> levelModels = [];

    public RodMassAutoUpgradeModel(FisheryModel fishery, int maxUpgradableLevel)
    {
        (Fishery, MaxUpgradableLevel) = (fishery, maxUpgradableLevel);
        for (int level = 1; level <= maxUpgradableLevel; level++)
            levelModels.Add(level, new());
    }

    public FisheryModel Fishery { get; }
    public int MaxUpgradableLevel { get; }

    /// <summary>In order.</summary>
    public IReadOnlyCollection<RodMassAutoUpgradeRodLevelModel> AllLevels => levelModels.Values;

    /// <summary>Those that the player wants to go together, and that can.</summary>
    public IEnumerable<RodMassAutoUpgradeRodLevelModel> ChosenLevels =>
        AllLevels.Where(level => level is { IsSelected: true, EnoughRodsToUpgrade: true });

    /// <summary>All of that water.</summary>
    public int TotalRodCount { get; private set; }

    /// <summary>Those that would go into better ones.</summary>
    public int UpgradableRodCount { get; private set; }
    public bool AnyRodsSelectedForUpgrading { get; private set; }

    public void UpdateLevel(int level, int levelTo, int amountFrom, int amountTo)
    {
        if (TryGetLevelModel(level) is not { } model)
            return;
        model.UpdateRodValues(level, levelTo, amountFrom, amountTo);
        NotifyChanged();
    }

    public void UpdateRodCounts(int upgradable, int total)
    {
        (UpgradableRodCount, TotalRodCount) = (upgradable, total);
        NotifyChanged();
    }

    public RodMassAutoUpgradeRodLevelModel? TryGetLevelModel(int level) => levelModels.GetValueOrDefault(level);

    /// <summary>Whatever can be done, or nothing.</summary>
    public void SelectLevels(bool all)
    {
        foreach (var level in AllLevels)
            level.UpdateIsSelected(all && level.EnoughRodsToUpgrade);
        OnLevelSelectionUpdated();
    }

    public void OnLevelSelectionUpdated()
    {
        AnyRodsSelectedForUpgrading = ChosenLevels.Any();
        NotifyChanged();
    }
}

/// <summary>What becomes of the spare rods of one level.</summary>
public sealed class RodMassAutoUpgradeRodLevelModel : UpdatableModel
{
    public int LevelFrom { get; private set; }
    public int LevelTo { get; private set; }
    public int AmountFrom { get; private set; }
    public int AmountTo { get; private set; }

    /// <summary>What each of the better ones has gained by its level.</summary>
    public IReadOnlyList<RodGrowth> Growth { get; set; } = [];

    /// <summary>The same rod by rod, the best first.</summary>
    public IReadOnlyList<RodMerge> Merges { get; set; } = [];

    /// <summary>The player wants it.</summary>
    public bool IsSelected { get; private set; }
    public bool EnoughRodsToUpgrade => AmountTo > 0;

    public void UpdateRodValues(int levelFrom, int levelTo, int amountFrom, int amountTo)
    {
        (LevelFrom, LevelTo, AmountFrom, AmountTo) = (levelFrom, levelTo, amountFrom, amountTo);
        NotifyChanged();
    }

    public void UpdateIsSelected(bool isSelected)
    {
        IsSelected = isSelected;
        NotifyChanged();
    }
}

/// <summary>One rod that gets better, with those that are used up for it.</summary>
/// <param name="Stays">It keeps whatever it is good at.</param>
public sealed record RodMerge(RodMassAutoUpgradeRodLevelModel Level, RodModel Stays, IReadOnlyList<RodModel> Gone)
{
    /// <summary>As the server chooses them: the best stay, the least go, and what is left over between them waits.</summary>
    /// <param name="spare">All of that level.</param>
    /// <param name="needed">So many go for each that stays.</param>
    public static IReadOnlyList<RodMerge> Among(
        RodMassAutoUpgradeRodLevelModel level,
        IEnumerable<RodModel> spare,
        int needed
    )
    {
        var rods = spare.OrderByDescending(rod => rod.BestScore).ToList();
        int times = needed > 0 ? rods.Count / (needed + 1) : 0;
        return
        [
            .. rods.Take(times)
                .Zip(
                    rods.TakeLast(times * needed).Chunk(Math.Max(needed, 1)),
                    (stays, gone) => new RodMerge(level, stays, gone)
                ),
        ];
    }
}
