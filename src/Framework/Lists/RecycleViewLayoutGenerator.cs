using System.Numerics;
using System.Runtime.InteropServices;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>The elements of a list as a layout sees them.</summary>
public interface ViewContainerItemsSource
{
    int Count { get; }
    Vector2 GetElementSize(int position);
    bool HasElementValue(int position, string key);
    object? GetElementValue(int position, string key);
}

/// <summary>Where the elements of a list stand: x from the left edge, y down from the upper one.</summary>
public sealed class RecycleViewLayoutGeneratorData
{
    public float Width;
    public bool OverrideWidth;
    public float Height;
    public bool OverrideHeight;

    /// <summary>What is seen of the list counts, too: another window needs another layout.</summary>
    public bool FitsWindow;

    /// <summary>By position.</summary>
    public readonly List<Rect> Elements = [];

    public void Clear()
    {
        Width = Height = 0;
        OverrideWidth = OverrideHeight = FitsWindow = false;
        Elements.Clear();
    }

    public override string ToString() =>
        string.Join(
            '\n',
            [
                $"Width: {Width}, override={OverrideWidth}",
                $"Height: {Height}, override={OverrideHeight}",
                "",
                .. Elements.Select(
                    (box, position) =>
                        $"{position, 5} --> x {box.X:0.#}, y {box.Y:0.#}, {box.Width:0.#} × {box.Height:0.#}"
                ),
            ]
        );
}

/// <summary>Told when a layout has other settings.</summary>
public interface IRecycleViewLayoutGeneratorListener
{
    void OnLayoutGeneratorChanged();
}

/// <summary>Places the elements of the container on the same node.</summary>
public abstract class RecycleViewLayoutGenerator : Component
{
    protected ViewContainerItemsSource cache { get; private set; } = null!;

    /// <summary>The size of the container.</summary>
    protected Vector2 layoutSize { get; private set; }

    public void Generate(Vector2 layoutSize, ViewContainerItemsSource cache, RecycleViewLayoutGeneratorData data)
    {
        this.layoutSize = layoutSize;
        this.cache = cache;
        GenerateLayoutData(data);
        if (!Layouts.RightToLeft || !Node.IsMirrored)
            return;
        var width = data.OverrideWidth ? data.Width : layoutSize.X;
        foreach (ref var box in CollectionsMarshal.AsSpan(data.Elements))
            box = box with { X = width - box.XMax };
    }

    /// <summary>Adds a box for each position, in order, and says how much room they take.</summary>
    protected abstract void GenerateLayoutData(RecycleViewLayoutGeneratorData data);

    protected void UpdateValue<T>(ref T field, T value)
    {
        field = value;
        MarkForRebuild();
    }

    public void MarkForRebuild() => this.Get<IRecycleViewLayoutGeneratorListener>()?.OnLayoutGeneratorChanged();

    internal static Rect Moved(Rect box, Vector2 by) => box with { X = box.X + by.X, Y = box.Y + by.Y };
}

/// <summary>The room around the elements of a list.</summary>
public sealed class Padding
{
    public float Left { get; set; }
    public float Right { get; set; }
    public float Top { get; set; }
    public float Bottom { get; set; }
}
