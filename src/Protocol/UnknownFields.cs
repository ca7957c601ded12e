namespace Tarnhook.Protocol;

/// <summary>Raw fields, header and value, in the order in which they were read.</summary>
sealed class UnknownFields
{
    byte[] _bytes = new byte[16];
    int _length;

    public ReadOnlySpan<byte> Bytes => _bytes.AsSpan(0, _length);

    public void Add(ReadOnlySpan<byte> field)
    {
        if (_bytes.Length - _length < field.Length)
            Array.Resize(ref _bytes, Math.Max(_length + field.Length, 2 * _bytes.Length));
        field.CopyTo(_bytes.AsSpan(_length));
        _length += field.Length;
    }
}
