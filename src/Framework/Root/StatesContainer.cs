using System.Reflection;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Root;

/// <summary>Which window belongs to which state: read from the attributes on the templates.</summary>
public sealed class StatesContainer
{
    readonly Dictionary<string, WindowContainer> states = [];

    public IReadOnlyCollection<WindowContainer> States => states.Values;

    /// <summary>Makes a window for a state that has none, as long as nobody has drawn it.</summary>
    public Func<Type, ITemplate?>? Undrawn { get; set; }

    /// <summary>Finds the windows of an assembly.</summary>
    public StatesContainer Collect(Assembly assembly) => Collect(Find(assembly));

    /// <param name="windows">what <see cref="Find"/> has found</param>
    public StatesContainer Collect(IEnumerable<(FieldInfo Template, WindowAttribute Window)> windows)
    {
        foreach (var (template, window) in windows)
            Faults.Run(template, field => Add((ITemplate)field.GetValue(null)!, window));
        return this;
    }

    /// <summary>Where the templates are kept. It looks at all there is, which takes its time, and any thread may do it.</summary>
    public static List<(FieldInfo Template, WindowAttribute Window)> Find(Assembly assembly) =>
        [
            .. assembly
                .GetTypes()
                .Where(type => !type.ContainsGenericParameters)
                .SelectMany(type =>
                    type.GetFields(
                        BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                    )
                )
                .Where(field => typeof(ITemplate).IsAssignableFrom(field.FieldType))
                .SelectMany(field => field.GetCustomAttributes<WindowAttribute>(), (field, window) => (field, window)),
        ];

    public void Add(ITemplate template, WindowAttribute window)
    {
        var name = window.State.FullName!;
        if (!states.TryGetValue(name, out var container))
            states.Add(name, container = new(name));
        if (!container.Windows.TryAdd(window.Variant, new(template, window)))
            EngineLog.Write(
                LogKind.Error,
                $"{name} has two windows for variant {window.Variant}: {template.Address} is left out"
            );
    }

    public WindowLoadEntry? GetWindowEntry<T>(int variantIndex = 0) => GetWindowEntry(typeof(T), variantIndex);

    public WindowLoadEntry? GetWindowEntry(Type state, int variantIndex = 0)
    {
        if (!states.ContainsKey(state.FullName!) && Undrawn?.Invoke(state) is { } plain)
            Add(plain, new(state));
        return GetWindowEntryByState(state.FullName, variantIndex);
    }

    /// <param name="stateName">The full name of the state's class.</param>
    public WindowLoadEntry? GetWindowEntryByState(string? stateName, int variantIndex = 0)
    {
        if (stateName is not null && states.TryGetValue(stateName, out var container))
            return container.GetWindowEntry(variantIndex);
        EngineLog.Write(LogKind.Error, $"StateContainer not found or empty. State: {stateName}");
        return null;
    }

    public List<WindowLoadEntry> GetPreloadEntries() => [.. states.Values.SelectMany(s => s.GetPreloadEntries())];
}
