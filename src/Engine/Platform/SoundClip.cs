using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;
using NVorbis;

namespace Tarnhook.Engine;

/// <summary>A sound, decoded and ready to play.</summary>
public sealed class SoundClip
{
    /// <summary>Moments that are read from a file at once.</summary>
    const int Piece = 4096;

    readonly short[] samples = [];

    /// <summary>Holds the samples in place of the memory. Who still plays them does so to the end, so nobody closes it.</summary>
    readonly SafeFileHandle? file;

    internal SoundClip(short[] samples, int channels, int rate)
        : this(samples.Length / channels, channels, rate) => this.samples = samples;

    SoundClip(SafeFileHandle file, int length, int channels, int rate)
        : this(length, channels, rate) => this.file = file;

    SoundClip(int length, int channels, int rate) => (Length, Channels, Rate) = (length, channels, rate);

    public float Seconds => Length / (float)Rate;

    /// <summary>1 or 2.</summary>
    internal int Channels { get; }
    internal int Rate { get; }

    /// <summary>In moments, each with a sample of every channel.</summary>
    internal int Length { get; }

    /// <summary>Stands in for a sound that is missing.</summary>
    internal static SoundClip Silence { get; } = new(new short[480], 1, 48000);

    /// <summary>Copies samples from a moment on: one for each channel, then the next moment. Says how many moments.</summary>
    internal int Read(int from, Span<short> to)
    {
        int moments = Math.Min(to.Length / Channels, Length - from);
        to = to[..(moments * Channels)];
        try
        {
            if (file is null)
                samples.AsSpan(from * Channels, to.Length).CopyTo(to);
            else
                RandomAccess.Read(file, MemoryMarshal.AsBytes(to), (long)from * Channels * sizeof(short));
        }
        catch (IOException)
        {
            // A disk that fails is silent.
            to.Clear();
        }
        return moments;
    }

    /// <summary>A minute of music would take 11 MB of memory: it is played from the disk.</summary>
    internal static SoundClip ReadOgg(Stream file)
    {
        SafeFileHandle? disk = null;
        try
        {
            disk = Files.Scratch();
            return ReadOgg(file, disk);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            disk?.Dispose();
            file.Position = 0;
            return ReadOgg(file, null);
        }
    }

    static SoundClip ReadOgg(Stream file, SafeFileHandle? disk)
    {
        using var reader = new VorbisReader(file, false);
        int channels = Math.Min(reader.Channels, 2),
            // The last packet may hold more than belongs to the sound; a loop would stumble over it.
            length = (int)reader.TotalSamples,
            at = 0;
        var samples = new short[(disk is null ? length : Piece) * channels];
        var buffer = new float[reader.Channels * Piece];
        while (at < length && reader.ReadSamples(buffer, 0, buffer.Length) / reader.Channels is > 0 and var read)
        {
            read = Math.Min(read, length - at);
            var piece = samples.AsSpan((disk is null ? at : 0) * channels, read * channels);
            for (var i = 0; i < piece.Length; i++)
                piece[i] = ToShort(buffer[i / channels * reader.Channels + i % channels]);
            if (disk is not null)
                RandomAccess.Write(disk, MemoryMarshal.AsBytes(piece), (long)at * channels * sizeof(short));
            at += read;
        }
        return disk is null
            ? new(samples[..(at * channels)], channels, reader.SampleRate)
            : new(disk, at, channels, reader.SampleRate);
    }

    /// <summary>From the bytes of a wav file, for sounds that are computed.</summary>
    public static SoundClip FromWav(Stream file)
    {
        using var memory = new MemoryStream();
        file.CopyTo(memory);
        ReadOnlySpan<byte> rest = memory.GetBuffer().AsSpan(0, (int)memory.Length);
        if (rest.Length < 12 || !rest[..4].SequenceEqual("RIFF"u8) || !rest[8..12].SequenceEqual("WAVE"u8))
            throw new InvalidDataException("not a wav file");
        rest = rest[12..];
        int channels = 0,
            rate = 0,
            bits = 0;
        var real = false;
        while (rest.Length >= 8)
        {
            var name = rest[..4];
            var size = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]), (uint)(rest.Length - 8));
            var body = rest.Slice(8, size);
            if (name.SequenceEqual("fmt "u8) && size >= 16)
            {
                var kind = BinaryPrimitives.ReadUInt16LittleEndian(body);
                // The extensible form names the kind again further on.
                if (kind == 0xFFFE && size >= 26)
                    kind = BinaryPrimitives.ReadUInt16LittleEndian(body[24..]);
                real = kind == 3;
                channels = BinaryPrimitives.ReadUInt16LittleEndian(body[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(body[4..]);
                bits = BinaryPrimitives.ReadUInt16LittleEndian(body[14..]);
                if (kind is not (1 or 3) || channels == 0 || rate <= 0 || bits is not (8 or 16 or 24 or 32))
                    throw new InvalidDataException($"a wav file of kind {kind} with {bits} bits");
            }
            else if (name.SequenceEqual("data"u8) && channels > 0)
                return new SoundClip(ReadSamples(body, channels, bits, real), Math.Min(channels, 2), rate);
            rest = rest[Math.Min(8 + size + (size & 1), rest.Length)..];
        }
        throw new InvalidDataException("a wav file without sound");
    }

    static short[] ReadSamples(ReadOnlySpan<byte> data, int channels, int bits, bool real)
    {
        int bytes = bits / 8,
            kept = Math.Min(channels, 2),
            length = data.Length / (bytes * channels);
        var samples = new short[length * kept];
        for (var i = 0; i < samples.Length; i++)
        {
            var one = data[((i / kept * channels + i % kept) * bytes)..];
            samples[i] = bits switch
            {
                8 => (short)((one[0] - 128) << 8),
                32 when real => ToShort(BinaryPrimitives.ReadSingleLittleEndian(one)),
                // The upper 16 bits of whatever width it has.
                _ => BinaryPrimitives.ReadInt16LittleEndian(one[(bytes - 2)..]),
            };
        }
        return samples;
    }

    static short ToShort(float sample) => (short)(Math.Clamp(sample, -1, 1) * short.MaxValue);
}
