using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>
/// What lies below a canvas is drawn. One without a canvas above it fills the window, unless it has an eye or is
/// sorted by depth; one inside another belongs to that one's picture, unless it sorts on its own.
/// </summary>
public class Canvas : Component
{
    static readonly List<string> Layers = [""];

    /// <summary>Sorts on its own, and is not cut by clip areas above it, unless it is <see cref="Clipped"/>.</summary>
    public bool Own
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Clip areas above one that sorts on its own cut it all the same.</summary>
    public bool Clipped
    {
        get;
        set => Change(ref field, value);
    }

    public string SortingLayer
    {
        get;
        set => Change(ref field, value);
    } = "";

    /// <summary>Among the canvases of one layer the higher one is drawn later.</summary>
    public int Order
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Far to near by z, and only then in the order of the tree.</summary>
    public bool ByDepth
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Through which the tree is seen; without one its world is the window's pixels.</summary>
    public Eye? Eye
    {
        get;
        set => Change(ref field, value);
    }

    public bool TakesPointer { get; set; } = true;

    /// <summary>What the canvas draws in this frame.</summary>
    internal readonly CanvasSheet Sheet = new();

    /// <summary>Names the sorting layers, the lowest first.</summary>
    public static void DefineLayers(params string[] bottomUp)
    {
        Layers.Clear();
        Layers.AddRange(bottomUp);
    }

    internal static string TopLayer => Layers[^1];

    internal int LayerIndex => Layers.IndexOf(SortingLayer);

    bool FillsWindow => Eye is null && !ByDepth && Owner is { Parent: { } above } && above.Above<Canvas>() is null;

    /// <summary>Gives the canvas the size of the window, in its own units.</summary>
    internal void Fit()
    {
        if (!FillsWindow)
            return;
        var node = Node;
        float factor = node.Get<CanvasScaler>() is { On: true } scaler ? scaler.Factor : 1;
        var window = new Vector2(Screen.Width, Screen.Height);
        var size = window / factor;
        node.Scale = new Vector3(factor);
        // The box is scaled around its pivot, so unscaled it must lie around the same point.
        var corner = (window - size) * node.Pivot;
        node.Place(new Rect(corner.X, corner.Y, size.X, size.Y));
    }

    internal static void FitAll()
    {
        var all = Scratch<Canvas>.Rent();
        SceneTree.Top.All(all);
        foreach (var canvas in all)
            canvas.Fit();
        Scratch<Canvas>.Return(all);
    }

    internal override void EnabledChanged()
    {
        if (Enabled)
            Fit();
        Owner?.CallBelow(Hooks.WhenCanvasChanged);
    }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (Enabled)
        {
            Fit();
            Owner?.CallBelow(Hooks.WhenCanvasChanged);
        }
    }
}

/// <summary>Beside a canvas that fills the window: how large its units are.</summary>
public class CanvasScaler : Component
{
    Vector2 reference = new(1920, 1080);
    float match;

    /// <summary>The size of a window in which one unit is one pixel.</summary>
    public Vector2 Reference
    {
        get => reference;
        set
        {
            reference = value;
            Tell();
        }
    }

    /// <summary>0 scales by the width, 1 by the height, between them by both.</summary>
    public float Match
    {
        get => match;
        set
        {
            match = value;
            Tell();
        }
    }

    /// <summary>Pixels to one unit.</summary>
    public float Factor
    {
        get
        {
            if (reference.X <= 0 || reference.Y <= 0)
                return 1;
            float wide = MathF.Log2(Math.Max(1, Screen.Width) / reference.X),
                high = MathF.Log2(Math.Max(1, Screen.Height) / reference.Y);
            return MathF.Pow(2, wide + (high - wide) * match);
        }
    }

    internal override void EnabledChanged() => Tell();

    void Tell() => Owner?.Get<Canvas>()?.Fit();
}
