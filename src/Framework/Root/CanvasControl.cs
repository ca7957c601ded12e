using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>The canvas that all windows lie on.</summary>
public interface ICanvasControl
{
    Node CanvasTransform { get; }
    CanvasScaler MainCanvasScaler { get; }
    void AddWindow(ICanvasWindow window);
    void RemoveWindow(ICanvasWindow window);
}

/// <summary>
/// Puts each window into the band of its layer, a later one above an earlier one, 100 apart: what sorts on its own
/// inside a window finds room between them.
/// </summary>
[Order(100)]
public class CanvasControl : Component, ICanvasControl
{
    /// <summary>Interface sizes are those of a screen this wide; the height follows from the screen.</summary>
    public static readonly Vector2 Reference = new(1920, 864);

    readonly List<ICanvasWindow>[] windows = [.. Enum.GetValues<WindowLayer>().Select(_ => new List<ICanvasWindow>())];
    readonly Node[] parents = new Node[Enum.GetValues<WindowLayer>().Length];
    bool sortingRequired;
    (int Width, int Height) resolution;

    public Node CanvasTransform => Node;
    public CanvasScaler MainCanvasScaler { get; private set; } = null!;

    /// <summary>The canvas of the interface, with a node for each layer.</summary>
    public static CanvasControl Make(INode parent)
    {
        Canvas.DefineLayers(["", .. Enum.GetNames<WindowLayer>()]);
        var node = new Node("Windows");
        node.Add(new Canvas());
        var scaler = node.Add(new CanvasScaler { Reference = Reference, Match = 0 });
        var control = node.Add(new CanvasControl { MainCanvasScaler = scaler });
        foreach (var layer in Enum.GetValues<WindowLayer>())
        {
            // Popups lie among the windows: their sorting layer alone puts them above.
            var tag = Common.WindowLayerUtils.GetWindowLayerTag(layer)!;
            var parent0 = layer == WindowLayer.WINDOW_POPUP ? control.parents[0] : node.Child(tag);
            parent0.Tag = tag;
            control.parents[(int)layer] = parent0;
        }
        node.SetParent(parent);
        return control;
    }

    public void AddWindow(ICanvasWindow window)
    {
        sortingRequired = true;
        var node = window.GetGameObject();
        node.SetParent(parents[(int)window.Layer]);
        node.Place(At.Fill);
        node.Position = Vector3.Zero;
        node.Scale = Vector3.One;
        var canvas = window.WindowCanvas;
        canvas.Own = true;
        canvas.SortingLayer = window.Layer.ToString();
        // On top of its layer from the first picture on.
        canvas.Order = (windows[(int)window.Layer].Count + 1) * 100;
        windows[(int)window.Layer].Add(window);
    }

    public void RemoveWindow(ICanvasWindow window)
    {
        sortingRequired = true;
        windows[(int)window.Layer].Remove(window);
    }

    protected override void EachFrame()
    {
        if (resolution != (Screen.Width, Screen.Height))
        {
            resolution = (Screen.Width, Screen.Height);
            Log.Info($"SET RESOLUTION TO: {resolution}");
        }
        var all = sortingRequired;
        sortingRequired = false;
        foreach (var layer in windows)
            for (var i = 0; i < layer.Count; i++)
            {
                // One that is kept in front while windows change stands above its whole layer.
                var place = layer[i].IsForcedToBeOnTopDuringStateAnimation ? layer.Count + 1 : i + 1;
                if (!all && layer[i].WindowCanvas.Order == place * 100)
                    continue;
                layer[i].WindowCanvas.Order = place * 100;
                Faults.Run(layer[i], static w => w.OnSortingOrderChanged());
            }
    }
}
