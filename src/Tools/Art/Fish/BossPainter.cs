using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

// What sets a boss apart from the fish of its kind.
public sealed partial class FishPainter
{
    static readonly SKColor Flesh = Paints.Colour("#5A1420");
    static readonly SKColor Gullet = Paints.Colour("#12060C");

    /// <summary>The whole boss in body lengths from its snout.</summary>
    public SKRect BossBounds()
    {
        var box = Bounds();
        if (spec is not BossSpec boss)
            return box;
        if (boss.Gape > 0)
            box.Left = Math.Min(box.Left, -.022f);
        foreach (var horn in boss.Horns)
            using (var shape = HornShape(horn))
                box.Union(shape.Bounds);
        foreach (var growth in boss.Growths.Where(growth => growth.Kind != Grown.Barnacles))
            for (float u = growth.U0; u <= growth.U1; u += .05f)
                box.Top = Math.Min(box.Top, Top(u) - growth.Height * 1.15f);
        foreach (var hook in boss.Hooks)
            box.Bottom = Math.Max(box.Bottom, On(hook.U, hook.V).Y + .14f);
        if (boss.Saw is { } saw)
            box.Union(new SKRect(-saw.Length - .012f, -saw.Width * 1.3f - SawRise(saw), 0, saw.Width * 1.3f));
        if (boss.Light is { } light)
        {
            var lamp = Lamp(light);
            box.Union(SKRect.Create(lamp.X - .05f, lamp.Y - .05f, .1f, .1f));
            // It rises higher than the lamp that hangs from it.
            using var rod = Rod(light);
            box.Union(SKRect.Inflate(rod.TightBounds, RodWidth / 2, RodWidth / 2));
        }
        return box;
    }

    public void DrawBoss(SKCanvas c, float detail = 1)
    {
        if (spec is not BossSpec boss)
        {
            Draw(c, detail);
            return;
        }
        SKColor back = Paints.Colour(spec.Back),
            belly = Paints.Colour(spec.Belly);
        foreach (var horn in boss.Horns)
            DrawHorn(c, horn);
        foreach (var growth in boss.Growths.Where(growth => growth.Kind != Grown.Barnacles))
            DrawGrowth(c, growth, behind: true);
        c.SaveLayer();
        Draw(c, detail);
        if (boss.Saw is { } saw)
            DrawSaw(c, saw, back, belly);
        using (var body = Outline())
        {
            c.Save();
            c.ClipPath(body, SKClipOperation.Intersect, true);
            foreach (var vein in boss.Veins)
                DrawVein(c, vein);
            foreach (var scar in boss.Scars)
                DrawScar(c, scar, back);
            foreach (var growth in boss.Growths)
                DrawGrowth(c, growth, behind: false);
            c.Restore();
        }
        if (boss.Gape > 0)
            DrawMaw(c, boss, back, belly);
        c.Restore();
        if (boss.Glow is { } glow)
            DrawGlow(c, On(spec.EyeU, spec.EyeV), spec.Eye, Paints.Colour(glow));
        if (boss.Brow > 0)
            DrawBrow(c, back, boss.Brow);
        foreach (var hook in boss.Hooks)
            DrawHook(c, hook);
        if (boss.Light is { } light)
            DrawLantern(c, light, back);
    }

    /// <summary>The small picture is a portrait: its face, with an ink edge like every other icon.</summary>
    public static void Portrait(SKCanvas c, SKRect square, BossSpec boss)
    {
        const float Detail = .5f;
        var painter = new FishPainter(boss, 0, .1f);
        var box = painter.BossBounds();
        float margin = square.Width * .035f,
            face = boss.Saw is null ? Math.Clamp(boss.Gill * 2.1f, .42f, .62f) : .43f,
            left = Math.Max(
                box.Left,
                boss.Saw is { } saw ? -saw.Length * .78f
                    : boss.Light is null ? -.1f
                    : -.2f
            ),
            scale = (square.Width - 2.2f * margin) / (face - left + .02f),
            middle = (painter.Top(.14f) + painter.Bottom(.14f)) / 2 + (boss.Light is null ? -.03f : -.09f);
        using var edge = new SKPaint
        {
            ColorFilter = SKColorFilter.CreateBlendMode(Paints.Ink, SKBlendMode.SrcIn),
            ImageFilter = SKImageFilter.CreateDilate(margin * .75f, margin * .75f),
        };
        c.SaveLayer(edge);
        Face();
        c.Restore();
        c.SaveLayer();
        Face();
        c.Restore();

        void Face()
        {
            // Whatever is too tall for the square ends before its edge, and has its ink there.
            using var frame = new SKRoundRect(SKRect.Inflate(square, -margin, -margin), 5 * margin);
            c.ClipRoundRect(frame, SKClipOperation.Intersect, true);
            c.Translate(square.Left + 1.1f * margin, square.MidY);
            c.RotateDegrees(-7, square.Width / 2, 0);
            c.Scale(scale);
            c.Translate(-left, -middle);
            // The body ends in a curve behind the gills.
            using var bust = Canvas.Line(line =>
            {
                line.MoveTo(left - .3f, middle - 1);
                line.LineTo(face - .05f, middle - 1);
                line.QuadTo(face + .07f, middle, face - .05f, middle + 1);
                line.LineTo(left - .3f, middle + 1);
                line.Close();
            });
            c.ClipPath(bust, SKClipOperation.Intersect, true);
            painter.DrawBoss(c, Detail);
        }
    }

    /// <summary>Always the same for the same boss.</summary>
    static float Chance(int i, int of) => ((i * 73 + of * 151 + 17) * 7919 % 1000) / 1000f;

    SKPath HornShape(Horn horn)
    {
        float outwards = horn.Up ? -1 : 1;
        float Edge(float u) => horn.Up ? Top(u) : Bottom(u);
        SKPoint from = At(horn.U, Edge(horn.U) - outwards * .02f),
            to = At(horn.U + horn.Width, Edge(horn.U + horn.Width) - outwards * .02f),
            tip = At(horn.U + horn.Width / 2 + horn.Length * horn.Lean, Edge(horn.U) + outwards * horn.Length);
        return Canvas.Line(line =>
        {
            line.MoveTo(from);
            line.QuadTo(from.X + (tip.X - from.X) * .2f, from.Y + (tip.Y - from.Y) * .72f, tip.X, tip.Y);
            line.QuadTo(to.X + (tip.X - to.X) * .3f, to.Y + (tip.Y - to.Y) * .35f, to.X, to.Y);
            line.Close();
        });
    }

    void DrawHorn(SKCanvas c, Horn horn)
    {
        using var shape = HornShape(horn);
        var box = shape.Bounds;
        var colour = Paints.Colour(horn.Colour);
        c.Stroke(shape, .012f, Paints.Ink.WithAlpha(220));
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(
                new(box.MidX, horn.Up ? box.Bottom : box.Top),
                new(box.MidX, horn.Up ? box.Top : box.Bottom),
                [colour.Darker(.55f), colour, colour.Lighter(.55f)],
                [0, .5f, 1],
                SKShaderTileMode.Clamp
            ),
        };
        c.DrawPath(shape, paint);
        c.Save();
        c.ClipPath(shape, SKClipOperation.Intersect, true);
        c.Stroke(shape, .006f, colour.Lighter(.7f).WithAlpha(130), .003f, 0);
        c.Restore();
    }

    /// <summary>Two jaws with the throat between them, and teeth on both.</summary>
    void DrawMaw(SKCanvas c, BossSpec boss, SKColor back, SKColor belly)
    {
        // On the body as it lies: the head of an eel rises.
        float length = spec.Mouth,
            high = (Bottom(.05f) - Top(.05f)) * boss.Gape,
            middle = (Top(.02f) + Bottom(.02f)) / 2 + (Bottom(.02f) - Top(.02f)) / 2 * spec.MouthV;
        SKPoint corner = On(length, spec.MouthV + spec.MouthTilt * 2),
            upper = At(-.012f, middle - high * .42f),
            lower = At(.004f, middle + high * .58f),
            upperBend = At(length * .55f, middle - high * .34f),
            lowerBend = At(length * .6f, middle + high * .46f),
            lips = At(length * .22f, middle + high * .1f);
        using var maw = Canvas.Line(line =>
        {
            line.MoveTo(upper);
            line.QuadTo(upperBend, corner);
            line.QuadTo(lowerBend, lower);
            line.QuadTo(lips, upper);
            line.Close();
        });
        using (
            var air = Canvas.Line(line =>
            {
                line.MoveTo(upper.X - .1f, upper.Y);
                line.LineTo(upper);
                line.QuadTo(lips, lower);
                line.LineTo(lower.X - .1f, lower.Y);
                line.Close();
            })
        )
        using (var nothing = new SKPaint { IsAntialias = true, BlendMode = SKBlendMode.Clear })
            c.DrawPath(air, nothing);
        using (
            var throat = new SKPaint
            {
                IsAntialias = true,
                Shader = SKShader.CreateLinearGradient(lips, corner, [Flesh, Gullet], SKShaderTileMode.Clamp),
            }
        )
            c.DrawPath(maw, throat);
        using var rim = Canvas.Line(line =>
        {
            line.MoveTo(upper);
            line.QuadTo(upperBend, corner);
            line.QuadTo(lowerBend, lower);
        });
        c.Stroke(rim, .017f, back.Darker(.62f));
        c.Stroke(rim, .008f, Paints.Mix(back, belly, .45f).Lighter(.2f), -.001f, -.001f);
        Teeth(upper, upperBend, corner, 1, 7);
        Teeth(lower, lowerBend, corner, -1, 6);

        void Teeth(SKPoint from, SKPoint bend, SKPoint to, int way, int count)
        {
            for (int i = 0; i < count; i++)
            {
                float t = .05f + .78f * i / count,
                    k = 1 - t;
                SKPoint root = new(
                    k * k * from.X + 2 * k * t * bend.X + t * t * to.X,
                    k * k * from.Y + 2 * k * t * bend.Y + t * t * to.Y
                );
                float size = boss.Bite * (1 - .6f * t) * (i % 2 == 0 ? 1 : .62f),
                    half = size * .2f + .0022f;
                using var tooth = Canvas.Line(line =>
                {
                    line.MoveTo(root.X - half, root.Y - way * .003f);
                    line.QuadTo(
                        root.X - half * .6f,
                        root.Y + way * size * .6f,
                        root.X + half * .9f,
                        root.Y + way * size
                    );
                    line.QuadTo(root.X + half, root.Y + way * size * .4f, root.X + half, root.Y - way * .003f);
                    line.Close();
                });
                c.Stroke(tooth, .0035f, Paints.Ink.WithAlpha(200));
                c.Fill(tooth, Bone);
            }
        }
    }

    /// <summary>The saw points a little upwards.</summary>
    static float SawRise(Saw saw) => saw.Length * .10f;

    void DrawSaw(SKCanvas c, Saw saw, SKColor back, SKColor belly)
    {
        float rise = SawRise(saw),
            axis = (Top(0) + Bottom(0)) / 2,
            root = (Bottom(0) - Top(0)) / 2 / saw.Width;
        var colour = Paints.Colour(saw.Colour);
        // along: 0 at the head, 1 at the end
        SKPoint On(float along, float aside) =>
            At(.004f - along * saw.Length, axis - rise * along + aside * saw.Width * (1 - .38f * along));
        foreach (int side in new[] { -1, 1 })
            for (int i = 0; i < saw.Teeth; i++)
            {
                float at = .20f + .76f * i / (saw.Teeth - 1f),
                    // A long life has broken some.
                    length = Chance(i, 31 + side) < .16f ? .45f : 1.05f - .25f * at;
                using var tooth = Canvas.Line(line =>
                {
                    line.MoveTo(On(at - .028f, side * .40f));
                    line.LineTo(On(at + .012f, side * (.46f + length * .80f)));
                    line.LineTo(On(at + .030f, side * .40f));
                    line.Close();
                });
                c.Stroke(tooth, .0065f, Paints.Ink);
                c.Fill(tooth, length < .5f ? Bone.Darker(.25f) : Bone);
                using var lit = Canvas.Line(line =>
                {
                    line.MoveTo(On(at - .018f, side * .44f));
                    line.LineTo(On(at + .010f, side * (.46f + length * .68f)));
                });
                c.Stroke(lit, .002f, SKColors.White.WithAlpha(200));
            }
        using var blade = Canvas.Line(line =>
        {
            line.MoveTo(On(0, -root));
            line.CubicTo(On(.05f, -root * 1.02f), On(.12f, -.54f), On(.24f, -.52f));
            line.LineTo(On(.95f, -.48f));
            line.QuadTo(On(1.03f, 0), On(.95f, .48f));
            line.LineTo(On(.24f, .52f));
            line.CubicTo(On(.12f, .54f), On(.05f, root * 1.02f), On(0, root));
        });
        c.Stroke(blade, .011f, Paints.Ink, end: SKStrokeCap.Butt);
        using (
            var steel = SKShader.CreateLinearGradient(
                On(.5f, -.5f),
                On(.5f, .5f),
                [colour.Lighter(.5f), colour, colour.Darker(.3f), back.Darker(.2f)],
                [0, .36f, .66f, 1],
                SKShaderTileMode.Clamp
            )
        )
        using (var paint = new SKPaint { IsAntialias = true, Shader = steel })
            c.DrawPath(blade, paint);
        // the skin of the snout reaches a little way onto it
        c.SaveLayer();
        using (
            var skin = SKShader.CreateLinearGradient(
                On(0, -root),
                On(0, root),
                [back.Lighter(.1f), back, Paints.Mix(back, belly, .35f), belly.Darker(.25f)],
                [0, .5f, .66f, 1],
                SKShaderTileMode.Clamp
            )
        )
        using (var paint = new SKPaint { IsAntialias = true, Shader = skin })
            c.DrawPath(blade, paint);
        using (
            var fade = SKShader.CreateLinearGradient(
                On(.01f, 0),
                On(.26f, 0),
                [SKColors.White, SKColors.White.WithAlpha(0)],
                SKShaderTileMode.Clamp
            )
        )
        using (var paint = new SKPaint { Shader = fade, BlendMode = SKBlendMode.DstIn })
            c.DrawPaint(paint);
        c.Restore();
        using var ridges = Canvas.Line(line =>
        {
            line.MoveTo(On(.2f, -.2f));
            line.LineTo(On(.93f, -.16f));
            line.MoveTo(On(.2f, .2f));
            line.LineTo(On(.93f, .16f));
        });
        c.Stroke(ridges, .004f, back.Darker(.5f).WithAlpha(130), 0, .002f);
        c.Stroke(ridges, .0022f, colour.Lighter(.7f).WithAlpha(150));
    }

    static void DrawGlow(SKCanvas c, SKPoint eye, float size, SKColor colour)
    {
        Halo(c, eye, size * 5.5f, colour, 150);
        using var paint = new SKPaint { IsAntialias = true };
        using (
            var iris = SKShader.CreateRadialGradient(
                eye,
                size,
                [colour.Lighter(.85f), colour.Lighter(.35f), colour],
                [0, .45f, 1],
                SKShaderTileMode.Clamp
            )
        )
        {
            paint.Shader = iris;
            c.DrawCircle(eye, size, paint);
        }
        paint.Shader = null;
        paint.Color = Paints.Colour("#0A0508");
        c.DrawOval(eye.X, eye.Y, size * .22f, size * .8f, paint);
    }

    static void Halo(SKCanvas c, SKPoint at, float reach, SKColor colour, byte alpha)
    {
        using var shine = SKShader.CreateRadialGradient(
            at,
            reach,
            [colour.WithAlpha(alpha), colour.WithAlpha((byte)(alpha * .3f)), colour.WithAlpha(0)],
            [0, .35f, 1],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint { Shader = shine, BlendMode = SKBlendMode.Screen };
        c.DrawCircle(at, reach, paint);
    }

    /// <summary>Low towards the snout: it looks at whoever looks at it.</summary>
    void DrawBrow(SKCanvas c, SKColor back, float weight)
    {
        var eye = On(spec.EyeU, spec.EyeV);
        float r = spec.Eye;
        using var brow = Canvas.Line(line =>
        {
            line.MoveTo(eye.X - r * 1.7f, eye.Y + r * (.35f * weight - .1f));
            line.QuadTo(eye.X - r * .1f, eye.Y - r * .52f, eye.X + r * 1.45f, eye.Y - r * 1.05f);
            line.QuadTo(eye.X + r * 1.75f, eye.Y - r * 1.6f, eye.X + r * 1.1f, eye.Y - r * 1.95f);
            line.QuadTo(eye.X - r * .6f, eye.Y - r * 1.75f, eye.X - r * 1.7f, eye.Y + r * (.35f * weight - .1f));
            line.Close();
        });
        c.Stroke(brow, r * .26f, back.Darker(.8f));
        c.Fill(brow, back.Lighter(.06f));
        c.Save();
        c.ClipPath(brow, SKClipOperation.Intersect, true);
        c.Stroke(brow, r * .5f, back.Lighter(.4f).WithAlpha(110), r * .1f, r * .2f);
        c.Restore();
    }

    void DrawScar(SKCanvas c, Scar scar, SKColor back)
    {
        var (sin, cos) = MathF.SinCos(scar.Angle * MathF.PI / 180);
        var at = On(scar.U, scar.V);
        var colour = Paints.Colour(scar.Colour);
        for (int i = 0; i < scar.Count; i++)
        {
            float aside = (i - (scar.Count - 1) / 2f) * .024f,
                length = scar.Length * (1 - .22f * Math.Abs(i - (scar.Count - 1) / 2f));
            SKPoint from = new(at.X - cos * length / 2 - sin * aside, at.Y - sin * length / 2 + cos * aside),
                to = new(at.X + cos * length / 2 - sin * aside, at.Y + sin * length / 2 + cos * aside),
                bend = new((from.X + to.X) / 2 + sin * .012f, (from.Y + to.Y) / 2 - cos * .012f);
            using var cut = Canvas.Line(line =>
            {
                line.MoveTo(from);
                line.QuadTo(bend.X - sin * .004f, bend.Y + cos * .004f, to.X, to.Y);
                line.QuadTo(bend.X + sin * .005f, bend.Y - cos * .005f, from.X, from.Y);
                line.Close();
            });
            c.Stroke(cut, .007f, back.Darker(.7f).WithAlpha(150), .001f, .002f);
            c.Fill(cut, colour);
            c.Stroke(cut, .0022f, colour.Lighter(.5f).WithAlpha(170), -.0008f, -.001f);
        }
    }

    void DrawVein(SKCanvas c, Vein vein)
    {
        var colour = Paints.Colour(vein.Colour);
        using var line = Canvas.Line(line =>
        {
            for (int i = 0; i + 1 < vein.Points.Length; i += 2)
            {
                var at = On(vein.Points[i], vein.Points[i + 1]);
                if (i == 0)
                    line.MoveTo(at);
                else
                    line.LineTo(at);
            }
        });
        using var shine = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = vein.Width * 5,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
            Color = colour.WithAlpha(120),
            BlendMode = SKBlendMode.Screen,
            MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, vein.Width * 1.6f),
        };
        c.DrawPath(line, shine);
        c.Stroke(line, vein.Width, colour);
        c.Stroke(line, vein.Width * .4f, colour.Lighter(.75f));
    }

    void DrawGrowth(SKCanvas c, Growth growth, bool behind)
    {
        if (growth.Kind == Grown.Barnacles)
        {
            if (!behind)
                Barnacles(c, growth);
            return;
        }
        // Behind the body the tall ones, on it the low ones that hide where they stand.
        for (int i = 0; i < growth.Count; i++)
        {
            float t = (i + .5f * Chance(i, 3)) / growth.Count,
                u = growth.U0 + (growth.U1 - growth.U0) * t,
                height = growth.Height * (.45f + .7f * Chance(i, 7)) * (.55f + .45f * MathF.Sin(MathF.PI * t));
            var colour = Paints.Colour(growth.Colours[i % growth.Colours.Length]);
            var root = At(u, Top(u) + (behind ? .015f : .004f + .028f * Chance(i, 11)));
            if (!behind)
                height *= growth.Kind == Grown.Moss ? .42f : .25f;
            switch (growth.Kind)
            {
                case Grown.Moss:
                    Weed(c, root, height, colour, Chance(i, 5) - .2f);
                    break;
                case Grown.Coral:
                    Coral(c, root, height, colour, Chance(i, 5) - .5f, 2);
                    break;
                case Grown.Ice:
                    Ice(c, root, height, colour, Chance(i, 5) * .5f + .1f);
                    break;
            }
        }
    }

    static void Weed(SKCanvas c, SKPoint root, float height, SKColor colour, float lean)
    {
        for (int blade = -1; blade <= 1; blade++)
        {
            float x = root.X + blade * .007f,
                tip = height * (1 - .25f * Math.Abs(blade));
            using var leaf = Canvas.Line(line =>
            {
                line.MoveTo(x - .006f, root.Y);
                line.QuadTo(x - .002f + tip * lean * .2f, root.Y - tip * .7f, x + tip * (lean + .35f), root.Y - tip);
                line.QuadTo(x + .008f + tip * lean * .4f, root.Y - tip * .5f, x + .007f, root.Y);
                line.Close();
            });
            c.Stroke(leaf, .004f, colour.Darker(.65f).WithAlpha(190));
            c.Fill(leaf, blade == 0 ? colour.Lighter(.12f) : colour.Darker(.15f));
        }
    }

    static void Coral(SKCanvas c, SKPoint root, float height, SKColor colour, float lean, int forks)
    {
        SKPoint tip = new(root.X + height * lean * .7f, root.Y - height * (forks > 0 ? .55f : 1));
        using var branch = Canvas.Line(line =>
        {
            line.MoveTo(root);
            line.QuadTo(root.X, root.Y - height * .3f, tip.X, tip.Y);
        });
        float width = .007f + .005f * forks;
        c.Stroke(branch, width + .006f, colour.Darker(.65f));
        c.Stroke(branch, width, colour);
        c.Stroke(branch, width * .35f, colour.Lighter(.55f), -width * .2f, 0);
        if (forks == 0)
            return;
        Coral(c, tip, height * .5f, colour, lean - .55f, forks - 1);
        Coral(c, tip, height * .55f, colour, lean + .5f, forks - 1);
    }

    static void Ice(SKCanvas c, SKPoint root, float height, SKColor colour, float lean)
    {
        float half = height * .17f + .004f;
        SKPoint tip = new(root.X + height * lean, root.Y - height);
        using var crystal = Canvas.Line(line =>
        {
            line.MoveTo(root.X - half, root.Y);
            line.LineTo(root.X - half * .8f + height * lean * .55f, root.Y - height * .62f);
            line.LineTo(tip);
            line.LineTo(root.X + half * .9f + height * lean * .6f, root.Y - height * .55f);
            line.LineTo(root.X + half, root.Y);
            line.Close();
        });
        using var lit = Canvas.Line(line =>
        {
            line.MoveTo(root.X - half, root.Y);
            line.LineTo(root.X - half * .8f + height * lean * .55f, root.Y - height * .62f);
            line.LineTo(tip);
            line.LineTo(root.X, root.Y);
            line.Close();
        });
        c.Stroke(crystal, .006f, colour.Darker(.7f).WithAlpha(210));
        c.Fill(crystal, colour.Darker(.12f).WithAlpha(235));
        c.Fill(lit, colour.Lighter(.6f).WithAlpha(225));
    }

    void Barnacles(SKCanvas c, Growth growth)
    {
        using var paint = new SKPaint { IsAntialias = true };
        for (int i = 0; i < growth.Count; i++)
        {
            float u = growth.U0 + (growth.U1 - growth.U0) * Chance(i, 13),
                size = growth.Height * (.5f + .6f * Chance(i, 3));
            var at = On(u, -.8f + 1.25f * Chance(i, 29));
            var colour = Paints.Colour(growth.Colours[i % growth.Colours.Length]);
            paint.Color = Paints.Ink.WithAlpha(130);
            c.DrawOval(at.X + size * .1f, at.Y + size * .2f, size * 1.12f, size, paint);
            paint.Color = colour.Darker(.12f);
            c.DrawOval(at.X, at.Y, size, size * .86f, paint);
            paint.Color = colour.Lighter(.4f);
            c.DrawOval(at.X - size * .12f, at.Y - size * .14f, size * .74f, size * .6f, paint);
            paint.Color = colour.Darker(.72f);
            c.DrawOval(at.X - size * .05f, at.Y - size * .08f, size * .36f, size * .28f, paint);
        }
    }

    void DrawHook(SKCanvas c, Hook hook)
    {
        var at = On(hook.U, hook.V);
        var lure = Paints.Colour(hook.Colour);
        // It trails behind while the boss swims, and hangs down when he hangs by his mouth.
        c.Save();
        c.RotateDegrees(-55, at.X, at.Y);
        using var wire = Canvas.Line(line =>
        {
            line.MoveTo(at.X + .004f, at.Y - .008f);
            line.QuadTo(at.X - .012f, at.Y + .012f, at.X, at.Y + .026f);
        });
        c.Stroke(wire, .0075f, Paints.Ink);
        c.Stroke(wire, .004f, Paints.Colour("#C8D2D6"));
        using var spoon = Canvas.Line(line =>
        {
            line.MoveTo(at.X, at.Y + .022f);
            line.QuadTo(at.X + .020f, at.Y + .05f, at.X + .006f, at.Y + .088f);
            line.QuadTo(at.X - .016f, at.Y + .055f, at.X, at.Y + .022f);
            line.Close();
        });
        c.Stroke(spoon, .006f, Paints.Ink);
        c.Fill(spoon, lure);
        c.Stroke(spoon, .002f, lure.Lighter(.7f).WithAlpha(190), -.002f, 0);
        using var rest = Canvas.Line(line =>
        {
            line.MoveTo(at.X + .006f, at.Y + .088f);
            line.CubicTo(at.X + .03f, at.Y + .11f, at.X + .05f, at.Y + .10f, at.X + .075f, at.Y + .125f);
        });
        c.Stroke(rest, .0024f, SKColors.White.WithAlpha(170));
        c.Restore();
    }

    SKPoint Lamp(Lantern light)
    {
        var root = At(light.U, Top(light.U));
        return new(root.X - light.Forward, root.Y - light.Height * .62f);
    }

    const float RodWidth = .016f;

    SKPath Rod(Lantern light)
    {
        var root = At(light.U, Top(light.U) + .01f);
        var lamp = Lamp(light);
        return Canvas.Line(line =>
        {
            line.MoveTo(root);
            line.CubicTo(
                root.X - light.Forward * .05f,
                root.Y - light.Height * 1.25f,
                lamp.X + light.Forward * .15f,
                root.Y - light.Height * 1.15f,
                lamp.X,
                lamp.Y
            );
        });
    }

    void DrawLantern(SKCanvas c, Lantern light, SKColor back)
    {
        var lamp = Lamp(light);
        var colour = Paints.Colour(light.Colour);
        using var rod = Rod(light);
        c.Stroke(rod, RodWidth, back.Darker(.7f));
        c.Stroke(rod, .009f, back.Lighter(.25f));
        Halo(c, lamp, .05f, colour, 235);
        using var bulb = new SKPaint { IsAntialias = true, Color = colour.Lighter(.55f) };
        c.DrawCircle(lamp, .022f, bulb);
        bulb.Color = SKColors.White;
        c.DrawCircle(lamp.X - .005f, lamp.Y - .006f, .009f, bulb);
    }
}
