using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>The reel button of the fight: a spool full of line in a rim, some 300 wide and high.</summary>
public sealed class ReelFace : Floating
{
    const float Around = 70;

    /// <summary>Each look as pixels: it takes half a frame to paint, and in a fight it changes with every press.</summary>
    static readonly Dictionary<(Tone Tone, bool Sunk, float Width), Art> looks = [];

    public ReelFace()
    {
        Keep = true;
        Spill = Around;
    }

    /// <summary>Of the rim.</summary>
    public Tone Tone
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Changed();
        }
    } = Skin.Red;

    /// <summary>Before it is needed at once.</summary>
    /// <param name="zoom">Pixels to a unit.</param>
    public static void PaintAhead(float width, float zoom, Tone? tone = null)
    {
        foreach (var sunk in (bool[])[false, true])
        {
            var look = LookOf(tone ?? Skin.Red, sunk, width);
            Task.Run(() => look.Prepare(zoom));
        }
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var m = c.TotalMatrix;
        float zoom = MathF.Sqrt(MathF.Abs(m.ScaleX * m.ScaleY - m.SkewX * m.SkewY));
        var look = LookOf(Disabled ? Skin.Grey : Tone, Sunk, size.X).Fitted(zoom);
        c.DrawImage(
            look,
            SKRect.Create(-Around, -Around, look.Width / zoom, look.Height / zoom),
            SKSamplingOptions.Default
        );
    }

    static Art LookOf(Tone tone, bool isSunk, float width)
    {
        if (looks.TryGetValue((tone, isSunk, width), out var known))
            return known;
        using var recorder = new SKPictureRecorder();
        using var paint = new SKPaint { IsAntialias = true };
        var c = recorder.BeginRecording(new SKRect(0, 0, width + 2 * Around, width + 2 * Around));
        c.Translate(Around, Around);
        PaintLook(c, width, tone, isSunk, paint);
        return looks[(tone, isSunk, width)] = Art.FromPicture(recorder.EndRecording());
    }

    static void PaintLook(SKCanvas c, float width, Tone tone, bool isSunk, SKPaint paint)
    {
        float r = width / 2,
            spool = r * .7f;
        var rim = new SKRect(0, 0, width, width);
        c.Shadow(rim, r, isSunk ? 6 : 16, isSunk ? 8 : 18, .6f, paint);
        c.Fill(new SKRect(-6, -6, width + 6, width + (isSunk ? 9 : 14)), r + 6, paint, Skin.Ink);
        var lip = rim;
        lip.Offset(0, isSunk ? 4 : 10);
        c.Fill(lip, r, paint, Colour.Mix(tone.Deep, Skin.Ink, .12f));
        c.Fill(
            rim,
            r,
            paint,
            isSunk ? tone.Body : tone.Light,
            Colour.Mix(tone.Body, tone.Deep, isSunk ? .3f : 0),
            Colour.Mix(tone.Body, tone.Deep, .6f)
        );
        c.Rim(rim, r, 4, paint, Colour.White with { A = .8f }, tone.Light with { A = .1f });
        var well = SKRect.Create(r - spool, r - spool, spool * 2, spool * 2);
        c.Fill(well.Grown(4), spool + 4, paint, Colour.Mix(tone.Deep, Skin.Ink, .12f));
        c.Fill(well, spool, paint, Colour.Hex("#0F5670"), Colour.Hex("#07202C"));
        Line(c, r, spool, paint);
        var plate = SKRect.Create(r - spool * .98f, r * .76f, spool * 1.96f, r * .46f);
        c.Fill(plate, r * .1f, paint, Colour.Hex("#0A2C3ACC"), Colour.Hex("#061A23CC"));
    }

    static void Line(SKCanvas c, float r, float spool, SKPaint paint)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 3.6f;
        for (int i = 0; i < 13; i++)
        {
            paint.Color = Colour.Hex(i % 2 == 0 ? "#C9E67C" : "#6E9A3E") with { A = .9f - i * .045f };
            c.DrawCircle(r, r, spool * (.94f - i * .055f), paint);
        }
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        SKColor Light(float alpha) => Colour.White with { A = alpha };
        paint.Shader = SKShader.CreateSweepGradient(
            new(r, r),
            [Light(0), Light(.45f), Light(0), Light(0), Light(.3f), Light(0), Light(0)],
            null
        );
        c.DrawCircle(r, r, spool, paint);
        paint.Shader = null;
    }
}
