using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Tarnhook.Framework.Root;

/// <summary>
/// Finds what carries an attribute by the tables of an assembly. To load its thousands of types and ask each takes a
/// tenth of a second, and the player waits.
/// </summary>
public static class Marked
{
    public static IEnumerable<FieldInfo> Fields<T>(Assembly assembly)
        where T : Attribute =>
        Find(assembly, typeof(T), HandleKind.FieldDefinition)
            .Select(token => assembly.ManifestModule.ResolveField(token)!);

    public static IEnumerable<Type> Types<T>(Assembly assembly)
        where T : Attribute =>
        Find(assembly, typeof(T), HandleKind.TypeDefinition).Select(assembly.ManifestModule.ResolveType);

    /// <summary>Each once, in the order of the assembly.</summary>
    static unsafe SortedSet<int> Find(Assembly assembly, Type attribute, HandleKind kind)
    {
        SortedSet<int> found = [];
        if (!assembly.TryGetRawMetadata(out var tables, out var length))
            return found;
        var reader = new MetadataReader(tables, length);
        var constructors = ConstructorsOf(attribute, assembly, reader);
        foreach (var handle in reader.CustomAttributes)
        {
            var mark = reader.GetCustomAttribute(handle);
            if (mark.Parent.Kind == kind && constructors.Contains(mark.Constructor))
                found.Add(MetadataTokens.GetToken(mark.Parent));
        }
        return found;
    }

    static HashSet<EntityHandle> ConstructorsOf(Type attribute, Assembly assembly, MetadataReader reader)
    {
        if (attribute.Assembly == assembly)
            return
            [
                .. attribute
                    .GetConstructors(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                    .Select(constructor => MetadataTokens.EntityHandle(constructor.MetadataToken)),
            ];
        foreach (var handle in reader.TypeReferences)
        {
            var type = reader.GetTypeReference(handle);
            if (
                reader.StringComparer.Equals(type.Name, attribute.Name)
                && reader.StringComparer.Equals(type.Namespace, attribute.Namespace ?? "")
            )
                return
                [
                    .. reader
                        .MemberReferences.Where(member => reader.GetMemberReference(member).Parent == handle)
                        .Select(member => (EntityHandle)member),
                ];
        }
        return [];
    }
}
