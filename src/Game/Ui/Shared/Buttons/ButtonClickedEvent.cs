/*
 * Keeps the listeners of a button and calls them in the order they were added, whether they came
 * through the methods, the operators or a dispatcher.
 */
namespace Tarnhook.Ui.Shared;

/// <summary>Who wants to know of a click. A listener that fails stops no other.</summary>
public sealed class ButtonClickedEvent : IDispatchDelegate
{
    readonly List<Action> listeners = [];

    public int Count => listeners.Count;

    public void AddListener(Action listener) => listeners.Add(listener);

    /// <summary>
    /// Adding does not look for duplicates, but this takes out all equal entries at once.
    /// </summary>
    public void RemoveListener(Action listener) => listeners.RemoveAll(l => l == listener);

    // For the dispatcher of a controller: Dispatcher.RegisterEvent(View.button.OnClick, Open)
    void IBaseDispatchDelegate.DoAdd(Delegate? value) => AddListener((Action)value!);

    /// <summary>
    /// Only the listener counts here: priority, condition and guard have no effect. A delegate that
    /// is not an Action fails in the cast.
    /// </summary>
    void IBaseDispatchDelegate.DoAdd(
        int priority,
        Delegate? value,
        Predicate? condition,
        Delegate? parametrizedCondition,
        object? guard,
        bool hasGuard
    ) => AddListener((Action)value!);

    void IBaseDispatchDelegate.DoRemove(Delegate? value) => RemoveListener((Action)value!);

    public void Invoke()
    {
        // Goes through a copy, so a listener may add or remove others. One removed meanwhile is
        // still called in this round.
        foreach (var listener in listeners.ToArray())
            try
            {
                listener();
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
    }

    /// <summary>
    /// Changes the event itself and returns it, so += makes no new one.
    /// </summary>
    public static ButtonClickedEvent operator +(ButtonClickedEvent to, Action listener)
    {
        to.AddListener(listener);
        return to;
    }

    public static ButtonClickedEvent operator -(ButtonClickedEvent from, Action listener)
    {
        from.RemoveListener(listener);
        return from;
    }
}
