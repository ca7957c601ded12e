namespace Tarnhook.Ui.Tweens;

/// <summary>Why a tween or a whole sequence is over.</summary>
public enum TweenFinishReason
{
    None = 0,

    /// <summary>It ran to its end.</summary>
    Standard = 1,
    Canceled = 2,
    OwnerDestroyed = 3,
}

/// <summary>What a report to the listener of a sequence is about.</summary>
public enum TweenEventType
{
    ListStarted = 0,
    ListFinished = 1,
    TweenStarted = 2,
    TweenFinished = 3,
}

/// <summary>One report to the listener of a sequence. Target and number are those of a single tween.</summary>
public sealed record TweenEvent(
    TweenEventType Type,
    int Id,
    TweenFinishReason Reason = TweenFinishReason.None,
    int TweenNumber = 0,
    Tween? Target = null
)
{
    public override string ToString() =>
        Type switch
        {
            TweenEventType.ListStarted => $"[{Type}, Id={Id}]",
            TweenEventType.ListFinished => $"[{Type}, Id={Id}, Reason={Reason}]",
            TweenEventType.TweenStarted => $"[{Type}, Id={Id}, Number={TweenNumber}, Tween={Target}]",
            TweenEventType.TweenFinished => $"[{Type}, Id={Id}, Number={TweenNumber}, Tween={Target}, Reason={Reason}]",
            _ => $"{(int)Type}",
        };
}

public delegate void TweenEventDelegate(TweenEvent evt);

/// <summary>Something that changes over time. A <see cref="TweenManager"/> plays it.</summary>
public abstract class Tween
{
    public enum State
    {
        Created = 0,
        Attached = 1,
        Running = 2,
        Finished = 3,
    }

    public State CurrentState { get; private set; }
    public TweenFinishReason Reason { get; private set; }
    public TweenManager? Manager { get; private set; }

    /// <summary>What the sequence is about: usually a node or one of its components.</summary>
    public object? Target { get; private set; }

    /// <summary>What its movement belongs to.</summary>
    protected INode Host => Target is INode { IsGone: false } node ? node : Manager!;

    public override string ToString() => GetType().Name;

    internal void Attach(TweenManager manager, object? obj)
    {
        (Manager, Target) = (manager, obj);
        CurrentState = State.Attached;
        OnAttached();
    }

    internal Task Start(CancellationToken ct)
    {
        CurrentState = State.Running;
        return Play(ct);
    }

    internal void Finish(TweenFinishReason reason)
    {
        (CurrentState, Reason) = (State.Finished, reason);
        OnFinished();
    }

    protected T? GetComponent<T>()
        where T : class => TweenValue.GetElement<T>(Target);

    protected virtual void OnAttached() { }

    /// <summary>Until it is done.</summary>
    protected abstract Task Play(CancellationToken ct);

    /// <summary>At its end and when it is cancelled, but not when its owner is gone.</summary>
    protected virtual void OnFinished() { }
}
