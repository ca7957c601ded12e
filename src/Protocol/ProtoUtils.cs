namespace Tarnhook.Protocol;

/// <summary>Messages to bytes, text and hashes, and back from bytes, for callers that only know a type or a code.</summary>
public static class ProtoUtils
{
    public static int GetCodeForType(Type type) => MessageCodes.CodeOf(type);

    public static Type GetTypeForCode(int code) => MessageCodes.TypeOf(code);

    public static byte[] EncodeMessage(ProtoMessage message)
    {
        ArgumentNullException.ThrowIfNull(message);
        return message.ToBytes();
    }

    /// <exception cref="ProtoException">The bytes are no message of this type.</exception>
    public static ProtoMessage DecodeMessage(Type type, byte[] data)
    {
        ArgumentNullException.ThrowIfNull(data);
        var message = (ProtoMessage)Activator.CreateInstance(type)!;
        message.MergeFrom(data);
        return message;
    }

    /// <exception cref="ProtoException">The bytes are no T.</exception>
    public static T DecodeMessage<T>(byte[] data)
        where T : ProtoMessage, new()
    {
        ArgumentNullException.ThrowIfNull(data);
        return ProtoMessage.Parse<T>(data);
    }

    /// <summary>Reads from where the stream stands to its end, and leaves it open.</summary>
    /// <exception cref="ProtoException">The bytes are no T.</exception>
    public static T DecodeMessage<T>(MemoryStream memoryStream)
        where T : ProtoMessage, new()
    {
        var rest = new byte[Math.Max(0, memoryStream.Length - memoryStream.Position)];
        memoryStream.ReadExactly(rest);
        return ProtoMessage.Parse<T>(rest);
    }

    /// <summary>A message as JSON for log lines: see <see cref="ProtoMessage.ToString"/>.</summary>
    public static string JsonEncodeMessage(ProtoMessage data) => data.ToString();

    public static string JsonEncodeMessage(Type type, byte[] data) => DecodeMessage(type, data).ToString();

    /// <summary>
    /// Equal for equal messages within one run of the program. Sub-records count as the objects they are, not by what
    /// they hold, and a number that is not set counts as 0.
    /// </summary>
    public static int HashCode(ProtoMessage message) => MessageHash.Of(message);
}
