using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>Any number of thick lines from place to place, straight or swung like an S.</summary>
public sealed class UILines : Visual
{
    public enum Mode
    {
        Lerp = 0,
        Bezier = 1,
    }

    /// <summary>Both in the node's own units, from its middle, with y up.</summary>
    public readonly record struct Line(Vector2 Start, Vector2 End);

    readonly List<Line> lines = [];

    public IReadOnlyList<Line> Lines => lines;
    public float Thickness { get; init; } = 10;
    public Mode Shape { get; init; }

    /// <summary>Dotted, for what is not there yet.</summary>
    public bool IsDotted
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>How strongly they swing.</summary>
    public float Curvature { get; init; } = 1;

    public void AddLine(Vector2 start, Vector2 end)
    {
        lines.Add(new(start, end));
        // They may lead far beyond the node.
        Spill = MathF.Max(Spill, MathF.Max(start.Length(), end.Length()));
        Changed();
    }

    public void Clear()
    {
        lines.Clear();
        Changed();
    }

    /// <summary>
    /// The two points that bend a line: it leaves its start level, and comes to its end level, unless that lies straight above
    /// or below.
    /// </summary>
    public (Vector2 First, Vector2 Second) BendOf(Line line)
    {
        var ahead = Math.Sign(MathF.Round(line.End.X - line.Start.X)) * Vector2.UnitX;
        var reach = ahead * Curvature * Vector2.Distance(line.Start, line.End) / 2;
        return (line.Start + reach, line.End - reach);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.Color = SKColors.White;
        paint.StrokeWidth = Thickness;
        using var path = new SKPathBuilder();
        foreach (var line in lines)
        {
            path.MoveTo(At(line.Start));
            if (Shape == Mode.Bezier)
            {
                var (first, second) = BendOf(line);
                path.CubicTo(At(first), At(second), At(line.End));
            }
            else
                path.LineTo(At(line.End));
        }
        using var drawn = path.Detach();
        using var dots = IsDotted ? SKPathEffect.CreateDash([Thickness * 2, Thickness * 1.6f], 0) : null;
        paint.PathEffect = dots;
        c.DrawPath(drawn, paint);
        paint.PathEffect = null;

        SKPoint At(Vector2 place) => new(size.X / 2 + place.X, size.Y / 2 - place.Y);
    }
}

/// <summary>On a field of a tree: where the lines from and to others meet it, and those that end there.</summary>
public sealed class FieldConnector : Component
{
    public required Node Connector { get; init; }
    public required UILines Lines { get; init; }

    /// <summary>In the world, whatever lies above it.</summary>
    public Vector2 Position
    {
        get
        {
            var place = Connector.ToWorld(default);
            return new(place.X, place.Y);
        }
    }

    /// <param name="start">In the world, too.</param>
    /// <param name="end"><inheritdoc cref="AddLine" path="/param[@name='start']"/></param>
    public void AddLine(Vector2 start, Vector2 end) => Lines.AddLine(Here(start), Here(end));

    public void Clear() => Lines.Clear();

    Vector2 Here(Vector2 world)
    {
        var place = Lines.Node.FromWorld(new(world, 0));
        return new(place.X, place.Y);
    }
}
