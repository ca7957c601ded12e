using System.Numerics;
using SkiaSharp;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>A streak of light on the water behind a wheel, which comes and goes.</summary>
sealed class WaterGlint : Visual
{
    const float Period = 4.2f,
        Brightest = .75f;

    /// <summary>On both sides of the wheel, as parts of the window, and how wide.</summary>
    static readonly (float X, float Y, float Width)[] places =
    [
        (.03f, .36f, 96),
        (.2f, .53f, 44),
        (.11f, .46f, 70),
        (.23f, .4f, 84),
        (.74f, .5f, 56),
        (.97f, .42f, 88),
        (.79f, .37f, 104),
        (.9f, .53f, 48),
    ];

    float time;

    WaterGlint() => CatchesPointer = false;

    /// <summary>Some, which do not shine together.</summary>
    public static Node Several(INode water)
    {
        var all = water.Child(Fill, "Glints");
        foreach (var (i, place) in places.Index())
            all.Child(Spot(place.X, place.Y, place.Width, 12), "Glint")
                .Add(new WaterGlint { time = Period * i * 3 / places.Length });
        return all;
    }

    protected override void EachFrame()
    {
        time += Clock.Delta;
        if (!Swell.Steps)
            return;
        Tint = Colour.White with { A = Brightest * MathF.Max(0, MathF.Sin(time / Period * MathF.Tau)) };
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        c.Fill(SKRect.Create(0, 0, size.X * .8f, 4), 2, paint, Colour.White);
        c.Fill(SKRect.Create(size.X * .35f, 8, size.X * .65f, 3), 1.5f, paint, Colour.White);
    }
}
