namespace Tarnhook.Ui.Switches;

/// <summary>
/// Looks that are named by the members of an enumeration, so that a layout and the code behind it cannot disagree. A
/// member for which nothing is set shows the first one, which is also there from the beginning.
/// </summary>
public class StateSwitch<TState>() : StateSwitchPro(Enum.GetNames<TState>())
    where TState : struct, Enum
{
    bool isInitialized;

    /// <summary>The new look has been chosen; it may still be on its way.</summary>
    public event Action? stateChangeStarted;

    /// <summary>The new look is there.</summary>
    public event Action? stateChangeEnded
    {
        add => OnFinished += value;
        remove => OnFinished -= value;
    }

    /// <summary>The look in effect, from the moment it is asked for.</summary>
    public TState Current { get; private set; }

    public bool HasParameters(TState state) => UsedStates.Contains(state.ToString());

    /// <summary>Changes the look, in its time. The one in effect is left as it is.</summary>
    public void Switch(TState state)
    {
        if (!isInitialized || !EqualityComparer<TState>.Default.Equals(state, Current))
            Begin(state, ChangeState);
    }

    public void SwitchImmediately(TState state) => Begin(state, ChangeStateImmediately);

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
        where TTarget : class =>
        this.Change(part, get, set, blend, otherwise, [.. values.Select(v => (v.State.ToString(), v.Value))]);

    protected override void WhenCreated()
    {
        if (!isInitialized)
            SwitchImmediately(default);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        stateChangeStarted = null;
    }

    void Begin(TState state, Action<string> change)
    {
        isInitialized = true;
        Current = HasParameters(state) ? state : default;
        stateChangeStarted?.Invoke();
        change(Current.ToString());
    }
}
