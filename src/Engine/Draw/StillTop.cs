using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>
/// What stands still above everything that moves. Where something moves below it, it is kept as pixels, tile by tile: so a
/// window costs no more than what is going on behind it.
/// </summary>
sealed class StillTop : IDisposable
{
    /// <summary>What changes twice within so many frames moves: a clock that is written anew each second does not.</summary>
    const int Often = 20;

    /// <summary>Frames after which what has moved counts as still.</summary>
    const int Rest = 60;

    /// <summary>Painting fewer visuals than this takes no longer than showing their pixels.</summary>
    const int Fewest = 8;

    /// <summary>So often a tile is painted as a whole before pixels are kept for it.</summary>
    const int Patience = 3;

    /// <summary>Tiles for which pixels may be made in one frame, so that none takes much longer than the others.</summary>
    const int MostAtOnce = 2;

    Tile[] tiles = [];
    int frame,
        first,
        known,
        allowed;

    /// <summary>The first place in the list of what stands still; beyond its end when nothing does.</summary>
    public int First => first;

    /// <summary>Looks at what has changed, and leaves out tiles in which all of it is covered.</summary>
    public void Follow(DrawList before, DrawList now, Changes changes, Tiles stale)
    {
        frame++;
        allowed = MostAtOnce;
        foreach (int place in changes.Now)
            Notice(now.Items[place].Visual);
        int last = first;
        first = FindFirst(now.Items);
        int order = OrderOf(now.Items[first..]);
        if (order != known || tiles.Length != stale.All)
        {
            known = order;
            Forget();
            tiles = new Tile[stale.All];
        }
        foreach (int place in changes.Before)
            if (place >= last)
                Forget(before.Items[place], stale);
        foreach (int place in changes.Now)
            if (place >= first)
                Forget(now.Items[place], stale);
        for (int place = 0; place < tiles.Length; place++)
            if (tiles[place].Covers)
                stale.Spare(place);
    }

    /// <summary>Whether what stands still has its pixels in all tiles that are painted now.</summary>
    public bool IsKept(Tiles stale)
    {
        for (int place = 0; place < tiles.Length; place++)
            if (stale.IsStale(place) && !tiles[place].IsKept)
                return false;
        return true;
    }

    void Notice(Visual visual)
    {
        if (frame - visual.ChangedAt <= Often)
            visual.MovesUntil = frame + Rest;
        visual.ChangedAt = frame;
    }

    /// <summary>Above the topmost visual that moves, or needs to know what it lies on.</summary>
    int FindFirst(ReadOnlySpan<DrawItem> items)
    {
        int seen = 0,
            place = items.Length;
        for (; place > 0; place--)
        {
            ref readonly var item = ref items[place - 1];
            if (!item.IsSeen)
                continue;
            if (item.Visual.MovesUntil >= frame || item.Effect is { IsOwn: false })
                break;
            seen++;
        }
        return place > 0 && seen >= Fewest ? place : items.Length;
    }

    static int OrderOf(ReadOnlySpan<DrawItem> items)
    {
        var order = new HashCode();
        foreach (ref readonly var item in items)
            order.Add(RuntimeHelpers.GetHashCode(item.Visual));
        return order.ToHashCode();
    }

    /// <summary>Paints what stands still in a tile, on top of what is there.</summary>
    /// <param name="painting">All that stands still.</param>
    public void Paint(SKCanvas c, Rect area, int place, SKPicture? painting)
    {
        ref var tile = ref tiles[place];
        if (!tile.IsKept && painting is not null)
        {
            if (++tile.Times <= Patience || Interlocked.Decrement(ref allowed) < 0)
            {
                c.DrawPicture(painting);
                return;
            }
            tile.Keep(OffScreen.Paint(painting, area));
        }
        if (tile.Pixels is { } pixels)
            c.DrawImage(pixels, area.X, area.Y, SKSamplingOptions.Default);
    }

    /// <summary>Nothing of what lies below is seen there.</summary>
    public bool Covers(int place) => tiles[place].Covers;

    void Forget(in DrawItem item, Tiles all)
    {
        if (item.IsSeen)
            foreach (int place in all.Under(item.Area))
                tiles[place].Forget();
    }

    void Forget()
    {
        foreach (ref var tile in tiles.AsSpan())
            tile.Forget();
    }

    public void Dispose() => Forget();

    struct Tile
    {
        public int Times;
        public bool IsKept { get; private set; }
        public SKImage? Pixels { get; private set; }
        public readonly bool Covers => Pixels is { AlphaType: SKAlphaType.Opaque };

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
