using SkiaSharp;

namespace Tarnhook.Tools.Art.Effects;

/// <summary>A splash in eight frames, four in a row: jets that rise, bend over, thin to threads and end in drops.</summary>
static class Splash
{
    const int Across = 4;
    const int Frames = 8;
    const int Width = 560;
    const int Height = 420;
    const float Size = 245;
    static readonly SKColor Light = Paints.Colour("#FFFFFF");
    static readonly SKColor Body = Paints.Colour("#CFE6F0");
    static readonly SKColor Shade = Paints.Colour("#7C9EB8");

    public static IEnumerable<Recipe> Recipes =>
        [
            new(
                "effects/splash",
                "",
                ["recipes/effects/Splash.cs"],
                () => Canvas.Paint(Width * Across, Height * 2, 1, Draw)
            ),
        ];

    static void Draw(SKCanvas c)
    {
        for (int frame = 0; frame < Frames; frame++)
        {
            c.Save();
            c.Translate(frame % Across * Width, frame / Across * Height);
            c.ClipRect(SKRect.Create(Width, Height));
            c.Translate(Width / 2f, Height - 70);
            Frame(c, (frame + 1f) / Frames);
            c.Restore();
        }
    }

    static void Frame(SKCanvas c, float time)
    {
        var dice = new Random(4);
        float Between(float a, float b) => a + (b - a) * dice.NextSingle();
        float fade = 1 - MathF.Max(0, (time - .55f) / .5f);
        using var paint = new SKPaint { IsAntialias = true };

        Foam(c, paint, time, fade);
        for (int layer = 0; layer < 3; layer++)
        for (int i = 0; i < 40; i++)
        {
            float aside = Between(-1, 1),
                strength = 1 - layer * .16f;
            var jet = new Jet(
                new SKPoint(aside * Size * .38f, (1 - aside * aside) * Size * .05f),
                new SKPoint(
                    aside * Size * Between(.7f, 1.35f),
                    -Size * Between(1.15f, 1.95f) * (1.05f - .42f * MathF.Abs(aside)) * strength
                ),
                Size * Between(.018f, .046f)
            );
            float end = Between(.45f, .95f) * MathF.Min(1.15f, -jet.Speed.Y / Jet.Gravity * 1.25f + .1f),
                head = end * MathF.Min(1, time * 1.5f),
                foot = end * MathF.Max(0, time * 1.25f - .45f);
            var body =
                layer == 0 ? Shade
                : layer == 1 ? Body
                : Light;
            if (foot < head)
                Draw(c, paint, jet, foot, head, body, fade);
            var tip = jet.At(head + MathF.Max(0, time - .6f) * .35f);
            if (tip.Y < 14)
                Drop(c, paint, tip, Size * Between(.010f, .024f), layer == 2 ? Light : Body, fade);
        }
    }

    static void Draw(SKCanvas c, SKPaint paint, Jet jet, float foot, float head, SKColor colour, float fade)
    {
        const int Steps = 14;
        var line = new SKPathBuilder();
        for (int side = -1; side <= 1; side += 2)
        for (int j = 0; j <= Steps; j++)
        {
            float u = side < 0 ? j / (float)Steps : 1 - j / (float)Steps,
                // a jet that has left the water is thin at both ends
                root = foot > 0 ? MathF.Min(1, .15f + u * 3) : 1,
                thick = side * root * (jet.Width * (1.15f - u) * (1 - .55f * u * u * u) + .6f);
            var p = jet.At(foot + (head - foot) * u);
            if (side < 0 && j == 0)
                line.MoveTo(p.X + thick, p.Y);
            else
                line.LineTo(p.X + thick, p.Y);
        }
        line.Close();
        using var path = line.Detach();
        SKColor Seen(SKColor own, float alpha) => own.WithAlpha((byte)(255 * alpha * fade));
        paint.Shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(0, -Size * .9f),
            [Seen(colour, .35f), Seen(colour, .9f), Seen(Light, .95f)],
            [0, .25f, 1],
            SKShaderTileMode.Clamp
        );
        c.DrawPath(path, paint);
        paint.Shader = null;
    }

    static void Drop(SKCanvas c, SKPaint paint, SKPoint at, float size, SKColor colour, float fade)
    {
        paint.Color = colour.WithAlpha((byte)(240 * fade));
        c.DrawOval(at.X, at.Y, size, size * 1.15f, paint);
        paint.Color = Light.WithAlpha((byte)(255 * fade));
        c.DrawCircle(at.X - size * .3f, at.Y - size * .35f, size * .45f, paint);
    }

    static void Foam(SKCanvas c, SKPaint paint, float time, float fade)
    {
        var dice = new Random(9);
        float spread = .35f + .65f * MathF.Sqrt(time);
        for (int i = 0; i < 90; i++)
        {
            float angle = dice.NextSingle() * MathF.Tau,
                far = MathF.Sqrt(.1f + .9f * dice.NextSingle()) * spread,
                size = Size * (.010f + .035f * dice.NextSingle());
            paint.Color = (i % 3 == 0 ? Body : Light).WithAlpha((byte)(255 * fade * (.5f + .45f * dice.NextSingle())));
            c.DrawOval(
                MathF.Cos(angle) * Size * .95f * far,
                Size * .03f + MathF.Sin(angle) * Size * .2f * far,
                size,
                size * .42f,
                paint
            );
        }
    }

    /// <summary>Water on its way, thrown from a place with a speed.</summary>
    readonly record struct Jet(SKPoint From, SKPoint Speed, float Width)
    {
        public const float Gravity = Size * 2.2f;

        public SKPoint At(float t) => new(From.X + Speed.X * t, From.Y + Speed.Y * t + Gravity * t * t * .5f);
    }
}
