namespace Tarnhook.Ui.Tweens;

/// <summary>
/// Plays movements by number, for screens that start many and stop some:
/// <c>TweenManager.Main.Add(node, done, new AlphaTween(TweenColorMode.Content, 0, 0.2f))</c>. Each is a
/// <see cref="Sequence"/>; what needs no number plays that itself.
/// </summary>
public sealed class TweenManager : Component
{
    static TweenManager? instance;

    readonly Dictionary<int, TweenData> allTweens = [];
    int nextID = 1;

    /// <summary>The one of the loaded scenes, which comes to be when it is first asked for.</summary>
    public static TweenManager Main =>
        instance.Live
        ?? (instance = SceneTree.Top.Below<TweenManager>() ?? SceneTree.Top.Child("Tweens").Add(new TweenManager()));

    public int Add(object? obj, params IReadOnlyList<Tween> tweens) => Add(obj, null, null, tweens);

    public int Add(object? obj, TweenEventDelegate? onEvent, params IReadOnlyList<Tween> tweens) =>
        Add(obj, onEvent, null, tweens);

    public int Add(object? obj, Action? onFinish, params IReadOnlyList<Tween> tweens) =>
        Add(obj, null, onFinish, tweens);

    /// <summary>The tweens follow one another. What they change owns them: when it is destroyed, they end.</summary>
    /// <param name="onFinish">Called at the end, not when they are cancelled or lose their owner.</param>
    public int Add(object? obj, TweenEventDelegate? onEvent, Action? onFinish, params IReadOnlyList<Tween> tweens) =>
        AddWithOwner((obj as INode) is { IsGone: false } node ? node.Node : null, obj, onEvent, onFinish, tweens);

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
        foreach (var tween in tweens)
            tween.Attach(this, obj);
        MainThread.Forget(Run(data));
        return data.Id;
    }

    /// <summary>Nothing happens for a number that runs no longer.</summary>
    public void Cancel(int id)
    {
        if (allTweens.TryGetValue(id, out var data))
            End(data, TweenFinishReason.Canceled);
    }

    public void Cancel(Node owner)
    {
        foreach (var data in allTweens.Values.ToArray())
            if (data.Owner is { } own && ReferenceEquals(own, owner))
                End(data, TweenFinishReason.Canceled);
    }

    protected override void EachFrame()
    {
        foreach (var data in allTweens.Values.ToArray())
            if (data.IsDestroyed)
                End(data, TweenFinishReason.OwnerDestroyed);
    }

    /// <summary>Begins in the next frame. One that fails ends there; the others go on.</summary>
    async Task Run(TweenData data)
    {
        try
        {
            await Frames.Next();
            if (data.IsDestroyed)
                End(data, TweenFinishReason.OwnerDestroyed);
            if (!allTweens.ContainsKey(data.Id))
                return;
            data.Tell(new(TweenEventType.ListStarted, data.Id));
            // Whoever listens may call it off at any of these reports.
            while (allTweens.ContainsKey(data.Id) && data.Number < data.Tweens.Count)
            {
                var tween = data.Tweens[data.Number];
                data.Tell(new(TweenEventType.TweenStarted, data.Id, TweenNumber: data.Number, Target: tween));
                if (!allTweens.ContainsKey(data.Id))
                    return;
                await tween.Start(data.Stopped.Token);
                if (!allTweens.ContainsKey(data.Id))
                    return;
                var number = data.Number++;
                tween.Finish(TweenFinishReason.Standard);
                data.TellFinished(number, TweenFinishReason.Standard);
            }
            if (!allTweens.Remove(data.Id))
                return;
            data.Tell(new(TweenEventType.ListFinished, data.Id, TweenFinishReason.Standard));
            data.OnFinish?.Invoke();
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            EngineLog.Exception(e, data.Object);
            End(data, TweenFinishReason.Canceled);
        }
    }

    /// <summary>Where the owner is gone, nothing is left that the tweens could put right.</summary>
    void End(TweenData data, TweenFinishReason reason)
    {
        if (!allTweens.Remove(data.Id))
            return;
        data.Stopped.Cancel();
        for (var i = data.Number; i < data.Tweens.Count; i++)
        {
            if (reason == TweenFinishReason.Canceled)
                data.Tweens[i].Finish(reason);
            data.TellFinished(i, reason);
        }
        data.Tell(new(TweenEventType.ListFinished, data.Id, reason));
    }

    sealed record TweenData(
        int Id,
        Node? Owner,
        object? Object,
        IReadOnlyList<Tween> Tweens,
        TweenEventDelegate? OnEvent,
        Action? OnFinish
    )
    {
        public CancellationTokenSource Stopped { get; } = new();
        public int Number { get; set; }
        public bool IsDestroyed => Object is EngineObject { IsDestroyed: true } || Owner is { IsDestroyed: true };

        public void TellFinished(int number, TweenFinishReason reason) =>
            Tell(new(TweenEventType.TweenFinished, Id, reason, number, Tweens[number]));

        public void Tell(TweenEvent evt) => OnEvent?.Invoke(evt);
    }
}
