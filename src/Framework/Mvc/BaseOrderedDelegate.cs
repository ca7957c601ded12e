using Tarnhook.Engine;

namespace Tarnhook.Framework.Mvc;

/// <summary>The part of an ordered delegate that does not depend on its values: modes, saved value, trace.</summary>
public abstract class BaseOrderedDelegate : IBaseOrderedDelegate, IBaseDispatchDelegate
{
    static int nextId;

    readonly int id = nextId++;
    string name = "";
    OrderedDelegateDebugMode debugMode;
    private protected ArgumentsConverterDelegate? argumentsConverter;
    private protected OrderedDelegateMode mode;
    private protected OrderedDelegateThreadingMode threadingMode;
    private protected bool isDestroyed;
    private protected volatile bool waitingForInvocation;
    bool clearAfterInvocation;

    private protected BaseOrderedDelegate() { }

    /// <summary>It has fired since it was made or last cleared.</summary>
    public bool HasValue { get; private protected set; }
    public abstract int Count { get; }
    public bool IsEmpty => Count == 0;

    private protected bool IsTraced => debugMode == OrderedDelegateDebugMode.Full;
    private protected bool KeepsValue =>
        mode is OrderedDelegateMode.SavedState or OrderedDelegateMode.SavedStateAndClear;

    public void DoAdd(Delegate? value) => DoAdd(OrderedDelegatePriority.Default, value);

    public abstract void DoAdd(
        int priority,
        Delegate? value,
        Predicate? condition = null,
        Delegate? parametrizedCondition = null,
        object? guard = null,
        bool hasGuard = false
    );

    public abstract void DoRemove(Delegate? value);

    /// <summary>Runs the listeners now, on this thread.</summary>
    public abstract void InvokeImmediate(object?[] p);

    public void ClearListeners()
    {
        DropListeners();
        LogDebug("Clear listeners");
    }

    public void ClearValue()
    {
        HasValue = false;
        DropValue();
        LogDebug("Clear value");
    }

    /// <summary>Forgets listeners and saved value; an invocation that still waits for the main thread reaches its listeners first.</summary>
    public void Clear()
    {
        if (waitingForInvocation)
        {
            clearAfterInvocation = true;
            return;
        }
        ClearValue();
        ClearListeners();
    }

    /// <summary>Clears it and makes it deaf for good.</summary>
    public void Destroy()
    {
        ClearValue();
        ClearListeners();
        isDestroyed = true;
        LogDebug("Destroy");
    }

    private protected abstract void DropListeners();
    private protected abstract void DropValue();

    private protected void FinishInvocation()
    {
        if (mode is OrderedDelegateMode.Clear or OrderedDelegateMode.SavedStateAndClear || clearAfterInvocation)
        {
            clearAfterInvocation = false;
            DropListeners();
        }
    }

    protected void LogDebug(string log)
    {
        if (IsTraced)
            EngineLog.Write(LogKind.Log, $"[ORDERED DELEGATE, {id}, {name}] {log}");
    }

    protected void UpdateMode(OrderedDelegateMode m) => mode = m;

    protected void UpdateThreadingMode(OrderedDelegateThreadingMode m) => threadingMode = m;

    protected void UpdateDebugMode(OrderedDelegateDebugMode m) => debugMode = m;

    protected void UpdateName(string n) => name = n;

    protected void UpdateValueConverter(ArgumentsConverterDelegate converter) => argumentsConverter = converter;
}
