using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>What a thumbnail of a rod lets the player do.</summary>
[Flags]
public enum RodThumbnailFlags
{
    ALLOW_NOTHING = 0,
    ALLOW_SELECTION = 1,
    ALLOW_REPLACING_ADDED = 2,
    ALLOW_ADD_BUTTONS = 4,
    ALLOW_EVERYTHING = 7,
    DEFAULT = 1,
}

/// <summary>A rod in a list, or an empty place for one.</summary>
public sealed class NewRodThumbnailModel : UpdatableModel, IModelListener
{
    public enum SizeValues
    {
        NORMAL = 0,
        BIG = 1,
    }

    int? levelOverride;
    bool isRegistered;

    /// <param name="enhance">The rods that are being chosen from, if any.</param>
    public NewRodThumbnailModel(
        RodModel? rod,
        EnhanceRodsModel? enhance = null,
        RodThumbnailFlags options = RodThumbnailFlags.DEFAULT,
        SizeValues size = SizeValues.NORMAL
    )
    {
        EnhanceRodsModel = enhance;
        Register();
        Show(rod);
        Options = options;
        Size = size;
    }

    public EnhanceRodsModel? EnhanceRodsModel { get; private set; }
    public RodModel? RodModel { get; private set; }
    public RodThumbnailFlags Options { get; private set; }
    public SizeValues Size { get; private set; }
    public bool IsEmpty => RodModel is null;
    public bool AllowSelecting => Options.HasFlag(RodThumbnailFlags.ALLOW_SELECTION);
    public bool AllowReplacingAdded => Options.HasFlag(RodThumbnailFlags.ALLOW_REPLACING_ADDED);
    public bool UseAddButtons => Options.HasFlag(RodThumbnailFlags.ALLOW_ADD_BUTTONS);
    public bool IsSelected =>
        AllowSelecting
        && RodModel is not null
        && EnhanceRodsModel?.SelectedRod is { } selected
        && selected.InstanceId == RodModel.InstanceId;
    public bool IsAdded => RodModel is not null && EnhanceRodsModel?.AddedRods.Contains(RodModel) == true;
    public int Level => levelOverride ?? RodModel?.Level ?? 0;
    public bool LevelOverridden => levelOverride is not null;

    public void Setup(EnhanceRodsModel? enhance, RodModel? rod)
    {
        if (!ReferenceEquals(enhance, EnhanceRodsModel))
            Unregister();
        EnhanceRodsModel = enhance;
        UpdateRodModel(rod);
    }

    public void UpdateRodModel(RodModel? rod)
    {
        if (ReferenceEquals(rod, RodModel))
            return;
        Show(rod);
        NotifyChanged();
    }

    public void SetSize(SizeValues size)
    {
        if (size == Size)
            return;
        Size = size;
        NotifyChanged();
    }

    public void SetLevelOverride(int? level)
    {
        if (level == levelOverride)
            return;
        levelOverride = level;
        NotifyChanged();
    }

    public void Register()
    {
        if (isRegistered)
            return;
        isRegistered = true;
        EnhanceRodsModel?.SelectedRodChanged.Register(NotifyChanged);
    }

    public void Unregister()
    {
        isRegistered = false;
        EnhanceRodsModel?.SelectedRodChanged.Unregister(NotifyChanged);
    }

    public override void Dispose()
    {
        Unregister();
        Show(null);
        base.Dispose();
        EnhanceRodsModel = null;
    }

    void Show(RodModel? rod)
    {
        RodModel?.Unregister(NotifyChanged);
        RodModel = rod;
        rod?.Register(NotifyChanged);
    }
}
