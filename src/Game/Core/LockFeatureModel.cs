using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook;

/// <summary>Whether a feature or a thing is locked for the player now, and whether he may see that there is a lock.</summary>
public class LockFeatureModel : UpdatableModel, ILockFeatureModel
{
    readonly LockFeatureContentModel? contentItem;
    bool locked;
    bool showLock;

    /// <param name="contentItem">None for a lock that the design data does not know.</param>
    public LockFeatureModel(LockFeatureContentModel? contentItem, bool locked)
    {
        this.contentItem = contentItem;
        Locked = locked;
    }

    public bool Locked
    {
        get => locked;
        set => UpdateValue(ref locked, value);
    }

    /// <summary>The feature shows with its lock on; otherwise it is hidden until it opens.</summary>
    public bool ShowLock
    {
        get => showLock;
        set => UpdateValue(ref showLock, value);
    }

    public LockFeatureType Type => contentItem?.Type ?? LockFeatureType.NONE;
    public LockStrategyContentModel? Strategy => contentItem?.LockStrategy;
    public int UnlockValue => Strategy?.UnlockValue ?? 0;
    public string Hint => contentItem?.Hint ?? "";
    public IReadOnlyList<DictStringItemProto> AdditionalHints => contentItem?.AdditionalHints ?? [];

    public string HintFor(string place) =>
        AdditionalHints.FirstOrDefault(hint => place.Length > 0 && hint.id == place)?.value ?? Hint;

    public string Id => contentItem?.Id ?? "";
    public bool IsFeatureVisible => !locked || showLock;
    public bool IsLockedAndVisible => locked && showLock;
    public bool HideWhenLocked => !showLock;
}
