namespace Tarnhook.Ui.Shared;

/// <summary>Who wants to know of a click. A listener that fails stops no other.</summary>
public sealed class ButtonClickedEvent
{
    readonly List<Action> listeners = [];

    public void AddListener(Action listener) => listeners.Add(listener);

    public void RemoveListener(Action listener) => listeners.RemoveAll(l => l == listener);

    public void RemoveAllListeners() => listeners.Clear();

    public void Invoke()
    {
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
