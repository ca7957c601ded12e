using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>Rods that are put into another one: those to choose from, and a number of places for them.</summary>
public class EnhanceRodsModel : UpdatableModel
{
    public EnhanceRodsModel(
        IEnumerable<RodModel> rods,
        RodModel? selectedRod,
        List<RodModel>? addedRods,
        int maxRodsToAdd
    )
        : this(maxRodsToAdd)
    {
        AddedRods = addedRods ?? [];
        Follow(new(rods, selectedRod));
    }

    /// <summary>The rods to choose from come with <see cref="Update"/>.</summary>
    public EnhanceRodsModel(int maxRodsToAdd) => MaxRodsToAdd = maxRodsToAdd;

    public AvailableRodsModel? AvailableRodsModel { get; private set; }

    /// <summary>In the order in which they were put in.</summary>
    public List<RodModel> AddedRods { get; } = [];
    public int MaxRodsToAdd { get; }
    public bool MaxRodsAdded => AddedRods.Count == MaxRodsToAdd;
    public RodModel? SelectedRod => AvailableRodsModel?.SelectedRod;
    public UpdatableModelSignal SelectedRodChanged { get; } = new();
    public UpdatableModelSignal OrderChanged { get; } = new();

    public void Update(AvailableRodsModel availableRodsModel)
    {
        if (AvailableRodsModel is { } old)
        {
            old.Unregister(NotifyChanged);
            old.OrderChanged.Unregister(OrderChanged.NotifyChanged);
            old.SelectedRodChanged.Unregister(SelectedRodChanged.NotifyChanged);
        }
        Follow(availableRodsModel);
        AddedRods.Clear();
        NotifyChanged();
    }

    /// <returns>True when it was added.</returns>
    public bool AddOrRemoveRod(RodModel rod)
    {
        var isRemoved = AddedRods.Remove(rod);
        if (!isRemoved)
            AddedRods.Add(rod);
        TellOrder();
        return !isRemoved;
    }

    /// <summary>When all places are taken, it gets the last one.</summary>
    public void AddOrReplaceRod(RodModel? rod)
    {
        if (rod is not null && MaxRodsToAdd > 0)
        {
            if (MaxRodsAdded)
                AddedRods.RemoveAt(MaxRodsToAdd - 1);
            AddedRods.Add(rod);
        }
        TellOrder();
    }

    public void ClearAddedRods()
    {
        AddedRods.Clear();
        TellOrder();
    }

    public void UpdateSelectedRod(RodModel? rod) => AvailableRodsModel?.UpdateSelectedRod(rod);

    public override void Dispose()
    {
        base.Dispose();
        OrderChanged.Dispose();
    }

    void Follow(AvailableRodsModel rods)
    {
        AvailableRodsModel = rods;
        rods.Register(NotifyChanged);
        rods.OrderChanged.Register(OrderChanged.NotifyChanged);
        rods.SelectedRodChanged.Register(SelectedRodChanged.NotifyChanged);
    }

    void TellOrder()
    {
        OrderChanged.NotifyChanged();
        NotifyChanged();
    }
}
