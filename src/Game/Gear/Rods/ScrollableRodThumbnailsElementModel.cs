using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>Rods in one or more titled groups.</summary>
public class ScrollableRodThumbnailsElementModel : UpdatableModel
{
    public ScrollableRodThumbnailsElementModel(
        EnhanceRodsModel enhanceRodsModel,
        RodThumbnailFlags options,
        List<Predicate<RodModel>>? rodFilters = null,
        List<string>? rodRowsNames = null
    )
    {
        EnhanceRodsModel = enhanceRodsModel;
        Options = options;
        RodFilters = rodFilters ?? [];
        RodRowsNames = rodRowsNames ?? [];
        enhanceRodsModel.Register(NotifyChanged);
    }

    public EnhanceRodsModel EnhanceRodsModel { get; }
    public RodThumbnailFlags Options { get; private set; }

    /// <summary>One for each group; a rod comes into the first that takes it. Without any there is one group for all.</summary>
    public List<Predicate<RodModel>> RodFilters { get; }

    /// <summary>The keys of the groups' titles.</summary>
    public List<string> RodRowsNames { get; }
    public bool AllowSelectingRods => Options.HasFlag(RodThumbnailFlags.ALLOW_SELECTION);
    public bool AllowAddButtons => Options.HasFlag(RodThumbnailFlags.ALLOW_ADD_BUTTONS);

    public void UpdateSelectedRod(RodModel? rod)
    {
        if (AllowSelectingRods)
            EnhanceRodsModel.UpdateSelectedRod(rod);
    }

    public void SetOption(RodThumbnailFlags option, bool value)
    {
        Options = value ? Options | option : Options & ~option;
        NotifyChanged();
    }

    /// <summary>The rods of each group, in their order.</summary>
    public List<List<RodModel>> GetGroups()
    {
        var groups = Enumerable.Range(0, Math.Max(1, RodFilters.Count)).Select(_ => new List<RodModel>()).ToList();
        foreach (var rod in EnhanceRodsModel.AvailableRodsModel?.Rods ?? [])
        {
            var group = RodFilters.Count == 0 ? 0 : RodFilters.FindIndex(filter => filter(rod));
            if (group >= 0)
                groups[group].Add(rod);
        }
        return groups;
    }

    public override void Dispose()
    {
        base.Dispose();
        EnhanceRodsModel.Unregister(NotifyChanged);
        RodFilters.Clear();
    }
}
