using Google.Protobuf.Reflection;

namespace Tarnhook.Tools.Schema;

/// <summary>The C# names of the schema's types: one namespace for all, enums inside the message that declares them.</summary>
sealed class TypeNames
{
    readonly Dictionary<string, EnumDescriptorProto> _enums = [];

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
        _packages = [.. files.Files.Select(f => $".{f.Package}.").OrderByDescending(p => p.Length)];
    }

    readonly string[] _packages;

    public IReadOnlyDictionary<string, EnumDescriptorProto> Enums => _enums;

    /// <summary>Takes a name as fields refer to it, with its package.</summary>
    public string Of(string fullName) => fullName[_packages.First(fullName.StartsWith).Length..];

    void Add(string name, EnumDescriptorProto e)
    {
        // Both files may declare an enum, but then it has to be the same one.
        if (!_enums.TryAdd(name, e) && !Values(_enums[name]).SequenceEqual(Values(e)))
            throw new InvalidDataException($"Two different enums are named {name}.");
    }

    static IEnumerable<(string, int)> Values(EnumDescriptorProto e) => e.Values.Select(v => (v.Name, v.Number));
}
