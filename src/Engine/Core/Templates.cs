using System.Reflection;

namespace Tarnhook.Engine;

/// <summary>All templates, found in the static fields of assemblies.</summary>
public static class Templates
{
    static readonly List<ITemplate> Known = [];
    static readonly Dictionary<string, ITemplate> ByAddress = [];
    static readonly HashSet<Assembly> Seen = [];

    public static IReadOnlyList<ITemplate> All => Known;

    public static ITemplate? Find(string address) => ByAddress.GetValueOrDefault(address);

    public static void Collect(Assembly a)
    {
        if (!Seen.Add(a))
            return;
        foreach (var type in a.GetTypes())
        {
            if (!type.ContainsGenericParameters)
                Collect(type);
        }
    }

    /// <summary>Only those of one class: for whoever needs them before anybody has looked through its assembly.</summary>
    public static void Collect(Type type)
    {
        foreach (var field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
            if (typeof(ITemplate).IsAssignableFrom(field.FieldType))
                Keep(field);
    }

    static void Keep(FieldInfo field)
    {
        try
        {
            if (field.GetValue(null) is not ITemplate template || Known.Contains(template))
                return;
            if (!ByAddress.TryAdd(template.Address, template))
                EngineLog.Write(
                    LogKind.Warning,
                    $"Two templates have the address '{template.Address}'; the first one counts."
                );
            Known.Add(template);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, field.DeclaringType?.FullName);
        }
    }
}
