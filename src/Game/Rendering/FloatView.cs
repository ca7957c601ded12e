/*
 * Moves its node up and down about a resting height and paints the float cut off at the waterline.
 * EachFrame turns the time and Pulled into a position and asks for a new picture; Paint derives
 * its cut from the same Pulled, so the two must keep the same .9.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>The float: it bobs on the water and makes rings. A bite pulls it under.</summary>
public sealed class FloatView : Visual
{
    const float BobTime = 2.6f;
    /// <summary>
    /// NaN until the first frame takes the resting height from the node; from then on a Y set from
    /// elsewhere is overwritten.
    /// </summary>
    float home = float.NaN;
    float shownPull;

    public FloatView() => CatchesPointer = false;

    /// <summary>0 rests on the water, 1 is gone.</summary>
    public float Pulled { get; set; }

    protected override void EachFrame()
    {
        // While the swell rests, only a changed pull gets past this.
        if (float.IsNaN(home))
            home = Node.Position.Y;
        else if (!Swell.Moves && Pulled == shownPull)
            return;
        shownPull = Pulled;
        float high = Node.Size.Y,
            bob = .07f * high * MathF.Sin(Clock.Now * MathF.Tau / BobTime);
        Node.Position = Node.Position with { Y = home + bob - high * .9f * Pulled };
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        // What is below the water is not seen.
        float dry = size.Y * (1 - .9f * Pulled);
        // At height 100 and a pull of .5 the node sinks 45 and painting ends 55 below its top, so
        // the cut stays at the resting bottom edge.
        c.ClipRect(new SKRect(-size.X, -size.Y, size.X * 2, dry));
        float w = size.X,
            h = size.Y,
            ink = w * .12f;
        void Pill(SKRect r, Colour light, Colour body)
        {
            using var shader = SKShader.CreateLinearGradient(
                new(r.Left, r.Top),
                new(r.Right, r.Bottom),
                [light, body],
                SKShaderTileMode.Clamp
            );
            paint.Shader = shader;
            c.DrawRoundRect(r, r.Width / 2, r.Width / 2, paint);
            // The shader is disposed on return, and the fills that follow need their plain colour.
            paint.Shader = null;
        }
        // Inset by the ink at the sides, so that the outline just fills the width.
        var body = SKRect.Create(ink, h * .38f, w - 2 * ink, h * .62f);
        paint.Color = Colour.Hex("#061A23");
        c.DrawRoundRect(SKRect.Inflate(body, ink, ink), w / 2, w / 2, paint);
        c.DrawRect(w * .36f, 0, w * .28f, h * .4f, paint);
        paint.Color = SKColors.White;
        Pill(body, Colour.Hex("#FF9A68"), Colour.Hex("#C22E14"));
        paint.Color = Colour.Hex("#FFF6E0");
        c.DrawRect(w * .42f, h * .02f, w * .16f, h * .38f, paint);
        paint.Color = Colour.White with { A = .7f };
        c.DrawOval(w * .36f, h * .56f, w * .07f, h * .1f, paint);
    }
}
