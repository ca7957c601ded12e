using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Tarnhook.Framework.Root;

/// <summary>
/// Finds what carries an attribute by the tables of an assembly. To load its thousands of types and ask each takes a
/// tenth of a second, and the player waits.
/// </summary>
/// <remarks>Queries over handles would be compiled anew at each start, so there are none.</remarks>
public static class Marked
{
    public static IEnumerable<FieldInfo> Fields<T>(Assembly assembly)
        where T : Attribute
    {
        foreach (var field in Find<T>(assembly, HandleKind.FieldDefinition))
            yield return assembly.ManifestModule.ResolveField(field.Token)!;
    }

    /// <summary>Methods of types without parameters of their own.</summary>
    public static IEnumerable<MethodInfo> Methods<T>(Assembly assembly)
        where T : Attribute
    {
        foreach (var method in Find<T>(assembly, HandleKind.MethodDefinition))
            yield return (MethodInfo)assembly.ManifestModule.ResolveMethod(method.Token)!;
    }

    public static IEnumerable<Type> Types<T>(Assembly assembly)
        where T : Attribute
    {
        foreach (var type in Find<T>(assembly, HandleKind.TypeDefinition))
            yield return assembly.ManifestModule.ResolveType(type.Token);
    }

    /// <summary>Each once, in the order of the assembly, with the arguments of all its attributes of this type.</summary>
    internal static unsafe List<Mark> Find<T>(Assembly assembly, HandleKind kind)
        where T : Attribute
    {
        List<Mark> found = [];
        if (!assembly.TryGetRawMetadata(out var tables, out var length))
            return found;
        var reader = new MetadataReader(tables, length);
        var constructors = ConstructorsOf(typeof(T), assembly, reader);
        // They are sorted by what they stand on.
        foreach (var handle in reader.CustomAttributes)
        {
            var attribute = reader.GetCustomAttribute(handle);
            if (attribute.Parent.Kind != kind || !constructors.Contains(MetadataTokens.GetToken(attribute.Constructor)))
                continue;
            var token = MetadataTokens.GetToken(attribute.Parent);
            if (found.Count == 0 || found[^1].Token != token)
                found.Add(new(token));
            found[^1].Arguments.Add(reader.GetBlobBytes(attribute.Value));
        }
        return found;
    }

    static List<int> ConstructorsOf(Type attribute, Assembly assembly, MetadataReader reader)
    {
        List<int> constructors = [];
        if (attribute.Assembly == assembly)
        {
            foreach (
                var own in attribute.GetConstructors(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic
                )
            )
                constructors.Add(own.MetadataToken);
            return constructors;
        }
        foreach (var handle in reader.MemberReferences)
        {
            var member = reader.GetMemberReference(handle);
            if (member.Parent.Kind != HandleKind.TypeReference)
                continue;
            var type = reader.GetTypeReference((TypeReferenceHandle)member.Parent);
            if (
                reader.StringComparer.Equals(type.Name, attribute.Name)
                && reader.StringComparer.Equals(type.Namespace, attribute.Namespace ?? "")
            )
                constructors.Add(MetadataTokens.GetToken(handle));
        }
        return constructors;
    }
}

/// <summary>What carries an attribute, and the arguments of each as the assembly keeps them.</summary>
sealed record Mark(int Token)
{
    public List<byte[]> Arguments { get; } = [];
}
