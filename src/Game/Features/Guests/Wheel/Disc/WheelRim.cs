/*
 * Paints the parts of the wheel that do not turn with the disc: ring, lamps, hub and pointer. Each
 * draws from its own width, so they scale with their nodes. The ring and its lamps share
 * WheelLights.Width, which keeps the lamps on the wood. Only the pointer changes from frame to
 * frame: the view calls Follow after each step of the disc, and Follow leans its node.
 */
using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Guests;

/// <summary>The ring around a wheel, which stands still: that of a ship, with its handles.</summary>
sealed class WheelRim : Visual
{
    const int Handles = 10;

    static readonly Tone wood = new(Colour.Hex("#D29A66"), Colour.Hex("#A5693F"), Colour.Hex("#6B3F22"));

    /// <summary>
    /// The handles stick out 46, and 5 more with their outline, which stays within the Spill of 70.
    /// </summary>
    public WheelRim()
    {
        Keep = true;
        Spill = 70;
        CatchesPointer = false;
    }

    /// <summary>
    /// Painted from back to front: the ring covers the inner ends of the handles, and the dark well
    /// covers the middle of the ring.
    /// </summary>
    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = SKRect.Create(0, 0, size.X, size.X);
        float r = size.X / 2;
        for (int i = 0; i < Handles; i++)
        {
            c.Save();
            // Turns about the centre in steps of 36 degrees, beginning at 18, so no handle stands
            // at the very top.
            c.RotateDegrees(360f * (i + .5f) / Handles, r, r);
            var handle = SKRect.Create(r - 20, -46, 40, 90);
            c.Fill(handle.Grown(5), 20, paint, Skin.Ink);
            c.Fill(handle, 17, paint, wood.Light, wood.Body, wood.Deep);
            c.Restore();
        }
        c.Shadow(box, r, 12, 14, .6f, paint);
        c.Fill(box.Grown(5), r + 5, paint, Skin.Ink);
        c.Fill(box, r, paint, wood.Light, wood.Body, wood.Deep);
        c.Rim(box, r, 5, paint, Colour.White with { A = .55f }, wood.Light with { A = .1f });
        // At a width of 500 the ring is 26 thick, which leaves a well with a radius of 224.
        var well = box.Grown(-size.X * WheelLights.Width);
        c.Fill(well.Grown(7), r, paint, Skin.Gold.Light, Skin.Gold.Body, Skin.Gold.Deep);
        c.Fill(well, r, paint, Skin.Ink);
    }
}

/// <summary>The lamps on the ring.</summary>
public sealed class WheelLights : Lamps
{
    /// <summary>Of the ring, as a part of the whole width.</summary>
    public const float Width = .052f;

    const int Count = 24;

    protected override float Radius(Vector2 size) => size.X * Width * .2f;

    /// <summary>
    /// Clockwise from the top, hence sine for x and minus cosine for y. The first lamp is at 7.5
    /// degrees, the next 15 further on. At a width of 500 they lie 238 from the centre, on a ring
    /// from 224 to 250.
    /// </summary>
    protected override IEnumerable<SKPoint> Places(Vector2 size)
    {
        float r = size.X / 2,
            at = r - size.X * Width * .46f;
        for (int i = 0; i < Count; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i + .5f) / Count);
            yield return new(r + at * sin, r - at * cos);
        }
    }
}

/// <summary>The hub: the float, the game's sign.</summary>
sealed class WheelHub : Visual
{
    public WheelHub()
    {
        Keep = true;
        Spill = 20;
        CatchesPointer = false;
    }

    /// <summary>
    /// Each smaller disc leaves a rim of the one before. At a width of 100 the radii are 50 for
    /// ink, 45 for gold and 38 for ink again.
    /// </summary>
    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = SKRect.Create(0, 0, size.X, size.X);
        float r = size.X / 2;
        c.Shadow(box, r, 5, 8, .6f, paint);
        c.Fill(box, r, paint, Skin.Ink);
        c.Fill(box.Grown(-5), r, paint, Skin.Gold.Light, Skin.Gold.Body, Skin.Gold.Deep);
        c.Fill(box.Grown(-r * .24f), r, paint, Skin.Ink);
        c.Float(new(r, r), r * .66f, paint, Skin.Red.Light, Skin.Red.Body);
    }
}

/// <summary>The tongue that shows the field. Each edge that passes pushes it aside, so one sees and hears how the wheel grows tired.</summary>
public sealed class WheelPointer : Visual
{
    /// <summary>
    /// In degrees, reached as the place nears 1; at .81 it is half, 13.
    /// </summary>
    const float MostLean = 26;

    float lean;

    public WheelPointer()
    {
        Spill = 14;
        CatchesPointer = false;
    }

    /// <param name="place">Where the disc stands between two edges, from 0 to 1.</param>
    public void Follow(float place, float speed, float delta)
    {
        // An edge lifts it on its way past; behind that it springs back.
        float lifted = speed < 1 ? 0 : MostLean * Math.Clamp((place - .62f) / .38f, 0, 1);
        // Goes up at once but falls back by a share of the gap: at 60 frames a second some 37
        // percent each frame. The cap of 1 keeps a long frame from swinging it past its goal.
        lean = lifted > lean ? lifted : float.Lerp(lean, lifted, Math.Min(1, delta * 22));
        Node.Euler = new(0, 0, lean);
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(size.X / 2, size.Y);
        builder.LineTo(0, size.Y * .3f);
        // Begins at the left end of the line before and runs over the top to the right, so the
        // outline has no gap; Close leads back to the tip.
        builder.ArcTo(new(0, 0, size.X, size.Y * .6f), 180, 180, false);
        builder.Close();
        using var shape = builder.Detach();
        (paint.Style, paint.StrokeWidth, paint.StrokeJoin, paint.Color) = (
            SKPaintStyle.Stroke,
            9,
            SKStrokeJoin.Round,
            Skin.Ink
        );
        // The outline goes first. The filling then hides its inner half, and 4.5 of the 9 stay
        // visible.
        c.DrawPath(shape, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        paint.Shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(size.X, size.Y),
            [Skin.Green.Light, Skin.Green.Body, Skin.Green.Deep],
            SKShaderTileMode.Clamp
        );
        c.DrawPath(shape, paint);
        // The same paint draws the gloss next, which would otherwise take on the green gradient.
        paint.Shader = null;
        paint.Color = Colour.White with { A = .7f };
        c.DrawCircle(size.X * .36f, size.Y * .26f, size.X * .1f, paint);
    }
}
