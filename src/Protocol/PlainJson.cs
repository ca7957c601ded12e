/*
 * Turns objects into JSON and back by reflection, guided by a shape for each type. Write and Read
 * ask Of for the shape; Find makes it as a single value, a nullable, a list, a map or a record,
 * and the shared dictionary keeps it for later calls. A record goes through its members, and each
 * hands its part of the data to the shape of its own type, so calls descend as deep as the data
 * does. Names without a place go through Keep into a shared table while reading, and WriteStrays
 * puts them back when the same object is written.
 */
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
    /// <summary>
    /// A shape gets in here only once Find has returned. Two threads may both make one for the same
    /// type; either will do, as a shape keeps nothing of the values that pass through it.
    /// </summary>
    static readonly ConcurrentDictionary<Type, Shape> shapes = [];

    // What was read without a place for it, by its owner.
    static readonly ConditionalWeakTable<object, List<(string Name, JsonElement Value)>> strays = [];
    /// <summary>
    /// Set before the first stray is stored and not reset, so that writing needs no lookup in the
    /// table as long as nothing has strayed.
    /// </summary>
    static volatile bool hasStrays;

    public static byte[] Write(object value)
    {
        var into = new ArrayBufferWriter<byte>();
        Write(value, into);
        // The other Write has disposed its writer by now, so the buffer holds the whole text.
        return into.WrittenSpan.ToArray();
    }

    public static void Write(object value, IBufferWriter<byte> into)
    {
        // The writer holds text back in a buffer of its own; disposing it at the end of the method
        // hands the rest to the target.
        using var json = new Utf8JsonWriter(into);
        // The outermost object goes by its actual class. Further down the declared types count: a
        // member declared as a base class is written with the members of that base class, whatever
        // object it holds.
        Of(value.GetType()).Write(json, value);
    }

    /// <exception cref="JsonException">The data is none.</exception>
    public static T Read<T>(ReadOnlyMemory<byte> data)
        where T : notnull => (T)Read(data, typeof(T));

    /// <param name="hearOfStray">
    /// Told the name of whatever has no place any more. It stays with the object that it was read with, and is written again
    /// with it; without anybody to be told it is dropped.
    /// </param>
    /// <exception cref="JsonException">The data is none.</exception>
    public static object Read(ReadOnlyMemory<byte> data, Type type, Action<string>? hearOfStray = null)
    {
        // JsonElement, Convert and reflection fail in ways of their own: a text where an int
        // belongs gives InvalidOperationException, 3000000000 there gives FormatException. The
        // caller sees a JsonException for these, and one that is thrown as such passes the filter
        // unchanged.
        try
        {
            // Elements are views into this document and end with it, which is why Keep clones what
            // must outlast the call.
            using var json = JsonDocument.Parse(data);
            return Of(type).Read(json.RootElement, hearOfStray) ?? throw new JsonException($"There is no {type.Name}.");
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

    /// <summary>
    /// The order matters. Strings are enumerable and byte[] is an array, so the plain types are
    /// asked before both; a dictionary is enumerable too, so maps come before lists. Enums are kept
    /// as numbers, and a number that the enum does not declare is accepted.
    /// </summary>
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

    /// <summary>
    /// The table stores the bare name from the file, for writing it back; the hearer gets the
    /// longer one, with the type in front.
    /// </summary>
    static void Keep(object owner, JsonProperty stray, string name, Action<string> hearOfStray)
    {
        hasStrays = true;
        strays.GetOrCreateValue(owner).Add((stray.Name, stray.Value.Clone()));
        hearOfStray(name);
    }

    /// <summary>
    /// Expects the owner's JSON object to be still open, with its own entries written, so strays
    /// come last and in the order in which they were read.
    /// </summary>
    static void WriteStrays(Utf8JsonWriter json, object owner)
    {
        if (!hasStrays || !strays.TryGetValue(owner, out var kept))
            return;
        foreach (var (name, value) in kept)
        {
            json.WritePropertyName(name);
            value.WriteTo(json);
        }
    }

    abstract class Shape
    {
        public abstract object? Read(JsonElement json, Action<string>? hearOfStray);

        /// <summary>
        /// The value is not null here: callers that may hold a null go through WriteOrNull.
        /// </summary>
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
        /// <summary>
        /// A null in the file fails for numbers, truth values and times. GetString gives null for
        /// it by itself, while GetBytesFromBase64 would throw, hence the check for byte[].
        /// </summary>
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

        public override object? Read(JsonElement json, Action<string>? hearOfStray) => read(json);

        public override void Write(Utf8JsonWriter json, object value) => write(json, value);
    }

    sealed class Maybe(Type type) : Shape
    {
        /// <summary>
        /// Found at once, which cannot go round in circles: the shapes below it look up their own
        /// parts lazily.
        /// </summary>
        readonly Shape shape = Of(type);

        public override object? Read(JsonElement json, Action<string>? hearOfStray) =>
            json.ValueKind == JsonValueKind.Null ? null : shape.Read(json, hearOfStray);

        /// <summary>
        /// A nullable that has a value is boxed as that bare value, so the inner shape can cast it
        /// directly.
        /// </summary>
        public override void Write(Utf8JsonWriter json, object value) => shape.Write(json, value);
    }

    /// <summary>Lists, sets and arrays.</summary>
    sealed class Many(Type type, Type item) : Shape
    {
        /// <summary>
        /// Add methods of collections that are no IList, such as HashSet, by collection type, so
        /// that reflection searches for each just once.
        /// </summary>
        static readonly ConcurrentDictionary<Type, MethodInfo> adders = [];
        /// <summary>
        /// Lazy because a type may contain itself: for a class Node with a List of Node, looking up
        /// the items at once would call Find for Node again before its shape is stored, without
        /// end.
        /// </summary>
        readonly Lazy<Shape> items = new(() => Of(item));

        public override object? Read(JsonElement json, Action<string>? hearOfStray)
        {
            if (json.ValueKind == JsonValueKind.Null)
                return null;
            if (type.IsArray)
            {
                // An array cannot grow, so its length is taken first. If the JSON is not an array,
                // this throws and Read reports it.
                var array = Array.CreateInstance(item, json.GetArrayLength());
                int at = 0;
                foreach (var each in json.EnumerateArray())
                    array.SetValue(items.Value.Read(each, hearOfStray), at++);
                return array;
            }
            // Needs a type that can be created without arguments. A set ignores what Add returns,
            // so [1, 1, 2] ends as 1 and 2.
            var many = Activator.CreateInstance(type)!;
            foreach (var each in json.EnumerateArray())
                if (many is IList list)
                    list.Add(items.Value.Read(each, hearOfStray));
                else
                    adders
                        .GetOrAdd(type, static set => set.GetMethod("Add")!)
                        .Invoke(many, [items.Value.Read(each, hearOfStray)]);
            return many;
        }

        public override void Write(Utf8JsonWriter json, object value)
        {
            json.WriteStartArray();
            foreach (var each in (IEnumerable)value)
                items.Value.WriteOrNull(json, each);
            json.WriteEndArray();
        }
    }

    sealed class Map(Type type) : Shape
    {
        readonly Type key = type.GetGenericArguments()[0];
        /// <summary>
        /// Lazy for the same reason as the items of a list: the values may be of a type that
        /// contains this map.
        /// </summary>
        readonly Lazy<Shape> items = new(() => Of(type.GetGenericArguments()[1]));

        public override object? Read(JsonElement json, Action<string>? hearOfStray)
        {
            if (json.ValueKind == JsonValueKind.Null)
                return null;
            var map = (IDictionary)Activator.CreateInstance(type)!;
            // Setting by index lets a repeated key replace the earlier value, where Add would
            // throw: {"a":1,"a":2} gives 2. A key that the enum does not know is kept if there is
            // a hearer; without one the whole read fails, unlike a record, which drops the name.
            foreach (var each in json.EnumerateObject())
                if (KeyOf(each.Name) is { } known)
                    map[known] = items.Value.Read(each.Value, hearOfStray);
                else if (hearOfStray is null)
                    throw new JsonException($"{key.Name} has no {each.Name}.");
                else
                    Keep(map, each, $"{key.Name}.{each.Name}", hearOfStray);
            return map;
        }

        public override void Write(Utf8JsonWriter json, object value)
        {
            json.WriteStartObject();
            foreach (DictionaryEntry each in (IDictionary)value)
            {
                // Enum keys are written by name, though enum values are written as numbers. The
                // invariant culture matches KeyOf, so that numbers as keys read back the same on
                // any machine.
                json.WritePropertyName(Convert.ToString(each.Key, CultureInfo.InvariantCulture)!);
                items.Value.WriteOrNull(json, each.Value);
            }
            WriteStrays(json, value);
            json.WriteEndObject();
        }

        /// <summary>
        /// Null comes only from enum keys; for other types a name that does not convert throws.
        /// TryParse also takes digits, so "7" becomes the value 7 even if undeclared. Only then are
        /// the former names on the enum's fields searched, and the field that has the name gives
        /// its constant.
        /// </summary>
        object? KeyOf(string name) =>
            key == typeof(string) ? name
            : !key.IsEnum ? Convert.ChangeType(name, key, CultureInfo.InvariantCulture)
            : Enum.TryParse(key, name, out var known) ? known
            : Array.Find(key.GetFields(), field => WasAttribute.Of(field).Contains(name))?.GetValue(null);
    }

    /// <summary>A property or a field, and its name in the file.</summary>
    sealed class Member(MemberInfo info)
    {
        readonly PropertyInfo? property = info as PropertyInfo;
        /// <summary>
        /// The field itself, or the one behind an automatic property; null means that the accessors
        /// must be called.
        /// </summary>
        readonly FieldInfo? field = info as FieldInfo ?? FieldOf((PropertyInfo)info);
        readonly Lazy<Shape> shape = new(() =>
            Of(info is PropertyInfo property ? property.PropertyType : ((FieldInfo)info).FieldType)
        );

        public string Name => info.Name;
        /// <summary>
        /// Encoded once, for both uses: its UTF-8 bytes find the entry when reading and go out
        /// unchanged when writing.
        /// </summary>
        public JsonEncodedText Key { get; } =
            JsonEncodedText.Encode(info.GetCustomAttribute<JsonPropertyNameAttribute>()?.Name ?? info.Name);

        public bool Was(string name) => WasAttribute.Of(info).Contains(name);

        public object? Read(JsonElement json, Action<string>? hearOfStray) => shape.Value.Read(json, hearOfStray);

        /// <summary>
        /// The owner is an object, so a struct comes here boxed and is changed inside its box.
        /// Going by the field also sets init-only properties.
        /// </summary>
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

        /// <summary>
        /// The compiler marks the accessors that it writes itself. If either one is written by
        /// hand, the property is used through its accessors, so that their code runs. IsKept admits
        /// only properties that have both.
        /// </summary>
        static bool IsPlain(MethodInfo accessor) => accessor.IsDefined(typeof(CompilerGeneratedAttribute));
    }

    sealed class Record : Shape
    {
        /// <summary>
        /// DeclaredOnly makes each class answer for itself, since reflection does not hand a base
        /// class's private fields to a derived one. NonPublic is there for fields marked with
        /// JsonInclude.
        /// </summary>
        const BindingFlags Own =
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

        readonly Type type;
        readonly ConstructorInfo? constructor;
        readonly Member[] members;

        public Record(Type type)
        {
            this.type = type;
            var constructors = type.GetConstructors();
            // A class whose one public constructor takes parameters, such as record Point(int X,
            // int Y), can only be made through it. Everything else is created without arguments.
            if (!type.IsValueType && constructors is [{ } only] && only.GetParameters().Length > 0)
                constructor = only;
            // Family gives the derived class first and DistinctBy keeps the first of a name, so an
            // overriding or hiding member wins over that of the base class and no name is written
            // twice.
            members =
            [
                .. Family(type)
                    .SelectMany(each => each.GetProperties(Own).Concat<MemberInfo>(each.GetFields(Own)))
                    .Where(IsKept)
                    .DistinctBy(member => member.Name)
                    .Select(member => new Member(member)),
            ];
        }

        public override object? Read(JsonElement json, Action<string>? hearOfStray)
        {
            // A struct has no null to return; one that may be missing is declared nullable, and
            // Maybe handles the null before it gets here.
            if (json.ValueKind == JsonValueKind.Null)
                return type.IsValueType ? throw new JsonException($"There is no {type.Name}.") : null;
            var made = constructor is null
                ? Activator.CreateInstance(type)!
                : Construct(constructor, json, hearOfStray);
            // Counting spares most reads a second pass. With members A and B, a file with A, B and
            // C gives 2 found of 3, so ReadOthers looks for the third. A repeated name also makes
            // the counts differ, but is skipped there.
            int found = 0;
            foreach (var member in members)
                if (json.TryGetProperty(member.Key.EncodedUtf8Bytes, out var value))
                {
                    member.Set(made, member.Read(value, hearOfStray));
                    found++;
                }
            if (found < json.GetPropertyCount())
                ReadOthers(made, json, hearOfStray);
            return made;
        }

        /// <summary>What was called otherwise, and what has no place any more.</summary>
        void ReadOthers(object made, JsonElement json, Action<string>? hearOfStray)
        {
            // Current names were dealt with by Read. A former name gives its value to the member
            // that had it, which Write then puts under the current name. What is left is kept or
            // dropped.
            foreach (var each in json.EnumerateObject())
                if (Array.Exists(members, member => each.NameEquals(member.Key.EncodedUtf8Bytes)))
                    continue;
                else if (Array.Find(members, member => member.Was(each.Name)) is { } heir)
                    heir.Set(made, heir.Read(each.Value, hearOfStray));
                else if (hearOfStray is not null)
                    Keep(made, each, $"{type.Name}.{each.Name}", hearOfStray);
        }

        /// <summary>
        /// Members are written even when null or at their default, in the fixed order of the array.
        /// </summary>
        public override void Write(Utf8JsonWriter json, object value)
        {
            json.WriteStartObject();
            foreach (var member in members)
            {
                json.WritePropertyName(member.Key);
                member.Write(json, value);
            }
            WriteStrays(json, value);
            json.WriteEndObject();
        }

        /// <summary>
        /// An init accessor counts as a public setter. JsonInclude admits a field even if it is
        /// private or readonly, but JsonIgnore outweighs it, whatever condition it names.
        /// </summary>
        static bool IsKept(MemberInfo member) =>
            !member.IsDefined(typeof(JsonIgnoreAttribute))
            && (
                member is PropertyInfo { SetMethod.IsPublic: true, GetMethod.IsPublic: true } property
                    && property.GetIndexParameters().Length == 0
                || member is FieldInfo { IsPublic: true, IsInitOnly: false }
                || member is FieldInfo && member.IsDefined(typeof(JsonIncludeAttribute))
            );

        /// <summary>What the file does not have is as the record has it by itself.</summary>
        object Construct(ConstructorInfo constructor, JsonElement json, Action<string>? hearOfStray) =>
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
                            ? own.Read(value, hearOfStray)
                        : parameter.HasDefaultValue ? parameter.DefaultValue
                        : parameter.ParameterType.IsValueType ? Activator.CreateInstance(parameter.ParameterType)
                        : null
                    ),
            ]);

        /// <summary>The class itself first, then what it derives from.</summary>
        static IEnumerable<Type> Family(Type type)
        {
            // Stops before object, which has nothing to keep. The order from derived to base is
            // what the choice among equal names in the constructor relies on.
            for (Type? each = type; each is not null && each != typeof(object); each = each.BaseType)
                yield return each;
        }
    }
}
