using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>
/// Keeps what happens frame by frame, and lets it happen in the same frames again: touches, signals, notes, and the end of
/// whatever takes its time. A frame that waits for one of these is played until it is there. Whoever owns it puts
/// <see cref="BeginFrame"/> and <see cref="EndFrame"/> around each frame.
/// </summary>
public sealed class Replay
{
    readonly List<ReplayEvent> records = [];
    readonly Queue<Action> waiting = [];
    readonly Dictionary<int, AsyncCall> calls = [];
    readonly Dictionary<int, Action<BinaryReader?>> slots = [];
    readonly HashSet<int> down = [];
    AsyncCallReplayEvent? stalling;
    bool isInFrame;
    int lastCall;

    public bool IsRecording { get; private set; }
    public bool IsReplaying { get; private set; }
    public string ReplayId { get; private set; } = "";
    public string UserData { get; private set; } = "";
    public Vector2 RecordedScreen { get; private set; }
    public int CurrentFrame { get; private set; }
    public int FrameCount { get; private set; }
    public bool IsFrameStalled => stalling is not null;
    public bool HasEvents => records.Count > 0;

    public void InitRecording(string replayId, string userData)
    {
        records.Clear();
        CountCallsAnew();
        (ReplayId, UserData, CurrentFrame) = (replayId, userData, 0);
        (IsRecording, IsReplaying) = (true, false);
        BeginFrame();
        Store(new ReplaySettingsReplayEvent(replayId, userData, new(Screen.Width, Screen.Height)));
        EndFrame();
    }

    /// <summary>The last signals and notes are kept, too.</summary>
    public void FinishRecording()
    {
        isInFrame = true;
        RunWaiting();
        isInFrame = IsRecording = false;
    }

    public void InitReplaying()
    {
        CountCallsAnew();
        (IsRecording, IsReplaying, CurrentFrame) = (false, true, 0);
        FrameCount = records.Count == 0 ? 0 : records[^1].Frame + 1;
        BeginFrame();
        if (Take<ReplaySettingsReplayEvent>() is [var settings, ..])
        {
            (ReplayId, UserData, RecordedScreen) = (settings.ReplayId, settings.UserData, settings.Screen);
            var (was, now) = (settings.Screen.X / settings.Screen.Y, (float)Screen.Width / Screen.Height);
            if (Math.Abs(was - now) > .0001f)
                Warn(
                    $"SCREEN ASPECT RATIO DIFFER TOO MUCH: ({RecordedScreen.X} x {RecordedScreen.Y})\nRESULTS MAY VARY."
                );
        }
        EndFrame();
    }

    public void BeginFrame()
    {
        isInFrame = true;
        if (!IsReplaying)
        {
            RunWaiting();
            return;
        }
        stalling = null;
        foreach (var e in Now.ToList())
        {
            if (e is AsyncCallReplayEvent { Id: var id } call)
            {
                if (calls.GetValueOrDefault(id) is not { HasFinished: true } live)
                {
                    stalling = call;
                    return;
                }
                live.Callback();
            }
            else if (e is SignalReplayEvent signal)
                CallSlot(signal.Id, signal.Data);
            else if (e is SemanticReplayEvent note)
                EngineLog.Write(LogKind.Log, note.Message);
            else
                continue;
            records.Remove(e);
        }
    }

    public void EndFrame()
    {
        isInFrame = false;
        if (IsFrameStalled)
        {
            EngineLog.Write(
                LogKind.Log,
                $"<color=yellow>Frame stalled. Events remaining: {Now.Count()} at frame {CurrentFrame}</color>"
            );
            return;
        }
        // What nobody has asked for is over with its frame.
        if (IsReplaying)
            records.RemoveAll(e => e.Frame <= CurrentFrame);
        CurrentFrame++;
    }

    public void RecordTouchEvent(TouchPhase phase, int id, Vector2 position)
    {
        if (IsRecording)
            Store(new TouchReplayEvent(id, phase, position));
    }

    /// <summary>Each once, at the same share of the window.</summary>
    public IReadOnlyList<TouchReplayEvent> GetTouchEventsForCurrentFrame()
    {
        var scale = RecordedScreen == default ? Vector2.One : new Vector2(Screen.Width, Screen.Height) / RecordedScreen;
        return Take<TouchReplayEvent>().ConvertAll(touch => touch with { Position = touch.Position * scale });
    }

    /// <summary>Of the pointer: what is about to happen in this frame.</summary>
    internal void Pass(List<InputEvent> waiting)
    {
        if (IsReplaying)
        {
            waiting.RemoveAll(static e => e.Kind <= InputKind.Wheel);
            foreach (var touch in GetTouchEventsForCurrentFrame())
                waiting.Add(
                    new(
                        touch.Phase switch
                        {
                            TouchPhase.Begin => InputKind.Press,
                            TouchPhase.End => InputKind.Release,
                            _ => InputKind.Move,
                        },
                        touch.Position,
                        touch.Id
                    )
                );
            return;
        }
        foreach (var e in waiting)
            if (e is { Kind: InputKind.Press, Button: 0 })
            {
                down.Add(e.Id);
                RecordTouchEvent(TouchPhase.Begin, e.Id, e.At);
            }
            else if (e.Kind == InputKind.Move && down.Contains(e.Id))
                RecordTouchEvent(TouchPhase.Move, e.Id, e.At);
            else if (e is { Kind: InputKind.Release or InputKind.Cancel, Button: 0 } && down.Remove(e.Id))
                RecordTouchEvent(TouchPhase.End, e.Id, e.At);
    }

    public void SetSlotDelegate(int id, Action<BinaryReader?> slot) => slots[id] = slot;

    public void RemoveSlotDelegate(int id) => slots.Remove(id);

    /// <summary>Calls the slot in the next frame. While a replay runs only the kept ones come.</summary>
    public void EmitSignal(int id, Action<BinaryWriter>? write = null)
    {
        if (IsReplaying)
            return;
        using var data = new MemoryStream();
        using (var writer = new BinaryWriter(data))
            write?.Invoke(writer);
        var bytes = data.ToArray();
        waiting.Enqueue(() =>
        {
            if (IsRecording)
                Store(new SignalReplayEvent(id, bytes));
            CallSlot(id, bytes);
        });
    }

    public void RecordSemanticEvent(string message, string userData = "")
    {
        if (!IsRecording)
            return;
        // Of the real clock: the game's may run slowly.
        var time = (float)Clock.PreciseNow;
        waiting.Enqueue(() =>
        {
            Store(new SemanticReplayEvent(message, userData, time));
            EngineLog.Write(LogKind.Log, message);
        });
    }

    /// <summary>For something that takes its time: whoever has begun it calls the answer when it has ended.</summary>
    /// <param name="callback">What follows from that; it comes at the beginning of a frame.</param>
    public AsyncCall InitAsyncCallRecording(Action callback)
    {
        var call = new AsyncCall(this, lastCall++, callback);
        if (IsReplaying)
            calls.Add(call.Id, call);
        return call;
    }

    public void Save(Stream to)
    {
        using var writer = new BinaryWriter(to, System.Text.Encoding.UTF8, leaveOpen: true);
        writer.Write(records.Count);
        foreach (var e in records)
            e.Serialize(writer);
    }

    public void Load(Stream from)
    {
        using var reader = new BinaryReader(from, System.Text.Encoding.UTF8, leaveOpen: true);
        records.Clear();
        for (int left = reader.ReadInt32(); left > 0; left--)
            records.Add(ReplayEvent.Deserialize(reader));
    }

    internal void Finished(AsyncCall call)
    {
        if (!IsReplaying)
            waiting.Enqueue(() =>
            {
                if (IsRecording)
                    Store(new AsyncCallReplayEvent(call.Id));
                call.Callback();
            });
    }

    IEnumerable<ReplayEvent> Now => records.TakeWhile(e => e.Frame <= CurrentFrame && e != stalling);

    List<T> Take<T>()
        where T : ReplayEvent
    {
        List<T> taken = [.. Now.OfType<T>()];
        if (taken.Count > 0 && !isInFrame)
            Warn("EVENT CONSUMED OUTSIDE FRAME");
        foreach (var e in taken)
            records.Remove(e);
        return taken;
    }

    void Store(ReplayEvent e)
    {
        if (!isInFrame)
            Warn("EVENT RECORDED OUTSIDE FRAME");
        (e.Frame, e.Time) = (CurrentFrame, Clock.Now);
        records.Add(e);
    }

    // The first one of a replay answers for the first one of its record.
    void CountCallsAnew()
    {
        lastCall = 0;
        calls.Clear();
    }

    void RunWaiting()
    {
        // What these bring about waits for the next frame.
        for (int left = waiting.Count; left > 0; left--)
            waiting.Dequeue()();
    }

    void CallSlot(int id, byte[] data)
    {
        if (!slots.TryGetValue(id, out var slot))
        {
            Warn($"NOBODY HEARS SIGNAL {id}");
            return;
        }
        using var reader = data.Length == 0 ? null : new BinaryReader(new MemoryStream(data));
        slot(reader);
    }

    static void Warn(string what) => EngineLog.Write(LogKind.Warning, $"REPLAY WARNING: {what}");
}

/// <summary>Something that takes its time, for a <see cref="Replay"/>.</summary>
public sealed class AsyncCall
{
    readonly Replay replay;

    internal AsyncCall(Replay replay, int id, Action callback) => (this.replay, Id, Callback) = (replay, id, callback);

    internal int Id { get; }
    internal Action Callback { get; }
    public bool HasFinished { get; private set; }

    /// <summary>It has ended.</summary>
    public void Call()
    {
        if (HasFinished)
        {
            EngineLog.Write(LogKind.Warning, $"<color=red>Danger: AsyncCall.Call {Id} invoked multiple times.</color>");
            return;
        }
        HasFinished = true;
        replay.Finished(this);
    }
}
