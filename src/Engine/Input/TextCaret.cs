using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>The caret and the selection of a text that is being typed, over its label.</summary>
sealed class TextCaret(Label label) : Visual
{
    const float Blink = 0.5f;
    static readonly Colour Chosen = Colour.Hex("#FFC23C66");

    readonly Vector2 home = label.Node.AnchoredPosition;
    Rect line;
    int from,
        to,
        moved = -1;
    float since;
    bool lit = true;

    // The caret stands on the edge of the box at the start of the text.
    internal override Rect Reach(Vector2 size) => new(-4, 0, size.X + 8, size.Y);

    /// <summary>Shows where the text is, and moves the label so that the caret lies within the field.</summary>
    public void Follow(TypedText text, Node field)
    {
        var block = label.Block;
        int at = text.Text.Length == 0 ? 0 : text.Caret;
        if (moved != at)
            since = Clock.Now;
        moved = at;
        Set(ref line, block.Caret(at));
        Set(ref from, text.From);
        Set(ref to, text.To);
        Set(ref lit, (int)((Clock.Now - since) / Blink) % 2 == 0);

        if (ReferenceEquals(label.Node, field))
            return;
        // The label's own margin is kept at both ends.
        var box = label.Node.Rect;
        float shift = label.Node.AnchoredPosition.X - home.X,
            wanted = Math.Clamp(shift, box.X - line.X, box.XMax - line.X);
        if (block.Size.X <= box.Width)
            wanted = 0;
        if (wanted != shift)
            label.Node.AnchoredPosition = home + new Vector2(wanted, 0);
    }

    public void Rest() => label.Node.AnchoredPosition = home;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        var box = label.Node.Rect;
        paint.Color = Chosen;
        for (int i = from; i < to; i++)
            c.DrawRect(ToPaper(label.Block.GlyphBox(i), box), paint);
        if (!lit)
            return;
        paint.Color = label.Style.Colour;
        var place = ToPaper(line, box);
        float wide = Math.Max(2, label.Block.FontSize / 14);
        c.DrawRect(SKRect.Create(place.Left - wide / 2, place.Top, wide, place.Height), paint);
    }

    static SKRect ToPaper(Rect r, Rect box) => SKRect.Create(r.X - box.X, box.YMax - r.YMax, r.Width, r.Height);
}
