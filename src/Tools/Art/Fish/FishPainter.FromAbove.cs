using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Rays are seen from above: a disc with wings, a whip for a tail, both eyes in view.</summary>
public sealed partial class FishPainter
{
    /// <summary>Rays: a disc with wings, a whip for a tail, both eyes in view.</summary>
    void DrawFromAbove(SKCanvas c, SKColor back, SKColor flank, SKColor belly, float detail)
    {
        var dark = Paints.Mix(back, SKColors.Black, .5f);
        var t = new SKPathBuilder();
        float e = 1 + spec.Tail.Length,
            w = Edge(spec.Top, 1);
        t.MoveTo(.9f, -w * 1.5f);
        t.CubicTo(1.05f, -w * .7f, e - .3f, -.05f, e, .05f);
        t.CubicTo(e - .3f, -.025f, 1.05f, w * .9f, .9f, w * 1.5f);
        t.Close();
        using (var whip = t.Detach())
        using (
            var k = new SKPaint
            {
                IsAntialias = true,
                Shader = SKShader.CreateLinearGradient(
                    new(0, -.03f),
                    new(0, .04f),
                    [Paints.Mix(back, SKColors.White, .3f), dark],
                    SKShaderTileMode.Clamp
                ),
            }
        )
            c.DrawPath(whip, k);
        foreach (int s in new[] { -1, 1 })
        { // pelvic fins peep out behind the disc
            using var k = new SKPaint { IsAntialias = true, Color = Paints.Mix(back, SKColors.Black, .2f) };
            c.Save();
            c.Translate(.93f, s * w * 1.9f);
            c.RotateDegrees(s * 24);
            c.DrawOval(.03f, 0, .085f, .04f, k);
            c.Restore();
        }
        using var o = Outline();
        using var skin = new SKPaint { Shader = SkinShader(back, flank, belly, detail) };
        using var mesh = Mesh();
        using var ink = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = .012f,
            Color = dark.WithAlpha(200),
            StrokeJoin = SKStrokeJoin.Round,
        };
        c.DrawPath(o, ink);
        c.Save();
        c.ClipPath(o, SKClipOperation.Intersect, true);
        c.DrawVertices(mesh, SKBlendMode.Dst, skin);
        c.Restore();
        foreach (int s in new[] { -1, 1 })
        {
            using var k = new SKPaint { IsAntialias = true, Color = dark };
            float x = spec.EyeU,
                y = s * spec.EyeV;
            c.DrawOval(x + .035f, y, .03f, .017f, k);
            k.Color = Paints.Mix(back, SKColors.White, .25f);
            c.DrawCircle(x, y, spec.Eye * 1.5f, k);
            k.Color = Paints.Colour(spec.Iris);
            c.DrawCircle(x - .004f, y + .002f, spec.Eye, k);
            k.Color = Paints.Colour("#0A0D12");
            c.DrawOval(x - .004f, y + .002f, spec.Eye * .75f, spec.Eye * .4f, k);
            k.Color = SKColors.White.WithAlpha(230);
            c.DrawCircle(x - .01f, y - .004f, spec.Eye * .22f, k);
        }
    }
}
