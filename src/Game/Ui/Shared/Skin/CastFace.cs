using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>The cast button: a large float on the water.</summary>
public sealed class CastFace : Floating
{
    public CastFace()
    {
        Keep = true;
        Spill = 90;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        float r = size.X / 2;
        var ball = new SKRect(0, 0, size.X, size.X);
        Water(c, r, paint);
        c.Shadow(ball, r, Sunk ? 8 : 18, Sunk ? 9 : 18, .55f, paint);
        c.Fill(new SKRect(-5, -5, size.X + 5, size.X + (Sunk ? 5 : 9)), r + 5, paint, Skin.Ink);

        paint.Color = SKColors.White;
        paint.Shader = SKShader.CreateRadialGradient(
            new(r * .65f, r * .9f),
            r * 1.5f,
            [Colour.Hex("#FFFEF6"), Colour.Hex("#F2E4C2"), Colour.Hex("#A98A5C")],
            [0, .5f, 1],
            SKShaderTileMode.Clamp
        );
        c.DrawCircle(r, r, r, paint);

        c.Save();
        using (var round = new SKRoundRect(ball, r))
            c.ClipRoundRect(round, SKClipOperation.Intersect, true);
        using (var cap = Cap(r, closed: true))
        {
            var tone = Disabled ? Skin.Grey : Skin.Red;
            Colour light = Disabled ? tone.Light : Colour.Hex("#FFB48A"),
                body = Disabled ? tone.Body : Colour.Hex(Sunk ? "#D8421C" : "#F4552A"),
                deep = Colour.Mix(tone.Deep, Skin.Ink, .2f);
            paint.Shader = SKShader.CreateRadialGradient(
                new(r * .62f, r * .45f),
                r * 1.7f,
                [light, body, tone.Deep, deep],
                [0, .35f, .8f, 1],
                SKShaderTileMode.Clamp
            );
            c.DrawPath(cap, paint);
            paint.Shader = null;
            using var rim = Cap(r, closed: false);
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = 7;
            paint.Color = deep with { A = .8f };
            c.DrawPath(rim, paint);
            paint.Style = SKPaintStyle.Fill;
        }
        paint.Color = Colour.White with { A = .75f };
        c.RotateDegrees(-34, r, r);
        c.DrawOval(r, r * .2f, r * .3f, r * .08f, paint);
        c.Restore();
    }

    /// <summary>The coloured upper part, or only its lower edge.</summary>
    static SKPath Cap(float r, bool closed)
    {
        using var line = new SKPathBuilder();
        line.MoveTo(0, r * 1.3f);
        line.QuadTo(r, r * 1.62f, r * 2, r * 1.3f);
        if (closed)
        {
            line.LineTo(r * 2, 0);
            line.LineTo(0, 0);
            line.Close();
        }
        return line.Detach();
    }

    static void Water(SKCanvas c, float r, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        for (int i = 3; i > 0; i--)
        {
            paint.StrokeWidth = 9 - i * 2;
            paint.Color = Colour.White with { A = .55f - i * .12f };
            c.DrawOval(r, r * 1.82f, r * (.95f + i * .2f), r * (.24f + i * .07f), paint);
        }
        paint.Style = SKPaintStyle.Fill;
    }
}
