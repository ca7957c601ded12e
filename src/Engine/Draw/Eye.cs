using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>A viewpoint that looks along the +z of its node.</summary>
public class Eye : Component
{
    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView { get; set; } = 60;

    /// <summary>Above 0 the projection is flat, and so many units high.</summary>
    public float Height { get; set; }

    /// <summary>The part of the window that it fills, in fractions.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>In window pixels from the lower left corner; z is the depth.</summary>
    public Vector3 ToScreen(Vector3 world)
    {
        var view = SeenInWindow();
        var p = view.Project(world);
        return new Vector3(p.X, Screen.Height - p.Y, view.Depth(world));
    }

    /// <summary>The point of the world behind a window pixel, at a depth.</summary>
    public Vector3 ToWorld(Vector2 screen, float depth)
    {
        var from = (screen - Pixels(Screen.Width, Screen.Height).At(0.5f, 0.5f)) / UnitsToPixels(depth);
        return Node.WorldPosition + Vector3.Transform(new Vector3(from, depth), Node.WorldRotation);
    }

    /// <summary>How many pixels a unit takes at a depth.</summary>
    public float UnitsToPixels(float depth) =>
        Focus(Pixels(Screen.Width, Screen.Height).Height) / (Height > 0 ? 1 : Math.Max(depth, View.Nearest));

    internal View SeenInWindow() => new(this, Screen.Width, Screen.Height);

    internal Rect Pixels(float width, float height) =>
        new(Viewport.X * width, Viewport.Y * height, Viewport.Width * width, Viewport.Height * height);

    /// <summary>Pixels to a unit: at any depth for the flat projection, at depth 1 for the other.</summary>
    internal float Focus(float pixelsHigh) =>
        Height > 0 ? pixelsHigh / Height : pixelsHigh / (2 * MathF.Tan(FieldOfView * MathF.PI / 360));
}
