using Tarnhook.Player;

namespace Tarnhook.Gear;

/// <summary>Whether a lure is used with a rod, and who wanted it so.</summary>
public enum LureThumbnailAssignState
{
    BASIC = 0,
    ASSIGNED_MANUALLY = 1,
    ASSIGNED_AUTOMATICALLY = 2,
    NOT_ASSIGNED = 3,
}

/// <summary>A lure beside a rod.</summary>
public sealed class NewLureThumbnailModel : UpdatableModel
{
    public NewLureThumbnailModel() { }

    public NewLureThumbnailModel(LureModel lure, RodModel rod) =>
        Setup(
            lure,
            rod.IsLureForcedAssigned(lure.Id) ? LureThumbnailAssignState.ASSIGNED_MANUALLY
                : rod.IsLureAssigned(lure.Id) ? LureThumbnailAssignState.ASSIGNED_AUTOMATICALLY
                : LureThumbnailAssignState.NOT_ASSIGNED
        );

    public LureThumbnailAssignState AssignState { get; private set; }
    public LureModel? LureModel { get; private set; }
    public bool IsAssigned => AssignState != LureThumbnailAssignState.NOT_ASSIGNED;

    public void Setup(LureModel lure, LureThumbnailAssignState assignState)
    {
        AssignState = assignState;
        LureModel?.Unregister(NotifyChanged);
        LureModel = lure;
        lure.Register(NotifyChanged);
        NotifyChanged();
    }

    public override void Dispose()
    {
        base.Dispose();
        LureModel?.Unregister(NotifyChanged);
        LureModel = null;
    }
}
