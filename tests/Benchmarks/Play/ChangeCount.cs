/*
 * Compares each draw list with what came before and sums up which visuals changed and how much of
 * the surface that made stale. Add is called once for each frame, and Painted and Most divide its
 * sums by the number of frames.
 */
using Tarnhook.Engine;

namespace Tarnhook.Benchmarks.Play;

/// <summary>Which visuals looked different from frame to frame, and how much of the window they cover.</summary>
sealed class ChangeCount
{
    readonly Dictionary<Visual, DrawItem> before = [];
    readonly Dictionary<string, (int Times, double Area)> found = [];
    readonly Tiles tiles = new();
    readonly List<Rect> stale = [];
    double painted;
    int frames;

    public double Painted => painted / Math.Max(1, frames);

    public void Add(DrawList list)
    {
        tiles.Clear(list.Surface);
        double all = list.Surface.Width * list.Surface.Height;
        foreach (ref readonly var item in list.Items)
        {
            // A visual met for the first time is only stored, not counted. One that leaves the
            // list stays stored, so it is compared with its last item when it returns.
            if (item.IsSeen && before.TryGetValue(item.Visual, out var was) && Changes.Differ(was, item))
            {
                Changes.Mark(item, tiles);
                var (times, area) = found.GetValueOrDefault(NameOf(item.Visual));
                found[NameOf(item.Visual)] = (times + 1, area + item.Area.Width * item.Area.Height / all);
            }
            before[item.Visual] = item;
        }
        stale.Clear();
        tiles.List(stale, joined: false);
        painted += 100 * stale.Sum(tile => tile.Width * tile.Height) / all;
        frames++;
    }

    public IEnumerable<string> Most(int count) =>
        found
            .OrderByDescending(each => each.Value.Area)
            .Take(count)
            .Select(each =>
                $"{100 * each.Value.Area / frames, 6:0.0} % {(double)each.Value.Times / frames, 6:0.0} x  {each.Key}"
            );

    /// <summary>
    /// Visuals with the same names and type share one entry in found, so its times per frame can
    /// exceed 1.
    /// </summary>
    public static string NameOf(Visual visual) =>
        $"{visual.Node.Parent?.Parent?.Name}/{visual.Node.Parent?.Name}/{visual.Node.Name} {visual.GetType().Name}";
}
