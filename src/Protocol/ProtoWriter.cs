using System.Buffers;
using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Tarnhook.Protocol;

/// <summary>
/// Writes from the end of a buffer towards its start, so the last field comes first. A sub-record is then complete
/// when its length has to be written in front of it, and nothing is measured or moved.
/// </summary>
ref struct ProtoWriter : IDisposable
{
    byte[] buffer;
    int start;

    ProtoWriter(int size)
    {
        buffer = ArrayPool<byte>.Shared.Rent(size);
        start = buffer.Length;
    }

    public static ProtoWriter Encode(ProtoMessage message)
    {
        var w = new ProtoWriter(256);
        try
        {
            w.Body(message);
            return w;
        }
        catch
        {
            w.Dispose();
            throw;
        }
    }

    public readonly ReadOnlySpan<byte> Written => buffer.AsSpan(start);

    public readonly void Dispose() => ArrayPool<byte>.Shared.Return(buffer);

    public void Message(int field, ProtoMessage value)
    {
        int after = buffer.Length - start;
        Body(value);
        Length(field, buffer.Length - start - after);
    }

    public void String(int field, string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        int length = Encoding.UTF8.GetByteCount(value);
        Encoding.UTF8.GetBytes(value, Take(length));
        Length(field, length);
    }

    public void Bytes(int field, byte[] value)
    {
        ArgumentNullException.ThrowIfNull(value);
        value.CopyTo(Take(value.Length));
        Length(field, value.Length);
    }

    public void Int32(int field, int value) => UInt64(field, (ulong)value);

    public void Int64(int field, long value) => UInt64(field, (ulong)value);

    public void UInt32(int field, uint value) => UInt64(field, value);

    public void UInt64(int field, ulong value)
    {
        Varint(value);
        Header(field, WireType.Varint);
    }

    public void Bool(int field, bool value) => UInt64(field, value ? 1u : 0u);

    public void Float(int field, float value)
    {
        BinaryPrimitives.WriteSingleLittleEndian(Take(4), value);
        Header(field, WireType.Fixed32);
    }

    public void Double(int field, double value)
    {
        BinaryPrimitives.WriteDoubleLittleEndian(Take(8), value);
        Header(field, WireType.Fixed64);
    }

    void Body(ProtoMessage message)
    {
        if (message.Unknown is { } unknown)
            unknown.Bytes.CopyTo(Take(unknown.Bytes.Length));
        message.Write(ref this);
    }

    void Length(int field, int length)
    {
        Varint((uint)length);
        Header(field, WireType.Bytes);
    }

    void Header(int field, WireType type) => Varint((uint)field << 3 | (uint)type);

    void Varint(ulong value)
    {
        if (value < 0x80)
        {
            Take(1)[0] = (byte)value;
            return;
        }
        var bytes = Take((BitOperations.Log2(value) + 7) / 7);
        for (int i = 0; i < bytes.Length; i++, value >>= 7)
            bytes[i] = (byte)(value | 0x80);
        bytes[^1] &= 0x7f;
    }

    Span<byte> Take(int length)
    {
        if (start < length)
            Grow(length);
        return buffer.AsSpan(start -= length, length);
    }

    void Grow(int length)
    {
        var written = Written;
        var larger = ArrayPool<byte>.Shared.Rent(Math.Max(2 * buffer.Length, checked(written.Length + length)));
        written.CopyTo(larger.AsSpan(larger.Length - written.Length));
        start = larger.Length - written.Length;
        ArrayPool<byte>.Shared.Return(buffer);
        buffer = larger;
    }
}
