using Google.Protobuf.Reflection;

namespace Tarnhook.Tools.Schema;

/// <summary>The C# names of the schema's types: one namespace for all, enums inside the message that declares them.</summary>
sealed class TypeNames
{
    readonly Dictionary<string, EnumDescriptorProto> enums = [];
    readonly string[] packages;

    public TypeNames(FileDescriptorSet files)
    {
        foreach (var file in files.Files)
        {
            foreach (var e in file.EnumTypes)
                Add(e.Name, e);
            foreach (var message in file.MessageTypes)
            foreach (var e in message.EnumTypes)
                Add($"{message.Name}.{e.Name}", e);
        }
        packages = [.. files.Files.Select(f => $".{f.Package}.").OrderByDescending(p => p.Length)];
    }

    public IReadOnlyDictionary<string, EnumDescriptorProto> Enums => enums;

    /// <summary>Takes a name as fields refer to it, with its package.</summary>
    public string Of(string fullName) => fullName[packages.First(fullName.StartsWith).Length..];

    void Add(string name, EnumDescriptorProto e)
    {
        // Both files may declare an enum, but then it has to be the same one.
        if (!enums.TryAdd(name, e) && !Values(enums[name]).SequenceEqual(Values(e)))
            throw new InvalidDataException($"Two different enums are named {name}.");
    }

    static IEnumerable<(string, int)> Values(EnumDescriptorProto e) => e.Values.Select(v => (v.Name, v.Number));
}
