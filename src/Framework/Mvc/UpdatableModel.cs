using System.Numerics;

namespace Tarnhook.Framework.Mvc;

/// <summary>The base of the game's models: tells its listeners when something in it has changed.</summary>
public class UpdatableModel : IUpdatableModel
{
    const float SameVector = 1e-5f * 1e-5f;

    readonly OrderedDelegate update = new();
    int lockCount;
    int updateCount;

    public IOrderedDelegate ModelUpdated => update;
    public virtual int UpdateCount => updateCount;
    public bool IsLocked => lockCount > 0;
    public virtual bool SupportRefresh => true;
    protected virtual bool NotifyAfterUnlock => true;

    public void Register(Action listener) => update.Add(listener);

    public void Unregister(Action listener) => update.Remove(listener);

    public virtual void NotifyChanged()
    {
        if (IsLocked)
            return;
        unchecked
        {
            updateCount++;
        }
        update.Invoke();
    }

    /// <summary>Keeps changes to itself until <see cref="Unlock"/>, which tells them as one.</summary>
    public void Lock() => lockCount++;

    public void Unlock()
    {
        lockCount--;
        if (NotifyAfterUnlock)
            NotifyChanged();
    }

    public virtual void Dispose() => update.Clear();

    /// <summary>For a model that follows others only while it is followed: told before the first listener comes, and after the last has gone.</summary>
    protected void WhenHeard(Action<bool> changed) => update.HeardChanged = changed;

    /// <summary>Stores a value in a field and tells it, if it differs. Objects are compared by identity, texts by content.</summary>
    protected bool UpdateValue<T>(ref T field, T value)
    {
        var same =
            typeof(T).IsValueType || typeof(T) == typeof(string)
                ? EqualityComparer<T>.Default.Equals(field, value)
                : ReferenceEquals(field, value);
        return !same && Store(out field, value);
    }

    // A number that is none differs from everything, itself included.
    protected bool UpdateValue(ref float field, float value) => field != value && Store(out field, value);

    protected bool UpdateValue(ref double field, double value) => field != value && Store(out field, value);

    protected bool UpdateValue(ref Vector2 field, Vector2 value) =>
        !(Vector2.DistanceSquared(field, value) < SameVector) && Store(out field, value);

    protected bool UpdateValue(ref Vector3 field, Vector3 value) =>
        !(Vector3.DistanceSquared(field, value) < SameVector) && Store(out field, value);

    /// <summary>The field keeps its own list and takes over the elements.</summary>
    protected bool UpdateValue<T>(ref List<T> field, List<T> value)
    {
        ArgumentNullException.ThrowIfNull(field);
        ArgumentNullException.ThrowIfNull(value);
        if (Same(field, value))
            return false;
        field.Clear();
        field.AddRange(value);
        NotifyChanged();
        return true;
    }

    bool Store<T>(out T field, T value)
    {
        field = value;
        NotifyChanged();
        return true;
    }

    static bool Same<T>(List<T> a, List<T> b)
    {
        if (a.Count != b.Count)
            return false;
        for (var i = 0; i < a.Count; i++)
            if (!EqualityComparer<T>.Default.Equals(a[i], b[i]))
                return false;
        return true;
    }
}

/// <summary>A change that has no state to show again.</summary>
public class UpdatableModelSignal : IUpdatableModel
{
    readonly OrderedDelegate update = new();
    int lockCount;

    public IOrderedDelegate ModelUpdated => update;
    public int UpdateCount { get; private set; }
    public virtual bool SupportRefresh => false;

    public void Register(Action listener) => update.Add(listener);

    public void Unregister(Action listener) => update.Remove(listener);

    public void NotifyChanged()
    {
        if (lockCount > 0)
            return;
        unchecked
        {
            UpdateCount++;
        }
        update.Invoke();
    }

    public void Lock() => lockCount++;

    public void Unlock()
    {
        lockCount--;
        NotifyChanged();
    }

    public virtual void Dispose() => update.Clear();
}
