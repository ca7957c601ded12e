using System.Numerics;
using SkiaSharp;
using Tarnhook.Framework.Lists;
using static Tarnhook.Engine.At;

namespace Tarnhook.Debug;

/// <summary>Outlines the places of all lists: yellow where there is a view, red where there would be one.</summary>
sealed class ListOutlines : Component
{
    static Node? shown;

    readonly List<RecycleViewContainer> lists = [];

    public required Painting Picture { get; init; }

    /// <returns>They are shown from now on.</returns>
    public static bool Toggle()
    {
        if (shown.Live is { } before)
        {
            before.Destroy();
            return false;
        }
        shown = DiagnosticManager.Layer("Lists");
        var picture = shown.Child(Fill).Add(new Painting { CatchesPointer = false });
        var outlines = picture.Node.Add(new ListOutlines { Picture = picture });
        picture.Draw = outlines.Draw;
        return true;
    }

    public static IEnumerable<RecycleViewContainer> All
    {
        get
        {
            var all = new List<RecycleViewContainer>();
            SceneTree.Top.All(all);
            return all;
        }
    }

    protected override void EachFrame()
    {
        lists.Clear();
        SceneTree.Top.All(lists);
        Picture.Redraw();
    }

    void Draw(SKCanvas canvas, Vector2 size, SKPaint paint)
    {
        (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, 3);
        foreach (var list in lists.Where(list => !list.IsDestroyed))
        {
            var views = list.CreatedElements.Select(each => each.Position).ToHashSet();
            for (int place = 0; place < list.ElementsCount; place++)
            {
                var (a, b) = Corners(list, list.GetRectForElement(place));
                if (b.Y < 0 || a.Y > size.Y || b.X < 0 || a.X > size.X)
                    continue;
                paint.Color = views.Contains(place) ? Colour.Hex("#FFEB04") : new Colour(1, 0, 0, 1);
                canvas.DrawRect(a.X, a.Y, b.X - a.X, b.Y - a.Y, paint);
            }
        }
    }

    /// <summary>On the picture, where y runs down as it does in a layout.</summary>
    (Vector2 From, Vector2 To) Corners(RecycleViewContainer list, Rect place)
    {
        var (own, all) = (list.Node.Rect, Node.Rect);
        Vector2 Of(float x, float y)
        {
            var at = Node.FromWorld(list.Node.ToWorld(new Vector3(own.X + x, own.YMax - y, 0)));
            return new(at.X - all.X, all.YMax - at.Y);
        }
        return (Of(place.X, place.Y), Of(place.XMax, place.YMax));
    }
}
