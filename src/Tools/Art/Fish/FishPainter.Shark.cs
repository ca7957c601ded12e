using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Sharks: fins of flesh, a tail that is one with the body, and a jaw that hangs below the snout.</summary>
public sealed partial class FishPainter
{
    bool IsShark => spec.GillSlits > 0;

    /// <summary>A blade: its front edge leans back in a curve, its rear one is hollow and ends in a free corner.</summary>
    SKPath BladeShape(Fin fin)
    {
        float outwards = fin.Up ? -1 : 1,
            wide = fin.U1 - fin.U0,
            tip = fin.U0 + wide * .55f + fin.Height * fin.Lean;
        float Edge(float u) => fin.Up ? Top(u) : Bottom(u);
        SKPoint Beside(float u, float height) => At(u, Edge(Math.Min(u, 1)) + outwards * height);
        return Canvas.Line(line =>
        {
            line.MoveTo(Beside(fin.U0, -.014f));
            line.CubicTo(
                Beside(fin.U0 + wide * .18f, fin.Height * .10f),
                Beside(tip - wide * .42f, fin.Height * .82f),
                Beside(tip - wide * .05f, fin.Height * .99f)
            );
            line.QuadTo(Beside(tip + wide * .07f, fin.Height * 1.02f), Beside(tip + wide * .06f, fin.Height * .90f));
            line.CubicTo(
                Beside(tip - wide * .02f, fin.Height * .58f),
                Beside(fin.U1 - wide * .06f, fin.Height * .24f),
                Beside(fin.U1 + wide * .20f, fin.Height * .10f)
            );
            line.QuadTo(Beside(fin.U1 + wide * .10f, 0), Beside(fin.U1, -.014f));
            line.Close();
        });
    }

    /// <summary>A wing: the front edge is its convex one.</summary>
    static SKPath WingShape(float l, float w) =>
        Canvas.Line(line =>
        {
            line.MoveTo(0, w * .34f);
            line.CubicTo(l * .28f, w * .66f, l * .74f, w * .46f, l * .98f, -w * .16f);
            line.QuadTo(l * 1.01f, -w * .28f, l * .92f, -w * .26f);
            line.CubicTo(l * .70f, -w * .10f, l * .46f, -w * .02f, l * .26f, -w * .42f);
            line.QuadTo(l * .14f, -w * .46f, 0, -w * .10f);
            line.Close();
        });

    /// <summary>Two lobes like a moon, the upper one with its notch.</summary>
    SKPath CrescentShape()
    {
        var tail = spec.Tail;
        float l = tail.Length,
            middle = TailMiddle,
            hollow = 1 + l * (1 - tail.Fork);
        return Canvas.Line(line =>
        {
            line.MoveTo(At(.90f, Top(.90f) * .8f));
            line.CubicTo(
                At(1 + l * .10f, Top(1) * 1.05f),
                At(1 + l * .52f, middle - tail.Upper * .62f),
                At(1 + l * .94f, middle - tail.Upper)
            );
            line.QuadTo(At(1 + l * 1.01f, middle - tail.Upper * 1.02f), At(1 + l * .985f, middle - tail.Upper * .93f));
            line.LineTo(At(1 + l * .90f, middle - tail.Upper * .77f));
            line.LineTo(At(1 + l * (.935f - .067f * tail.Sharp), middle - tail.Upper * .70f));
            line.CubicTo(
                At(1 + l * .85f, middle - tail.Upper * .50f),
                At(hollow + l * .13f, middle - tail.Upper * .26f),
                At(hollow, middle)
            );
            line.QuadTo(
                At(hollow + l * .12f, middle + tail.Lower * .34f),
                At(1 + l * (.62f + .2f * tail.Sharp), middle + tail.Lower * .97f)
            );
            line.QuadTo(
                At(1 + l * (.60f + .2f * tail.Sharp), middle + tail.Lower * 1.04f),
                At(1 + l * (.52f + .2f * tail.Sharp), middle + tail.Lower * .94f)
            );
            line.CubicTo(
                At(1 + l * .36f, middle + tail.Lower * .62f),
                At(1 + l * .12f, Bottom(1) * 1.15f),
                At(.90f, Bottom(.90f) * .8f)
            );
            line.Close();
        });
    }

    /// <summary>The jaw below the snout: a throat between two lips, teeth, and the jaw itself, which hangs out of the head.</summary>
    void DrawLowMouth(SKCanvas c, LowMouth mouth, SKColor back, SKColor belly)
    {
        float length = mouth.To - mouth.From,
            end = mouth.To + length * .85f;
        // The upper lip rises behind the snout and comes down again to the corner.
        SKPoint front = At(mouth.From, Bottom(mouth.From) - .003f),
            corner = On(mouth.To, mouth.Up),
            rise = new(front.X + (corner.X - front.X) * .34f, Math.Min(front.Y, corner.Y) - length * .20f),
            chin = At(mouth.From + length * .16f, Bottom(mouth.From + length * .16f) + mouth.Open),
            sag = new(chin.X + (corner.X - chin.X) * .55f, chin.Y + (corner.Y - chin.Y) * .42f - mouth.Open * .12f);
        using var jaw = Canvas.Line(line =>
        {
            line.MoveTo(corner);
            line.QuadTo(sag, chin);
            line.QuadTo(chin.X - length * .07f, chin.Y + length * .10f, chin.X + length * .10f, chin.Y + length * .15f);
            line.QuadTo(
                At(mouth.To + length * .12f, Bottom(mouth.To + length * .12f) + mouth.Open * .30f),
                At(end, Bottom(end) - .002f)
            );
            line.LineTo(On(end, .55f));
            line.Close();
        });
        using var throat = Canvas.Line(line =>
        {
            line.MoveTo(front);
            line.QuadTo(rise, corner);
            line.QuadTo(sag, chin);
            line.QuadTo(front.X - .002f, (front.Y + chin.Y) / 2, front.X, front.Y);
            line.Close();
        });
        using var upper = Canvas.Line(line =>
        {
            line.MoveTo(front);
            line.QuadTo(rise, corner);
        });
        using var lower = Canvas.Line(line =>
        {
            line.MoveTo(chin);
            line.QuadTo(sag, corner);
        });

        var deep = back.Darker(.72f);
        if (mouth.Open > 0)
        {
            c.Stroke(throat, .007f, deep.WithAlpha(190));
            using var red = new SKPaint
            {
                IsAntialias = true,
                Shader = SKShader.CreateLinearGradient(front, corner, [Flesh, Gullet], SKShaderTileMode.Clamp),
            };
            c.DrawPath(throat, red);
        }
        var own = Paints.Mix(belly, Paints.Colour(spec.Flank), Math.Clamp(spec.BellyLine * 1.6f - .35f, 0, .6f));
        // no line on the body: there the jaw becomes its throat
        using var edge = Canvas.Line(line =>
        {
            line.MoveTo(chin);
            line.QuadTo(chin.X - length * .07f, chin.Y + length * .10f, chin.X + length * .10f, chin.Y + length * .15f);
            line.QuadTo(
                At(mouth.To + length * .12f, Bottom(mouth.To + length * .12f) + mouth.Open * .30f),
                At(end, Bottom(end) + .0022f)
            );
        });
        using (var body = Outline())
        {
            c.Save();
            c.ClipPath(body, SKClipOperation.Difference, true);
            c.Stroke(edge, .0075f, back.Darker(.55f).WithAlpha(190), end: SKStrokeCap.Butt);
            c.Fill(jaw, own.Darker(.12f));
            c.Restore();
        }
        // melts into the throat
        using (
            var skin = new SKPaint
            {
                IsAntialias = true,
                Shader = SKShader.CreateLinearGradient(
                    chin,
                    new(At(end, 0).X, chin.Y - length * .12f),
                    [own.Lighter(.12f), own.Darker(.06f), own.Darker(.08f).WithAlpha(0)],
                    [0, .45f, .98f],
                    SKShaderTileMode.Clamp
                ),
            }
        )
            c.DrawPath(jaw, skin);
        c.Save();
        c.ClipPath(jaw, SKClipOperation.Intersect, true);
        c.Stroke(edge, length * .22f, own.Darker(.5f).WithAlpha(46));
        c.Stroke(edge, length * .10f, own.Darker(.5f).WithAlpha(46));
        c.Restore();
        if (mouth.Teeth > 0)
        {
            Row(c, lower, -1, mouth.Teeth * .72f, 7, .06f, .74f);
            Row(c, upper, 1, mouth.Teeth, 9, .07f, .86f);
        }
        c.Stroke(lower, .0075f, deep.WithAlpha(200), 0, .0015f);
        c.Stroke(lower, .0035f, belly.Lighter(.5f).WithAlpha(200), 0, .0045f);
        c.Stroke(upper, .0075f, deep.WithAlpha(230));
        c.Stroke(upper, .003f, belly.Lighter(.4f).WithAlpha(120), 0, -.0055f);
        // a fold behind the corner
        using var fold = Canvas.Line(line =>
        {
            line.MoveTo(corner.X - .004f, corner.Y - length * .10f);
            line.QuadTo(corner.X + length * .13f, corner.Y, corner.X + length * .02f, corner.Y + length * .16f);
        });
        c.Stroke(fold, .0035f, back.Darker(.6f).WithAlpha(110));
    }

    /// <summary>Teeth along a lip, the largest in its middle.</summary>
    static void Row(SKCanvas c, SKPath lip, int way, float size, int count, float from, float to)
    {
        using var along = new SKPathMeasure(lip);
        for (int i = 0; i < count; i++)
        {
            float t = i / (count - 1f),
                length = size * (.55f + .45f * MathF.Sin(MathF.PI * (.15f + .75f * t))) * (i % 2 == 0 ? 1 : .8f),
                half = length * .36f;
            along.GetPosition(along.Length * (from + (to - from) * t), out var root);
            using var tooth = Canvas.Line(line =>
            {
                line.MoveTo(root.X - half, root.Y - way * .002f);
                line.QuadTo(
                    root.X - half * .3f,
                    root.Y + way * length * .5f,
                    root.X + half * .25f,
                    root.Y + way * length
                );
                line.QuadTo(root.X + half * .7f, root.Y + way * length * .45f, root.X + half, root.Y - way * .002f);
                line.Close();
            });
            c.Stroke(tooth, .0028f, Paints.Ink.WithAlpha(190));
            c.Fill(tooth, Bone);
        }
    }
}
