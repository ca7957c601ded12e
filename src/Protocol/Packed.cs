using System.IO.Compression;

namespace Tarnhook.Protocol;

/// <summary>Messages that travel packed inside others.</summary>
public static class Packed
{
    /// <summary>Far above anything that is sent so: a few bytes could otherwise fill the memory.</summary>
    public const int Largest = 16 << 20;

    /// <exception cref="InvalidDataException">The bytes are not packed, or hold more than <see cref="Largest"/>.</exception>
    /// <exception cref="ProtoException">What was packed is no T.</exception>
    public static T Parse<T>(byte[] packed)
        where T : ProtoMessage, new() => ProtoMessage.Parse<T>(Unpack(packed));

    /// <inheritdoc cref="Parse{T}"/>
    public static byte[] Unpack(byte[] packed, int largest = Largest)
    {
        using var source = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
        using var whole = new MemoryStream();
        var piece = new byte[1 << 14];
        for (int read; (read = source.Read(piece)) > 0; )
        {
            if (whole.Length + read > largest)
                throw new InvalidDataException($"{packed.Length} packed bytes hold more than {largest}.");
            whole.Write(piece, 0, read);
        }
        return whole.ToArray();
    }
}
