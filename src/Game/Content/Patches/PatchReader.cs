using System.Buffers.Binary;

namespace Tarnhook.Content.Patches;

/// <summary>Reads the numbers and sections of a VCDIFF patch. Nothing is read past the end, and no number is negative.</summary>
ref struct PatchReader(ReadOnlySpan<byte> data)
{
    ReadOnlySpan<byte> rest = data;

    public readonly bool IsAtEnd => rest.IsEmpty;

    public int Byte() => Bytes(1)[0];

    public uint UInt32() => BinaryPrimitives.ReadUInt32BigEndian(Bytes(4));

    /// <summary>Seven bits a byte, the highest first; all but the last byte have the top bit set.</summary>
    public int Integer()
    {
        long value = 0;
        for (int i = 0; i < 5; i++)
        {
            int next = Byte();
            value = value << 7 | (uint)(next & 0x7f);
            if (next < 0x80)
                return value <= int.MaxValue ? (int)value : throw new InvalidDataException("A length is too large.");
        }
        throw new InvalidDataException("Invalid 7-bit encoded integer in stream.");
    }

    public ReadOnlySpan<byte> Bytes(int length)
    {
        if (length > rest.Length)
            throw new InvalidDataException("Unexpected end of data.");
        var bytes = rest[..length];
        rest = rest[length..];
        return bytes;
    }
}
