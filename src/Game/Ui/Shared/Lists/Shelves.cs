using System.Numerics;
using SkiaSharp;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Boards below the rows of a list.</summary>
public static class Shelves
{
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
                c.Board(SKRect.Create(0, y - Covered, size.X, Thickness), paint);
        }
    }
}
