using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// Every button floats: a face on a thick lip, with a waterline across its lower third. Pressed, it sinks with all
/// that stands on it.
/// </summary>
public sealed class ButtonFace : Floating
{
    const float Corner = 22;
    const float LipPressed = 3;
    const float WaveLength = 92;

    static readonly Colour[] edges = [Skin.Red.Deep, Skin.Green.Deep, Skin.Blue.Deep, Skin.Gold.Deep, Skin.Grey.Deep];

    bool isBuilt;

    public ButtonFace(Tone tone)
    {
        Tone = tone;
        Keep = true;
        Spill = 44;
    }

    public Tone Tone
    {
        get;
        set
        {
            field = value;
            Changed();
            ShowCaption();
        }
    }

    /// <summary>Its text, edged in the shade of what the button is at the moment.</summary>
    public Label? Caption
    {
        get;
        set
        {
            field = value;
            ShowCaption();
        }
    }

    protected override float Lip => 9;

    protected override void WhenLookChanged() => ShowCaption();

    /// <summary>Other texts on the button that are edged in a tone, such as its price, change with it.</summary>
    void ShowCaption()
    {
        var edge = (Disabled ? Skin.Grey : Tone).Deep;
        if (Caption.Live is { } caption)
            caption.Style = caption.Style.Edged(edge);
        if (!isBuilt)
            return;
        var texts = new List<Label>();
        this.All(texts, inactive: true);
        foreach (var text in texts)
            if (
                text.Style is { Outline: > 0 } style
                && style.OutlineColour != edge
                && edges.Contains(style.OutlineColour)
            )
                text.Style = style with { OutlineColour = edge, ShadowColour = edge };
    }

    protected override void WhenBuilt()
    {
        base.WhenBuilt();
        isBuilt = true;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var (light, body, deep) = Disabled ? Skin.Grey : Tone;
        if (Sunk)
            (light, body) = (body, Colour.Mix(body, deep, .25f));
        var face = new SKRect(0, 0, size.X, size.Y);
        float radius = Math.Min(Corner, size.Y / 2);
        c.Shadow(face, radius, Sunk ? 6 : 14, Sunk ? 5 : 10, .45f, paint);
        var lip = face with { Bottom = face.Bottom + (Sunk ? LipPressed : Lip) };
        c.Fill(lip.Grown(3.5f), radius + 3.5f, paint, Skin.Ink);
        c.Fill(lip, radius, paint, deep);
        c.Fill(face, radius, paint, light, body);

        c.Save();
        using (var inside = new SKRoundRect(face, radius))
            c.ClipRoundRect(inside, SKClipOperation.Intersect, true);
        using (var water = Water(face))
        {
            paint.Color = deep with { A = .26f };
            c.DrawPath(water, paint);
        }
        c.Restore();

        c.Rim(face, radius, 3, paint, Colour.White with { A = .75f }, light with { A = .15f });
        var gloss = SKRect.Create(radius * .9f, 7, Math.Min(size.X * .3f, 90), 6);
        c.Fill(gloss, 3, paint, Colour.White with { A = .55f });
    }

    static SKPath Water(SKRect face)
    {
        using var line = new SKPathBuilder();
        float level = face.Top + face.Height * .6f;
        line.MoveTo(face.Left, level);
        for (float x = 0; x <= face.Width + 6; x += 6)
            line.LineTo(face.Left + x, level + MathF.Sin(x / WaveLength * MathF.Tau) * 3.5f);
        line.LineTo(face.Right + 6, face.Bottom);
        line.LineTo(face.Left, face.Bottom);
        line.Close();
        return line.Detach();
    }
}
