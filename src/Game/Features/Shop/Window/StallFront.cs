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
    public static void Stall(this Picture ground)
    {
        var wall = ground.Picture(Fill, "ui/stall");
        (wall.Mode, wall.Keep) = (PictureMode.Cover, true);
        // As large as what stands before it: its lanterns hang beside the tabs.
        var front = ground.Stage();
        front.Picture(Spot(1, 1, 1260, 400), "ui/garland").CatchesPointer = false;
        front.Awning(red);
    }

    /// <summary>Over whatever else is sold.</summary>
    public static void Awning(this INode ground, Tone colour) =>
        ground.Child(Top(Height), "Awning").Add(new AwningFace(colour));

    /// <summary>The boards on which the goods of a list stand, one below each row.</summary>
    /// <param name="stands">Whether the element at a position stands on one; titles hang.</param>
    public static void Boards(this ViewContainer list, Func<int, bool> stands)
    {
        var boards = list.Above<ScrollArea>()!.Viewport.Child(Fill, "Boards");
        boards.SiblingIndex = 0;
        boards.Add(new ShelfBoards(list, stands));
    }

    sealed class ShelfBoards : Visual
    {
        const float Thickness = 17;

        /// <summary>So far the lower edge of a card covers its board.</summary>
        const float Covered = 9;
        const float ShadowDepth = 26;

        static readonly Colour light = Colour.Hex("#B98552");
        static readonly Colour wood = Colour.Hex("#8A5A33");
        static readonly Colour dark = Colour.Hex("#4E3019");

        readonly ViewContainer list;
        readonly Func<int, bool> stands;
        List<float> shown = [];
        List<float> next = [];

        public ShelfBoards(ViewContainer list, Func<int, bool> stands)
        {
            (this.list, this.stands) = (list, stands);
            CatchesPointer = false;
        }

        /// <summary>They move with the goods.</summary>
        protected override void AfterFrames()
        {
            next.Clear();
            var above = list.Node.RectIn(Node).YMax - Node.Rect.YMax;
            foreach (var (position, _) in list.CreatedElements)
                if (stands(position) && list.GetRectForElement(position).YMax - above is var y && !next.Contains(y))
                    next.Add(y);
            if (next.SequenceEqual(shown))
                return;
            (shown, next) = (next, shown);
            Changed();
        }

        protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
        {
            foreach (var y in shown)
            {
                var board = SKRect.Create(0, y - Covered, size.X, Thickness);
                c.Fill(
                    SKRect.Create(10, board.Bottom, size.X - 20, ShadowDepth),
                    0,
                    paint,
                    Skin.Ink with
                    {
                        A = .5f,
                    },
                    Skin.Ink with
                    {
                        A = 0,
                    }
                );
                c.Fill(board, 5, paint, light, wood, dark);
            }
        }
    }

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
