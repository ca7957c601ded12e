using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>What a finger did in a frame.</summary>
public enum TouchPhase
{
    Invalid = -1,
    Begin = 1,
    Move = 2,
    End = 3,
}

/// <summary>Something that happened in a certain frame, and has to happen there again.</summary>
public abstract record ReplayEvent
{
    /// <summary>By the code that it is kept under.</summary>
    static readonly Dictionary<int, Func<BinaryReader, ReplayEvent>> readers = new()
    {
        [1] = static from => new TouchReplayEvent(
            from.ReadSByte(),
            (TouchPhase)from.ReadSByte(),
            new(from.ReadSingle(), from.ReadSingle())
        ),
        [2] = static from => new ReplaySettingsReplayEvent(
            from.ReadString(),
            from.ReadString(),
            new(from.ReadSingle(), from.ReadSingle())
        ),
        [3] = static from => new AsyncCallReplayEvent(from.ReadInt32()),
        [4] = static from => new SemanticReplayEvent(from.ReadString(), from.ReadString(), from.ReadSingle()),
        [5] = static from => new SignalReplayEvent(from.ReadInt32(), from.ReadBytes(from.ReadInt32())),
    };

    public int Frame { get; internal set; }
    public float Time { get; internal set; }

    protected abstract int TypeCode { get; }

    protected abstract void WriteBody(BinaryWriter to);

    public void Serialize(BinaryWriter to)
    {
        to.Write(TypeCode);
        to.Write(Frame);
        to.Write(Time);
        WriteBody(to);
    }

    /// <exception cref="InvalidDataException">It is none that this program knows.</exception>
    public static ReplayEvent Deserialize(BinaryReader from)
    {
        var code = from.ReadInt32();
        if (!readers.TryGetValue(code, out var read))
            throw new InvalidDataException($"REPLAY ERROR: DESERIALIZER NOT AVAILABLE FOR TYPE {code}");
        var (frame, time) = (from.ReadInt32(), from.ReadSingle());
        return read(from) with { Frame = frame, Time = time };
    }
}

public sealed record TouchReplayEvent(int Id, TouchPhase Phase, Vector2 Position) : ReplayEvent
{
    protected override int TypeCode => 1;

    protected override void WriteBody(BinaryWriter to)
    {
        to.Write((sbyte)Id);
        to.Write((sbyte)Phase);
        to.Write(Position.X);
        to.Write(Position.Y);
    }
}

/// <summary>Begins each replay.</summary>
public sealed record ReplaySettingsReplayEvent(string ReplayId, string UserData, Vector2 Screen) : ReplayEvent
{
    protected override int TypeCode => 2;

    protected override void WriteBody(BinaryWriter to)
    {
        to.Write(ReplayId);
        to.Write(UserData);
        to.Write(Screen.X);
        to.Write(Screen.Y);
    }
}

/// <summary>Something that takes its time, such as a request, had ended.</summary>
public sealed record AsyncCallReplayEvent(int Id) : ReplayEvent
{
    protected override int TypeCode => 3;

    protected override void WriteBody(BinaryWriter to) => to.Write(Id);
}

/// <summary>A note for whoever reads the log.</summary>
public sealed record SemanticReplayEvent(string Message, string UserData, float RealTime) : ReplayEvent
{
    protected override int TypeCode => 4;

    protected override void WriteBody(BinaryWriter to)
    {
        to.Write(Message);
        to.Write(UserData);
        to.Write(RealTime);
    }
}

/// <summary>A call of a slot, with what it was given.</summary>
public sealed record SignalReplayEvent(int Id, byte[] Data) : ReplayEvent
{
    protected override int TypeCode => 5;

    protected override void WriteBody(BinaryWriter to)
    {
        to.Write(Id);
        to.Write(Data.Length);
        to.Write(Data);
    }
}
