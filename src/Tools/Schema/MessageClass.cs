using System.Text;
using Google.Protobuf.Reflection;

namespace Tarnhook.Tools.Schema;

/// <summary>One generated class: its properties, and the code that reads and writes them.</summary>
sealed class MessageClass(DescriptorProto message, TypeNames types)
{
    readonly StringBuilder text = new();

    public string Text()
    {
        int bits = 0;
        var fields = message
            .Fields.Select(f => new Field(f, types, Field.HasBit(f) ? bits++ : 0))
            .OrderBy(f => f.Number)
            .ToArray();
        Line(0, $"public sealed class {message.Name} : ProtoMessage");
        Line(0, "{");
        foreach (var e in message.EnumTypes)
            text.Append(EnumFile.Declaration(e, "    "));
        foreach (var field in fields)
            Line(1, field.Declaration);
        for (int i = 0; i < bits; i += 32)
            Line(1, $"uint set{i / 32};");

        Line(1, $"internal const int Weight = {(24 + fields.Sum(f => f.Size) + (bits + 31) / 32 * 4 + 7) / 8 * 8};");
        Line(1, "internal override void Read(ref ProtoReader r)");
        Line(1, "{");
        Line(2, "for (int n; (n = r.Next()) > 0;)");
        Line(3, "switch (n)");
        Line(3, "{");
        foreach (var field in fields)
            Line(4, $"case {field.Number}: {field.Read} break;");
        Line(4, "default: r.Unknown(n, this); break;");
        Line(3, "}");
        Line(1, "}");

        Line(1, "internal override void Write(ref ProtoWriter w)");
        Line(1, "{");
        foreach (var field in fields.Reverse())
            Line(2, field.Write);
        Line(1, "}");
        Line(0, "}");
        return text.ToString();
    }

    void Line(int depth, string line) => text.Append(' ', 4 * depth).Append(line).Append('\n');
}
