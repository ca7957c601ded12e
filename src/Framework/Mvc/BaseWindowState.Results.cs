namespace Tarnhook.Framework.Mvc;

// What a window tells those who have opened it:
// ChangeState<ChooseState, ChooseModel>(model).RegisterForResult<LureModel>(Put).RegisterForClose(Refresh);
public abstract partial class BaseWindowState<TState, TController, TView, TModel, TViewModel, TContext>
{
    readonly WindowResults results = new();
    readonly DelayedActions toInvokeAfterActive = new();
    bool beforeCloseInvoked;

    /// <summary>The window closes. Raised once.</summary>
    public OrderedDelegate stateClosed { get; } = new();

    /// <summary>The window is gone. Raised once.</summary>
    public OrderedDelegate destroyed { get; } = new();

    TState This => (TState)(object)this;

    /// <summary>Calls back with the next result of this type, or of one derived from it.</summary>
    public TState RegisterForResult<T>(Action<T> onResult) => RegisterForResult(null, onResult);

    /// <inheritdoc cref="RegisterForResult{T}(Action{T})"/>
    public TState RegisterForResult<T>(Action onResult) => RegisterForResult<T>(null, onResult);

    /// <summary>The same, if it is this one.</summary>
    public TState RegisterForResult<T>(T expectedValue, Action<T> onResult) =>
        RegisterForResult<T>(result => Equals(expectedValue, result), onResult);

    /// <inheritdoc cref="RegisterForResult{T}(T, Action{T})"/>
    public TState RegisterForResult<T>(T expectedValue, Action onResult) =>
        RegisterForResult<T>(result => Equals(expectedValue, result), onResult);

    /// <summary>The same, if the condition holds for it.</summary>
    public TState RegisterForResult<T>(Func<T, bool>? predicate, Action<T> onResult)
    {
        results.Listen(predicate, onResult);
        return This;
    }

    /// <inheritdoc cref="RegisterForResult{T}(Func{T, bool}, Action{T})"/>
    public TState RegisterForResult<T>(Func<T, bool>? predicate, Action onResult)
    {
        results.Listen(predicate, onResult);
        return This;
    }

    /// <summary>Calls back once the window below is on top again.</summary>
    public TState RegisterForClose(Action? onResult)
    {
        results.ListenToClose(onResult);
        return This;
    }

    /// <summary>Listens to an event of the window, for as long as that lives.</summary>
    public TState RegisterForEvent(Func<TState, OrderedDelegate> selector, Action listener)
    {
        selector(This).Add(listener);
        return This;
    }

    /// <inheritdoc cref="RegisterForEvent(Func{TState, OrderedDelegate}, Action)"/>
    public TState RegisterForEvent<T>(Func<TState, OrderedDelegate<T>> selector, Action<T> listener)
    {
        selector(This).Add(listener);
        return This;
    }

    /// <inheritdoc cref="RegisterForEvent(Func{TState, OrderedDelegate}, Action)"/>
    public TState RegisterForEvent<T1, T2>(Func<TState, OrderedDelegate<T1, T2>> selector, Action<T1, T2> listener)
    {
        selector(This).Add(listener);
        return This;
    }

    /// <inheritdoc cref="RegisterForEvent(Func{TState, OrderedDelegate}, Action)"/>
    public TState RegisterForEvent<T1, T2, T3>(
        Func<TState, OrderedDelegate<T1, T2, T3>> selector,
        Action<T1, T2, T3> listener
    )
    {
        selector(This).Add(listener);
        return This;
    }

    /// <inheritdoc cref="RegisterForEvent(Func{TState, OrderedDelegate}, Action)"/>
    public TState RegisterForEvent<T1, T2, T3, T4>(
        Func<TState, OrderedDelegate<T1, T2, T3, T4>> selector,
        Action<T1, T2, T3, T4> listener
    )
    {
        selector(This).Add(listener);
        return This;
    }

    /// <summary>Passes an event of the window on to another one.</summary>
    public TState RegisterForEvent(Func<TState, OrderedDelegate> selector, OrderedDelegate other) =>
        RegisterForEvent(selector, other.Invoke);

    /// <inheritdoc cref="RegisterForEvent(Func{TState, OrderedDelegate}, OrderedDelegate)"/>
    public TState RegisterForEvent<T>(Func<TState, OrderedDelegate<T>> selector, OrderedDelegate<T> other) =>
        RegisterForEvent(selector, other.Invoke);

    /// <inheritdoc cref="RegisterForEvent(Func{TState, OrderedDelegate}, OrderedDelegate)"/>
    public TState RegisterForEvent<T1, T2>(
        Func<TState, OrderedDelegate<T1, T2>> selector,
        OrderedDelegate<T1, T2> other
    ) => RegisterForEvent(selector, other.Invoke);

    /// <inheritdoc cref="RegisterForEvent(Func{TState, OrderedDelegate}, OrderedDelegate)"/>
    public TState RegisterForEvent<T1, T2, T3>(
        Func<TState, OrderedDelegate<T1, T2, T3>> selector,
        OrderedDelegate<T1, T2, T3> other
    ) => RegisterForEvent(selector, other.Invoke);

    /// <inheritdoc cref="RegisterForEvent(Func{TState, OrderedDelegate}, OrderedDelegate)"/>
    public TState RegisterForEvent<T1, T2, T3, T4>(
        Func<TState, OrderedDelegate<T1, T2, T3, T4>> selector,
        OrderedDelegate<T1, T2, T3, T4> other
    ) => RegisterForEvent(selector, other.Invoke);

    /// <summary>The result is told when the window has closed.</summary>
    protected void SetResultAndRemain(object result)
    {
        results.Result = result;
        // For those who await it.
        Controller.Result = result;
    }

    /// <summary>The result is told at once; the window stays.</summary>
    protected void SetResultAndNotify(object result)
    {
        SetResultAndRemain(result);
        results.Tell();
    }

    /// <summary>The window closes with this result.</summary>
    protected void SetResultAndPopState(object result)
    {
        SetResultAndRemain(result);
        InvokeBeforeClose();
        StateMachine.Close(this);
    }

    /// <summary>Runs the action when the window is on top and stands still: now, or as soon as it does.</summary>
    protected void InvokeWhenStateIsActive(Action? onFinish)
    {
        toInvokeAfterActive.Add(onFinish);
        RunWhatWaits();
    }

    /// <summary>Once, before the window closes.</summary>
    protected virtual void BeforeClose() => stateClosed.Invoke();

    void InvokeBeforeClose()
    {
        if (beforeCloseInvoked)
            return;
        beforeCloseInvoked = true;
        BeforeClose();
    }

    void RunWhatWaits()
    {
        if (IsActive && Window is not { IsDuringStateAnimation: true })
            toInvokeAfterActive.Run();
    }

    void TellResults()
    {
        results.Result ??= Controller.Result;
        results.Tell();
        results.TellClosed();
    }
}
