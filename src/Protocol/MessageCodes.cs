namespace Tarnhook.Protocol;

/// <summary>The wire code of each message: its place in schema/messages.proto, counted from 1.</summary>
public static partial class MessageCodes
{
    static readonly string[] ByCode = Names.Split('\n');
    static readonly Dictionary<string, int> ByName = Enumerable
        .Range(0, ByCode.Length)
        .ToDictionary(i => ByCode[i], i => i + 1);
    static readonly Type?[] Types = new Type?[ByCode.Length];

    public static int Count => ByCode.Length;

    /// <exception cref="KeyNotFoundException">The type is no message: content records have no code.</exception>
    public static int CodeOf(Type type) =>
        type.Namespace == typeof(ProtoMessage).Namespace && ByName.TryGetValue(type.Name, out int code)
            ? code
            : throw new KeyNotFoundException($"{type} has no wire code.");

    public static int CodeOf(ProtoMessage message) => CodeOf(message.GetType());

    /// <exception cref="KeyNotFoundException">No message has this code.</exception>
    public static Type TypeOf(int code) =>
        code >= 1 && code <= Count
            ? Types[code - 1] ??= typeof(ProtoMessage).Assembly.GetType(
                $"{typeof(ProtoMessage).Namespace}.{ByCode[code - 1]}",
                true
            )!
            : throw new KeyNotFoundException($"No message has the wire code {code}.");

    /// <summary>An empty message of the class that this code names.</summary>
    public static ProtoMessage Create(int code) => (ProtoMessage)Activator.CreateInstance(TypeOf(code))!;
}
