using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Common;

/// <summary>A number of things that wait for the player: what a badge shows.</summary>
public interface IAmountNotification : IUpdatableModel
{
    int GetAmountNotification();
}

/// <summary>A number that its owner sets.</summary>
public class SimpleAmountNotification(int initValue = 0) : IAmountNotification
{
    int value = initValue;

    public IOrderedDelegate ModelUpdated { get; set; } = new OrderedDelegate();
    public int UpdateCount { get; set; }
    public bool SupportRefresh => true;

    public int Value
    {
        get => value;
        set
        {
            if (this.value == value)
                return;
            this.value = value;
            NotifyChanged();
        }
    }

    public int GetAmountNotification() => value;

    public void Register(Action listener) => ModelUpdated.Add(listener);

    public void Unregister(Action listener) => ModelUpdated.Remove(listener);

    public void NotifyChanged()
    {
        UpdateCount++;
        ((IDispatchDelegate)ModelUpdated).Invoke();
    }
}

/// <summary>A number that never changes.</summary>
public sealed class MockAmountNotification(int mockAmount) : UpdatableModel, IAmountNotification
{
    public int GetAmountNotification() => mockAmount;
}

/// <summary>The sum of other numbers, counters among them.</summary>
/// <remarks>
/// It follows them only while somebody follows it, and counts when asked otherwise: what a window sums up
/// goes with the window, though the numbers stay.
/// </remarks>
public class AmountNotificationCounter : UpdatableModel, IAmountNotification
{
    readonly List<IAmountNotification> data = [];
    bool isFollowing;
    int cachedValue;
    ILockFeatureModel? lockFeatureModel;

    public AmountNotificationCounter() => WhenHeard(Follow);

    public AmountNotificationCounter(params IEnumerable<IAmountNotification> sources)
        : this() => Add(sources);

    public override int UpdateCount
    {
        get
        {
            CountIfAsked();
            return base.UpdateCount;
        }
    }

    public void Add(IAmountNotification source) => Add(source, true);

    /// <param name="update">False puts off the new sum to the next change.</param>
    public void Add(IAmountNotification source, bool update)
    {
        // One removal drops all subscriptions of a listener, so a source that is listed twice is subscribed once.
        if (isFollowing && !data.Contains(source))
            source.ModelUpdated.Add(OnModelUpdated);
        data.Add(source);
        if (update)
            OnModelUpdated();
    }

    public void Add<T>(IEnumerable<T> sources)
        where T : IAmountNotification
    {
        foreach (var source in sources)
            Add(source, false);
        OnModelUpdated();
    }

    public void Set(IAmountNotification source)
    {
        Clear();
        Add(source, true);
    }

    public void Set<T>(IEnumerable<T> sources)
        where T : IAmountNotification
    {
        Clear();
        Add(sources);
    }

    public void Remove(IAmountNotification source) => Remove(source, true);

    public void Remove(IAmountNotification source, bool update)
    {
        if (data.Remove(source) && !data.Contains(source))
            source.ModelUpdated.Remove(OnModelUpdated);
        if (update)
            OnModelUpdated();
    }

    public void Remove<T>(IEnumerable<T> sources)
        where T : IAmountNotification
    {
        foreach (var source in sources)
            Remove(source, false);
        OnModelUpdated();
    }

    public void Clear()
    {
        for (var i = data.Count - 1; i >= 0; i--)
            Remove(data[i], false);
        OnModelUpdated();
    }

    /// <summary>While the feature is locked, the badge shows nothing.</summary>
    public AmountNotificationCounter WithFeatureLock(LockFeatureType lockFeatureType)
    {
        lockFeatureModel?.ModelUpdated.Remove(NotifyChanged);
        lockFeatureModel = LockFeature.GetLockModel(lockFeatureType);
        lockFeatureModel.ModelUpdated.Add(NotifyChanged);
        return this;
    }

    public virtual int GetAmountNotification() => GetAmount();

    public virtual int GetAmount()
    {
        CountIfAsked();
        return lockFeatureModel is { Locked: true } ? 0 : cachedValue;
    }

    public override void Dispose()
    {
        lockFeatureModel?.ModelUpdated.Remove(NotifyChanged);
        base.Dispose();
    }

    void Follow(bool heard)
    {
        isFollowing = heard;
        foreach (var source in data.Distinct())
            if (heard)
                source.ModelUpdated.Add(OnModelUpdated);
            else
                source.ModelUpdated.Remove(OnModelUpdated);
        if (heard)
            OnModelUpdated();
    }

    void CountIfAsked()
    {
        if (!isFollowing)
            OnModelUpdated();
    }

    void OnModelUpdated()
    {
        var sum = 0;
        for (var i = 0; i < data.Count; i++)
            sum += data[i].GetAmountNotification();
        UpdateValue(ref cachedValue, sum);
    }
}

/// <summary>Whether something new has come about since the player last looked.</summary>
public interface IProgressNotification
{
    event Action? progressUpdate;
    bool HasProgress { get; }
    void ClearProgress();
}
