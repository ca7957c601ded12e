using System.Diagnostics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>
/// Cuts a draw list into what moves and what stands still between it, and keeps pixels of the latter: so a screen costs no
/// more than what is going on in it.
/// </summary>
sealed class StillLayers : IDisposable
{
    /// <summary>What changes twice within so many frames moves: a clock that is written anew each second does not.</summary>
    const int Often = 20;

    /// <summary>
    /// Frames after which what has moved counts as still. Fish rest for shorter between two strokes: the pixels around
    /// them are not made anew for each.
    /// </summary>
    const int Rest = 200;

    /// <summary>Fewer than this are painted with what moves, if none of them is large.</summary>
    const int Fewest = 3;

    /// <summary>Of the surface.</summary>
    const float Large = .1f;

    /// <summary>Each can take as much memory as the surface.</summary>
    const int Most = 5;

    readonly List<Part> parts = [];
    readonly List<(int First, int End)> runs = [];
    List<StillLayer> layers = [],
        before = [];
    int frame;

    /// <summary>From the lowest to the topmost; without a layer what moves.</summary>
    public IReadOnlyList<Part> Parts => parts;

    /// <summary>Looks at what has changed, and leaves out tiles in which all of it is covered.</summary>
    public void Follow(DrawList last, DrawList now, Changes changes, Tiles stale)
    {
        frame++;
        foreach (int place in changes.Now)
            Notice(now.Items[place].Visual);
        Forget(last, changes.Before, stale);
        (layers, before) = (before, layers);
        Cut(now);
        foreach (var gone in before)
            gone.Dispose();
        before.Clear();
        Forget(now, changes.Now, stale);
        foreach (var layer in layers)
            layer.Begin(stale);
        if (parts is [.., { Layer: { } top }])
            for (int place = 0; place < stale.All; place++)
                if (top.Covers(place))
                    stale.Spare(place);
    }

    void Notice(Visual visual)
    {
        if (frame - visual.ChangedAt <= Often)
            visual.MovesUntil = frame + Rest;
        visual.ChangedAt = frame;
    }

    /// <summary>Their pixels are old.</summary>
    void Forget(DrawList list, List<int> places, Tiles all)
    {
        foreach (int place in places)
        foreach (var layer in layers)
            if (place >= layer.First && place < layer.End)
                layer.Forget(list.Items[place], all);
    }

    void Cut(DrawList list)
    {
        FindRuns(list);
        parts.Clear();
        int moving = 0;
        foreach (var (first, end) in runs)
        {
            if (first > moving)
                parts.Add(new(moving, first, null));
            parts.Add(new(first, end, LayerOf(list.Items, first, end)));
            moving = end;
        }
        if (moving < list.Items.Length)
            parts.Add(new(moving, list.Items.Length, null));
    }

    /// <summary>Of those that stand still next to each other, the topmost: there lie windows, and below them only scenery.</summary>
    void FindRuns(DrawList list)
    {
        runs.Clear();
        float large = Large * list.Surface.Width * list.Surface.Height;
        var items = list.Items;
        for (int place = 0; place < items.Length; place++)
        {
            int first = place,
                seen = 0;
            for (; place < items.Length && !Moves(items[place]); place++)
                if (items[place].IsSeen)
                    seen += items[place].Area.Width * items[place].Area.Height >= large ? Fewest : 1;
            if (seen >= Fewest)
                runs.Add((first, place));
        }
        if (runs.Count > Most)
            runs.RemoveRange(0, runs.Count - Most);
    }

    /// <summary>What has to know what it lies on is painted each time, too.</summary>
    bool Moves(in DrawItem item) => item.IsSeen && (item.Visual.MovesUntil >= frame || item.Effect is { IsOwn: false });

    /// <summary>The one that has held the same visuals in the same order until now, or a new one.</summary>
    StillLayer LayerOf(ReadOnlySpan<DrawItem> items, int first, int end)
    {
        var order = new HashCode();
        foreach (ref readonly var item in items[first..end])
            order.Add(RuntimeHelpers.GetHashCode(item.Visual));
        int key = order.ToHashCode();
        StillLayer? layer = null;
        foreach (var known in before)
            if (known.Key == key)
                layer = known;
        if (layer is null)
            layer = new StillLayer(key);
        else
            before.Remove(layer);
        (layer.First, layer.End) = (first, end);
        layers.Add(layer);
        return layer;
    }

    public void Dispose()
    {
        foreach (var layer in layers)
            layer.Dispose();
        layers.Clear();
    }

    /// <summary>Of the list, from one place to before another.</summary>
    public readonly record struct Part(int First, int End, StillLayer? Layer);
}

/// <summary>Visuals that lie next to each other and stand still, with pixels of them where painting takes longer than showing those.</summary>
sealed class StillLayer(int key) : IDisposable
{
    /// <summary>So often a tile is painted as a whole before pixels are kept for it.</summary>
    const int Patience = 3;

    /// <summary>Tiles for which pixels may be made in one frame, so that none takes much longer than the others.</summary>
    const int MostAtOnce = 2;

    /// <summary>Milliseconds that it takes to show the pixels of a tile.</summary>
    internal static double Showing = .04;

    Tile[] tiles = [];
    int allowed;

    public int Key => key;
    public int First { get; set; }
    public int End { get; set; }

    public void Begin(Tiles all)
    {
        allowed = MostAtOnce;
        if (tiles.Length == all.All)
            return;
        Dispose();
        tiles = new Tile[all.All];
    }

    /// <summary>Nothing of what lies below is seen there.</summary>
    public bool Covers(int place) => tiles[place].Pixels is { AlphaType: SKAlphaType.Opaque };

    /// <summary>Finds the tiles that are painted now and have no pixels of it.</summary>
    public void FindMissing(Tiles stale, Tiles missing)
    {
        missing.Clear(stale.Surface);
        for (int place = 0; place < tiles.Length; place++)
            if (stale.IsStale(place) && !tiles[place].IsKept)
                missing.Add(place);
    }

    /// <summary>Paints it in a tile, on top of what is there.</summary>
    /// <param name="painting">All of it; none when its pixels are kept wherever something is painted.</param>
    public void Paint(SKCanvas c, Rect area, int place, SKPicture? painting)
    {
        ref var tile = ref tiles[place];
        if (!tile.IsKept && painting is not null)
        {
            if (tile.Times >= Patience && tile.Quickest >= Showing && Interlocked.Decrement(ref allowed) >= 0)
                tile.Keep(OffScreen.Paint(painting, area));
            else
            {
                long began = Stopwatch.GetTimestamp();
                c.DrawPicture(painting);
                tile.Took(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
                return;
            }
        }
        if (tile.Pixels is { } pixels)
            c.DrawImage(pixels, area.X, area.Y, SKSamplingOptions.Default);
    }

    /// <summary>A visual of it looks different.</summary>
    public void Forget(in DrawItem item, Tiles all)
    {
        if (!item.IsSeen || tiles.Length != all.All)
            return;
        var (left, top, right, bottom) = all.Range(item.Area);
        for (int y = top; y <= bottom; y++)
        for (int x = left; x <= right; x++)
            tiles[all.PlaceOf(x, y)].Forget();
    }

    public void Dispose()
    {
        foreach (ref var tile in tiles.AsSpan())
            tile.Forget();
    }

    struct Tile
    {
        public int Times { get; private set; }

        /// <summary>Of all times that it was painted: another may have had to wait for a core.</summary>
        public double Quickest { get; private set; }
        public bool IsKept { get; private set; }

        /// <summary>None where there is nothing to see.</summary>
        public SKImage? Pixels { get; private set; }

        public void Took(double time) => (Times, Quickest) = (Times + 1, Times == 0 ? time : Math.Min(time, Quickest));

        public void Keep(SKImage pixels)
        {
            IsKept = true;
            if (pixels.PeekPixels().GetPixelSpan().ContainsAnyExcept((byte)0))
                Pixels = pixels;
            else
                pixels.Dispose();
        }

        public void Forget()
        {
            Pixels?.Dispose();
            this = default;
        }
    }
}
