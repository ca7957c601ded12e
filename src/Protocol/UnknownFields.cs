namespace Tarnhook.Protocol;

/// <summary>Raw fields, header and value, in the order in which they were read.</summary>
sealed class UnknownFields
{
    byte[] bytes = new byte[16];
    int length;

    public ReadOnlySpan<byte> Bytes => bytes.AsSpan(0, length);

    public void Add(ReadOnlySpan<byte> field)
    {
        if (bytes.Length - length < field.Length)
            Array.Resize(ref bytes, Math.Max(length + field.Length, 2 * bytes.Length));
        field.CopyTo(bytes.AsSpan(length));
        length += field.Length;
    }
}
