/*
 * Turns a message into one JSON text by reflection. Of starts the writer, and Write calls itself
 * for nested messages and list elements, choosing the form by the runtime type. Which properties a
 * message type shows is worked out once by MembersOf and kept in Members. The text is for reading
 * only: cut lists, hidden values and byte counts cannot be turned back into the message.
 */
using System.Buffers;
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Tarnhook.Protocol;

/// <summary>Writes a message as JSON for logs: what is set, long lists cut, nothing that opens an account.</summary>
static class MessageText
{
    const int LongestList = 20;

    /// <summary>
    /// Endings of property names, compared without case: "token" also covers a name such as
    /// UserToken. Member applies them to string and byte[] properties.
    /// </summary>
    static readonly string[] Secrets =
    [
        "authId",
        "authCode",
        "email",
        "hash",
        "linkHash",
        "receipt",
        "signature",
        "signInHash",
        "token",
        "verificationCode",
    ];

    static readonly JsonWriterOptions Options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    static readonly ConcurrentDictionary<Type, Member[]> Members = new();

    public static string Of(ProtoMessage message)
    {
        var text = new ArrayBufferWriter<byte>();
        // The writer has to be disposed before the text is read, since that flushes its last bytes
        // into the buffer.
        using (var json = new Utf8JsonWriter(text, Options))
            Write(json, message);
        return Encoding.UTF8.GetString(text.WrittenSpan);
    }

    static void Write(Utf8JsonWriter json, object? value)
    {
        switch (value)
        {
            case ProtoMessage message:
                json.WriteStartObject();
                foreach (var member in Members.GetOrAdd(message.GetType(), MembersOf))
                {
                    if (member.Get(message) is not { } held)
                        continue;
                    json.WritePropertyName(member.Name);
                    if (member.IsSecret)
                        json.WriteStringValue("(hidden)");
                    else
                        Write(json, held);
                }
                json.WriteEndObject();
                break;
            // Has to stand before IList, which a byte array also is; there it would be written
            // number by number.
            case byte[] bytes:
                json.WriteStringValue($"({bytes.Length} bytes)");
                break;
            case IList list:
                json.WriteStartArray();
                foreach (var element in list.Cast<object?>().Take(LongestList))
                    Write(json, element);
                // A list of 25 shows 20 elements and then "(and 5 more)".
                if (list.Count > LongestList)
                    json.WriteStringValue($"(and {list.Count - LongestList} more)");
                json.WriteEndArray();
                break;
            // JSON has no number for NaN or the infinities, and the serializer would throw on
            // them.
            case float or double when !double.IsFinite(Convert.ToDouble(value)):
            case Enum:
                json.WriteStringValue(value.ToString());
                break;
            default:
                JsonSerializer.Serialize(json, value);
                break;
        }
    }

    /// <summary>
    /// A property such as LevelSpecified is left out as a member only if Level exists too; it then
    /// decides whether Level is shown. Inherited properties are not listed.
    /// </summary>
    static Member[] MembersOf(Type type)
    {
        var properties = type.GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly);
        var byName = properties.ToDictionary(p => p.Name);
        return
        [
            .. properties
                .Where(p => !(p.Name.EndsWith("Specified") && byName.ContainsKey(p.Name[..^"Specified".Length])))
                .Select(p => new Member(p, byName.GetValueOrDefault(p.Name + "Specified"))),
        ];
    }

    sealed class Member(PropertyInfo property, PropertyInfo? isSet)
    {
        public string Name => property.Name;

        public bool IsSecret { get; } =
            (property.PropertyType == typeof(string) || property.PropertyType == typeof(byte[]))
            && Secrets.Any(s => property.Name.EndsWith(s, StringComparison.OrdinalIgnoreCase));

        /// <summary>
        /// Null means that the member is left out: not set, null itself, or an empty list. An empty
        /// array is kept and appears as "(0 bytes)" when it holds bytes.
        /// </summary>
        public object? Get(ProtoMessage message) =>
            isSet is null || (bool)isSet.GetValue(message)!
                ? property.GetValue(message) is var value and not (IList { Count: 0 } and not Array)
                    ? value
                    : null
                : null;
    }
}
