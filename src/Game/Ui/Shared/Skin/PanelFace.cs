using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>The look of a panel behind everything else on its node.</summary>
public sealed class PanelFace : Visual
{
    static readonly Lazy<Art?> Nets = new(() => AssetFiles.Load<Art>("ui/nets"));

    public PanelFace(PanelLook look)
    {
        Look = look;
        Keep = true;
    }

    public PanelLook Look
    {
        get;
        set
        {
            field = value;
            Spill = Math.Max(value.Edge, value.Shadow * 4) + Above;
            Changed();
        }
    }

    /// <summary>So far it rises over the upper edge of its node.</summary>
    public float Above
    {
        get;
        init
        {
            Spill += value - field;
            field = value;
        }
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = new SKRect(0, -Above, size.X, size.Y);
        float radius = Math.Min(Look.Radius, Math.Min(size.X, size.Y) / 2);
        if (Look.Shadow > 0)
            c.Shadow(box, radius, Look.Shadow, Look.Shadow * 1.4f, .5f, paint);
        if (Look.Edge > 0)
            c.Fill(box.Grown(Look.Edge), radius + Look.Edge, paint, Look.EdgeColour);
        c.Fill(box, radius, paint, Look.Top, Look.Bottom);
        if (Look.Grain)
            c.Grain(box, radius, paint);
        if (Look.Nets && Nets.Value is { } nets)
        {
            c.Save();
            using (var inside = new SKRoundRect(box, radius))
                c.ClipRoundRect(inside, SKClipOperation.Intersect, true);
            paint.Color = SKColors.White;
            c.DrawImage(nets.Pixels, 0, -Above, new SKSamplingOptions(SKFilterMode.Linear), paint);
            c.Restore();
        }
        c.Rim(box, radius, 2.5f, paint, Look.Rim, Look.RimBelow);
    }
}
