using System.Reflection;
using System.Reflection.Metadata;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>On the template of a window: the state that it belongs to, and how it lies on the screen.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public sealed class WindowAttribute(Type state) : Attribute
{
    public Type State => state;

    /// <summary>For states that have several windows and choose one by its index.</summary>
    public int Variant { get; set; }
    public WindowLayer Layer { get; set; } = WindowLayer.WINDOW;
    public WindowSize Size { get; set; } = WindowSize.FULLSCREEN;
    public WindowLifetime Lifetime { get; set; }
    public WindowPreloadMode PreloadMode { get; set; }
    public ToastMode Toasts { get; set; }

    /// <summary>The fishery goes on behind it.</summary>
    public bool ShowFishery { get; set; }
    public bool ShowVillage { get; set; }

    /// <summary>Takes away every block when the window is resumed, whoever has set it.</summary>
    public bool ForceUnlock { get; set; }
}

/// <summary>The entry of a window: its template, and how it lies on the screen.</summary>
public class WindowLoadEntry(ITemplate template, WindowAttribute window)
    : PrefabLoadEntry(template.Address, "", LoadingSource.Resources)
{
    public ITemplate Template => template;
    public WindowAttribute Window => window;
    public override bool Preload => window.Lifetime == WindowLifetime.PRELOAD;
    public bool CanBeLoadedInBackgroundDuringGameInit => window.PreloadMode == WindowPreloadMode.BACKGROUND;
    public bool ForceTransactionOnLoad => false;
}

/// <summary>
/// A template that is marked as a state's window. Its classes are loaded when somebody wants it: those of all windows make
/// up a tenth of the start.
/// </summary>
public sealed class FoundWindow
{
    readonly Module module;
    readonly int token;

    /// <param name="arguments">Of the attribute, as the assembly keeps them.</param>
    internal unsafe FoundWindow(Module module, int token, byte[] arguments)
    {
        (this.module, this.token) = (module, token);
        fixed (byte* first = arguments)
        {
            var reader = new BlobReader(first, arguments.Length);
            reader.ReadUInt16();
            State = reader.ReadSerializedString()!;
        }
        MayBePreloaded = arguments.AsSpan().IndexOf("Lifetime"u8) >= 0;
    }

    /// <summary>The full name of the state's class.</summary>
    public string State { get; }
    public bool MayBePreloaded { get; }

    internal FieldInfo Template => module.ResolveField(token)!;

    internal bool IsSameAs(FoundWindow other) => other.token == token && other.module == module;
}

/// <summary>The windows of one state, one for each variant.</summary>
public sealed class WindowContainer(string stateName)
{
    readonly SortedList<int, WindowLoadEntry> windows = [];
    readonly List<FoundWindow> waiting = [];

    public string StateName => stateName;

    /// <summary>Templates are looked at when somebody wants one: each wakes the class that it stands in.</summary>
    public SortedList<int, WindowLoadEntry> Windows
    {
        get
        {
            foreach (var found in waiting)
                Faults.Run(found, Make);
            waiting.Clear();
            return windows;
        }
    }

    internal void Add(FoundWindow window)
    {
        // One template may serve several variants, which are made at once.
        if (!waiting.Exists(other => other.IsSameAs(window)))
            waiting.Add(window);
    }

    void Make(FoundWindow found)
    {
        var template = (ITemplate)found.Template.GetValue(null)!;
        foreach (var window in found.Template.GetCustomAttributes<WindowAttribute>())
            if (window.State.FullName == stateName)
                Add(template, window);
    }

    internal void Add(ITemplate template, WindowAttribute window)
    {
        if (!windows.TryAdd(window.Variant, new(template, window)))
            EngineLog.Write(
                LogKind.Error,
                $"{StateName} has two windows for variant {window.Variant}: {template.Address} is left out"
            );
    }

    /// <summary>The first one when there is no such variant; null when none of its templates could be read.</summary>
    public WindowLoadEntry? GetWindowEntry(int index)
    {
        if (Windows.TryGetValue(index, out var entry) || windows.Count == 0)
            return entry;
        EngineLog.Write(LogKind.Warning, $"{StateName} doesn't have a variant with index {index}");
        return windows.Values[0];
    }

    public IEnumerable<WindowLoadEntry> GetPreloadEntries() =>
        windows.Count == 0 && !waiting.Exists(window => window.MayBePreloaded)
            ? []
            : Windows.Values.Where(w => w.Preload);
}
