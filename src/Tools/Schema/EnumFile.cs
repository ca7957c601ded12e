using System.Text;
using Google.Protobuf.Reflection;

namespace Tarnhook.Tools.Schema;

/// <summary>The enums that stand alone, and for every enum the test whether it declares a value.</summary>
static class EnumFile
{
    public static string Text(TypeNames types)
    {
        var text = new StringBuilder();
        foreach (var (name, e) in types.Enums)
            if (!name.Contains('.'))
                text.Append(Declaration(e, ""));
        text.Append("static class Known\n{\n");
        foreach (var (name, e) in types.Enums)
            text.Append(
                $"    public static {name} Check({name} v) => (int)v is {Ranges(e)} ? v : throw Undeclared(v);\n"
            );
        text.Append("    static ProtoException Undeclared<T>(T v) where T : struct, System.Enum => ");
        text.Append("new($\"{typeof(T)} has no value {v:D}.\");\n}\n");
        return text.ToString();
    }

    public static string Declaration(EnumDescriptorProto e, string indent) =>
        $"{indent}public enum {e.Name} {{ {string.Join(", ", e.Values.Select(v => $"{v.Name} = {v.Number}"))} }}\n";

    /// <summary>What reads a value of the enum as a number, and refuses one that it does not declare.</summary>
    public static string Reading(string name, EnumDescriptorProto e)
    {
        var numbers = Numbers(e);
        return numbers[^1] - numbers[0] == numbers.Length - 1
            ? $"r.Enum({numbers[0]}, {numbers[^1]})"
            : $"(int)Known.Check(({name})r.Int32())";
    }

    static int[] Numbers(EnumDescriptorProto e) => [.. e.Values.Select(v => v.Number).Distinct().Order()];

    static string Ranges(EnumDescriptorProto e)
    {
        var ranges = new List<(int From, int To)>();
        foreach (int n in Numbers(e))
            if (ranges.Count > 0 && ranges[^1].To == n - 1)
                ranges[^1] = (ranges[^1].From, n);
            else
                ranges.Add((n, n));
        return string.Join(" or ", ranges.Select(r => r.From == r.To ? $"{r.From}" : $">= {r.From} and <= {r.To}"));
    }
}
