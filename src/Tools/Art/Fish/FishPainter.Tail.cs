using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>The tail: from a round fan to a crescent.</summary>
public sealed partial class FishPainter
{
    void DrawTail(SKCanvas c, SKColor bodyColour)
    {
        var tail = spec.Tail;
        if (tail.Length <= 0)
            return;
        using var shape = TailShape();
        var rays = new List<Ray>();
        for (int i = 1; i < tail.Rays; i++)
        {
            float across = -1 + 2f * i / tail.Rays,
                root = TailMiddle + (Bottom(1) - Top(1)) / 2 * across * .9f;
            rays.Add(new(At(.98f, root), TailRim(across)));
        }
        var colour = tail.Colour is { } own ? Paints.Colour(own) : bodyColour;
        var edge = tail.Edge is { } rim ? Paints.Colour(rim) : colour.Lighter(.2f);
        PaintFin(c, shape, At(1, 0), At(1 + tail.Length, 0), colour, edge, rays);
        if (tail.Spots is { } spots)
            SpotRows(c, shape, rays, Paints.Colour(spots));
    }

    float TailMiddle => (Top(1) + Bottom(1)) / 2;

    /// <param name="across">-1 the tip of the upper lobe, 1 that of the lower one</param>
    SKPoint TailRim(float across)
    {
        var tail = spec.Tail;
        float aside = Math.Abs(across),
            lobe = across < 0 ? tail.Upper : tail.Lower,
            longest = Math.Max(tail.Upper, tail.Lower),
            length = tail.Length * (1 - (1 - lobe / longest) * .55f * aside),
            // a fork is deepest in the middle; a fan reaches furthest there
            reach = tail.Fork >= 0
                ? 1 - tail.Fork * (1 - MathF.Pow(aside, 1 + tail.Sharp))
                : 1 - tail.Fork * (1 - across * across),
            rounded = tail.Fork < 0 ? MathF.Pow(aside, 5) * .35f : MathF.Pow(aside, 16) * .05f;
        return At(1 + length * (reach - rounded), TailMiddle + across * lobe);
    }

    SKPath TailShape()
    {
        if (IsShark)
            return CrescentShape();
        var tail = spec.Tail;
        // the outer rays: straight and late for a crescent, early and round for a fan
        float early = 1 + tail.Length * (.10f + .2f * tail.Sharp),
            late = 1 + tail.Length * (.30f + .18f * tail.Sharp),
            spread = .12f + .1f * tail.Sharp,
            width = tail.Fork < 0 ? 1.02f : .86f - .05f * tail.Sharp;
        return Canvas.Line(line =>
        {
            line.MoveTo(At(.90f, Top(.90f) * .8f));
            line.CubicTo(
                At(early, Top(1) - tail.Upper * spread),
                At(late, TailMiddle - tail.Upper * width),
                TailRim(-1)
            );
            for (int i = 1; i <= 32; i++)
                line.LineTo(TailRim(-1 + i / 16f));
            line.CubicTo(
                At(late, TailMiddle + tail.Lower * width),
                At(early, Bottom(1) + tail.Lower * spread),
                At(.90f, Bottom(.90f) * .8f)
            );
            line.Close();
        });
    }
}
