namespace Tarnhook.Engine;

/// <summary>Steps that play one after another. Every play ends exactly once: at its end, or killed.</summary>
public class Sequence : Component, IPlaying
{
    readonly Timeline timeline;
    Action? done;
    TaskCompletionSource<bool>? ending;
    CancellationTokenRegistration cancelling;
    bool backwards;
    bool paused;
    bool transient;
    bool began;
    int loopsLeft;
    int startedIn;
    int passes;

    public Sequence(params Step[] steps) => timeline = new Timeline(steps);

    public IReadOnlyList<Step> Steps => timeline.Steps;

    /// <summary>True while paused, too.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>How often Play goes through all steps; -1: for ever.</summary>
    public int Loops { get; set; } = 1;

    public float Speed { get; set; } = 1;

    /// <summary>Goes on while the game time stands still.</summary>
    public bool RealTime { get; set; }

    /// <summary>Plays while it is enabled. Others run on while inactive; being destroyed kills them.</summary>
    public bool Auto
    {
        get;
        set
        {
            field = value;
            EnabledChanged();
        }
    }

    /// <summary>Seconds from the start at speed 1; setting it moves there without calls.</summary>
    public float Time
    {
        get => timeline.At;
        set
        {
            if (IsDestroyed)
                return;
            Prepare();
            timeline.MoveTo(Math.Clamp(value, 0, timeline.Length), calls: false);
        }
    }

    /// <summary>Seconds of one pass at speed 1.</summary>
    public float Length
    {
        get
        {
            if (!IsPlaying)
                timeline.Plan();
            return timeline.Length;
        }
    }

    bool IPlaying.Listed { get; set; }

    /// <summary>As a step of another sequence: all its loops, at its speed.</summary>
    internal float InnerSeconds => Length * Math.Max(1, Loops) / Math.Max(0.001f, Speed);

    /// <summary>As a step of another sequence, which moves it from now on.</summary>
    internal void BeginInner()
    {
        Kill();
        timeline.Begin();
        began = true;
        passes = 0;
    }

    internal void MoveInner(float t)
    {
        if (IsDestroyed)
            return;
        var at = t * Math.Max(1, Loops);
        var pass = Math.Clamp((int)MathF.Ceiling(at) - 1, 0, Math.Max(1, Loops) - 1);
        if (pass > passes && timeline.MoveTo(timeline.Length))
            timeline.Again();
        passes = pass;
        timeline.MoveTo((at - pass) * timeline.Length);
    }

    /// <summary>Plays steps once on a node, then is gone.</summary>
    public static Sequence Run(INode owner, params Step[] steps)
    {
        var sequence = owner.Add(new Sequence(steps) { transient = true });
        sequence.Play();
        return sequence;
    }

    /// <summary>The same to wait for: true when it came to its end.</summary>
    public static async Task<bool> RunAsync(INode owner, CancellationToken ct, params Step[] steps)
    {
        var sequence = owner.Add(new Sequence(steps));
        var isOver = await sequence.PlayAsync(ct);
        if (!sequence.IsDestroyed)
            sequence.Node.Remove(sequence);
        return isOver;
    }

    /// <summary>From the start; a play under way is killed. What is due at once happens inside the call.</summary>
    /// <param name="done">Runs at the end or at Complete, not at Kill.</param>
    /// <param name="backwards">From the end to where it started, or from where it was interrupted.</param>
    public void Play(Action? done = null, bool backwards = false) => Begin(done, null, backwards);

    /// <summary>True when it came to its end, false when it was killed, cancelled or destroyed.</summary>
    public Task<bool> PlayAsync(CancellationToken ct = default)
    {
        if (IsDestroyed || ct.IsCancellationRequested)
            return Task.FromResult(false);
        var mine = new TaskCompletionSource<bool>();
        Begin(null, mine, false);
        if (ct.CanBeCanceled && ending == mine)
            cancelling = ct.Register(() => MainThread.Now(() => KillOnly(mine)));
        return mine.Task;
    }

    /// <summary>Stands still until Resume.</summary>
    public void Pause() => paused = true;

    public void Resume() => paused = false;

    /// <summary>Goes to the end at once, with all calls on the way.</summary>
    public void Complete()
    {
        if (IsPlaying && timeline.MoveTo(backwards ? 0 : timeline.Length))
            End(true);
    }

    /// <summary>Stops where it is.</summary>
    public void Kill()
    {
        if (IsPlaying)
            End(false);
    }

    /// <summary>Stops, and brings back the values from before the first Play.</summary>
    public void Rewind()
    {
        Kill();
        if (IsDestroyed)
            return;
        timeline.Restore();
        began = false;
    }

    bool IPlaying.Advance()
    {
        if (IsDestroyed)
            Kill();
        if (!IsPlaying)
            return false;
        if (paused || startedIn == Clock.Frame)
            return true;
        var left = (RealTime ? Clock.RealDelta : Clock.Delta) * Math.Max(0, Speed);
        while (true)
        {
            var way = backwards ? timeline.At : timeline.Length - timeline.At;
            if (left < way)
            {
                timeline.MoveTo(timeline.At + (backwards ? -left : left));
                return IsPlaying;
            }
            if (!timeline.MoveTo(backwards ? 0 : timeline.Length))
                return IsPlaying;
            if (Loops >= 0 && --loopsLeft <= 0)
            {
                End(true);
                return IsPlaying;
            }
            // One without length would loop for ever within the frame.
            left = timeline.Length < 0.001f ? 0 : left - way;
            if (backwards)
                timeline.MoveTo(timeline.Length, calls: false);
            else
                timeline.Again();
            if (left <= 0)
                return true;
        }
    }

    internal override void EnabledChanged()
    {
        if (!Auto)
            return;
        if (Enabled)
            Play();
        else
            Kill();
    }

    void Begin(Action? done, TaskCompletionSource<bool>? ending, bool backwards)
    {
        var midway = IsPlaying;
        Kill();
        if (IsDestroyed)
            return;
        IsPlaying = true;
        paused = false;
        (this.done, this.ending, this.backwards) = (done, ending, backwards);
        loopsLeft = Loops < 0 ? int.MaxValue : Math.Max(Loops, 1);
        startedIn = Clock.Frame;
        MotionLoop.Add(this);
        if (backwards)
        {
            Prepare();
            if (!midway)
                timeline.MoveTo(timeline.Length, calls: false);
        }
        else
        {
            timeline.Begin();
            began = true;
            timeline.MoveTo(0);
        }
    }

    void KillOnly(TaskCompletionSource<bool> play)
    {
        if (ending == play)
            Kill();
    }

    void Prepare()
    {
        if (began)
            return;
        began = true;
        timeline.Begin();
        // Each step learns where it starts, then all goes back.
        timeline.MoveTo(timeline.Length, calls: false);
        timeline.Again();
    }

    void End(bool reached)
    {
        IsPlaying = false;
        timeline.Interrupt();
        cancelling.Dispose();
        cancelling = default;
        // Taken out first: what they call may play this sequence again.
        var (then, waiting) = (done, ending);
        (done, ending) = (null, null);
        if (reached && then is not null)
        {
            try
            {
                then();
            }
            catch (Exception e)
            {
                EngineLog.Exception(e, this);
            }
        }
        waiting?.TrySetResult(reached);
        if (transient && !IsPlaying && !IsDestroyed)
            Node.Remove(this);
    }
}
