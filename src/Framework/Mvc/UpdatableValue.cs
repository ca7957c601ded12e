using System.Runtime;
using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>One value that tells its listeners when it becomes another. It keeps none of their owners alive.</summary>
public class UpdatableModel<T> : IUpdatableModel<T>, IDisposable
{
    /// <summary>The listeners of one owner; they live only as long as he does, even where they refer to him.</summary>
    sealed class NotifyElement(object owner, List<Action<T>> listeners)
    {
        DependentHandle handle = new(owner, listeners);

        ~NotifyElement() => handle.Dispose();

        public bool IsOf(object owner) => ReferenceEquals(handle.Target, owner);

        public List<Action<T>>? Listeners
        {
            get
            {
                var (owner, listeners) = handle.TargetAndDependent;
                return owner.IsGone ? null : (List<Action<T>>)listeners!;
            }
        }

        public void Free()
        {
            handle.Dispose();
            GC.SuppressFinalize(this);
        }
    }

    /// <summary>Who is being notified now; a notification inside another stands behind it.</summary>
    static readonly List<Action<T>> running = [];

    readonly List<NotifyElement> notifyElements = [];
    readonly bool supportRefresh = true;
    T currentValue;
    bool disposed;

    public UpdatableModel() => currentValue = default!;

    public UpdatableModel(T value, bool refreshSupported = true)
    {
        currentValue = value;
        supportRefresh = refreshSupported;
    }

    public T Value
    {
        get => currentValue;
        set
        {
            if (Compare(currentValue, value))
                return;
            currentValue = value;
            NotifyChanged();
        }
    }

    public virtual bool SupportRefresh => supportRefresh;

    /// <summary>Always 0: a single value shows its state itself.</summary>
    public int UpdateCount => 0;

    public bool Compare(T a, T b) => EqualityComparer<T>.Default.Equals(a, b);

    public void SetDataWithoutNotify(T data) => currentValue = data;

    public void Register(object owner, Action<T> listener)
    {
        ArgumentNullException.ThrowIfNull(owner);
        // Who registers again has mostly done so just before.
        for (var i = notifyElements.Count - 1; i >= 0; i--)
            if (notifyElements[i].IsOf(owner) && notifyElements[i].Listeners is { } listeners)
            {
                listeners.Add(listener);
                return;
            }
        notifyElements.Add(new(owner, [listener]));
    }

    /// <summary>Removes the listener once from each owner who has it.</summary>
    public void Unregister(Action<T> listener)
    {
        var kept = 0;
        for (var i = 0; i < notifyElements.Count; i++)
        {
            var element = notifyElements[i];
            var listeners = element.Listeners;
            listeners?.Remove(listener);
            if (listeners is { Count: > 0 })
                notifyElements[kept++] = element;
            else
                element.Free();
        }
        notifyElements.RemoveRange(kept, notifyElements.Count - kept);
    }

    public void NotifyChanged()
    {
        var first = running.Count;
        var kept = 0;
        for (var i = 0; i < notifyElements.Count; i++)
        {
            var element = notifyElements[i];
            if (element.Listeners is { } listeners)
            {
                running.AddRange(listeners);
                notifyElements[kept++] = element;
            }
            else
                element.Free();
        }
        notifyElements.RemoveRange(kept, notifyElements.Count - kept);

        var end = running.Count;
        for (var i = first; i < end; i++)
            try
            {
                running[i]?.Invoke(currentValue);
            }
            catch (Exception e)
            {
                Faults.Report(e, running[i]);
            }
        running.RemoveRange(first, end - first);
    }

    public void ManuallyNotifyListeners() => NotifyChanged();

    public void ClearListeners()
    {
        foreach (var element in notifyElements)
            element.Free();
        notifyElements.Clear();
    }

    public void Dispose()
    {
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    protected virtual void Dispose(bool disposing)
    {
        if (disposed)
            return;
        if (disposing)
            ClearListeners();
        disposed = true;
    }
}
