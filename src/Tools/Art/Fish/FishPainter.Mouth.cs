using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>The mouth, with teeth where a species is known for them.</summary>
public sealed partial class FishPainter
{
    static readonly SKColor Bone = Paints.Colour("#F4F1E2");

    void DrawMouth(SKCanvas c, SKColor back, SKColor belly)
    {
        if (spec.Mouth <= 0)
            return;
        SKPoint front = On(.002f, spec.MouthV * .2f),
            middle = On(spec.Mouth * .5f, spec.MouthV + spec.MouthTilt * .4f),
            corner = On(spec.Mouth, spec.MouthV + spec.MouthTilt * 2.2f);
        using var mouth = Canvas.Line(line =>
        {
            line.MoveTo(front);
            line.QuadTo(middle, corner);
        });
        using var face = Outline();
        c.Save();
        c.ClipPath(face, SKClipOperation.Intersect, true);
        if (spec.Lips > 0)
        {
            // full where they meet, gone at the corner
            var lip = Paints.Mix(back, belly, .5f);
            using var lips = Cut(front, middle, corner, spec.Lips * 2.2f);
            c.Stroke(lips, .004f, back.Darker(.5f).WithAlpha(120), 0, .003f);
            c.Fill(lips, lip);
            c.Stroke(mouth, spec.Lips * .5f, lip.Lighter(.45f).WithAlpha(150), 0, -spec.Lips * .9f);
        }
        else
            DrawJaw(c, mouth, back, belly);
        // the upper jaw ends in a bone behind the corner
        using (
            var bone = Canvas.Line(line =>
            {
                line.MoveTo(corner.X + .002f, corner.Y - .020f);
                line.QuadTo(corner.X + .014f, corner.Y - .002f, corner.X + .003f, corner.Y + .013f);
            })
        )
            c.Stroke(bone, .003f, back.Darker(.6f).WithAlpha(80));
        using (var cut = Cut(front, middle, corner, spec.Lips > 0 ? .0034f : .0062f))
            c.Fill(cut, back.Darker(.78f).WithAlpha(245));
        c.Restore();
        if (spec.Teeth)
            DrawTeeth(c, mouth);
        if (spec.Fang > 0)
            DrawFangs(c, mouth);
    }

    /// <summary>The lower jaw is a lit lip over soft shade.</summary>
    static void DrawJaw(SKCanvas c, SKPath mouth, SKColor back, SKColor belly)
    {
        c.Stroke(mouth, .016f, back.Darker(.4f).WithAlpha(44), 0, .017f);
        c.Stroke(mouth, .008f, belly.Lighter(.4f).WithAlpha(105), -.001f, .0085f);
        c.Stroke(mouth, .010f, SKColors.White.WithAlpha(46), 0, -.009f);
    }

    /// <summary>Open at the front, closing to a point.</summary>
    static SKPath Cut(SKPoint front, SKPoint middle, SKPoint corner, float half)
    {
        float dx = corner.X - front.X,
            dy = corner.Y - front.Y,
            length = MathF.Sqrt(dx * dx + dy * dy) + 1e-5f,
            x = -dy / length * half,
            y = dx / length * half;
        return Canvas.Line(line =>
        {
            line.MoveTo(front.X - x, front.Y - y);
            line.QuadTo(middle.X - x * .8f, middle.Y - y * .8f, corner.X, corner.Y);
            line.QuadTo(middle.X + x * .8f, middle.Y + y * .8f, front.X + x, front.Y + y);
            line.Close();
        });
    }

    static void DrawTeeth(SKCanvas c, SKPath mouth)
    {
        using var along = new SKPathMeasure(mouth);
        for (int i = 1; i < 10; i++)
        {
            along.GetPosition(along.Length * i / 10.5f, out var root);
            using var tooth = Canvas.Line(line =>
            {
                line.MoveTo(root.X - .0035f, root.Y);
                line.LineTo(root.X + .0035f, root.Y);
                line.LineTo(root.X, root.Y + .0085f);
                line.Close();
            });
            c.Fill(tooth, Bone);
        }
    }

    /// <summary>Two long teeth of the lower jaw, outside the closed mouth.</summary>
    void DrawFangs(SKCanvas c, SKPath mouth)
    {
        using var along = new SKPathMeasure(mouth);
        foreach (var (at, size) in new[] { (.22f, 1f), (.52f, .62f) })
        {
            along.GetPosition(along.Length * at, out var root);
            float length = spec.Fang * size;
            using var fang = Canvas.Line(line =>
            {
                line.MoveTo(root.X - .0055f, root.Y + .006f);
                line.QuadTo(root.X - .006f, root.Y - length * .5f, root.X + .006f, root.Y - length);
                line.QuadTo(root.X + .006f, root.Y - length * .4f, root.X + .0065f, root.Y + .006f);
                line.Close();
            });
            c.Stroke(fang, .003f, Paints.Ink.WithAlpha(200));
            c.Fill(fang, Bone);
        }
    }
}
