using Tarnhook.Engine;
using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Common;

/// <summary>Steps that each say when they are done.</summary>
public abstract class Sequencer(IEnumerable<Action<Action>>? steps = null) : ICancelable
{
    protected List<Action<Action>> actionList { get; } = [.. steps ?? []];

    public void Add(Action<Action> step) => actionList.Add(step);

    public void Add(IEnumerable<Action<Action>> steps) => actionList.AddRange(steps);

    public abstract void Run(Action? onEnd = null);
    public abstract void Cancel();
}

/// <summary>One step after another.</summary>
public sealed class WaitingForPreviousActionEndSequencer(IEnumerable<Action<Action>>? steps = null) : Sequencer(steps)
{
    int currentActionIndex;
    Action? onFinish;

    public override void Run(Action? onEnd = null)
    {
        currentActionIndex = -1;
        onFinish = onEnd;
        RunNextAction();
    }

    public override void Cancel()
    {
        onFinish = null;
        currentActionIndex = actionList.Count;
    }

    void RunNextAction()
    {
        if (++currentActionIndex < actionList.Count)
            actionList[currentActionIndex](RunNextAction);
        else
            onFinish?.Invoke();
    }
}

/// <summary>Part of a chain, which may let the next part begin before it ends itself.</summary>
public interface ActionSequence
{
    event Action moveToNext;
    event Action finished;
    void Run();
}

/// <summary>Runs a chain; it is over when its last part is.</summary>
public sealed class ActionSequencer
{
    readonly List<ActionSequence> sequences = [];
    Action? onFinish;
    int currentSequenceIndex;

    public void Add(IEnumerable<ActionSequence> sequences) => this.sequences.AddRange(sequences);

    public void Run(Action? onFinish = null)
    {
        this.onFinish = onFinish;
        currentSequenceIndex = -1;
        if (sequences.Count == 0)
            onFinish?.Invoke();
        else
            RunNextSequence();
    }

    void RunNextSequence()
    {
        if (currentSequenceIndex >= 0)
            sequences[currentSequenceIndex].moveToNext -= RunNextSequence;
        var next = sequences[++currentSequenceIndex];
        // By its place: the same part may come more than once.
        if (currentSequenceIndex == sequences.Count - 1)
            next.finished += OnFinished;
        else
            next.moveToNext += RunNextSequence;
        next.Run();
    }

    void OnFinished()
    {
        sequences[currentSequenceIndex].finished -= OnFinished;
        onFinish?.Invoke();
    }
}

/// <summary>Jobs that wait for each other; one that fails does not stop the others.</summary>
public sealed class AsyncExecutionQueue
{
    readonly Queue<Func<Task>> asyncQueue = [];
    CancellationTokenSource? cts;

    public void Enqueue(Func<Task> factory) => asyncQueue.Enqueue(factory);

    public void Start(CancellationTokenSource source)
    {
        cts?.Cancel();
        cts = source;
        MainThread.Forget(ProcessQueue(source.Token));
    }

    /// <summary>The job that runs comes to its end; the others wait for the next start.</summary>
    public void Stop() => cts?.Cancel();

    async Task ProcessQueue(CancellationToken ct)
    {
        while (!ct.IsCancellationRequested)
            if (asyncQueue.TryDequeue(out var job))
                try
                {
                    await job();
                }
                catch (Exception e)
                {
                    Faults.Report(e, this);
                }
            else
                await Frames.Next();
    }
}
