using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Narrows a text towards one edge, as if it lay in space: how long each side of it still is, as a share.</summary>
public readonly record struct Keystone(float Top = 1, float Bottom = 1, float Left = 1, float Right = 1)
{
    /// <summary>From a box of this size, y down, to its four moved corners.</summary>
    internal SKMatrix Matrix(Vector2 size)
    {
        var middle = size / 2;
        var (a, b, c, d) = (
            middle + middle * new Vector2(-Top, -Left),
            middle + middle * new Vector2(Top, -Right),
            middle + middle * new Vector2(Bottom, Right),
            middle + middle * new Vector2(-Bottom, Left)
        );
        // The map from a square to any four corners, after Heckbert.
        var (right, down, rest) = (b - c, d - c, a - b + c - d);
        float all = right.X * down.Y - down.X * right.Y,
            x = (rest.X * down.Y - down.X * rest.Y) / all,
            y = (right.X * rest.Y - rest.X * right.Y) / all;
        var (along, across) = ((b - a + x * b) / size.X, (d - a + y * d) / size.Y);
        return new(along.X, across.X, a.X, along.Y, across.Y, a.Y, x / size.X, y / size.Y, 1);
    }
}
