using SkiaSharp;
using Tarnhook.Tools.Art.Fish;

namespace Tarnhook.Tools.Art.Gear;

/// <summary>Paints lures that have a body: a small fish without fins, in lacquer, with lip, rings, hooks and feathers.</summary>
sealed class LurePainter(LureSpec lure, SKCanvas c) : IDisposable
{
    static readonly SKColor Steel = Paints.Colour("#F4FAF8");
    readonly SKPaint paint = new() { IsAntialias = true };
    readonly FishSpec body = Body(lure);

    /// <summary>Draws into a box 1.7 times as wide as it is high.</summary>
    public static void Draw(SKCanvas c, SKRect r, LureSpec lure)
    {
        float size = r.Width / 1.42f;
        c.Save();
        c.Translate(r.MidX - size * .52f, r.MidY - size * .03f);
        c.Scale(size);
        using (var painter = new LurePainter(lure, c))
            painter.Draw();
        c.Restore();
    }

    public void Dispose() => paint.Dispose();

    void Draw()
    {
        bool hasLip = lure.Form is LureForm.Minnow or LureForm.Crank,
            isSoft = lure.Form == LureForm.Shad;
        if (hasLip)
            Lip(lure.Form == LureForm.Crank ? .25f : .21f);
        if (lure.Feather != "")
            Feathers(.97f, 0, .36f, -24, 28);
        if (isSoft)
            Paddle();
        float hook = isSoft ? .42f : .36f;
        Treble(hook, FishPainter.Edge(body.Bottom, hook) + .012f, 0);
        if (!isSoft)
            Treble(1, 0, -62);
        new FishPainter(body, 0, 0, 0).Draw(c);
        if (lure.Form == LureForm.Popper)
            Mouth();
        Ring(-.018f, .006f);
    }

    static FishSpec Body(LureSpec lure)
    {
        var (top, bottom) = lure.Form switch
        {
            LureForm.Minnow => (
                new[] { .004f, .050f, .084f, .108f, .112f, .092f, .052f, .010f },
                new[] { .020f, .062f, .092f, .112f, .114f, .092f, .050f, .010f }
            ),
            LureForm.Popper => (
                [.090f, .110f, .118f, .120f, .112f, .092f, .066f, .030f],
                [.100f, .116f, .122f, .122f, .112f, .090f, .064f, .030f]
            ),
            LureForm.Shad => (
                [.006f, .070f, .108f, .130f, .122f, .082f, .036f, .018f],
                [.020f, .080f, .116f, .136f, .126f, .084f, .034f, .016f]
            ),
            _ => (
                [.004f, .086f, .140f, .184f, .186f, .140f, .064f, .012f],
                [.024f, .100f, .150f, .190f, .188f, .138f, .060f, .012f]
            ),
        };
        return new FishSpec(lure.Id)
        {
            Top = top,
            Bottom = bottom,
            Back = lure.Back,
            Flank = lure.Flank,
            Belly = lure.Belly,
            Sheen = Paints.Code(Paints.Mix(Paints.Colour(lure.Flank), SKColors.White, .55f)),
            BackLine = -.25f,
            BellyLine = .42f,
            Soft = .22f,
            Gloss = lure.Gloss,
            Scales = lure.Scales,
            Patterns = lure.Marks,
            Tail = new(0, 0, 0, 0),
            Gill = .215f,
            EyeU = .105f,
            EyeV = -.12f,
            Eye = .036f,
            Iris = "#FFD23C",
            Mouth = 0,
            Ink = .020f,
            Solid = true,
        };
    }

    void Lip(float length)
    {
        using var lip = Line(b =>
        {
            b.MoveTo(.03f, .03f);
            b.LineTo(-length * .72f, length * .9f);
            b.QuadTo(-length * .75f, length * 1.08f, -length * .5f, length * 1.06f);
            b.LineTo(.12f, .085f);
            b.Close();
        });
        Fill(lip, Paints.Colour("#D2EFF4").WithAlpha(225));
        Stroke(lip, .012f, Paints.Ink);
        Stroke(.011f, SKColors.White);
        c.DrawLine(-length * .5f, length * .86f, .02f, .075f, paint);
    }

    void Paddle()
    {
        using var tail = Line(b =>
        {
            b.MoveTo(.95f, -.02f);
            b.CubicTo(1.08f, -.03f, 1.12f, -.16f, 1.2f, -.13f);
            b.CubicTo(1.27f, -.05f, 1.25f, .13f, 1.17f, .15f);
            b.CubicTo(1.10f, .13f, 1.08f, .03f, .95f, .02f);
            b.Close();
        });
        paint.Shader = SKShader.CreateLinearGradient(
            new(1.1f, -.15f),
            new(1.2f, .15f),
            [Paints.Colour(lure.Flank), Paints.Colour(lure.Back)],
            SKShaderTileMode.Clamp
        );
        Fill(tail, SKColors.White);
        paint.Shader = null;
        Stroke(tail, .010f, Paints.Ink);
    }

    /// <summary>The hollow face that spits.</summary>
    void Mouth()
    {
        var deep = Paints.Mix(Paints.Colour(lure.Back), Paints.Ink, .55f);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = deep;
        c.DrawOval(.012f, .005f, .026f, .096f, paint);
        Stroke(.012f, Paints.Mix(Paints.Colour(lure.Flank), SKColors.White, .7f));
        c.DrawOval(.012f, .005f, .026f, .096f, paint);
    }

    void Feathers(float x, float y, float length, float from, float to)
    {
        const int Count = 26;
        var dice = new Random(3);
        var colour = Paints.Colour(lure.Feather);
        SKColor[] tones = [Paints.Mix(colour, SKColors.White, .3f), Paints.Mix(colour, Paints.Ink, .3f), colour];
        for (int i = 0; i < Count; i++)
        {
            float angle = (from + (to - from) * i / Count) * MathF.PI / 180,
                reach = length * (.7f + .35f * dice.NextSingle()),
                dx = MathF.Cos(angle) * reach,
                dy = MathF.Sin(angle) * reach;
            using var feather = Line(b =>
            {
                b.MoveTo(x, y - .012f);
                b.QuadTo(x + dx * .5f, y + dy * .5f - .03f, x + dx, y + dy);
                b.QuadTo(x + dx * .5f, y + dy * .5f + .02f, x, y + .012f);
                b.Close();
            });
            Fill(feather, tones[i % 3]);
        }
    }

    void Treble(float x, float y, float turn)
    {
        c.Save();
        c.Translate(x, y);
        c.RotateDegrees(turn);
        c.Scale(.0022f);
        using var hooks = Line(b =>
        {
            b.MoveTo(0, 6);
            b.LineTo(0, 44);
            foreach (int side in new[] { -1, 1 })
            {
                b.MoveTo(0, 42);
                b.QuadTo(-2 * side, 72, 18 * side, 68);
                b.QuadTo(34 * side, 64, 28 * side, 44);
                b.LineTo(20 * side, 52);
            }
        });
        Stroke(hooks, 9, Paints.Ink);
        Stroke(hooks, 4, Paints.Colour("#B9CBD0"));
        c.Restore();
        Ring(x, y);
    }

    void Ring(float x, float y)
    {
        Stroke(.017f, Paints.Ink);
        c.DrawCircle(x, y, .020f, paint);
        Stroke(.007f, Steel);
        c.DrawCircle(x, y, .020f, paint);
    }

    static SKPath Line(Action<SKPathBuilder> draw)
    {
        using var b = new SKPathBuilder();
        draw(b);
        return b.Detach();
    }

    void Fill(SKPath path, SKColor colour)
    {
        paint.Style = SKPaintStyle.Fill;
        paint.Color = colour;
        c.DrawPath(path, paint);
    }

    void Stroke(SKPath path, float width, SKColor colour)
    {
        Stroke(width, colour);
        c.DrawPath(path, paint);
    }

    void Stroke(float width, SKColor colour)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeCap = SKStrokeCap.Round;
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.StrokeWidth = width;
        paint.Color = colour;
    }
}
