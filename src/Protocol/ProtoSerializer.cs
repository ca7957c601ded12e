namespace Tarnhook.Protocol;

/// <summary>
/// Writes and reads values of any type of the schema by the number of that type. The numbers are those of this build and
/// never leave the process; on the wire messages have their codes.
/// </summary>
public static partial class ProtoSerializer
{
    static readonly Type[] types =
    [
        .. Names
            .Split('\n')
            .Select(name =>
                typeof(ProtoMessage).Assembly.GetType(
                    $"{typeof(ProtoMessage).Namespace}.{name.Replace('.', '+')}",
                    throwOnError: true
                )!
            ),
    ];

    static readonly Dictionary<Type, int> knownTypes = Index();

    static Dictionary<Type, int> Index()
    {
        var keys = new Dictionary<Type, int>(types.Length);
        // An enum that both files of the schema declare is one type here, and goes by its first key.
        foreach (var (key, type) in types.Index())
            keys.TryAdd(type, key);
        return keys;
    }

    public static int Count => types.Length;

    /// <summary>From 0 on; -1 for a type that the schema does not have.</summary>
    public static int GetKeyImpl(Type type) => knownTypes.GetValueOrDefault(type, -1);

    /// <summary>A message as its fields, a value of an enum as field 1. Nothing for a key that does not exist.</summary>
    /// <exception cref="InvalidCastException">The value is of another type.</exception>
    /// <exception cref="ProtoException">The enum does not declare the value.</exception>
    public static byte[] Serialize(int key, object value)
    {
        ArgumentNullException.ThrowIfNull(value);
        if (key < 0 || key >= Count)
            return [];
        if (types[key].IsEnum)
        {
            var number = (int)Declared(types[key], Number(value));
            return new FieldOfEnum(number).ToBytes();
        }
        return types[key] == value.GetType() ? ((ProtoMessage)value).ToBytes() : throw Other(types[key], value);
    }

    /// <summary>
    /// Reads a message, into the old one when there is one, or the number of an enum's value. None for a key that does not
    /// exist.
    /// </summary>
    /// <exception cref="InvalidCastException">The old value is of another type.</exception>
    /// <exception cref="ProtoException">The bytes are no such value.</exception>
    public static object? Deserialize(int key, object? value, ReadOnlySpan<byte> data)
    {
        if (key < 0 || key >= Count)
            return null;
        var type = types[key];
        if (type.IsEnum)
        {
            if (value != null)
                Number(value);
            return Declared(type, new ProtoReader(data).Int32());
        }
        if (value != null && value.GetType() != type)
            throw Other(type, value);
        var message = (ProtoMessage)(value ?? Activator.CreateInstance(type)!);
        message.MergeFrom(data);
        return message;
    }

    /// <summary>Of any enum: they all count in the same way.</summary>
    static int Number(object value) =>
        value is int number ? number
        : value is Enum ? (int)value
        : throw Other(typeof(int), value);

    static object Declared(Type type, int number) =>
        Enum.IsDefined(type, number)
            ? Enum.ToObject(type, number)
            : throw new ProtoException($"{type} has no value {number}.");

    static InvalidCastException Other(Type wanted, object value) => new($"{value.GetType()} is no {wanted}.");

    sealed class FieldOfEnum(int number) : ProtoMessage
    {
        internal override void Read(ref ProtoReader r) => throw new NotSupportedException();

        internal override void Write(ref ProtoWriter w) => w.Int32(1, number);
    }
}
