using System.Globalization;
using Google.Protobuf.Reflection;
using Kind = Google.Protobuf.Reflection.FieldDescriptorProto.Type;
using Label = Google.Protobuf.Reflection.FieldDescriptorProto.Label;

namespace Tarnhook.Tools.Schema;

/// <summary>The C# text of one field: its declaration, and the statements that read and write it.</summary>
sealed class Field
{
    public int Number { get; }
    public string Declaration { get; }
    public string Read { get; }
    public string Write { get; }

    /// <summary>About how many bytes the field adds to its object.</summary>
    public int Size { get; }

    /// <summary>Whether 0 and not set at all are two things: then the message keeps a bit for it.</summary>
    public static bool HasBit(FieldDescriptorProto field) =>
        field.label == Label.LabelOptional && field.type is not (Kind.TypeString or Kind.TypeBytes or Kind.TypeMessage);

    /// <param name="bit">Which of its message's bits tells that it is set, if it <see cref="HasBit"/>.</param>
    public Field(FieldDescriptorProto field, TypeNames types, int bit)
    {
        var kind = field.type;
        int number = Number = field.Number;
        bool isReference = kind is Kind.TypeString or Kind.TypeBytes or Kind.TypeMessage;
        var (type, call, size) = kind switch
        {
            Kind.TypeInt32 => ("int", "Int32", 4),
            Kind.TypeUint32 => ("uint", "UInt32", 4),
            Kind.TypeInt64 => ("long", "Int64", 8),
            Kind.TypeUint64 => ("ulong", "UInt64", 8),
            Kind.TypeBool => ("bool", "Bool", 1),
            Kind.TypeFloat => ("float", "Float", 4),
            Kind.TypeDouble => ("double", "Double", 8),
            Kind.TypeString => ("string", "String", 8),
            Kind.TypeBytes => ("byte[]", "Bytes", 8),
            Kind.TypeEnum => (types.Of(field.TypeName), "Int32", 4),
            Kind.TypeMessage => (types.Of(field.TypeName), "Message", 8),
            _ => throw new NotSupportedException($"{field.Name} is of a kind that no message uses yet: {kind}"),
        };
        // The @ lets a field be called params or event, and "this" lets it be called r or value.
        string name = $"@{field.Name}";
        string self = $"this.{name}";
        bool isEnum = kind == Kind.TypeEnum;
        string read = isEnum ? EnumFile.Reading(type, types.Enums[type]) : $"r.{call}()";
        string Put(string value) => $"w.{call}({number}, {(isEnum ? $"(int)Known.Check({value})" : value)});";

        string flag = $"public bool {field.Name}Specified";
        if (field.label == Label.LabelRepeated && kind == Kind.TypeMessage)
        {
            Declaration =
                $"public List<{type}> {name} => _{number} as List<{type}> ?? Lists.Of<{type}>(ref _{number}); IList? _{number};";
            Read =
                $"{{ int first = r.Records; do r.Record(new {type}(), {type}.Weight); while (r.Again({number})); r.Take(first, ref _{number}); }}";
            Write = $"if (_{number} != null) for (int i = _{number}.Count; --i >= 0;) {Put($"{self}[i]")}";
            Size = 8;
        }
        else if (field.label == Label.LabelRepeated)
        {
            string packed = kind switch
            {
                Kind.TypeFloat => "WireType.Fixed32",
                Kind.TypeDouble => "WireType.Fixed64",
                _ => "WireType.Varint",
            };
            string add = $"list.Add({(isEnum ? $"({type})" : "")}{read});";
            Declaration =
                $"public List<{type}> {name} => _{number} ?? Lists.Make(ref _{number}); List<{type}>? _{number};";
            // Whoever reads has the message to himself. Without a generic method the first reading takes far less time.
            Read =
                $"{{ var list = _{number} ??= []; "
                + (
                    isReference
                        ? $"do {add} while (r.Again({number})); }}"
                        : $"for (int to = 0; r.Element(ref to, {packed});) {add} }}"
                );
            Write = $"if (_{number} != null) for (int i = _{number}.Count; --i >= 0;) {Put($"_{number}[i]")}";
            Size = 8;
        }
        else if (kind is Kind.TypeMessage or Kind.TypeBytes || isReference && field.label == Label.LabelRequired)
        {
            Declaration = $"public {type}? {name} {{ get; set; }}";
            if (kind == Kind.TypeBytes && field.label == Label.LabelOptional)
                Declaration += $" {flag} {{ get => {self} != null; set {{ if (!value) {self} = null; }} }}";
            Read = kind switch
            {
                Kind.TypeMessage => $"r.Message({self} ??= new(), {type}.Weight);",
                Kind.TypeBytes => $"{self} = r.Bytes({self});",
                _ => $"{self} = {read};",
            };
            Write = $"if ({self} != null) {Put(self)}";
            Size = 8;
        }
        else if (field.label == Label.LabelRequired)
        {
            Declaration = isEnum
                ? $"public {type} {name} {{ get => ({type})_{number}; set => _{number} = (int)value; }} int _{number};"
                : $"public {type} {name} {{ get; set; }}";
            Read = $"{(isEnum ? $"_{number}" : self)} = {read};";
            Write = Put(self);
            Size = size;
        }
        else if (kind == Kind.TypeString)
        {
            Declaration =
                $"[System.Diagnostics.CodeAnalysis.AllowNull] public {type} {name} {{ get => _{number} ?? {Default(field, type, types)}; set => _{number} = value; }} "
                + $"{type}? _{number}; "
                + $"{flag} {{ get => _{number} != null; set => _{number} = value ? {self} : null; }}";
            Read = $"_{number} = {read};";
            Write = $"if (_{number} != null) {Put($"_{number}")}";
            Size = size;
        }
        else
        {
            // Enums as numbers: a type that nobody has asked for need not be loaded.
            var (held, get, set) = isEnum ? ("int", $"({type})", "(int)") : (type, "", "");
            string isSet = $"set{bit / 32}";
            string mask = $"{1u << bit}u";
            string none = Default(field, type, types);
            string initial = none is "0" or "false" ? "" : $" = {set}{none}";
            Declaration =
                $"public {type} {name} {{ get => {get}_{number}; set {{ _{number} = {set}value; {isSet} |= {mask}; }} }} {held} _{number}{initial}; "
                + $"{flag} {{ get => ({isSet} & {mask}) != 0; set {{ if (value) {isSet} |= {mask}; else {{ _{number} = {set}{none}; {isSet} &= ~{mask}; }} }} }}";
            Read = $"_{number} = {read}; {isSet} |= {mask};";
            Write = $"if (({isSet} & {mask}) != 0) {Put(self)}";
            Size = size;
        }
    }

    static string Default(FieldDescriptorProto field, string type, TypeNames types) =>
        (field.type, field.DefaultValue) switch
        {
            (Kind.TypeString, var text) => $"\"{text}\"",
            (Kind.TypeEnum, "" or null) => $"{type}.{types.Enums[type].Values[0].Name}",
            (Kind.TypeEnum, var member) => $"{type}.{member}",
            (Kind.TypeBool, "" or null) => "false",
            (_, "" or null) => "0",
            (Kind.TypeFloat, var number) => $"{float.Parse(number, CultureInfo.InvariantCulture):R}f",
            (_, var value) => value,
        };
}
