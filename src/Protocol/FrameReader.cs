namespace Tarnhook.Protocol;

/// <summary>Puts frames together from a stream that delivers them in pieces.</summary>
public sealed class FrameReader
{
    readonly FrameCodec codec = new();
    byte[] buffer = new byte[4096];
    int start;
    int end;

    /// <summary>Takes over bytes that came another way, such as those behind the reply to a handshake.</summary>
    public void Add(ReadOnlySpan<byte> piece)
    {
        piece.CopyTo(Room(piece.Length).Span);
        end += piece.Length;
    }

    /// <summary>The next whole frame among the bytes that have arrived, or null until more come.</summary>
    /// <exception cref="ProtoException">The stream is broken: no later frame can be found in it.</exception>
    public Frame? Next()
    {
        var frame = codec.Decode(buffer.AsSpan(start), end - start, out int read);
        start += read;
        return frame;
    }

    /// <summary>Waits for the next frame; null when the stream ends between two frames.</summary>
    /// <exception cref="ProtoException">The stream is broken, or ends inside a frame.</exception>
    public async ValueTask<Frame?> ReadAsync(Stream stream, CancellationToken cancel = default)
    {
        while (true)
        {
            if (Next() is { } frame)
                return frame;
            int read = await stream.ReadAsync(Room(1), cancel);
            if (read == 0)
                return start == end ? null : throw new ProtoException("The stream ends inside a frame.");
            end += read;
        }
    }

    /// <summary>Free space behind the bytes held, at least as much as asked for. A frame never needs more than 1 MiB.</summary>
    Memory<byte> Room(int length)
    {
        int held = end - start;
        if (buffer.Length - end < length)
        {
            var target =
                buffer.Length - held < Math.Max(length, buffer.Length / 2)
                    ? new byte[Math.Max(held + length, 2 * buffer.Length)]
                    : buffer;
            buffer.AsSpan(start..end).CopyTo(target);
            (buffer, start, end) = (target, 0, held);
        }
        return buffer.AsMemory(end);
    }
}
