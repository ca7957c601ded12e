using System.Reflection;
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

/// <summary>The windows of one state, one for each variant.</summary>
public sealed class WindowContainer(string stateName)
{
    readonly SortedList<int, WindowLoadEntry> windows = [];
    readonly List<(FieldInfo Template, WindowAttribute Window)> waiting = [];

    public string StateName => stateName;

    /// <summary>Templates are looked at when somebody wants one: each wakes the class that it stands in.</summary>
    public SortedList<int, WindowLoadEntry> Windows
    {
        get
        {
            foreach (var (template, window) in waiting)
                Faults.Run(template, kept => Add((ITemplate)kept.GetValue(null)!, window));
            waiting.Clear();
            return windows;
        }
    }

    internal void Add(FieldInfo template, WindowAttribute window) => waiting.Add((template, window));

    internal void Add(ITemplate template, WindowAttribute window)
    {
        if (!windows.TryAdd(window.Variant, new(template, window)))
            EngineLog.Write(
                LogKind.Error,
                $"{StateName} has two windows for variant {window.Variant}: {template.Address} is left out"
            );
    }

    /// <summary>The first one when there is no such variant.</summary>
    public WindowLoadEntry GetWindowEntry(int index)
    {
        if (Windows.TryGetValue(index, out var entry))
            return entry;
        EngineLog.Write(LogKind.Warning, $"{StateName} doesn't have a variant with index {index}");
        return Windows.Values[0];
    }

    public IEnumerable<WindowLoadEntry> GetPreloadEntries() =>
        windows.Count == 0 && waiting.All(each => each.Window.Lifetime != WindowLifetime.PRELOAD)
            ? []
            : Windows.Values.Where(w => w.Preload);
}
