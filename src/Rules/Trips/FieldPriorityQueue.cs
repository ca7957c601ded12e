namespace Tarnhook.Rules.Trips;

/// <summary>
/// Fields by priority, the lowest first. Of equal ones always the same comes first, whatever the runtime does: client and
/// server have to choose the same way.
/// </summary>
public sealed class FieldPriorityQueue
{
    readonly List<(int Field, int Priority)> heap = [];

    public int Count => heap.Count;

    public void Clear() => heap.Clear();

    public void Enqueue(int field, int priority)
    {
        heap.Add((field, priority));
        for (int at = heap.Count - 1, parent; at > 0; at = parent)
        {
            parent = (at - 1) / 2;
            if (heap[at].Priority >= heap[parent].Priority)
                return;
            (heap[at], heap[parent]) = (heap[parent], heap[at]);
        }
    }

    /// <exception cref="InvalidOperationException">There is none.</exception>
    public (int Field, int Priority) Peek() =>
        heap.Count > 0 ? heap[0] : throw new InvalidOperationException("Queue is empty.");

    /// <inheritdoc cref="Peek"/>
    public (int Field, int Priority) Dequeue()
    {
        var first = Peek();
        heap[0] = heap[^1];
        heap.RemoveAt(heap.Count - 1);
        for (int at = 0; ; )
        {
            int least = at;
            for (int child = 2 * at + 1; child <= 2 * at + 2 && child < heap.Count; child++)
                if (heap[child].Priority < heap[least].Priority)
                    least = child;
            if (least == at)
                return first;
            (heap[at], heap[least]) = (heap[least], heap[at]);
            at = least;
        }
    }
}
