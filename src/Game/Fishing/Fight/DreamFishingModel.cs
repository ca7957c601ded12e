using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fight;

/// <summary>A fish that grows beyond itself on the hook: what it is now, against what it would have been.</summary>
public sealed class DreamFishingModel : UpdatableModel
{
    public bool Triggered { get; private set; }
    public float ComparableWeight { get; private set; }
    public int BestMinPoints { get; private set; }
    public int BestMaxPoints { get; private set; }
    public int ComparableMinPoints { get; private set; }
    public int ComparableMaxPoints { get; private set; }
    public float ComparablePoints { get; private set; }
    public float ComparableScReward { get; private set; }

    public static DreamFishingModel FromProto(StartDreamFishingFishInfo? proto)
    {
        var model = new DreamFishingModel();
        model.Update(proto);
        return model;
    }

    /// <summary>The cast; a fish without a record is an ordinary one.</summary>
    public void Update(StartDreamFishingFishInfo? proto)
    {
        Triggered = proto?.triggered ?? false;
        ComparableWeight = proto?.comparableWeight ?? 0;
        BestMinPoints = proto?.bestMinPoints ?? 0;
        BestMaxPoints = proto?.bestMaxPoints ?? 0;
        ComparableMinPoints = proto?.comparableMinPoints ?? 0;
        ComparableMaxPoints = proto?.comparableMaxPoints ?? 0;
        NotifyChanged();
    }

    /// <summary>The catch.</summary>
    public void Update(SuccessFinishDreamFishingFishInfo? proto)
    {
        ComparablePoints = proto?.comparablePoints ?? 0;
        ComparableScReward = proto?.comparableSCReward ?? 0;
        NotifyChanged();
    }
}
