using System.Buffers.Binary;
using OggVorbisEncoder;

namespace Tarnhook.Tools.Sound;

/// <summary>Sounds as files: plain ones for what must start at once, packed ones for what is long.</summary>
static class Files
{
    /// <summary>Plain sounds are kept at this rate: nothing in them lies beyond its reach.</summary>
    public const int PlainRate = 32000;

    public static byte[] Wav(Wave wave, bool loops)
    {
        var samples = Thin(wave, loops);
        var file = new byte[44 + 2 * samples.Length];
        var at = file.AsSpan();
        void Text(int place, string text) => System.Text.Encoding.ASCII.GetBytes(text, file.AsSpan(place));
        void Number(int place, int value) => BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(place), value);
        Text(0, "RIFF");
        Number(4, file.Length - 8);
        Text(8, "WAVEfmt ");
        Number(16, 16);
        Number(20, 1 | 1 << 16);
        Number(24, PlainRate);
        Number(28, 2 * PlainRate);
        Number(32, 2 | 16 << 16);
        Text(36, "data");
        Number(40, 2 * samples.Length);
        for (var i = 0; i < samples.Length; i++)
            BinaryPrimitives.WriteInt16LittleEndian(
                at[(44 + 2 * i)..],
                (short)Math.Round(Math.Clamp(samples[i], -1, 1) * 32767)
            );
        return file;
    }

    public static byte[] Ogg(Wave[] sides, float quality)
    {
        // The first half block of a packed file is never heard. What comes before the start of a loop is its end.
        const int unheard = 1024;
        sides = [.. sides.Select(side => new Wave(side.Length + unheard).Add(side, unheard / (double)Wave.Rate))];
        foreach (var side in sides)
            side.Samples.AsSpan(^unheard..).CopyTo(side.Samples);

        // Packed files of one channel come out unreadable.
        if (sides is [var middle])
            sides = [middle, middle];

        using var file = new MemoryStream();
        var info = VorbisInfo.InitVariableBitRate(sides.Length, Wave.Rate, quality);
        var stream = new OggStream(1);
        stream.PacketIn(HeaderPacketBuilder.BuildInfoPacket(info));
        stream.PacketIn(HeaderPacketBuilder.BuildCommentsPacket(new Comments()));
        stream.PacketIn(HeaderPacketBuilder.BuildBooksPacket(info));
        Flush(true);

        var state = ProcessingState.Create(info);
        const int piece = 4096;
        for (var at = 0; at < sides[0].Length; at += piece)
        {
            var count = Math.Min(piece, sides[0].Length - at);
            state.WriteData([.. sides.Select(side => side.Samples[at..(at + count)])], count);
            Pack();
        }
        state.WriteEndOfStream();
        Pack();
        Flush(true);
        return file.ToArray();

        void Pack()
        {
            while (!stream.Finished && state.PacketOut(out var packet))
            {
                stream.PacketIn(packet);
                Flush(false);
            }
        }

        void Flush(bool all)
        {
            while (stream.PageOut(out var page, all))
            {
                file.Write(page.Header);
                file.Write(page.Body);
            }
        }
    }

    /// <summary>From 48 to 32 thousand samples a second; a loop is filtered around its seam.</summary>
    static double[] Thin(Wave wave, bool around)
    {
        const int reach = 32;
        const double share = PlainRate / (double)Wave.Rate;
        var source = wave.Samples;
        var thin = new double[(int)Math.Round(source.Length * share)];
        for (var i = 0; i < thin.Length; i++)
        {
            var middle = i / share;
            for (var j = (int)Math.Ceiling(middle) - reach; j <= middle + reach; j++)
            {
                if (!around && (j < 0 || j >= source.Length))
                    continue;
                var x = (middle - j) * share * 0.97;
                var window = 0.5 + 0.5 * Math.Cos(Math.PI * (middle - j) / (reach + 1));
                var sinc = Math.Abs(x) < 1e-9 ? 1 : Math.Sin(Math.PI * x) / (Math.PI * x);
                thin[i] += source[(j + source.Length) % source.Length] * sinc * window * share * 0.97;
            }
        }
        return thin;
    }
}
