using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Rays are seen from above: a disc with wings, a whip for a tail, both eyes in view.</summary>
public sealed partial class FishPainter
{
    static readonly int[] Sides = [-1, 1];

    void DrawFromAbove(SKCanvas c, SKColor back, SKColor flank, SKColor belly, float detail)
    {
        var dark = back.Darker(.5f);
        DrawWhip(c, back, dark);
        using var disc = Outline();
        c.Stroke(disc, .012f, dark.WithAlpha(200));
        DrawSkin(c, disc, SkinShader(back, flank, belly, detail));
        foreach (int side in Sides)
            DrawEyeFromAbove(c, back, dark, side * spec.EyeV);
    }

    /// <summary>The tail, and the pelvic fins that peep out behind the disc.</summary>
    void DrawWhip(SKCanvas c, SKColor back, SKColor dark)
    {
        float end = 1 + spec.Tail.Length,
            width = Edge(spec.Top, 1);
        using var whip = Canvas.Line(line =>
        {
            line.MoveTo(.9f, -width * 1.5f);
            line.CubicTo(1.05f, -width * .7f, end - .3f, -.05f, end, .05f);
            line.CubicTo(end - .3f, -.025f, 1.05f, width * .9f, .9f, width * 1.5f);
            line.Close();
        });
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(
                new(0, -.03f),
                new(0, .04f),
                [back.Lighter(.3f), dark],
                SKShaderTileMode.Clamp
            ),
        };
        c.DrawPath(whip, paint);
        paint.Shader = null;
        paint.Color = back.Darker(.2f);
        foreach (int side in Sides)
        {
            c.Save();
            c.Translate(.93f, side * width * 1.9f);
            c.RotateDegrees(side * 24);
            c.DrawOval(.03f, 0, .085f, .04f, paint);
            c.Restore();
        }
    }

    /// <summary>The eye stands on a knob; behind it opens the hole through which the fish breathes.</summary>
    void DrawEyeFromAbove(SKCanvas c, SKColor back, SKColor dark, float y)
    {
        float x = spec.EyeU,
            r = spec.Eye;
        using var paint = new SKPaint { IsAntialias = true, Color = dark };
        c.DrawOval(x + .035f, y, .03f, .017f, paint);
        paint.Color = back.Lighter(.25f);
        c.DrawCircle(x, y, r * 1.5f, paint);
        paint.Color = Paints.Colour(spec.Iris);
        c.DrawCircle(x - .004f, y + .002f, r, paint);
        paint.Color = Paints.Colour("#0A0D12");
        c.DrawOval(x - .004f, y + .002f, r * .75f, r * .4f, paint);
        paint.Color = SKColors.White.WithAlpha(230);
        c.DrawCircle(x - .01f, y - .004f, r * .22f, paint);
    }
}
