using System.Buffers;
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Tarnhook.Protocol;

/// <summary>
/// What is kept in files as JSON: public properties and fields that can be set, just as <see cref="JsonSerializer"/> writes
/// them. That one compiles something of its own for each type at its first use, and when the game starts the player waits
/// for that longer than for all else.
/// </summary>
public static class PlainJson
{
    static readonly ConcurrentDictionary<Type, Shape> shapes = [];

    public static byte[] Write(object value)
    {
        var into = new ArrayBufferWriter<byte>();
        Write(value, into);
        return into.WrittenSpan.ToArray();
    }

    public static void Write(object value, IBufferWriter<byte> into)
    {
        using var json = new Utf8JsonWriter(into);
        Of(value.GetType()).Write(json, value);
    }

    /// <exception cref="JsonException">The data is none.</exception>
    public static T Read<T>(ReadOnlyMemory<byte> data)
        where T : notnull => (T)Read(data, typeof(T));

    /// <exception cref="JsonException">The data is none.</exception>
    public static object Read(ReadOnlyMemory<byte> data, Type type)
    {
        try
        {
            using var json = JsonDocument.Parse(data);
            return Of(type).Read(json.RootElement) ?? throw new JsonException($"There is no {type.Name}.");
        }
        catch (Exception e)
            when (e
                    is InvalidOperationException
                        or FormatException
                        or ArgumentException
                        or OverflowException
                        or InvalidCastException
                        or TargetInvocationException
            )
        {
            throw new JsonException($"This is no {type.Name}: {e.Message}", e);
        }
    }

    static Shape Of(Type type) => shapes.GetOrAdd(type, Find);

    static Shape Find(Type type) =>
        Nullable.GetUnderlyingType(type) is { } value ? new Maybe(value)
        : type.IsEnum
            ? new Plain(
                json => Enum.ToObject(type, json.GetInt64()),
                (json, value) => json.WriteNumberValue(Convert.ToInt64(value))
            )
        : Plain.All.GetValueOrDefault(type)
            ?? (
                type.IsArray ? new Many(type, type.GetElementType()!)
                : type.IsAssignableTo(typeof(IDictionary)) ? new Map(type)
                : type.IsAssignableTo(typeof(IEnumerable)) ? new Many(type, type.GetGenericArguments()[0])
                : new Record(type)
            );

    abstract class Shape
    {
        public abstract object? Read(JsonElement json);

        public abstract void Write(Utf8JsonWriter json, object value);

        public void WriteOrNull(Utf8JsonWriter json, object? value)
        {
            if (value is null)
                json.WriteNullValue();
            else
                Write(json, value);
        }
    }

    /// <summary>Numbers, texts and times.</summary>
    sealed class Plain(Func<JsonElement, object?> read, Action<Utf8JsonWriter, object> write) : Shape
    {
        public static readonly Dictionary<Type, Shape> All = new()
        {
            [typeof(bool)] = new Plain(json => json.GetBoolean(), (json, value) => json.WriteBooleanValue((bool)value)),
            [typeof(int)] = new Plain(json => json.GetInt32(), (json, value) => json.WriteNumberValue((int)value)),
            [typeof(long)] = new Plain(json => json.GetInt64(), (json, value) => json.WriteNumberValue((long)value)),
            [typeof(uint)] = new Plain(json => json.GetUInt32(), (json, value) => json.WriteNumberValue((uint)value)),
            [typeof(ulong)] = new Plain(json => json.GetUInt64(), (json, value) => json.WriteNumberValue((ulong)value)),
            [typeof(float)] = new Plain(json => json.GetSingle(), (json, value) => json.WriteNumberValue((float)value)),
            [typeof(double)] = new Plain(
                json => json.GetDouble(),
                (json, value) => json.WriteNumberValue((double)value)
            ),
            [typeof(string)] = new Plain(
                json => json.GetString(),
                (json, value) => json.WriteStringValue((string)value)
            ),
            [typeof(DateTimeOffset)] = new Plain(
                json => json.GetDateTimeOffset(),
                (json, value) => json.WriteStringValue((DateTimeOffset)value)
            ),
            [typeof(byte[])] = new Plain(
                json => json.ValueKind == JsonValueKind.Null ? null : json.GetBytesFromBase64(),
                (json, value) => json.WriteBase64StringValue((byte[])value)
            ),
        };

        public override object? Read(JsonElement json) => read(json);

        public override void Write(Utf8JsonWriter json, object value) => write(json, value);
    }

    sealed class Maybe(Type type) : Shape
    {
        readonly Shape shape = Of(type);

        public override object? Read(JsonElement json) =>
            json.ValueKind == JsonValueKind.Null ? null : shape.Read(json);

        public override void Write(Utf8JsonWriter json, object value) => shape.Write(json, value);
    }

    /// <summary>Lists, sets and arrays.</summary>
    sealed class Many(Type type, Type item) : Shape
    {
        static readonly ConcurrentDictionary<Type, MethodInfo> adders = [];

        public override object? Read(JsonElement json)
        {
            if (json.ValueKind == JsonValueKind.Null)
                return null;
            var shape = Of(item);
            if (type.IsArray)
            {
                var array = Array.CreateInstance(item, json.GetArrayLength());
                int at = 0;
                foreach (var each in json.EnumerateArray())
                    array.SetValue(shape.Read(each), at++);
                return array;
            }
            var many = Activator.CreateInstance(type)!;
            foreach (var each in json.EnumerateArray())
                if (many is IList list)
                    list.Add(shape.Read(each));
                else
                    adders.GetOrAdd(type, static set => set.GetMethod("Add")!).Invoke(many, [shape.Read(each)]);
            return many;
        }

        public override void Write(Utf8JsonWriter json, object value)
        {
            var shape = Of(item);
            json.WriteStartArray();
            foreach (var each in (IEnumerable)value)
                shape.WriteOrNull(json, each);
            json.WriteEndArray();
        }
    }

    sealed class Map(Type type) : Shape
    {
        readonly Type key = type.GetGenericArguments()[0];
        readonly Type item = type.GetGenericArguments()[1];

        public override object? Read(JsonElement json)
        {
            if (json.ValueKind == JsonValueKind.Null)
                return null;
            var shape = Of(item);
            var map = (IDictionary)Activator.CreateInstance(type)!;
            foreach (var each in json.EnumerateObject())
                map[KeyOf(each.Name)] = shape.Read(each.Value);
            return map;
        }

        public override void Write(Utf8JsonWriter json, object value)
        {
            var shape = Of(item);
            json.WriteStartObject();
            foreach (DictionaryEntry each in (IDictionary)value)
            {
                json.WritePropertyName(Convert.ToString(each.Key, CultureInfo.InvariantCulture)!);
                shape.WriteOrNull(json, each.Value);
            }
            json.WriteEndObject();
        }

        object KeyOf(string name) =>
            key == typeof(string) ? name
            : key.IsEnum ? Enum.Parse(key, name)
            : Convert.ChangeType(name, key, CultureInfo.InvariantCulture);
    }

    /// <summary>A property or a field, and its name in the file.</summary>
    sealed class Member(MemberInfo info)
    {
        readonly PropertyInfo? property = info as PropertyInfo;
        readonly FieldInfo? field = info as FieldInfo ?? FieldOf((PropertyInfo)info);
        readonly Lazy<Shape> shape = new(() =>
            Of(info is PropertyInfo property ? property.PropertyType : ((FieldInfo)info).FieldType)
        );

        public string Name => info.Name;
        public JsonEncodedText Key { get; } =
            JsonEncodedText.Encode(info.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? info.Name);

        public object? Read(JsonElement json) => shape.Value.Read(json);

        public void Set(object owner, object? value)
        {
            if (field is not null)
                field.SetValue(owner, value);
            else
                property!.SetValue(owner, value);
        }

        public void Write(Utf8JsonWriter json, object owner) =>
            shape.Value.WriteOrNull(json, field is not null ? field.GetValue(owner) : property!.GetValue(owner));

        /// <summary>
        /// Where a property keeps its value that does nothing else: the value is had from there in a small part of the time
        /// that a call by name takes.
        /// </summary>
        static FieldInfo? FieldOf(PropertyInfo property) =>
            IsPlain(property.GetMethod!) && IsPlain(property.SetMethod!)
                ? property.DeclaringType!.GetField(
                    $"<{property.Name}>k__BackingField",
                    BindingFlags.Instance | BindingFlags.NonPublic
                )
                : null;

        static bool IsPlain(MethodInfo accessor) => accessor.IsDefined(typeof(CompilerGeneratedAttribute));
    }

    sealed class Record : Shape
    {
        const BindingFlags Own =
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

        readonly Type type;
        readonly ConstructorInfo? constructor;
        readonly Member[] members;

        public Record(Type type)
        {
            this.type = type;
            var constructors = type.GetConstructors();
            if (!type.IsValueType && constructors is [{ } only] && only.GetParameters().Length > 0)
                constructor = only;
            members =
            [
                .. Family(type)
                    .SelectMany(each => each.GetProperties(Own).Concat<MemberInfo>(each.GetFields(Own)))
                    .Where(IsKept)
                    .DistinctBy(member => member.Name)
                    .Select(member => new Member(member)),
            ];
        }

        public override object? Read(JsonElement json)
        {
            if (json.ValueKind == JsonValueKind.Null)
                return type.IsValueType ? throw new JsonException($"There is no {type.Name}.") : null;
            var made = constructor is null ? Activator.CreateInstance(type)! : Construct(constructor, json);
            foreach (var member in members)
                if (json.TryGetProperty(member.Key.EncodedUtf8Bytes, out var value))
                    member.Set(made, member.Read(value));
            return made;
        }

        public override void Write(Utf8JsonWriter json, object value)
        {
            json.WriteStartObject();
            foreach (var member in members)
            {
                json.WritePropertyName(member.Key);
                member.Write(json, value);
            }
            json.WriteEndObject();
        }

        static bool IsKept(MemberInfo member) =>
            !member.IsDefined(typeof(JsonIgnoreAttribute))
            && (
                member is PropertyInfo { SetMethod.IsPublic: true, GetMethod.IsPublic: true } property
                    && property.GetIndexParameters().Length == 0
                || member is FieldInfo { IsPublic: true, IsInitOnly: false }
                || member is FieldInfo && member.IsDefined(typeof(JsonIncludeAttribute))
            );

        /// <summary>What the file does not have is as the record has it by itself.</summary>
        object Construct(ConstructorInfo constructor, JsonElement json) =>
            constructor.Invoke([
                .. constructor
                    .GetParameters()
                    .Select(parameter =>
                        Array.Find(
                            members,
                            member => member.Name.Equals(parameter.Name, StringComparison.OrdinalIgnoreCase)
                        )
                            is { } own
                        && json.TryGetProperty(own.Key.EncodedUtf8Bytes, out var value)
                            ? own.Read(value)
                        : parameter.HasDefaultValue ? parameter.DefaultValue
                        : parameter.ParameterType.IsValueType ? Activator.CreateInstance(parameter.ParameterType)
                        : null
                    ),
            ]);

        /// <summary>The class itself first, then what it derives from.</summary>
        static IEnumerable<Type> Family(Type type)
        {
            for (Type? each = type; each is not null && each != typeof(object); each = each.BaseType)
                yield return each;
        }
    }
}
