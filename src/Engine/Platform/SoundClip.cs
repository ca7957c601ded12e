using System.Buffers.Binary;
using NVorbis;

namespace Tarnhook.Engine;

/// <summary>A sound, decoded and ready to play.</summary>
public sealed class SoundClip
{
    internal SoundClip(short[] samples, int channels, int rate) =>
        (Samples, Channels, Rate) = (samples, channels, rate);

    public float Seconds => Length / (float)Rate;

    /// <summary>One value for each channel, then the next moment.</summary>
    internal short[] Samples { get; }

    /// <summary>1 or 2.</summary>
    internal int Channels { get; }
    internal int Rate { get; }
    internal int Length => Samples.Length / Channels;

    /// <summary>Stands in for a sound that is missing.</summary>
    internal static SoundClip Silence { get; } = new(new short[480], 1, 48000);

    internal static SoundClip ReadOgg(Stream file)
    {
        using var reader = new VorbisReader(file, false);
        var channels = Math.Min(reader.Channels, 2);
        var samples = new List<short>((int)Math.Clamp(reader.TotalSamples * channels, 0, 1 << 28));
        var buffer = new float[reader.Channels * 4096];
        int read;
        while ((read = reader.ReadSamples(buffer, 0, buffer.Length)) > 0)
            for (var at = 0; at < read; at += reader.Channels)
            for (var channel = 0; channel < channels; channel++)
                samples.Add(ToShort(buffer[at + channel]));
        // The last packet may hold more than belongs to the sound; a loop would stumble over it.
        var length = (int)Math.Min(samples.Count, reader.TotalSamples * channels);
        return new SoundClip([.. samples[..length]], channels, reader.SampleRate);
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
