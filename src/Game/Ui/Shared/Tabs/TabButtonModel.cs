namespace Tarnhook.Ui.Shared;

/// <summary>One tab of a group, whatever its value is.</summary>
public abstract class TabButtonModel : UpdatableModel
{
    public int Priority { get; private set; }
    public abstract bool IsSelected { get; }
    public UpdatableModel<IAmountNotification?> NotificationCounter { get; } = new(null);
    public bool HasNotification => NotificationCounter.Value is not null;

    /// <summary>As it is shown.</summary>
    public string? Text { get; protected init; }

    /// <summary>None for a tab that is always open.</summary>
    public ILockFeatureModel? LockFeatureModel { get; protected init; }

    public TabButtonModel WithNotification(IAmountNotification? notificationModel)
    {
        NotificationCounter.Value = notificationModel;
        return this;
    }

    public TabButtonModel WithPriority(int priority)
    {
        Priority = priority;
        return this;
    }

    public abstract void Select();

    /// <summary>Tells that the tab was tapped, also when it is the selected one.</summary>
    public abstract void PureSelect();

    /// <summary>Follows the selected value from now on.</summary>
    public abstract void Run();
    public abstract void Stop();
}

/// <summary>One tab: all tabs of a group share the model of the selected value.</summary>
public class TabButtonModel<T> : TabButtonModel
{
    readonly UpdatableModel<T> selected;
    readonly UpdatableModel<T>? pureSelected;
    bool isSelected;

    public TabButtonModel(
        T value,
        UpdatableModel<T> selected,
        string? text = null,
        LockFeatureType? lockFeature = null,
        UpdatableModel<T>? pureSelected = null
    )
    {
        Value = value;
        this.selected = selected;
        this.pureSelected = pureSelected;
        Text = text;
        LockFeatureModel = lockFeature is { } type ? LockFeature.GetLockModel(type) : null;
        OnSelectionChanged(selected.Value);
    }

    public T Value { get; }
    public T CurrentlySelected => selected.Value;
    public override bool IsSelected => isSelected;

    public override void Select() => selected.Value = Value;

    public override void PureSelect()
    {
        pureSelected?.SetDataWithoutNotify(Value);
        pureSelected?.NotifyChanged();
    }

    public override void Run()
    {
        selected.Register(this, OnSelectionChanged);
        OnSelectionChanged(selected.Value);
    }

    public override void Stop() => selected.Unregister(OnSelectionChanged);

    void OnSelectionChanged(T value) => UpdateValue(ref isSelected, EqualityComparer<T>.Default.Equals(value, Value));
}

/// <summary>A tab with a picture.</summary>
public class IconTabButtonModel<T>(
    ILoadEntry iconLoadEntry,
    T value,
    UpdatableModel<T> selected,
    string? text = null,
    LockFeatureType? lockFeature = null
) : TabButtonModel<T>(value, selected, text, lockFeature)
{
    public ILoadEntry IconLoadEntry => iconLoadEntry;
}

/// <summary>A tab that may be there for a while only, or not yet.</summary>
public class TimerTabButtonModel<T> : TabButtonModel<T>
{
    public TimerTabButtonModel(
        TimeModel timeModel,
        T value,
        UpdatableModel<T> selected,
        string? text = null,
        LockFeatureType? lockFeature = null
    )
        : base(value, selected, text, lockFeature) => TimeModel = timeModel;

    public TimerTabButtonModel(
        T value,
        UpdatableModel<T> selected,
        string? text = null,
        LockFeatureType? lockFeature = null
    )
        : base(value, selected, text, lockFeature) { }

    /// <summary>When its time is over.</summary>
    public TimeModel? TimeModel { get; }
    public bool HasTimer => TimeModel is not null;
    public bool IsLockedByTime { get; set; }

    public void SetLock(bool locked) => IsLockedByTime = locked;
}

/// <summary>A tab that only opens for a player whose clan plays a match.</summary>
public sealed class CupTabButtonModel(
    string value,
    UpdatableModel<string> selected,
    string? text = null,
    LockFeatureType? lockFeature = null
) : TabButtonModel<string>(value, selected, text, lockFeature)
{
    public Func<bool>? IsAvailableCheck { get; private set; }
    public Func<bool>? HasActiveMatchCheck { get; private set; }

    public CupTabButtonModel WithAvailabilityCheck(Func<bool> check)
    {
        IsAvailableCheck = check;
        return this;
    }

    public CupTabButtonModel WithActiveMatchCheck(Func<bool> check)
    {
        HasActiveMatchCheck = check;
        return this;
    }
}
