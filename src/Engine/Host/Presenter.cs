using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>A recorded frame: what may move, and above it what stands still, where that has no pixels of its own yet.</summary>
sealed record Recording(SKPicture Moving, SKPicture? Still, StillTop? Top) : IDisposable
{
    /// <summary>One tile, on a canvas that is cut to it.</summary>
    public void Paint(SKCanvas c, Rect tile, int place)
    {
        if (Top is null || !Top.Covers(place))
        {
            c.Clear(SKColors.Black);
            c.DrawPicture(Moving);
        }
        Top?.Paint(c, tile, place, Still);
    }

    public void Dispose()
    {
        Moving.Dispose();
        Still?.Dispose();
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
    readonly StillTop top = new();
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
            top.Follow(last, list, changes, tiles);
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
        top.Dispose();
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
        if (PaintsAll)
            return new(Record(list, ..), null, null);
        int still = top.First;
        bool isKept = still == list.Items.Length || top.IsKept(tiles);
        return new(Record(list, ..still), isKept ? null : Record(list, still..), top);
    }

    SKPicture Record(DrawList list, Range part)
    {
        // With an index, so that a tile need not look at all that lies elsewhere.
        var canvas = recorder.BeginRecording(Painter.ToSkia(list.Surface), !PaintsAll);
        painter.Paint(canvas, list, tiles, part);
        return recorder.EndRecording();
    }
}
