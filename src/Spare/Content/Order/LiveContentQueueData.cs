namespace Tarnhook.Content.Order;

public enum QueueElementType
{
    Job = 0,
    FlushBarrier = 1,
    WaitForSignalBarrier = 2,
    SignalSplitBarrier = 3,
}

/// <param name="Id">The name of a table; empty for a barrier.</param>
public sealed record QueueElement(string Id, QueueElementType Type);

/// <summary>Tables that need none of another group.</summary>
public sealed class IndependentGroupWork
{
    const int Room = 50;

    public int Index { get; set; }
    public List<string> IndependentQueue { get; set; } = new(Room);
}

/// <summary>An order in which the tables of a design can be built, as a recorded start has found it.</summary>
public sealed class LiveContentQueueData
{
    /// <summary>Program and design that it is true for.</summary>
    public string Origin { get; set; } = "";

    /// <summary>One after another, with a barrier before each that needs one of those since the last barrier.</summary>
    public List<QueueElement> QueueElements { get; set; } = [];

    /// <summary>Side by side.</summary>
    public List<IndependentGroupWork> IndependentQueue { get; set; } = [];

    int currentIndependentIndex;

    public void AddElement(QueueElement element) => QueueElements.Add(element);

    public IReadOnlyList<QueueElement> GetQueueElements() => QueueElements;

    public void AddIndependentElement(string typeName)
    {
        if (IndependentQueue.Count == 0)
            IndependentQueue.Add(new());
        IndependentQueue[currentIndependentIndex].IndependentQueue.Add(typeName);
    }

    /// <summary>What is added from now on belongs to the next group.</summary>
    public void IncrementIndependentChunk()
    {
        currentIndependentIndex++;
        IndependentQueue.Add(new() { Index = IndependentQueue.Count });
    }

    public IReadOnlyList<string> GetIndependentQueue(int index) => IndependentQueue[index].IndependentQueue;

    public int GetIndependentQueueCount() => IndependentQueue.Count;

    public void Clear()
    {
        QueueElements.Clear();
        IndependentQueue.Clear();
        currentIndependentIndex = 0;
    }
}
