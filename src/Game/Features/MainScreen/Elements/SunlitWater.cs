using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>Shallow water with the sun in it: the ground on which the player's own things lie.</summary>
sealed class SunlitWater : Visual
{
    static readonly Colour light = Colour.Hex("#A6EEE6"),
        body = Colour.Hex("#2F93A8"),
        deep = Colour.Hex("#0F4A62");

    /// <summary>Where each ray meets the surface, how wide it is there and how bright, as parts of the width.</summary>
    static readonly (float At, float Width, float Glow)[] rays =
    [
        (.06f, .08f, .30f),
        (.24f, .05f, .22f),
        (.40f, .11f, .34f),
        (.66f, .06f, .24f),
        (.86f, .09f, .28f),
    ];

    readonly float radius;

    public SunlitWater(float radius)
    {
        this.radius = radius;
        CatchesPointer = false;
        Keep = true;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = SKRect.Create(size.X, size.Y);
        var round = Math.Min(radius, Math.Min(size.X, size.Y) / 2);
        c.Fill(box, round, paint, light, body, deep);
        c.Save();
        using (var inside = new SKRoundRect(box, round))
            c.ClipRoundRect(inside, SKClipOperation.Intersect, true);
        foreach (var (at, width, glow) in rays)
        {
            // They slant away from the sun, spread, and are lost in the depth.
            float x = at * size.X,
                wide = width * size.X,
                aside = size.Y * .22f;
            using var ray = new SKPathBuilder();
            ray.MoveTo(x, 0);
            ray.LineTo(x + wide, 0);
            ray.LineTo(x + wide * 2 + aside, size.Y);
            ray.LineTo(x + aside, size.Y);
            ray.Close();
            using var path = ray.Detach();
            paint.Shader = SKShader.CreateLinearGradient(
                default,
                new(0, size.Y * .85f),
                [Colour.White with { A = glow }, Colour.White with { A = 0 }],
                SKShaderTileMode.Clamp
            );
            c.DrawPath(path, paint);
        }
        paint.Shader = null;
        c.Restore();
    }
}
