using System.Reflection;

namespace Tarnhook.Ui.Switches;

/// <summary>On a member: the look that an element has from the beginning, in place of the first member.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DefaultStateAttribute : Attribute;

/// <summary>
/// Looks that are named by the members of an enumeration, so that a layout and the code behind it cannot disagree. A
/// member for which nothing is set shows the default one, which is also there from the beginning.
/// </summary>
public class StateSwitch<TState>() : StateSwitchPro(Enum.GetNames<TState>())
    where TState : struct, Enum
{
    static readonly TState usualState = typeof(TState)
        .GetFields()
        .FirstOrDefault(f => f.GetCustomAttribute<DefaultStateAttribute>() is not null)
        ?.GetValue(null)
        is TState marked
        ? marked
        : default;

    bool isInitialized;

    /// <summary>The new look has been chosen; it may still be on its way.</summary>
    public event Action? stateChangeStarted;

    /// <summary>The new look is there.</summary>
    public event Action? stateChangeEnded
    {
        add => OnFinished += value;
        remove => OnFinished -= value;
    }

    public TState DefaultState { get; init; } = usualState;

    /// <summary>Curves may carry a value beyond its end, and what has no way between changes when the transition begins.</summary>
    protected override bool IsFree => true;

    /// <summary>The look in effect, from the moment it is asked for.</summary>
    public TState Current { get; private set; }

    public bool HasParameters(TState state) => Uses(state.ToString());

    /// <summary>Changes the look, in its time. The one in effect is left as it is.</summary>
    public void Switch(TState state)
    {
        if (!isInitialized || !EqualityComparer<TState>.Default.Equals(Shown(state), Current))
            Begin(state, ChangeState);
    }

    /// <summary>The look is there at once, also when it was still on its way.</summary>
    public void SwitchImmediately(TState state) => Begin(state, Arrive);

    /// <summary>Plays the change to a look again, also when it is there.</summary>
    public void ForceSwitch(TState state) => Begin(state, Replay);

    /// <summary>The part is there only in these states.</summary>
    public StateSwitch<TState> Show(INode part, params TState[] states) =>
        SwitchBuilder.Show(this, part, [.. states.Select(state => state.ToString())]);

    /// <summary>A property that has another value in some states.</summary>
    /// <param name="blend">See <see cref="Blends"/>; without it the value jumps half-way through a transition.</param>
    public StateSwitch<TState> Set<TTarget, TValue>(
        TTarget part,
        Func<TTarget, TValue> get,
        Action<TTarget, TValue> set,
        Func<TValue, TValue, float, TValue>? blend,
        TValue otherwise,
        params (TState State, TValue Value)[] values
    )
        where TTarget : class
    {
        var named = new (string, TValue)[values.Length];
        for (var i = 0; i < values.Length; i++)
            named[i] = (values[i].State.ToString(), values[i].Value);
        return this.Change(part, get, set, blend, otherwise, named);
    }

    protected override void WhenCreated()
    {
        if (!isInitialized)
            SwitchImmediately(DefaultState);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        stateChangeStarted = null;
    }

    TState Shown(TState state) => HasParameters(state) ? state : DefaultState;

    void Begin(TState state, Action<string> change)
    {
        isInitialized = true;
        Current = Shown(state);
        stateChangeStarted?.Invoke();
        change(Current.ToString());
    }
}
