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

    /// <summary>The small picture: laid diagonally to fill the square, with an ink edge like every other icon.</summary>
    public static void Icon(SKCanvas c, SKRect square, FishSpec spec)
    {
        const float Detail = .35f;
        var painter = new FishPainter(spec, 0, .1f);
        var box = painter.Bounds();
        float turn = box.Width / box.Height > 2.4f ? -33 : -14,
            margin = square.Width * .035f,
            height = box.Height * .86f;
        var (sin, cos) = MathF.SinCos(-turn * MathF.PI / 180);
        float scale =
            (square.Width - 2.6f * margin) / Math.Max(box.Width * cos + height * sin, box.Width * sin + height * cos);
        using var edge = new SKPaint
        {
            ColorFilter = SKColorFilter.CreateBlendMode(Paints.Ink, SKBlendMode.SrcIn),
            ImageFilter = SKImageFilter.CreateDilate(margin * .75f, margin * .75f),
        };
        c.SaveLayer(edge);
        DrawFish();
        c.Restore();
        c.Save();
        DrawFish();
        c.Restore();

        void DrawFish()
        {
            c.Translate(square.MidX, square.MidY);
            c.RotateDegrees(turn);
            c.Scale(scale);
            c.Translate(-box.MidX, -box.MidY);
            painter.Draw(c, Detail);
        }
    }

    /// <param name="detail">how clearly scales are seen: 1 for a large picture, .35 for an icon</param>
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
            DrawBill(c, back);
        DrawTail(c, Paints.Mix(back, flank, .5f));
        foreach (var fin in spec.Fins)
            DrawFin(c, fin, fin.Up ? Paints.Mix(back, flank, .35f) : Paints.Mix(flank, belly, .3f));
        if (spec.Finlets)
            DrawFinlets(c);
        foreach (var fin in spec.Paired.Where(IsBehindTheBody))
            DrawPaired(c, fin, Paints.Mix(flank, belly, .3f), far: true);

        using (var line = Outline(spec.Solid, spec.Solid ? 1 : .945f))
            c.Stroke(line, spec.Ink, spec.Solid ? Paints.Ink : back.Darker(.55f).WithAlpha(190), end: SKStrokeCap.Butt);
        using (var body = Outline())
            DrawSkin(c, body, SkinShader(back, flank, belly, detail));
        DrawArmour(c);

        foreach (var fin in spec.Paired.Where(fin => !IsBehindTheBody(fin)))
            DrawPaired(c, fin, Paints.Mix(flank, belly, .2f), far: false);
        if (spec.Under is { } under)
            DrawLowMouth(c, under, back, belly);
        DrawMouth(c, back, belly);
        if (spec.OtherEye is [var u, var v])
            DrawEye(c, back, u, v);
        DrawEye(c, back, spec.EyeU, spec.EyeV);
        foreach (var barbel in spec.Barbels)
            DrawBarbel(c, barbel, Paints.Mix(back, flank, .75f).Lighter(.12f));
    }

    /// <summary>A fin that begins at the belly's edge.</summary>
    static bool IsBehindTheBody(PairedFin fin) => fin.V > .8f;

    void DrawSkin(SKCanvas c, SKPath outline, SKShader skin)
    {
        c.Save();
        c.ClipPath(outline, SKClipOperation.Intersect, true);
        using (skin)
        using (var paint = new SKPaint { Shader = skin })
        using (var mesh = Mesh())
            c.DrawVertices(mesh, SKBlendMode.Dst, paint);
        c.Restore();
    }
}
