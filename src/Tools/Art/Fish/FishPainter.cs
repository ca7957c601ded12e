using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Draws any <see cref="FishSpec"/>: a body that can bend and turn, its skin painted and lit by a shader, then fins, eye and mouth.</summary>
public sealed partial class FishPainter
{
    static SKRuntimeEffect Skin => Sksl.Effect("Fish/skin.sksl");
    readonly FishSpec spec;
    readonly float yaw;
    readonly SKPoint[] spine = new SKPoint[65];
    readonly float[] turn = new float[65];
    readonly float girth;

    /// <param name="yaw">turn about the vertical axis, radians</param>
    /// <param name="bend">how far the tail swings</param>
    /// <param name="phase">0..2π, runs while the fish swims</param>
    public FishPainter(FishSpec spec, float yaw = 0, float bend = .25f, float phase = .8f)
    {
        this.spec = spec;
        this.yaw = yaw;
        for (int i = 0; i <= 40; i++)
            girth = Math.Max(girth, (Edge(spec.Top, i / 40f) + Edge(spec.Bottom, i / 40f)) / 2);
        float x = 0,
            z = 0;
        for (int i = 0; i <= 64; i++) // the spine runs on past the tail base: fins and tail ride on it
        {
            float u = i / 48f;
            turn[i] = yaw + bend * u * u * MathF.Sin(phase - 3.2f * u);
            spine[i] = new(x, z);
            x += MathF.Cos(turn[i]) / 48;
            z += MathF.Sin(turn[i]) / 48;
        }
    }

    /// <summary>Draws the fish with its snout at the left; <paramref name="r"/> is filled by the whole fish, tail included.</summary>
    public void DrawIn(SKCanvas c, SKRect r, bool flip = false, float detail = 1)
    {
        var b = Bounds();
        float s = Math.Min(r.Width / b.Width, r.Height / b.Height);
        c.Save();
        c.Translate(r.MidX, r.MidY);
        c.Scale(flip ? -s : s, s);
        if (spec.Ray)
            c.RotateDegrees(-12);
        c.Translate(-b.MidX, -b.MidY);
        Draw(c, detail);
        c.Restore();
    }

    /// <summary>The small picture: laid diagonally to fill the square, with an ink edge like every other icon. Draw once, keep the image.</summary>
    public static void Icon(SKCanvas c, SKRect r, FishSpec f)
    {
        var p = new FishPainter(f, 0, .1f);
        var b = p.Bounds();
        float turn = b.Width / b.Height > 2.4f ? -33 : -14,
            a = -turn * MathF.PI / 180,
            pad = r.Width * .035f;
        float w = b.Width,
            h = b.Height * .86f,
            s =
                (r.Width - 2.6f * pad)
                / Math.Max(w * MathF.Cos(a) + h * MathF.Sin(a), w * MathF.Sin(a) + h * MathF.Cos(a));
        void Fish()
        {
            c.Translate(r.MidX, r.MidY);
            c.RotateDegrees(turn);
            c.Scale(s);
            c.Translate(-b.MidX, -b.MidY);
            p.Draw(c, .35f);
        }
        using var edge = new SKPaint
        {
            ColorFilter = SKColorFilter.CreateBlendMode(Paints.Colour("#0A2530"), SKBlendMode.SrcIn),
            ImageFilter = SKImageFilter.CreateDilate(pad * .75f, pad * .75f),
        };
        c.SaveLayer(edge);
        Fish();
        c.Restore();
        c.Save();
        Fish();
        c.Restore();
    }

    public void Draw(SKCanvas c, float detail = 1)
    {
        SKColor back = Paints.Colour(spec.Back),
            flank = Paints.Colour(spec.Flank),
            belly = Paints.Colour(spec.Belly);
        if (spec.Ray)
        {
            DrawFromAbove(c, back, flank, belly, detail);
            return;
        }
        if (spec.Bill > 0)
            DrawBill(c, back, belly);
        DrawTail(c, Paints.Mix(back, flank, .5f));
        foreach (var fin in spec.Fins)
            DrawFin(c, fin, fin.Up ? Paints.Mix(back, flank, .35f) : Paints.Mix(flank, belly, .3f));
        if (spec.Finlets)
            DrawFinlets(c, back);
        foreach (var q in spec.Paired)
            if (q.V > .8f)
                DrawPaired(c, q, Paints.Mix(flank, belly, .3f), far: true);

        using (var o = Outline())
        {
            using var ink = new SKPaint
            {
                IsAntialias = true,
                Style = SKPaintStyle.Stroke,
                StrokeWidth = spec.Ink,
                Color = spec.Solid ? Paints.Colour("#0A2530") : Paints.Mix(back, SKColors.Black, .55f).WithAlpha(190),
                StrokeJoin = SKStrokeJoin.Round,
            };
            using (var line = Outline(spec.Solid, spec.Solid ? 1 : .97f))
                c.DrawPath(line, ink);
            c.Save();
            c.ClipPath(o, SKClipOperation.Intersect, true);
            using var paint = new SKPaint { Shader = SkinShader(back, flank, belly, detail) };
            using var mesh = Mesh();
            c.DrawVertices(mesh, SKBlendMode.Dst, paint);
            c.Restore();
        }
        foreach (var q in spec.Paired)
            if (q.V <= .8f)
                DrawPaired(c, q, Paints.Mix(flank, belly, .2f), far: false);
        DrawMouth(c, back, belly);
        if (spec.OtherEye is [var u, var v])
            DrawEye(c, back, u, v);
        DrawEye(c, back, spec.EyeU, spec.EyeV);
        foreach (var b in spec.Barbels)
            DrawBarbel(c, b, Paints.Mix(back, flank, .4f));
    }
}
