/*
 * Parses the two schema files once and offers their classes and enums to the other tests, as lists
 * and by full name. Load runs when the class is first used, and all members draw on the one Set it
 * returns.
 */
using Google.Protobuf.Reflection;

namespace Tarnhook.Protocol.Tests;

/// <summary>The schema as its files have it, to hold the generated classes against.</summary>
static class SchemaFiles
{
    /// <summary>
    /// Static fields are set in the order of the text, so this one has to stay above the
    /// dictionaries that read it.
    /// </summary>
    static readonly FileDescriptorSet Set = Load();

    public static FileDescriptorProto Messages => Set.Files[0];

    public static IEnumerable<DescriptorProto> Classes => Set.Files.SelectMany(f => f.MessageTypes);

    /// <summary>
    /// The leading dot matches the way field types are named after Process, so TypeName can be
    /// looked up directly. A name that occurs twice would throw here.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, DescriptorProto> ClassByName = Set
        .Files.SelectMany(f => f.MessageTypes.Select(m => ($".{f.Package}.{m.Name}", m)))
        .ToDictionary();

    public static readonly IReadOnlyDictionary<string, EnumDescriptorProto> EnumByName = Set
        .Files.SelectMany(f =>
            f.EnumTypes.Select(e => ($".{f.Package}.{e.Name}", e))
                .Concat(f.MessageTypes.SelectMany(m => m.EnumTypes.Select(e => ($".{f.Package}.{m.Name}.{e.Name}", e))))
        )
        .ToDictionary();

    static FileDescriptorSet Load()
    {
        var set = new FileDescriptorSet();
        // Messages takes the first file, so messages.proto has to stay in front.
        foreach (var name in (string[])["messages.proto", "content.proto"])
            set.Add(name, source: File.OpenText(Path.Combine(AppContext.BaseDirectory, "schema", name)));
        set.Process();
        return set;
    }
}
