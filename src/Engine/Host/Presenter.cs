using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>A recorded frame: from the lowest to the topmost what moves, and what stands still between it.</summary>
sealed class Recording : IDisposable
{
    readonly List<(SKPicture? Painting, StillLayer? Layer)> parts = [];

    /// <param name="painting">None when the layer has pixels wherever something is painted.</param>
    public void Add(SKPicture? painting, StillLayer? layer) => parts.Add((painting, layer));

    /// <summary>One tile, or without a place the whole surface.</summary>
    public void Paint(SKCanvas c, Rect area = default, int place = -1)
    {
        int lowest = place < 0 ? 0 : Math.Max(0, parts.Count - 1);
        while (lowest > 0 && parts[lowest].Layer?.Covers(place) != true)
            lowest--;
        if (lowest == 0)
            c.Clear(Screen.Background);
        for (int i = lowest; i < parts.Count; i++)
            if (parts[i] is (var painting, { } layer))
                layer.Paint(c, area, place, painting);
            else
                c.DrawPicture(parts[i].Painting);
    }

    public void Dispose()
    {
        foreach (var (painting, _) in parts)
            painting?.Dispose();
    }
}

/// <summary>Shows draw lists: finds what has changed, records it once and leaves the pixels to a kind of its own.</summary>
abstract class Presenter : IDisposable
{
    // Large scenery in a smaller size is worked out once, and not anew whenever other pictures need the room.
    const long ImageRoom = 192 << 20;
    readonly Changes changes = new();
    readonly Painter painter = new();
    readonly SKPictureRecorder recorder = new();
    readonly Tiles tiles = new();
    readonly Tiles missing = new();
    readonly StillLayers still = new();
    DrawList last = new();
    Recording? painting;

    protected Presenter() => SKGraphics.SetResourceCacheTotalByteLimit(ImageRoom);

    /// <summary>Shows a list; a picture that has not changed is not touched.</summary>
    /// <param name="anew">What was shown is lost.</param>
    public void Show(DrawList list, bool anew)
    {
        Finish();
        anew |= LosesPicture() || last.Surface != list.Surface;
        changes.Find(last, list, tiles);
        if (!PaintsAll)
            still.Follow(last, list, changes, tiles);
        last = list;
        if (anew || tiles.Count > 0 && PaintsAll)
            tiles.MarkAll();
        if (tiles.Count == 0)
            return;
        painting = Record(list);
        Begin(painting, tiles);
        if (!Screen.Hurries)
            Finish();
    }

    /// <summary>Others are at work on what was shown last.</summary>
    public virtual bool IsPainting => false;

    /// <summary>What was shown last is then to be seen.</summary>
    public void Finish()
    {
        if (painting is null)
            return;
        End(tiles);
        painting.Dispose();
        painting = null;
    }

    public virtual void Dispose()
    {
        recorder.Dispose();
        still.Dispose();
    }

    /// <summary>Seconds before its time that a frame may begin: whoever waits for the display itself must not come late.</summary>
    public virtual double Patience => 0;

    /// <summary>Always gets the whole picture.</summary>
    protected virtual bool PaintsAll => false;

    /// <summary>Asked before each frame: whether the pixels shown last are gone.</summary>
    protected virtual bool LosesPicture() => false;

    protected abstract void Begin(Recording painting, Tiles stale);

    protected virtual void End(Tiles stale) { }

    Recording Record(DrawList list)
    {
        var all = new Recording();
        if (PaintsAll)
            all.Add(Record(list, .., tiles), null);
        else
            foreach (var (first, end, layer) in still.Parts)
            {
                layer?.FindMissing(tiles, missing);
                all.Add(
                    layer is null ? Record(list, first..end, tiles)
                        : missing.Count > 0 ? Record(list, first..end, missing)
                        : null,
                    layer
                );
            }
        return all;
    }

    SKPicture Record(DrawList list, Range part, Tiles stale)
    {
        // With an index, so that a tile need not look at all that lies elsewhere.
        var canvas = recorder.BeginRecording(Painter.ToSkia(list.Surface), !PaintsAll);
        painter.Paint(canvas, list, stale, part);
        return recorder.EndRecording();
    }
}
