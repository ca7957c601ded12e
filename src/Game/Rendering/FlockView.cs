/*
 * Moves and draws one flock that alternates between a hidden rest and a crossing, both driven by
 * EachFrame. NaN in along marks the rest, while wait counts down; otherwise along runs from -reach
 * to reach and places the node. Paint takes the heading from leftwards and the wing strokes from
 * the clock.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Rendering;

/// <summary>A few birds that cross the sky every 20 to 40 seconds.</summary>
sealed class FlockView : Visual
{
    const float Speed = 74;
    /// <summary>
    /// Offsets from the middle of the view: Paint subtracts Y, so a positive one lies higher, and
    /// mirrors X for leftward flight.
    /// </summary>
    static readonly (float X, float Y, float Size)[] Birds = [(0, 0, 15), (52, 22, 12), (88, -8, 10), (-44, -20, 11)];
    readonly Dice dice = new(11);
    readonly Colour colour;
    readonly float reach;
    float wait = 3,
        along = float.NaN;
    bool leftwards;

    public FlockView(Colour colour, float reach)
    {
        (this.colour, this.reach) = (colour, reach);
        CatchesPointer = false;
        Tint = Colour.White with { A = 0 };
    }

    protected override void EachFrame()
    {
        if (float.IsNaN(along))
        {
            if ((wait -= Clock.Delta) > 0)
                return;
            along = -reach;
            leftwards = dice.Range(0, 2) == 0;
            Tint = Colour.White;
            Node.AnchoredPosition = Node.AnchoredPosition with { Y = dice.Range(120, 330) };
        }
        // Always grows, whichever way they fly; with a reach of 740 a crossing takes 1480 / 74 =
        // 20 seconds.
        along += Speed * Clock.Delta;
        if (along > reach)
        {
            along = float.NaN;
            wait = dice.Range(20f, 40f);
            Tint = Colour.White with { A = 0 };
            return;
        }
        // Comes after the advance, so a skipped update delays the drawing but not the flight.
        if (Swell.Waits)
            return;
        Node.AnchoredPosition = Node.AnchoredPosition with { X = leftwards ? -along : along };
        Changed();
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var wings = new SKPathBuilder();
        for (int i = 0; i < Birds.Length; i++)
        {
            var (dx, dy, s) = Birds[i];
            // The floor of -.6 keeps lift between -.12 and .6 of s: for size 15, wing tips go from
            // 1.8 below the body to 9 above.
            float x = size.X / 2 + (leftwards ? -dx : dx),
                y = size.Y / 2 - dy,
                // They glide between the strokes.
                lift = s * (.15f + .45f * MathF.Max(-.6f, MathF.Sin(Clock.Now * 6.5f + i * 1.9f)));
            wings.MoveTo(x - s, y - lift);
            wings.QuadTo(x - s * .4f, y - lift * .9f - s * .16f, x, y);
            wings.QuadTo(x + s * .4f, y - lift * .9f - s * .16f, x + s, y - lift);
            wings.QuadTo(x + s * .4f, y - lift * .6f, x, y + s * .2f);
            wings.QuadTo(x - s * .4f, y - lift * .6f, x - s, y - lift);
            wings.Close();
        }
        using var path = wings.Detach();
        paint.Color = colour;
        c.DrawPath(path, paint);
    }
}
