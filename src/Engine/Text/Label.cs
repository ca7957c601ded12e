using System.Numerics;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Shows text.</summary>
public class Label : Visual, ILayoutSize
{
    static readonly List<LineSpan> Spans = [];

    string text = "";
    TextStyle style = new();
    bool? rightToLeft;
    int maxVisible = int.MaxValue;
    ShapedText? shaped;
    TextBlock? block;
    TextInk? ink;
    Rect blockBox;
    int fonts;

    public Label() => CatchesPointer = false;

    /// <summary>How numbers are written where one reads from right to left: the first of ten signs in a row.</summary>
    public static char Zero { get; set; } = '0';

    public string Text
    {
        get => text;
        set
        {
            if (text == value)
                return;
            text = value ?? "";
            Forget();
        }
    }

    public TextStyle Style
    {
        get => style;
        set
        {
            if (style == value)
                return;
            style = value;
            Forget();
        }
    }

    /// <summary>Null: as the text itself says.</summary>
    public bool? RightToLeft
    {
        get => rightToLeft;
        set
        {
            if (rightToLeft == value)
                return;
            rightToLeft = value;
            Forget();
        }
    }

    /// <summary>Null: as it is written.</summary>
    public Keystone? Keystone
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Later characters are not shown, and keep their room.</summary>
    public int MaxVisible
    {
        get => maxVisible;
        set
        {
            if (maxVisible == value)
                return;
            maxVisible = value;
            DropInk();
            Changed();
        }
    }

    /// <summary>The text as it stands in its box now.</summary>
    public TextBlock Block
    {
        get
        {
            var box = Owner?.Rect ?? default;
            if (fonts != Fonts.Version)
                shaped = null;
            if (block is null || shaped is null || blockBox != box)
            {
                blockBox = box;
                DropInk();
                block = Set(box);
            }
            return block;
        }
    }

    Vector2 ILayoutSize.Min => new(-1, -1);
    Vector2 ILayoutSize.Preferred
    {
        get
        {
            var natural = Measure();
            return style.Wrap && Owner is { Size.X: > 0 } node && node.Size.X < natural.X
                ? new Vector2(natural.X, Measure(node.Size.X).Y)
                : natural;
        }
    }
    Vector2 ILayoutSize.Flexible => new(-1, -1);
    int ILayoutSize.Priority => 0;

    /// <summary>Letters may stand out of their line, and lines out of the box: they are seen all the same.</summary>
    internal override Rect Reach(Vector2 size)
    {
        var room = Block.Size;
        float over = MathF.Max(0, MathF.Max(room.X - size.X, room.Y - size.Y)),
            shadow = MathF.Max(MathF.Abs(style.Shadow.X), MathF.Abs(style.Shadow.Y)) + style.ShadowSpread,
            bend = MathF.Abs(style.Bend) / 360 * room.X,
            spill = over + shadow + bend + style.Outline + block!.FontSize * 0.3f;
        return new Rect(-spill, -spill, size.X + 2 * spill, size.Y + 2 * spill);
    }

    /// <summary>The room the text wants at its full size; also while the label is inactive.</summary>
    public Vector2 Measure(float maxWidth = float.MaxValue, string? text = null)
    {
        var measured = text is null || text == this.text ? Shaped() : Shape(text);
        TextLines.Break(measured, style.Wrap ? maxWidth / style.Size : float.MaxValue, Spans);
        var size = Vector2.Zero;
        foreach (var line in Spans)
            size = new Vector2(Math.Max(size.X, line.Width), size.Y + line.Size * style.LineHeight);
        return size * style.Size;
    }

    /// <summary>Keeps a text from being read as tags: for everything that players have typed.</summary>
    public static string Escape(string raw) => raw.Replace("<", "<\u2060");

    internal override bool StaysInside => Keystone is null;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint) => Render(c, size, paint, Colour.White);

    internal override void Render(SKCanvas c, Vector2 size, SKPaint paint, Colour tint)
    {
        if (text.Length == 0)
            return;
        if (Keystone is { } keystone && size is { X: > 0, Y: > 0 })
            c.Concat(keystone.Matrix(size));
        var set = Block;
        ink ??= new TextInk(set, style, blockBox.Width, maxVisible);
        // What surrounds the letters shrinks with them.
        float scale = set.FontSize / Math.Max(1, style.Size),
            edge = style.Outline * scale;
        if ((style.Shadow != default || style.ShadowSpread > 0) && style.ShadowColour.A > 0)
        {
            Thicken(paint, edge + style.ShadowSpread * scale);
            paint.Color = style.ShadowColour * tint;
            ink.Draw(c, style.Shadow.X * scale, -style.Shadow.Y * scale, paint);
        }
        if (edge > 0)
        {
            Thicken(paint, edge);
            paint.Color = style.OutlineColour * tint;
            ink.Draw(c, 0, 0, paint);
        }
        paint.Style = SKPaintStyle.Fill;
        ink.Fill(c, paint, style.Colour, tint);
    }

    static void Thicken(SKPaint paint, float by)
    {
        if (by <= 0)
            return;
        paint.Style = SKPaintStyle.StrokeAndFill;
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.StrokeWidth = by * 2;
    }

    protected internal override void WhenFreed() => DropInk();

    TextBlock Set(Rect box)
    {
        var text = Shaped();
        var room = new Vector2(box.Width, box.Height);
        float size = TextLines.FindSize(text, style, room),
            width = style.Wrap && box.Width > 0 ? box.Width / size : float.MaxValue;
        TextLines.Break(text, width, Spans);
        if (style.End != TextEnd.Show && box.Width > 0)
        {
            var shorter = TextLines.Shorten(text, style, room, size, rightToLeft, Spans);
            if (shorter != text)
                TextLines.Break(text = shorter, width, Spans);
        }
        var laid =
            style.Align.X != .5f && Owner is { IsMirrored: true }
                ? style with
                {
                    Align = new(1 - style.Align.X, style.Align.Y),
                }
                : style;
        return new TextBlock(text, Spans, laid, size, box);
    }

    ShapedText Shaped()
    {
        if (shaped is not null && fonts == Fonts.Version)
            return shaped;
        shaped = Shape(text);
        // Only now: the first text of all brings the fonts in.
        fonts = Fonts.Version;
        return shaped;
    }

    ShapedText Shape(string source)
    {
        var rich = RichText.Read(source, style.Size, style.Upper);
        if (Layouts.RightToLeft)
            rich.TurnAround(style.KeepsDigits ? '0' : Zero);
        return new(rich, style, rightToLeft);
    }

    void Forget()
    {
        shaped = null;
        block = null;
        DropInk();
        Changed();
        if (Owner is not null)
            Layouts.Mark(this);
    }

    void DropInk()
    {
        ink?.Dispose();
        ink = null;
    }
}
