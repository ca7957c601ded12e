using System.Buffers.Binary;

namespace Tarnhook.Protocol;

/// <summary>
/// The layout of a frame, big-endian: a word with the total length in its upper 20 bits and the message code in its
/// lower 12, the sequence number, the request number, the payload.
/// </summary>
public sealed class FrameCodec
{
    public const int HeaderLength = 12;
    public const int MaxFrameLength = (1 << 20) - 1;
    public const int MaxPayloadLength = MaxFrameLength - HeaderLength;

    /// <exception cref="ArgumentException">The payload is longer than a frame can tell.</exception>
    public byte[] Encode(Frame frame)
    {
        ArgumentNullException.ThrowIfNull(frame);
        if (frame.payload.Length > MaxPayloadLength)
            throw new ArgumentException("frame payload too long");
        var bytes = new byte[HeaderLength + frame.payload.Length];
        PutBytes(bytes, 0, frame.code | bytes.Length << 12);
        PutBytes(bytes, 4, frame.sequenceNo);
        PutBytes(bytes, 8, frame.requestNo);
        frame.payload.CopyTo(bytes, HeaderLength);
        return bytes;
    }

    /// <summary>Whether the first <paramref name="length"/> bytes hold a whole frame.</summary>
    /// <exception cref="ProtoException">The header names a length that no frame has: the stream is broken.</exception>
    public bool CanDecode(ReadOnlySpan<byte> buffer, int length) =>
        length >= HeaderLength && length >= TotalLength(buffer);

    /// <summary>Takes the frame at the start of the buffer; <paramref name="read"/> is its length there.</summary>
    /// <exception cref="ProtoException">The header names a length that no frame has: the stream is broken.</exception>
    public Frame? Decode(ReadOnlySpan<byte> buffer, int length, out int read)
    {
        read = 0;
        if (!CanDecode(buffer, length))
            return null;
        read = TotalLength(buffer);
        int code = GetBytes(buffer, 0) & 0xfff;
        return new Frame(code, GetBytes(buffer, 4), GetBytes(buffer, 8), buffer[HeaderLength..read].ToArray());
    }

    public void PutBytes(Span<byte> buffer, int offset, int value) =>
        BinaryPrimitives.WriteInt32BigEndian(buffer[offset..], value);

    public int GetBytes(ReadOnlySpan<byte> buffer, int offset) => BinaryPrimitives.ReadInt32BigEndian(buffer[offset..]);

    internal int TotalLength(ReadOnlySpan<byte> buffer)
    {
        int total = GetBytes(buffer, 0) >>> 12;
        return total >= HeaderLength ? total : throw new ProtoException($"A frame cannot be {total} bytes long.");
    }
}
