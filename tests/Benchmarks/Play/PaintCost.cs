/*
 * Measures how long each visible item of a draw list takes to paint and returns the dearest as
 * lines of text. Dearest records an item as a picture, plays it back tile by tile onto a surface
 * in memory, and takes the middle of several rounds. The whole list goes the same way. The clock
 * is that of Hitches.
 */
using SkiaSharp;
using Tarnhook.Engine;

namespace Tarnhook.Benchmarks.Play;

static class PaintCost
{
    /// <summary>What takes longest to paint anew, each visual by one core and in tiles as in the game; the first line is all of them.</summary>
    public static IEnumerable<string> Dearest(DrawList list, int count)
    {
        // Odd, so that one round lies in the middle: after sorting, index 4 has four on each side,
        // and a single slow round does not matter.
        const int Times = 9;
        using var surface = SKSurface.Create(
            new SKImageInfo(Screen.Width, Screen.Height, SKColorType.Bgra8888, SKAlphaType.Opaque)
        );
        var tiles = new Tiles();
        tiles.Clear(list.Surface);
        tiles.MarkAll();
        var all = new List<Rect>();
        tiles.List(all, joined: false);
        using var recorder = new SKPictureRecorder();
        using var paint = new SKPaint();

        double Time(Action<SKCanvas> record, Rect area, bool clear)
        {
            // Recorded once, before the clock starts, so only the playback is measured. The tree
            // lets it skip what lies outside a tile.
            record(recorder.BeginRecording(Painter.ToSkia(list.Surface), useRTree: true));
            using var picture = recorder.EndRecording();
            var times = new List<double>();
            for (int i = 0; i < Times; i++)
            {
                double began = Hitches.WorkTime();
                foreach (var tile in all)
                {
                    // Tiles that the item does not reach cost it nothing.
                    if (tile.Common(area) is not { Width: > 0, Height: > 0 })
                        continue;
                    // Without saving and restoring, the clips would add up and the next tile would
                    // have nothing left to paint.
                    surface.Canvas.Save();
                    surface.Canvas.ClipRect(Painter.ToSkia(tile));
                    if (clear)
                        surface.Canvas.Clear(SKColors.Black);
                    surface.Canvas.DrawPicture(picture);
                    surface.Canvas.Restore();
                }
                times.Add(Hitches.WorkTime() - began);
            }
            times.Sort();
            return times[Times / 2];
        }

        var found = new List<(double Time, string Name)>();
        foreach (var item in list.Items)
            if (item.IsSeen)
                found.Add(
                    (
                        Time(c => Painter.PaintOne(c, item, paint), item.Area, false),
                        ChangeCount.NameOf(item.Visual) + $" {item.Area.Width:0} x {item.Area.Height:0}"
                    )
                );
        var whole = Time(c => new Painter().Paint(c, list), list.Surface, true);
        // The total is put in front after the cut, so up to count + 1 lines come back.
        return found
            .OrderByDescending(each => each.Time)
            .Take(count)
            .Prepend((Time: whole, Name: "all"))
            .Select(each => $"{each.Time, 6:0.00} ms {each.Name}");
    }
}
