using System.Numerics;
using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Places the children of a node as a list would place its elements. They keep their sizes.</summary>
public class GeneratorBasedLayoutGroup<TGenerator> : LayoutGroup, ViewContainerItemsSource
    where TGenerator : RecycleViewLayoutGenerator, new()
{
    readonly RecycleViewLayoutGeneratorData generatorData = new();
    readonly Dictionary<(int Position, string Key), object?> elementValues = [];

    /// <summary>On the same node; made when there is none.</summary>
    protected TGenerator Generator => field ??= this.Get<TGenerator>() ?? Node.Add(new TGenerator());

    int ViewContainerItemsSource.Count => Cells.Count;

    Vector2 ViewContainerItemsSource.GetElementSize(int position) => Cells[position].Size;

    bool ViewContainerItemsSource.HasElementValue(int position, string key) =>
        elementValues.ContainsKey((position, key));

    object? ViewContainerItemsSource.GetElementValue(int position, string key) =>
        elementValues.GetValueOrDefault((position, key));

    /// <summary>Gives the generator the settings of the group.</summary>
    protected virtual void CopyParameters(TGenerator generator) { }

    protected override void Measure(int axis)
    {
        Generate();
        var (size, isKnown) =
            axis == 0
                ? (generatorData.Width, generatorData.OverrideWidth)
                : (generatorData.Height, generatorData.OverrideHeight);
        if (isKnown)
            Wants(axis, size, size, size);
        else
            Wants(axis, -1, -1, -1);
    }

    protected override void Place(int axis)
    {
        // The group has its own size only now, and the children find their places on both axes by it.
        Generate();
        for (var i = 0; i < generatorData.Elements.Count; i++)
        {
            Cell(Cells[i], 0, generatorData.Elements[i].X, null);
            Cell(Cells[i], 1, generatorData.Elements[i].Y, null);
        }
    }

    void Generate()
    {
        elementValues.Clear();
        for (var i = 0; i < Cells.Count; i++)
            if (Cells[i].Get<LayoutPutMeInNewLine>() is { IsEnabled: true })
                elementValues[(i, TightGridViewLayoutGenerator.NEW_LINE_KEY)] = null;
        generatorData.Clear();
        CopyParameters(Generator);
        Generator.Generate(Node.Size, this, generatorData);
    }
}

/// <summary>Children on a grid of cells; larger ones take several.</summary>
public class TightGridGeneratorBasedLayoutGroupGroup : GeneratorBasedLayoutGroup<TightGridViewLayoutGenerator>
{
    TightGridViewLayoutGenerator.Direction fillDirection;
    float cellWidth;
    float cellHeight;

    public TightGridViewLayoutGenerator.Direction FillDirection
    {
        get => fillDirection;
        set => Change(ref fillDirection, value);
    }

    /// <summary>Nothing is placed until both sides of a cell are known.</summary>
    public float CellWidth
    {
        get => cellWidth;
        set => Change(ref cellWidth, value);
    }
    public float CellHeight
    {
        get => cellHeight;
        set => Change(ref cellHeight, value);
    }

    protected override void CopyParameters(TightGridViewLayoutGenerator generator)
    {
        generator.FillDirection = fillDirection;
        generator.CellWidth = cellWidth;
        generator.CellHeight = cellHeight;
    }
}

/// <summary>On a child: tells the group around it how the child wants to be placed.</summary>
public abstract class LayoutModifier : Component
{
    public bool IsEnabled { get; private set; } = true;

    public void Setup(bool value)
    {
        if (IsEnabled == value)
            return;
        IsEnabled = value;
        Refresh();
    }

    protected void Refresh() => Layouts.Mark(this);

    protected override void WhenCreated() => Refresh();

    protected override void WhenDestroyed() => Refresh();
}

/// <summary>The child begins a new line.</summary>
public sealed class LayoutPutMeInNewLine : LayoutModifier;
