using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Shapes without state, drawn by a function; for those with state derive from <see cref="Visual"/>.</summary>
public class Painting : Visual
{
    Action<SKCanvas, Vector2, SKPaint>? draw;

    public Action<SKCanvas, Vector2, SKPaint>? Draw
    {
        get => draw;
        set => Set(ref draw, value);
    }

    public void Redraw() => Changed();

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint) => draw?.Invoke(c, size, paint);
}

/// <summary>Catches the pointer and draws nothing.</summary>
public class HitBox : Visual
{
    internal override bool Shows(Colour tint, float fade) => false;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint) { }
}
