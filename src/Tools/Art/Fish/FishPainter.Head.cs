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

    void DrawBarbel(SKCanvas c, Barbel barbel, SKColor colour)
    {
        var root = On(barbel.U, barbel.V);
        using var line = Canvas.Line(line =>
        {
            line.MoveTo(root);
            line.CubicTo(
                root.X - barbel.Length * .2f,
                root.Y + barbel.Droop * .1f,
                root.X - barbel.Length * .05f,
                root.Y + barbel.Droop * .8f,
                root.X + barbel.Length * .55f,
                root.Y + barbel.Droop
            );
        });
        c.Stroke(line, .009f, colour.Darker(.35f));
        c.Stroke(line, .004f, colour.Lighter(.35f), -.001f, -.002f);
    }
}
