using Google.Protobuf.Reflection;

namespace Tarnhook.Tools.Schema;

/// <summary>All types of the schema in the order of their keys: by name, without regard to case.</summary>
static class KeysFile
{
    /// <summary>Content records have a namespace of their own in that order.</summary>
    const string OfContent = "Content.";

    public static string Text(FileDescriptorProto messages, FileDescriptorProto content) =>
        "partial class ProtoSerializer\n{\n    const string Names = \"\"\"\n"
        + string.Concat(
            Names(messages)
                .Select(name => (Key: name, Name: name))
                .Concat(Names(content).Select(name => (Key: OfContent + name, Name: name)))
                .OrderBy(each => each.Key.ToLowerInvariant(), StringComparer.Ordinal)
                .Select(each => $"        {each.Name}\n")
        )
        + "        \"\"\";\n}\n";

    static IEnumerable<string> Names(FileDescriptorProto file) =>
        [
            .. file.EnumTypes.Select(e => e.Name),
            .. file.MessageTypes.Select(m => m.Name),
            .. file.MessageTypes.SelectMany(m => m.EnumTypes, (m, e) => $"{m.Name}.{e.Name}"),
        ];
}
