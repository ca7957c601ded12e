using System.Buffers.Binary;
using System.Security.Cryptography;
using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>
/// One message as a block of bytes that can be kept or handed on: length and code, serial number, the message, and a
/// check that finds out damage. It keeps nobody from making up a frame.
/// </summary>
public static class TransferDataUtils
{
    public const int MD5_SIZE = 16;
    public const int PREFIX_SIZE = 8;

    const int CodeBits = 12;
    const int Most = (1 << (32 - CodeBits)) - 1;

    public static byte[] EncodeMessage(ProtoMessage message, int serialNumber) =>
        EncodeMessage(message.ToBytes(), MessageCodes.CodeOf(message), serialNumber);

    public static byte[] EncodeMessage(byte[] serializedMessage, int code, int serialNumber)
    {
        var length = PREFIX_SIZE + serializedMessage.Length + MD5_SIZE;
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, Most, nameof(serializedMessage));
        ArgumentOutOfRangeException.ThrowIfNegative(code);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(code, 1 << CodeBits);
        var frame = new byte[length];
        BinaryPrimitives.WriteUInt32BigEndian(frame, ((uint)length << CodeBits) + (uint)code);
        BinaryPrimitives.WriteInt32BigEndian(frame.AsSpan(4), serialNumber);
        serializedMessage.CopyTo(frame, PREFIX_SIZE);
        Hash(frame.AsSpan(0, length - MD5_SIZE)).CopyTo(frame, length - MD5_SIZE);
        return frame;
    }

    /// <param name="serialNumber">With the other sign, as answers carry it.</param>
    /// <exception cref="ArgumentException">The frame is damaged, or none of ours.</exception>
    public static byte[] DecodeMessage(byte[] data, out int code, out int serialNumber)
    {
        (code, serialNumber) = (0, 0);
        var head = data.Length < PREFIX_SIZE ? 0 : BinaryPrimitives.ReadUInt32BigEndian(data);
        var length = (int)(head >> CodeBits);
        if (length < PREFIX_SIZE + MD5_SIZE || length > data.Length)
            throw new ArgumentException(null, nameof(data));
        var end = length - MD5_SIZE;
        if (!HashEquals(Hash(data.AsSpan(0, end)), data, end))
            throw new ArgumentException(null, nameof(data));
        code = (int)(head & ((1 << CodeBits) - 1));
        serialNumber = -BinaryPrimitives.ReadInt32BigEndian(data.AsSpan(4));
        return data[PREFIX_SIZE..end];
    }

    public static bool HashEquals(byte[] hash, byte[] data, int offset) => data.AsSpan(offset).StartsWith(hash);

    static byte[] Hash(ReadOnlySpan<byte> content) => MD5.HashData([.. content, .. Config.ProtobufSign]);
}
