using SkiaSharp;
using Tarnhook.Tools.Art.Interface;

namespace Tarnhook.Tools.Art.Fisheries;

/// <summary>
/// Brushes for what stands under water. Each thing has a distance: 0 is right before the eye, 1 is lost in the colour of
/// the water.
/// </summary>
sealed class Depths(SKCanvas canvas, int seed, string haze, string near, string lit)
{
    public const int W = 1920,
        H = 1080;

    readonly Random dice = new(seed);

    float Between(float a, float b) => a + (b - a) * dice.NextSingle();

    SKColor Body(float far) => Paints.Mix(Paints.Colour(near), Paints.Colour(haze), far);

    SKColor Light(float far) => Paints.Mix(Paints.Colour(lit), Paints.Colour(haze), .25f + .7f * far);

    static SKPaint Ink(SKColor colour) => new() { IsAntialias = true, Color = colour };

    static SKPaint Line(SKColor colour, float width) =>
        new()
        {
            IsAntialias = true,
            Color = colour,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };

    /// <summary>Water with its light from above, and darkness below, where cards and buttons lie.</summary>
    public static SKImage Paint(string top, string mid, string low, float light, Action<SKCanvas> draw) =>
        Canvas.Paint(
            W,
            H,
            1,
            c =>
            {
                c.Water(new(0, 0, W, H), top, mid, low, light);
                draw(c);
                using var dark = new SKPaint
                {
                    Shader = SKShader.CreateLinearGradient(
                        new(0, 520),
                        new(0, H),
                        [Paints.Colour("#04202A", 0), Paints.Colour("#04202A", .78f)],
                        SKShaderTileMode.Clamp
                    ),
                };
                c.DrawRect(0, 520, W, H - 520, dark);
            }
        );

    /// <summary>Ground or a wall of rock along these points, ragged and with light on what faces up.</summary>
    public void Rocks(float far, float ragged, params SKPoint[] along)
    {
        List<SKPoint> edge = [];
        for (int i = 1; i < along.Length; i++)
        {
            var (a, b) = (along[i - 1], along[i]);
            int steps = Math.Max(1, (int)(SKPoint.Distance(a, b) / 26));
            for (int s = 0; s < steps; s++)
            {
                float t = s / (float)steps;
                edge.Add(
                    new(
                        a.X + (b.X - a.X) * t + Between(-ragged, ragged),
                        a.Y + (b.Y - a.Y) * t + Between(-ragged, ragged)
                    )
                );
            }
        }
        edge.Add(along[^1]);
        var ground = new SKPathBuilder();
        ground.MoveTo(edge[0].X, H + 20);
        edge.ForEach(ground.LineTo);
        ground.LineTo(edge[^1].X, H + 20);
        ground.Close();
        using var path = ground.Detach();
        using var ink = Ink(Body(far));
        canvas.DrawPath(path, ink);

        canvas.Save();
        canvas.ClipPath(path, antialias: true);
        // Planes that catch the light, fewer the deeper they lie.
        for (int i = 0; i < edge.Count * 4; i++)
        {
            var at = edge[dice.Next(edge.Count)];
            float down = MathF.Pow(dice.NextSingle(), 2) * 330,
                width = Between(18, 74),
                height = width * Between(.14f, .34f);
            using var plane = Ink(Light(far).WithAlpha((byte)(86 * (1 - down / 360))));
            var facet = new SKPathBuilder();
            float x = at.X + Between(-60, 60),
                y = at.Y + down;
            facet.MoveTo(x - width / 2, y);
            facet.LineTo(x - width * .1f, y - height);
            facet.LineTo(x + width / 2, y - height * .3f);
            facet.LineTo(x + width * .2f, y + height * .4f);
            facet.Close();
            using var shape = facet.Detach();
            canvas.DrawPath(shape, plane);
        }
        canvas.Restore();
    }

    /// <summary>Boulders that the water has made round.</summary>
    public void Boulders(float far, float from, float to, float bed, float size, int count)
    {
        for (int i = 0; i < count; i++)
        {
            float width = size * Between(.5f, 1.3f),
                height = width * Between(.5f, .75f),
                x = Between(from, to),
                y = bed + Between(-.2f, .3f) * size;
            using var body = Ink(Body(far));
            canvas.DrawOval(x, y, width / 2, height / 2, body);
            using var crown = new SKPaint
            {
                IsAntialias = true,
                Shader = SKShader.CreateRadialGradient(
                    new(x - width * .16f, y - height * .42f),
                    width * .5f,
                    [Light(far).WithAlpha(190), Light(far).WithAlpha(0)],
                    SKShaderTileMode.Clamp
                ),
            };
            canvas.DrawOval(x, y, width / 2, height / 2, crown);
        }
    }

    /// <summary>Long blades that stand up to the light, with leaves on both sides.</summary>
    public void Kelp(float far, float from, float to, float bed, float height, int count, float leaf = 46)
    {
        for (int i = 0; i < count; i++)
        {
            float x = Between(from, to),
                tall = height * Between(.65f, 1.15f),
                sway = Between(24, 60) * (dice.Next(2) * 2 - 1),
                phase = Between(0, 6);
            using var stalk = Line(Body(far), 7 * (1 - far * .5f));
            using var leaves = Ink(Body(far));
            using var bright = Ink(Light(far).WithAlpha(120));
            var line = new SKPathBuilder();
            line.MoveTo(x, bed);
            for (float up = 0; up <= tall; up += 26)
            {
                float t = up / tall,
                    px = x + MathF.Sin(phase + t * 4.2f) * sway * t,
                    py = bed - up;
                line.LineTo(px, py);
                float side = (int)(up / 26) % 2 == 0 ? 1 : -1,
                    length = leaf * (1.15f - .75f * t) * Between(.8f, 1.2f);
                Leaf(px, py, side * length, -length * .75f, leaves, length * .2f);
                if (dice.NextSingle() > .55f)
                    Leaf(px, py - 3, side * length * .8f, -length * .66f, bright, length * .07f);
            }
            using var path = line.Detach();
            canvas.DrawPath(path, stalk);
        }
    }

    void Leaf(float x, float y, float across, float up, SKPaint paint, float width)
    {
        var leaf = new SKPathBuilder();
        leaf.MoveTo(x, y);
        leaf.QuadTo(x + across * .4f, y + up * .7f - width, x + across, y + up);
        leaf.QuadTo(x + across * .7f, y + up * .3f + width, x, y);
        leaf.Close();
        using var path = leaf.Detach();
        canvas.DrawPath(path, paint);
    }

    /// <summary>Branches that fork again and again.</summary>
    public void Coral(float far, float x, float y, float size, string? colour = null)
    {
        var tone = colour is null ? Body(far) : Paints.Mix(Paints.Colour(colour), Paints.Colour(haze), far);
        Branch(x, y, size * .36f, -MathF.PI / 2, size * .085f, 5, tone, tone.Lighter(.35f));
    }

    void Branch(float x, float y, float length, float angle, float width, int left, SKColor tone, SKColor bright)
    {
        float toX = x + MathF.Cos(angle) * length,
            toY = y + MathF.Sin(angle) * length;
        using (var line = Line(tone, width))
            canvas.DrawLine(x, y, toX, toY, line);
        using (var light = Line(bright.WithAlpha(130), width * .3f))
            canvas.DrawLine(x - width * .22f, y, toX - width * .22f, toY, light);
        if (left == 0)
            return;
        for (int i = -1; i <= 1; i++)
            if (i != 0 || dice.NextSingle() > .5f)
                Branch(
                    toX,
                    toY,
                    length * Between(.62f, .84f),
                    angle + i * Between(.3f, .6f),
                    width * .76f,
                    left - 1,
                    tone,
                    bright
                );
    }

    /// <summary>Corals that spread flat on a foot, and take all the light.</summary>
    public void Table(float far, float x, float y, float width, string? colour = null)
    {
        var tone = colour is null ? Body(far) : Paints.Mix(Paints.Colour(colour), Paints.Colour(haze), far);
        using var foot = Ink(tone.Darker(.25f));
        var stem = new SKPathBuilder();
        stem.MoveTo(x - width * .1f, y);
        stem.QuadTo(x - width * .05f, y - width * .16f, x - width * .3f, y - width * .24f);
        stem.LineTo(x + width * .3f, y - width * .24f);
        stem.QuadTo(x + width * .05f, y - width * .16f, x + width * .1f, y);
        stem.Close();
        using var path = stem.Detach();
        canvas.DrawPath(path, foot);
        using var plate = Ink(tone);
        canvas.DrawOval(x, y - width * .25f, width * .5f, width * .07f, plate);
        using var top = Ink(tone.Lighter(.3f).WithAlpha(190));
        canvas.DrawOval(x - width * .03f, y - width * .268f, width * .45f, width * .035f, top);
    }

    /// <summary>A tree that stands in the water: its roots leave it high up and go down like pillars.</summary>
    public void Roots(float far, float x, float y, float length, int count, float thick)
    {
        for (int i = 0; i < count; i++)
        {
            float aside = ((i + .5f) / count * 2 - 1) * length * Between(.2f, .34f),
                lean = Between(-.05f, .05f) * length,
                width = thick * Between(.4f, 1);
            var root = new SKPathBuilder();
            root.MoveTo(x + aside * .1f, y);
            root.CubicTo(
                x + aside * .8f,
                y + length * .06f,
                x + aside + lean,
                y + length * .3f,
                x + aside - lean,
                y + length
            );
            using var path = root.Detach();
            using var ink = Line(Body(far), width);
            canvas.DrawPath(path, ink);
            using var light = Line(Light(far).WithAlpha(100), width * .22f);
            canvas.Save();
            canvas.Translate(-width * .26f, 0);
            canvas.DrawPath(path, light);
            canvas.Restore();
        }
        using var trunk = Line(Body(far), thick * 2.4f);
        canvas.DrawLine(x, y - 40, x, y + length * .08f, trunk);
    }

    /// <summary>Leaves on the surface, seen from below, each on its long stem.</summary>
    public void Lilies(float far, float from, float to, float bed, float size, int count)
    {
        for (int i = 0; i < count; i++)
        {
            float x = Between(from, to),
                y = Between(4, 46),
                width = size * Between(.6f, 1.2f),
                sway = Between(-90, 90);
            using var stem = Line(Body(far).WithAlpha(210), 4);
            var path = new SKPathBuilder();
            path.MoveTo(x, y);
            path.CubicTo(x + sway, y + (bed - y) * .35f, x - sway, y + (bed - y) * .7f, x + sway * .4f, bed);
            using var line = path.Detach();
            canvas.DrawPath(line, stem);
            using var leaf = Ink(Body(far));
            canvas.DrawOval(x, y, width / 2, width * .13f, leaf);
            using var rim = Line(Light(far).WithAlpha(200), 3);
            canvas.DrawArc(new(x - width / 2, y - width * .13f, x + width / 2, y + width * .13f), 10, 150, false, rim);
        }
    }

    /// <summary>Plates of ice on the surface; between them stands the day.</summary>
    public void Ice(float far, params (float X, float Width)[] plates)
    {
        foreach (var (x, width) in plates)
        {
            float thick = Between(34, 62);
            var plate = new SKPathBuilder();
            plate.MoveTo(x, -10);
            for (float t = 0; t <= 1; t += .08f)
                plate.LineTo(
                    x + width * t + Between(-8, 8),
                    thick * (.55f + .45f * MathF.Sin(t * MathF.PI)) + Between(-6, 6)
                );
            plate.LineTo(x + width, -10);
            plate.Close();
            using var path = plate.Detach();
            using var body = new SKPaint
            {
                IsAntialias = true,
                Shader = SKShader.CreateLinearGradient(
                    new(0, 0),
                    new(0, thick),
                    [Light(far), Paints.Mix(Light(far), Body(far), .55f)],
                    SKShaderTileMode.Clamp
                ),
            };
            canvas.DrawPath(path, body);
            using var edge = Line(Paints.Colour("#FFFFFF", .5f), 3);
            canvas.DrawPath(path, edge);
        }
    }

    /// <summary>What is left of a ship, on its side.</summary>
    public void Wreck(float far, float x, float y, float length)
    {
        canvas.Save();
        canvas.Translate(x, y);
        canvas.RotateDegrees(-9);
        using var wood = Ink(Body(far));
        var hull = new SKPathBuilder();
        hull.MoveTo(-length * .52f, -length * .2f);
        hull.QuadTo(-length * .4f, length * .06f, -length * .1f, length * .08f);
        hull.LineTo(length * .34f, length * .08f);
        hull.QuadTo(length * .45f, -length * .02f, length * .46f, -length * .13f);
        hull.LineTo(length * .2f, -length * .1f);
        hull.LineTo(length * .12f, -length * .02f);
        hull.LineTo(length * .02f, -length * .09f);
        hull.QuadTo(-length * .3f, -length * .1f, -length * .52f, -length * .2f);
        hull.Close();
        using var path = hull.Detach();
        canvas.DrawPath(path, wood);
        using var rib = Line(Body(far), length * .012f);
        for (int i = 0; i < 5; i++)
            canvas.DrawLine(
                length * (.03f + i * .045f),
                length * .02f,
                length * (.015f + i * .05f),
                -length * (.1f + .02f * (i % 2)),
                rib
            );
        using var mast = Line(Body(far), length * .022f);
        canvas.DrawLine(-length * .16f, 0, -length * .06f, -length * .5f, mast);
        canvas.DrawLine(length * .3f, 0, length * .36f, -length * .24f, mast);
        using var yard = Line(Body(far), length * .011f);
        canvas.DrawLine(-length * .24f, -length * .33f, length * .05f, -length * .36f, yard);
        canvas.DrawLine(-length * .5f, -length * .19f, -length * .68f, -length * .27f, yard);
        using var rope = Line(Body(far).WithAlpha(170), length * .003f);
        canvas.DrawLine(-length * .06f, -length * .5f, -length * .5f, -length * .19f, rope);
        canvas.DrawLine(-length * .06f, -length * .5f, length * .1f, -length * .06f, rope);
        using var light = Line(Light(far).WithAlpha(120), length * .008f);
        canvas.DrawLine(-length * .48f, -length * .19f, 0, -length * .085f, light);
        canvas.Restore();
    }
}
