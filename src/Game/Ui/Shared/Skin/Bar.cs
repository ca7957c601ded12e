using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>Something that shows a share by how much of it is filled.</summary>
public abstract class ShareFace : Visual
{
    protected ShareFace(Tone tone)
    {
        Tone = tone;
        Keep = true;
        Spill = 4;
    }

    public Tone Tone
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>0 to 1. Steps can move it: <c>Step.Value(0, 0.7f, 0.7f, v => bar.Value = v)</c>.</summary>
    public float Value
    {
        get;
        set
        {
            value = Valid(value);
            if (field == value)
                return;
            field = value;
            Changed();
        }
    }

    protected virtual float Valid(float value) => float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
}

/// <summary>Shows a share: a well that fills from the left.</summary>
public sealed class Bar(Tone tone) : ShareFace(tone)
{
    /// <summary>Without one it lies in that of another bar, which shows beside it.</summary>
    public bool HasWell { get; init; } = true;

    /// <summary>Its well is a pale line, as on whatever is printed.</summary>
    public bool IsOnPaper { get; init; }

    /// <summary>Lines divide it into so many equal parts.</summary>
    public int Parts
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = new SKRect(0, 0, size.X, size.Y);
        float radius = size.Y / 2;
        if (IsOnPaper)
            c.Fill(box, radius, paint, Colour.Hex("#BFAE84"), Colour.Hex("#DCCFA8"));
        else if (HasWell)
        {
            c.Fill(box.Grown(3), radius + 3, paint, Skin.Ink with { A = .85f });
            c.Fill(box, radius, paint, Skin.Well.Top, Skin.Well.Bottom);
            c.Rim(box, radius, 2, paint, Skin.Well.Rim, Skin.Well.RimBelow);
        }
        for (int i = 1; i < Parts; i++)
            c.Fill(
                SKRect.Create(size.X * i / Parts - 1.5f, 5, 3, size.Y - 10),
                1,
                paint,
                Colour.White with
                {
                    A = .3f,
                }
            );
        if (Value <= 0)
            return;
        if (Node.IsMirrored)
        {
            c.Translate(size.X, 0);
            c.Scale(-1, 1);
        }
        var fill = box.Grown(-3);
        fill.Right = fill.Left + Math.Max(fill.Height, fill.Width * Value);
        c.Fill(fill, fill.Height / 2, paint, Tone.Light, Tone.Body, Tone.Deep);
        var gloss = SKRect.Create(
            fill.Left + radius * .7f,
            fill.Top + fill.Height * .16f,
            Math.Max(2, fill.Width - radius * 1.4f),
            fill.Height * .2f
        );
        c.Fill(gloss, 4, paint, Colour.White with { A = .55f });
    }
}
