using System.Numerics;
using SkiaSharp;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>The stall in which the goods lie: a wall of boards, and an awning over it.</summary>
static class StallFront
{
    const float Height = 104;
    const float Stripe = 96;

    static readonly Tone red = new(Colour.Hex("#E8694A"), Colour.Hex("#E8694A"), Colour.Hex("#A8331C"));
    static readonly Tone cream = new(Colour.Hex("#FFF3D8"), Colour.Hex("#FFF3D8"), Colour.Hex("#D8BE92"));

    /// <summary>Behind everything that a window shows.</summary>
    public static void Stall(this GroundFace ground)
    {
        // As large as what stands before it: its lanterns hang beside the tabs.
        var front = ground.Stage();
        front.Picture(Spot(1, 1, 1260, 400), "ui/garland").CatchesPointer = false;
        front.Awning(red);
    }

    /// <summary>Over whatever else is sold.</summary>
    public static void Awning(this INode ground, Tone colour) =>
        ground.Child(Top(Height), "Awning").Add(new AwningFace(colour));

    sealed class AwningFace : Visual
    {
        readonly Tone[] cloth;

        public AwningFace(Tone colour)
        {
            cloth = [colour, cream];
            Keep = true;
            Spill = 60;
            CatchesPointer = false;
        }

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
        {
            using var edge = Edge(size);
            using (var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 12))
            {
                paint.MaskFilter = soft;
                paint.Color = Skin.Ink with { A = .6f };
                c.Save();
                c.Translate(0, 16);
                c.DrawPath(edge, paint);
                c.Restore();
                paint.MaskFilter = null;
            }
            c.Save();
            c.ClipPath(edge, SKClipOperation.Intersect, true);
            for (var i = 0; i * Stripe < size.X; i++)
            {
                var tone = cloth[i % 2];
                var stripe = SKRect.Create(i * Stripe, 0, Stripe + 1, size.Y + Stripe);
                c.Fill(stripe, 0, paint, tone.Deep, tone.Light);
                // Each stripe falls in a soft fold.
                c.Fill(SKRect.Create(stripe.Left, 0, 10, stripe.Height), 0, paint, Skin.Ink with { A = .16f });
            }
            c.Restore();
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeWidth = 4;
            paint.Color = Skin.Ink with { A = .85f };
            c.DrawPath(edge, paint);
            paint.Style = SKPaintStyle.Fill;
        }

        /// <summary>Its lower edge hangs in bows, one to a stripe.</summary>
        static SKPath Edge(Vector2 size)
        {
            using var line = new SKPathBuilder();
            line.MoveTo(-8, -8);
            line.LineTo(-8, size.Y - 26);
            line.LineTo(0, size.Y - 26);
            for (float x = 0; x < size.X; x += Stripe)
                line.CubicTo(x + 6, size.Y + 8, x + Stripe - 6, size.Y + 8, x + Stripe, size.Y - 26);
            line.LineTo(size.X + Stripe, -8);
            line.Close();
            return line.Detach();
        }
    }
}
