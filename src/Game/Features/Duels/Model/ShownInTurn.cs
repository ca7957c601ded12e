namespace Tarnhook.Features.Duels;

/// <summary>
/// Things that are shown one after another, each for its time. It stands in the model, since the windows of a match come
/// and go: whichever is open looks at what is shown now.
/// </summary>
public sealed class ShownInTurn<T>
    where T : class
{
    readonly Queue<(T Item, float Seconds)> waiting = [];
    T? shown;
    float until;

    /// <summary>None while there is nothing to show.</summary>
    public T? Now
    {
        get
        {
            if (shown is not null && Timer.TimeFromStart < until)
                return shown;
            shown = null;
            if (waiting.TryDequeue(out var next))
                (shown, until) = (next.Item, Timer.TimeFromStart + next.Seconds);
            return shown;
        }
    }

    public void Add(T item, float seconds) => waiting.Enqueue((item, seconds));

    public void Clear()
    {
        waiting.Clear();
        shown = null;
    }
}
