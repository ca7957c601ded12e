using System.Reflection;
using System.Reflection.Metadata;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Root;

/// <summary>Which window belongs to which state: read from the attributes on the templates.</summary>
public sealed class StatesContainer
{
    readonly Dictionary<string, WindowContainer> known = [];
    Lazy<List<FoundWindow>>? waiting;

    public IReadOnlyCollection<WindowContainer> States => Known.Values;

    Dictionary<string, WindowContainer> Known
    {
        get
        {
            if (waiting is { } found)
            {
                waiting = null;
                Collect(found.Value);
            }
            return known;
        }
    }

    /// <summary>Makes a window for a state that has none, as long as nobody has drawn it.</summary>
    public Func<Type, ITemplate?>? Undrawn { get; set; }

    /// <summary>Finds the windows of an assembly.</summary>
    public StatesContainer Collect(Assembly assembly) => Collect(Find(assembly));

    /// <param name="windows">what <see cref="Find"/> has found</param>
    public StatesContainer Collect(IEnumerable<FoundWindow> windows)
    {
        foreach (var window in windows)
            Of(window.State).Add(window);
        return this;
    }

    /// <summary>The same once somebody asks for a window: they may still be looked for on another thread.</summary>
    public StatesContainer CollectLater(Lazy<List<FoundWindow>> windows)
    {
        waiting = windows;
        return this;
    }

    /// <summary>Where the templates are kept. It takes a moment, and any thread may do it.</summary>
    public static List<FoundWindow> Find(Assembly assembly)
    {
        List<FoundWindow> found = [];
        foreach (var field in Marked.Find<WindowAttribute>(assembly, HandleKind.FieldDefinition))
        foreach (var arguments in field.Arguments)
            found.Add(new(assembly.ManifestModule, field.Token, arguments));
        return found;
    }

    public void Add(ITemplate template, WindowAttribute window) => Of(window.State.FullName!).Add(template, window);

    WindowContainer Of(string state)
    {
        if (!Known.TryGetValue(state, out var container))
            Known.Add(state, container = new(state));
        return container;
    }

    public WindowLoadEntry? GetWindowEntry<T>(int variantIndex = 0) => GetWindowEntry(typeof(T), variantIndex);

    public WindowLoadEntry? GetWindowEntry(Type state, int variantIndex = 0)
    {
        if (!Known.ContainsKey(state.FullName!) && Undrawn?.Invoke(state) is { } plain)
            Add(plain, new(state));
        return GetWindowEntryByState(state.FullName, variantIndex);
    }

    /// <param name="stateName">The full name of the state's class.</param>
    public WindowLoadEntry? GetWindowEntryByState(string? stateName, int variantIndex = 0)
    {
        if (
            stateName is not null
            && Known.TryGetValue(stateName, out var container)
            && container.GetWindowEntry(variantIndex) is { } entry
        )
            return entry;
        EngineLog.Write(LogKind.Error, $"StateContainer not found or empty. State: {stateName}");
        return null;
    }

    public List<WindowLoadEntry> GetPreloadEntries() => [.. Known.Values.SelectMany(s => s.GetPreloadEntries())];
}
