namespace Tarnhook.Protocol;

/// <summary>The base of every message and content record; the classes themselves are generated from schema/.</summary>
public abstract class ProtoMessage
{
    /// <summary>Fields that a newer schema knows and this class does not: kept, and written back last.</summary>
    internal UnknownFields? Unknown;

    /// <summary>Takes over every field up to the end of the reader's current data.</summary>
    internal abstract void Read(ref ProtoReader r);

    /// <summary>Writes the fields from the last to the first: see <see cref="ProtoWriter"/>.</summary>
    internal abstract void Write(ref ProtoWriter w);

    /// <summary>The message in proto2 form, without length or wire code. Equal messages give equal bytes.</summary>
    public byte[] ToBytes()
    {
        using var w = ProtoWriter.Encode(this);
        return w.Written.ToArray();
    }

    /// <exception cref="ProtoException">The bytes are no T.</exception>
    public static T Parse<T>(ReadOnlySpan<byte> data)
        where T : ProtoMessage, new()
    {
        var message = new T();
        message.MergeFrom(data);
        return message;
    }

    /// <summary>Reads into this message: single values are replaced, lists grow, sub-records merge.</summary>
    public void MergeFrom(ReadOnlySpan<byte> data)
    {
        var r = new ProtoReader(data);
        Read(ref r);
    }

    /// <summary>The fields that are set, as JSON for log lines. Long lists are cut, and secrets are left out.</summary>
    public override string ToString() => MessageText.Of(this);
}
