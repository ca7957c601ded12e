using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Puts a draw list, or the part of it that touches stale tiles, on a Skia canvas.</summary>
sealed class Painter
{
    readonly SKPaint paint = new();

    public void Paint(SKCanvas c, DrawList list, Tiles? stale = null) => Paint(c, list, stale, ..);

    /// <param name="part">Of the list.</param>
    public void Paint(SKCanvas c, DrawList list, Tiles? stale, Range part)
    {
        int ground = c.Save(),
            clip = -1;
        foreach (ref readonly var item in list.Items[part])
        {
            if (!item.IsSeen || stale is not null && !stale.Touches(item.Area))
                continue;
            if (item.Clip != clip)
            {
                c.RestoreToCount(ground);
                c.Save();
                clip = item.Clip;
                Cut(c, list.Clips, clip);
            }
            if (clip < 0 || list.Clips[clip].Solid.Common(item.Area) == item.Area)
                PaintOne(c, item, paint);
            else
                PaintFading(c, item, list.Clips, paint);
        }
        c.RestoreToCount(ground);
    }

    /// <summary>One visual that lies partly where its clip areas let everything fade.</summary>
    static void PaintFading(SKCanvas c, in DrawItem item, ReadOnlySpan<Clip> clips, SKPaint paint)
    {
        c.SaveLayer(ToSkia(item.Area), null);
        PaintOne(c, item, paint);
        for (int clip = item.Clip; clip >= 0; clip = clips[clip].Above)
        {
            var (box, fade) = (clips[clip].Box, clips[clip].Fade);
            if (fade == default)
                continue;
            int before = c.Save();
            var m = ToSkia(clips[clip].Paper);
            c.Concat(m);
            Thin(c, paint, new(box.X, box.Y), new(box.X, box.Y + fade.Top), box);
            Thin(c, paint, new(box.X, box.YMax), new(box.X, box.YMax - fade.Bottom), box);
            Thin(c, paint, new(box.X, box.Y), new(box.X + fade.Left, box.Y), box);
            Thin(c, paint, new(box.XMax, box.Y), new(box.XMax - fade.Right, box.Y), box);
            c.RestoreToCount(before);
        }
        c.Restore();
    }

    /// <summary>Takes away what is painted at one end, and less of it the nearer it is to the other.</summary>
    static void Thin(SKCanvas c, SKPaint paint, SKPoint from, SKPoint to, Rect box)
    {
        if (from == to)
            return;
        paint.Reset();
        paint.BlendMode = SKBlendMode.DstIn;
        using var ramp = SKShader.CreateLinearGradient(
            from,
            to,
            [SKColors.Transparent, SKColors.Black],
            SKShaderTileMode.Clamp
        );
        paint.Shader = ramp;
        c.DrawRect(ToSkia(box), paint);
        paint.Shader = null;
    }

    /// <summary>One visual, by itself.</summary>
    public static void PaintOne(SKCanvas c, in DrawItem item, SKPaint paint)
    {
        int before = c.Save();
        var visual = item.Visual;
        // Cut upright, also what is turned: along slanting edges it takes several times as long.
        if (!visual.StaysInside)
            c.ClipRect(ToSkia(DrawList.Whole(item.Area)));
        c.Concat(ToSkia(item.Paper));
        paint.Reset();
        paint.IsAntialias = true;
        visual.GroupTint = item.GroupTint;
        try
        {
            if (visual.Keep && item.Effect is null or { Keeps: true })
                (visual.Kept ??= new KeptImage()).Draw(c, item, paint);
            else if (item.Effect is not null)
                item.Effect.Draw(c, visual, item.Size, paint, item.Tint);
            else
                visual.Render(c, item.Size, paint, item.Tint);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, visual);
        }
        c.RestoreToCount(before);
    }

    static void Cut(SKCanvas c, ReadOnlySpan<Clip> clips, int clip)
    {
        if (clip < 0)
            return;
        var area = clips[clip].Area;
        c.ClipRect(ToSkia(area));
        for (; clip >= 0; clip = clips[clip].Above)
        {
            var one = clips[clip];
            if (one.Plain)
                continue;
            using var round = new SKRoundRect(ToSkia(one.Box), one.Radius);
            // A clip counts in the space that is set when it is made.
            var m = ToSkia(one.Paper);
            c.Concat(m);
            c.ClipRoundRect(round, SKClipOperation.Intersect, true);
            c.Concat(m.Invert());
        }
    }

    public static SKRect ToSkia(Rect r) => new(r.X, r.Y, r.XMax, r.YMax);

    public static SKMatrix ToSkia(Matrix3x2 m) => new(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1);
}
