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
    public StatesContainer Collect(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (!type.ContainsGenericParameters)
                foreach (
                    var field in type.GetFields(
                        BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                    )
                )
                foreach (var window in field.GetCustomAttributes<WindowAttribute>())
                    Faults.Run(field, f => Add((ITemplate)f.GetValue(null)!, window));
        return this;
    }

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
