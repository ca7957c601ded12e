using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>What a list of rods is sorted by; the first that makes a difference counts.</summary>
[Flags]
public enum SortingFlags
{
    None = 0,
    ByNew = 1,
    ByLevel = 2,
    ByRarity = 4,
    ByScore = 8,
}

/// <summary>The rods that are offered, and the one that is looked at.</summary>
public class AvailableRodsModel : UpdatableModel
{
    SortingFlags sortingFlags;
    bool sortingFlagsSet;

    public AvailableRodsModel() { }

    public AvailableRodsModel(IEnumerable<RodModel> rods, RodModel? selectedRod)
    {
        Rods = [.. rods];
        SelectedRod = selectedRod;
        selectedRod?.Register(NotifyChanged);
    }

    public List<RodModel> Rods { get; private set; } = [];
    public RodModel? SelectedRod { get; private set; }
    public UpdatableModelSignal SelectedRodChanged { get; } = new();
    public UpdatableModelSignal OrderChanged { get; } = new();

    /// <summary>The best first: by level, then by rarity.</summary>
    public static List<RodModel> SortRods(IEnumerable<RodModel> rods) =>
        [
            .. rods.OrderByDescending(rod => rod.Level)
                .ThenByDescending(rod => rod.RarityRank)
                .ThenByDescending(rod => rod.InstanceId),
        ];

    public bool HasFlag(SortingFlags flag) => (sortingFlags & flag) != 0;

    public void UpdateSelectedRod(RodModel? rod)
    {
        SelectedRod?.Unregister(NotifyChanged);
        SelectedRod = rod;
        rod?.Register(NotifyChanged);
        SelectedRodChanged.NotifyChanged();
        NotifyChanged();
    }

    public void SetRods(IEnumerable<RodModel> rods)
    {
        Rods = [.. rods];
        if (sortingFlagsSet)
            SortRods();
        else
            TellOrder();
    }

    public void SetSortingFlags(SortingFlags flags)
    {
        if (flags == sortingFlags)
            return;
        (sortingFlags, sortingFlagsSet) = (flags, true);
        SortRods();
    }

    public void SortRods()
    {
        Rods.Sort(Compare);
        TellOrder();
    }

    public override void Dispose()
    {
        base.Dispose();
        SelectedRod?.Unregister(NotifyChanged);
        OrderChanged.Dispose();
        SelectedRodChanged.Dispose();
    }

    void TellOrder()
    {
        OrderChanged.NotifyChanged();
        NotifyChanged();
    }

    int Compare(RodModel x, RodModel y)
    {
        var order = 0;
        if (HasFlag(SortingFlags.ByNew))
            order = y.IsNew.CompareTo(x.IsNew);
        if (order == 0 && HasFlag(SortingFlags.ByLevel))
            order = y.Level.CompareTo(x.Level);
        if (order == 0 && HasFlag(SortingFlags.ByRarity))
            order = y.RarityRank.CompareTo(x.RarityRank);
        if (order == 0 && HasFlag(SortingFlags.ByRarity))
            order = y.Level.CompareTo(x.Level);
        if (order == 0 && HasFlag(SortingFlags.ByScore))
            order = y.BestScore.CompareTo(x.BestScore);
        return order == 0 ? y.InstanceId.CompareTo(x.InstanceId) : order;
    }
}
