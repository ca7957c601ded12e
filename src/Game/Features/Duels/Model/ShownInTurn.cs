namespace Tarnhook.Features.Duels;

/// <summary>
/// Things that are shown one after another, each for its time. It stands in the model, since the windows of a match come
/// and go: whichever is open looks at what is shown now.
/// </summary>
public sealed class ShownInTurn<T>
    where T : class
{
    readonly Queue<(T Item, float Seconds, float Pause)> waiting = [];
    T? shown;
    float until,
        next;

    /// <summary>None while there is nothing to show.</summary>
    public T? Now
    {
        get
        {
            if (shown is not null && Timer.TimeFromStart < until)
                return shown;
            shown = null;
            if (Timer.TimeFromStart >= next && waiting.TryDequeue(out var turn))
                (shown, until, next) = (
                    turn.Item,
                    Timer.TimeFromStart + turn.Seconds,
                    Timer.TimeFromStart + turn.Seconds + turn.Pause
                );
            return shown;
        }
    }

    /// <param name="pause">Before the next one.</param>
    public void Add(T item, float seconds, float pause = 0) => waiting.Enqueue((item, seconds, pause));

    public void Clear()
    {
        waiting.Clear();
        (shown, next) = (null, 0);
    }
}
