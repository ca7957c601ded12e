namespace Tarnhook.Framework.Mvc;

/// <summary>An event that fires once: each listener is called exactly once, at the resolution or, if it comes later, at once.</summary>
public sealed class PromiseDelegate : OrderedDelegateCore<PromiseDelegate, Action, NoValues>
{
    private protected override Action Relay => Resolve;

    public bool IsResolved { get; private set; }

    public void Resolve()
    {
        IsResolved = true;
        DoInvoke(default);
        Clear();
    }

    public override void DoAdd(
        int priority,
        Delegate? value,
        Predicate? condition = null,
        Delegate? parametrizedCondition = null,
        object? guard = null,
        bool hasGuard = false
    )
    {
        if (!IsResolved)
            base.DoAdd(priority, value, condition, parametrizedCondition, guard, hasGuard);
        else if (!isDestroyed)
        {
            // On its own: the others have had their call, or are just having it.
            var late = new OrderedDelegate().WithThreadingMode(threadingMode);
            late.DoAdd(priority, value, condition, parametrizedCondition, guard, hasGuard);
            late.Invoke();
        }
    }
}

/// <inheritdoc cref="PromiseDelegate"/>
public sealed class PromiseDelegate<T> : OrderedDelegateCore<PromiseDelegate<T>, Action<T>, Values<T>>
{
    T? result;

    private protected override Action<T> Relay => Resolve;

    public bool IsResolved { get; private set; }

    public void Resolve(T value)
    {
        result = value;
        IsResolved = true;
        DoInvoke(new(value));
        Clear();
    }

    public override void DoAdd(
        int priority,
        Delegate? value,
        Predicate? condition = null,
        Delegate? parametrizedCondition = null,
        object? guard = null,
        bool hasGuard = false
    )
    {
        if (!IsResolved)
            base.DoAdd(priority, value, condition, parametrizedCondition, guard, hasGuard);
        else if (!isDestroyed)
        {
            // On its own: the others have had their call, or are just having it.
            var late = new OrderedDelegate<T>().WithThreadingMode(threadingMode);
            late.DoAdd(priority, value, condition, parametrizedCondition, guard, hasGuard);
            late.Invoke(result!);
        }
    }
}
