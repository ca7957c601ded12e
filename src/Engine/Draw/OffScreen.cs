using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Draws trees into art instead of the window.</summary>
public static class OffScreen
{
    /// <summary>The box of the tree fills the picture; with an eye it is what the eye sees. The tree need not be active.</summary>
    /// <remarks>The tree may go at once: another thread makes the pixels, and who needs them sooner waits for it.</remarks>
    public static Art Draw(INode tree, int w, int h, Eye? eye = null)
    {
        w = Math.Clamp(w, 1, 8192);
        h = Math.Clamp(h, 1, 8192);
        var list = new DrawList();
        list.Build(tree.Node, w, h, Through(tree.Node, w, h, eye));
        using var recorder = new SKPictureRecorder();
        new Painter().Paint(recorder.BeginRecording(new SKRect(0, 0, w, h)), list);
        var painting = recorder.EndRecording();
        return Art.Meanwhile(
            new(w, h),
            () =>
            {
                using (painting)
                    return Paint(painting, w, h);
            }
        );
    }

    /// <summary>Paints a tree in its size, and nobody sees it: when it appears its letters need not be made any more.</summary>
    public static void Rehearse(INode tree)
    {
        var node = tree.Node;
        float zoom = Vector2.Distance(node.ToScreen(Vector3.Zero), node.ToScreen(Vector3.UnitX));
        // Twice, as only what has stayed the same is kept.
        for (int times = 0; times < 2; times++)
            Draw(node, (int)(node.Size.X * zoom), (int)(node.Size.Y * zoom)).Dispose();
    }

    /// <summary>The corner of a recorded painting, as pixels. Where one sees through none of them, they are only copied later.</summary>
    internal static SKImage Paint(SKPicture painting, int w, int h) => Paint(painting, new Rect(0, 0, w, h));

    /// <summary>The same of any part of it, in whole pixels.</summary>
    internal static unsafe SKImage Paint(SKPicture painting, Rect area)
    {
        const uint NearlyWhole = 0xFEFFFFFF;
        var (w, h) = ((int)area.Width, (int)area.Height);
        var info = new SKImageInfo(w, h, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
        var memory = Marshal.AllocHGlobal(info.BytesSize);
        using (var surface = SKSurface.Create(info, memory, info.RowBytes))
        {
            surface.Canvas.Clear(SKColors.Transparent);
            surface.Canvas.Translate(-area.X, -area.Y);
            surface.Canvas.DrawPicture(painting);
        }
        var isWhole = !new ReadOnlySpan<uint>((void*)memory, w * h).ContainsAnyInRange(0u, NearlyWhole);
        return Art.Owning(isWhole ? info.WithAlphaType(SKAlphaType.Opaque) : info, memory);
    }

    /// <summary>What the window would show now.</summary>
    public static Art DrawWindow()
    {
        var info = new SKImageInfo(Screen.Width, Screen.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        surface.Canvas.Clear(SKColors.Black);
        var list = new DrawList();
        list.Build(SceneTree.Top, Screen.Width, Screen.Height);
        new Painter().Paint(surface.Canvas, list);
        return Art.FromImage(surface.Snapshot());
    }

    internal static View Through(Node tree, int w, int h, Eye? eye) =>
        eye is null ? Fill(tree, w, h) : new View(eye, w, h);

    static View Fill(Node tree, int w, int h)
    {
        var box = tree.Rect;
        Matrix4x4.Invert(tree.ToWorldMatrix, out var back);
        var flat =
            back
            * Matrix4x4.CreateTranslation(-box.X, -box.Y, 0)
            * Matrix4x4.CreateScale(w / Math.Max(box.Width, 1e-6f), h / Math.Max(box.Height, 1e-6f), 1);
        return new View(flat, h);
    }
}
