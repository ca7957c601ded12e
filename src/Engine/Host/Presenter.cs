using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Shows draw lists: finds what has changed, records it once and leaves the pixels to a kind of its own.</summary>
abstract class Presenter : IDisposable
{
    readonly Changes changes = new();
    readonly Painter painter = new();
    readonly SKPictureRecorder recorder = new();
    DrawList last = new();

    /// <summary>Shows a list; a picture that has not changed is not touched.</summary>
    /// <param name="anew">What was shown is lost.</param>
    public void Show(DrawList list, bool anew)
    {
        anew |= LosesPicture();
        var regions = changes.Find(last, list, anew || last.Surface != list.Surface);
        last = list;
        if (regions.Length == 0)
            return;
        using var picture = Record(list, PaintsAll ? [] : regions);
        Present(picture, regions);
    }

    public virtual void Dispose() => recorder.Dispose();

    /// <summary>Always gets the whole picture.</summary>
    protected virtual bool PaintsAll => false;

    /// <summary>Asked before each frame: whether the pixels shown last are gone.</summary>
    protected virtual bool LosesPicture() => false;

    protected abstract void Present(SKPicture picture, ReadOnlySpan<Rect> regions);

    SKPicture Record(DrawList list, ReadOnlySpan<Rect> regions)
    {
        var canvas = recorder.BeginRecording(new SKRect(0, 0, list.Surface.Width, list.Surface.Height));
        painter.Paint(canvas, list, regions);
        return recorder.EndRecording();
    }
}
