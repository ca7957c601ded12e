using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Tarnhook.Protocol;

/// <summary>Hashes the top level of a message, field by field in the order of its class.</summary>
static class MessageHash
{
    static readonly ConcurrentDictionary<Type, FieldInfo[]> Fields = new();

    public static int Of(ProtoMessage message)
    {
        var hash = new HashCode();
        // The fields behind the properties: a list that nobody has asked for is still absent there, and stays so.
        foreach (var field in Fields.GetOrAdd(message.GetType(), FieldsOf))
        {
            var value = field.GetValue(message);
            if (value is IEnumerable elements and not string)
                foreach (var element in elements)
                    hash.Add(element);
            else if (value != null || !IsSequence(field.FieldType))
                hash.Add(value);
        }
        hash.Add(message.Unknown);
        return hash.ToHashCode();
    }

    /// <summary>Without the bits that tell which numbers are set.</summary>
    static FieldInfo[] FieldsOf(Type type) =>
        [
            .. type.GetFields(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(field => !field.Name.StartsWith("set")),
        ];

    static bool IsSequence(Type type) =>
        type != typeof(string) && type.IsAssignableTo(typeof(IEnumerable)) && !type.IsArray;
}
