/*
 * Steps sequences of tweens and reports their events. Add numbers a sequence, attaches its tweens
 * at once and queues it in newTweens; a Tick starts what is queued, gives the running sequences
 * one step and clears out the dead. allTweens holds those that have not ended, and taking an entry
 * out of it settles the end, so that it is not reported twice. Callbacks run in the middle of this
 * and may add or cancel, hence the copied lists and the flags.
 */
namespace Tarnhook.Ui.Tweens;

/// <summary>
/// Runs tweens by number, for the screens that start many and stop some:
/// <c>TweenManager.Main.Add(node, done, new AlphaTween(TweenColorMode.Content, 0, 0.2f))</c>.
/// </summary>
[Order(50)]
public sealed class TweenManager : Component
{
    static TweenManager? instance;

    readonly Dictionary<int, TweenData> allTweens = [];
    readonly List<TweenData> newTweens = [];
    readonly List<TweenData> runningTweens = [];
    /// <summary>
    /// The copy of runningTweens that RunAll walks, so that the list itself can change meanwhile.
    /// Whatever changes runningTweens has to clear runningCacheUpToDate, or the next step runs the
    /// old set.
    /// </summary>
    readonly List<TweenData> runningCache = [];
    bool runningCacheUpToDate = true;
    bool shouldCollect;
    int nextID = 1;

    /// <summary>The one of the loaded scenes.</summary>
    public static TweenManager Main => instance.Live ?? (instance = SceneTree.Top.Below<TweenManager>())!;

    /// <summary>It moves on by itself in every frame.</summary>
    public bool AutoTick { get; set; } = true;

    public int Add(object? obj, params IReadOnlyList<Tween> tweens) => Add(obj, null, null, tweens);

    public int Add(object? obj, TweenEventDelegate? onEvent, params IReadOnlyList<Tween> tweens) =>
        Add(obj, onEvent, null, tweens);

    public int Add(object? obj, Action? onFinish, params IReadOnlyList<Tween> tweens) =>
        Add(obj, null, onFinish, tweens);

    /// <summary>The tweens follow one another. What they change owns them: when it is destroyed, they end.</summary>
    /// <param name="onFinish">Called at the end, not when they are cancelled or lose their owner.</param>
    public int Add(object? obj, TweenEventDelegate? onEvent, Action? onFinish, params IReadOnlyList<Tween> tweens) =>
        AddWithOwner((obj as INode) is { IsGone: false } node ? node.Node : null, obj, onEvent, onFinish, tweens);

    /// <summary>
    /// The manager's own node is the owner here, whatever obj is; obj still ends the sequence when
    /// it is an EngineObject that gets destroyed.
    /// </summary>
    public int AddWithOwner(object? obj, params IReadOnlyList<Tween> tweens) =>
        AddWithOwner(Node, obj, null, null, tweens);

    public int AddWithOwner(
        Node? owner,
        object? obj,
        TweenEventDelegate? onEvent,
        Action? onFinish,
        params IReadOnlyList<Tween> tweens
    )
    {
        var data = new TweenData(nextID++, owner.Live, obj, tweens, onEvent, onFinish);
        allTweens.Add(data.Id, data);
        newTweens.Add(data);
        foreach (var tween in tweens)
            tween.Attach(this, obj);
        return data.Id;
    }

    /// <summary>Nothing happens for a number that runs no longer.</summary>
    public void Cancel(int id)
    {
        if (allTweens.TryGetValue(id, out var data))
            Cancel(data);
    }

    public void Cancel(Node owner)
    {
        // Copied first, because Cancel takes entries out of allTweens and its callbacks may add
        // others.
        foreach (var data in allTweens.Values.ToArray())
            if (data.Owner is { } own && ReferenceEquals(own, owner))
                Cancel(data);
    }

    /// <summary>One step. What callbacks add meanwhile starts in the next one.</summary>
    public void Tick(float dt)
    {
        StartNew();
        RunAll(dt);
        Collect();
    }

    protected override void EachFrame()
    {
        if (AutoTick)
            Tick(Clock.Delta);
    }

    void StartNew()
    {
        // The count is taken once: with two waiting, a third that a callback adds goes to the end
        // of the list and stays there for the next step.
        for (var left = newTweens.Count; left > 0; left--)
        {
            var data = newTweens[0];
            newTweens.RemoveAt(0);
            if (data.IsCanceled)
                continue;
            if (data.IsDestroyed)
            {
                // Lost before its start, it is told as Canceled and its tweens get Finish; one
                // lost while running is told as OwnerDestroyed by CollectFrom.
                Cancel(data);
                continue;
            }
            runningTweens.Add(data);
            runningCacheUpToDate = false;
            Guard(
                data,
                static data =>
                {
                    data.Tell(new(TweenEventType.ListStarted, data.Id));
                    data.StartCurrent();
                }
            );
        }
    }

    void RunAll(float dt)
    {
        if (!runningCacheUpToDate)
        {
            runningCache.Clear();
            runningCache.AddRange(runningTweens);
            runningCacheUpToDate = true;
        }
        foreach (var data in runningCache)
        {
            // The copy can still hold a sequence that an earlier callback cancelled or whose owner
            // is gone; Collect takes it out after the loop.
            if (data.IsDead)
            {
                shouldCollect = true;
                continue;
            }
            data.Delta = dt;
            Guard(data, RunOne);
        }
    }

    void RunOne(TweenData data)
    {
        if (!data.Current.DoAction(data.Delta))
            return;
        data.Current.Finish(TweenFinishReason.Standard);
        data.TellFinished(data.Number, TweenFinishReason.Standard);
        // The event just told may have cancelled the sequence or destroyed its owner, and then no
        // further tween may start.
        if (data.IsDead)
        {
            shouldCollect = true;
            return;
        }
        // With three tweens Number goes 0, 1, 2, then 3 ends the sequence. The next tween starts
        // in this same step but gets its first DoAction in a later one.
        if (++data.Number < data.Tweens.Count)
        {
            data.StartCurrent();
            return;
        }
        // Taken out before the last callbacks: from here Cancel finds nothing under this number,
        // and Guard only logs if one of them throws.
        runningTweens.Remove(data);
        runningCacheUpToDate = false;
        allTweens.Remove(data.Id);
        data.Tell(new(TweenEventType.ListFinished, data.Id, TweenFinishReason.Standard));
        data.OnFinish?.Invoke();
    }

    /// <summary>A sequence that fails ends there; the others go on.</summary>
    void Guard(TweenData data, Action<TweenData> work)
    {
        try
        {
            work(data);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, data.Object);
            // Remove gives false for a sequence that had already ended. Otherwise it is dropped
            // here without a ListFinished event and without OnFinish.
            if (!data.IsCanceled && allTweens.Remove(data.Id))
                data.IsCanceled = shouldCollect = true;
        }
    }

    /// <summary>
    /// Marks first and tells afterwards, so that a callback cancelling the same number again
    /// changes nothing. With Number at 1 of three tweens, those at 1 and 2 get Finish and an event,
    /// even though 2 never started.
    /// </summary>
    void Cancel(TweenData data)
    {
        if (data.IsCanceled)
            return;
        data.IsCanceled = shouldCollect = true;
        allTweens.Remove(data.Id);
        for (var i = data.Number; i < data.Tweens.Count; i++)
        {
            data.Tweens[i].Finish(TweenFinishReason.Canceled);
            data.TellFinished(i, TweenFinishReason.Canceled);
        }
        data.Tell(new(TweenEventType.ListFinished, data.Id, TweenFinishReason.Canceled));
    }

    void Collect()
    {
        if (!shouldCollect)
            return;
        // Reset before the callbacks run, so that what they cancel is collected in the next step.
        shouldCollect = false;
        CollectFrom(newTweens);
        if (CollectFrom(runningTweens) > 0)
            runningCacheUpToDate = false;
    }

    /// <summary>Those whose owner is gone only report it: nothing is left that their tweens could put right.</summary>
    int CollectFrom(List<TweenData> list)
    {
        var dead = list.FindAll(static data => data.IsDead);
        list.RemoveAll(static data => data.IsDead);
        foreach (var data in dead)
        {
            // Cancel has already reported the cancelled ones, and Guard has logged those that
            // failed.
            if (data.IsCanceled || !allTweens.Remove(data.Id))
                continue;
            for (var i = data.Number; i < data.Tweens.Count; i++)
                data.TellFinished(i, TweenFinishReason.OwnerDestroyed);
            data.Tell(new(TweenEventType.ListFinished, data.Id, TweenFinishReason.OwnerDestroyed));
        }
        return dead.Count;
    }

    /// <summary>One sequence.</summary>
    sealed class TweenData(
        int id,
        Node? owner,
        object? obj,
        IReadOnlyList<Tween> tweens,
        TweenEventDelegate? onEvent,
        Action? onFinish
    )
    {
        public int Id => id;
        public Node? Owner => owner;
        public object? Object => obj;
        public IReadOnlyList<Tween> Tweens => tweens;
        public Action? OnFinish => onFinish;
        public int Number { get; set; }
        public float Delta { get; set; }
        public bool IsCanceled { get; set; }
        public Tween Current => tweens[Number];
        /// <summary>
        /// Either loss is enough. With no owner and an obj that is no EngineObject this stays
        /// false, so the sequence runs until it finishes, fails or is cancelled.
        /// </summary>
        public bool IsDestroyed => obj is EngineObject { IsDestroyed: true } || owner is { IsDestroyed: true };
        public bool IsDead => IsCanceled || IsDestroyed;

        public void StartCurrent()
        {
            Current.Start();
            if (onEvent is not null)
                Tell(new(TweenEventType.TweenStarted, id, TweenNumber: Number, Target: Current));
        }

        public void TellFinished(int number, TweenFinishReason reason)
        {
            if (onEvent is not null)
                Tell(new(TweenEventType.TweenFinished, id, reason, number, tweens[number]));
        }

        public void Tell(TweenEvent evt) => onEvent?.Invoke(evt);
    }
}
