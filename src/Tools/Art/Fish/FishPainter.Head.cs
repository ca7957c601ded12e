using SkiaSharp;

namespace Tarnhook.Tools.Art.Fish;

/// <summary>Bill, eye and barbels.</summary>
public sealed partial class FishPainter
{
    void DrawBill(SKCanvas c, SKColor back)
    {
        const float Root = .05f;
        using var bill = Canvas.Line(line =>
        {
            line.MoveTo(At(Root, Top(Root) * .85f));
            line.QuadTo(At(-.04f, Top(0) - .006f), At(-spec.Bill, .004f));
            line.QuadTo(At(-.04f, Bottom(0) + .006f), At(Root, Bottom(Root) * .5f));
            line.Close();
        });
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(
                At(0, -.02f),
                At(0, .02f),
                [back.Lighter(.25f), back, back.Darker(.4f)],
                [0, .5f, 1],
                SKShaderTileMode.Clamp
            ),
        };
        c.DrawPath(bill, paint);
    }

    void DrawEye(SKCanvas c, SKColor back, float u, float v)
    {
        var eye = On(u, v);
        var nostril = On(u * .5f, v - .08f);
        float r = spec.Eye;
        using var paint = new SKPaint { IsAntialias = true, Color = back.Darker(.7f).WithAlpha(170) };
        c.DrawOval(nostril.X, nostril.Y, r * .22f, r * .14f, paint);

        // the socket
        var deep = back.Darker(.6f);
        Disc(eye, r * 2.3f, eye, [deep.WithAlpha(150), deep.WithAlpha(0)], null);
        paint.Color = deep.WithAlpha(220);
        c.DrawCircle(eye, r * 1.2f, paint);

        // light falls through the eye and gathers below
        var iris = Paints.Colour(spec.Iris);
        Disc(
            new(eye.X - r * .2f, eye.Y + r * .35f),
            r * 1.25f,
            eye,
            [iris.Lighter(.45f), iris, iris.Darker(.62f)],
            [0, .55f, 1],
            r
        );
        Dot(-.04f, 0, .56f, Paints.Colour("#0A0D12"));
        Dot(-.3f, -.36f, .2f, SKColors.White.WithAlpha(240));
        Dot(.26f, .34f, .13f, SKColors.White.WithAlpha(90));

        void Dot(float x, float y, float size, SKColor colour)
        {
            paint.Color = colour;
            c.DrawCircle(eye.X + r * x, eye.Y + r * y, r * size, paint);
        }

        void Disc(SKPoint light, float reach, SKPoint at, SKColor[] colours, float[]? places, float size = 0)
        {
            using var shader = SKShader.CreateRadialGradient(light, reach, colours, places, SKShaderTileMode.Clamp);
            paint.Shader = shader;
            c.DrawCircle(at, size > 0 ? size : reach, paint);
            paint.Shader = null;
        }
    }

    /// <summary>Thick at the lip, and thin where it ends.</summary>
    void DrawBarbel(SKCanvas c, Barbel barbel, SKColor colour)
    {
        const int Steps = 26;
        var root = On(barbel.U, barbel.V);
        float reach = barbel.Length * .55f,
            thick = .0030f + .016f * MathF.Min(.3f, MathF.Abs(barbel.Length) + MathF.Abs(barbel.Droop));
        SKPoint out1 = new(root.X - MathF.Abs(barbel.Length) * .12f, root.Y + barbel.Droop * .22f),
            out2 = new(root.X + reach * .10f, root.Y + barbel.Droop * 1.08f),
            tip = new(root.X + reach, root.Y + barbel.Droop);
        var along = new SKPoint[Steps + 1];
        for (int i = 0; i <= Steps; i++)
        {
            float t = i / (float)Steps,
                k = 1 - t;
            along[i] = new(
                k * k * k * root.X + 3 * k * k * t * out1.X + 3 * k * t * t * out2.X + t * t * t * tip.X,
                k * k * k * root.Y + 3 * k * k * t * out1.Y + 3 * k * t * t * out2.Y + t * t * t * tip.Y
            );
        }
        using var whisker = Whisker(along, thick, 0);
        using var lit = Whisker(along, thick * .42f, -thick * .36f);
        c.Stroke(whisker, .0038f, colour.Darker(.62f));
        c.Fill(whisker, colour);
        c.Fill(lit, colour.Lighter(.45f).WithAlpha(200));
    }

    /// <summary>Round where it begins, and thinner and thinner.</summary>
    static SKPath Whisker(SKPoint[] along, float thick, float up) =>
        Canvas.Line(line =>
        {
            int last = along.Length - 1;
            for (int i = 0; i <= 2 * last + 1; i++)
            {
                int at = i <= last ? i : 2 * last + 1 - i;
                SKPoint a = along[Math.Max(0, at - 1)],
                    b = along[Math.Min(last, at + 1)];
                float dx = b.X - a.X,
                    dy = b.Y - a.Y,
                    aside =
                        thick
                        * (1 - .85f * at / last)
                        * MathF.Min(1, .35f + .3f * at)
                        * (i <= last ? 1 : -1)
                        / (MathF.Sqrt(dx * dx + dy * dy) + 1e-6f);
                SKPoint edge = new(along[at].X - dy * aside, along[at].Y + dx * aside + up * (1 - .8f * at / last));
                if (i == 0)
                    line.MoveTo(edge);
                else
                    line.LineTo(edge);
            }
            line.Close();
        });
}
