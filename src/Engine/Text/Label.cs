using System.Numerics;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Shows text.</summary>
public partial class Label : Visual, ILayoutSize
{
    string text = "";
    TextStyle style = new();
    int maxVisible = int.MaxValue;
    TextBlock? block;
    Vector2 blockBox;

    public Label() => CatchesPointer = false;

    public string Text
    {
        get => text;
        set
        {
            if (text == value)
                return;
            text = value;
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
            Spill =
                value.Outline + MathF.Max(MathF.Abs(value.Shadow.X), MathF.Abs(value.Shadow.Y)) + value.Size * 0.25f;
            Forget();
        }
    }

    /// <summary>Null: as the text itself says.</summary>
    public bool? RightToLeft { get; set; }

    /// <summary>Later characters are not shown, and keep their room.</summary>
    public int MaxVisible
    {
        get => maxVisible;
        set => Set(ref maxVisible, value);
    }

    public TextBlock Block
    {
        get
        {
            var size = Owner?.Size ?? default;
            if (block is null || blockBox != size)
            {
                blockBox = size;
                block = Fit(size);
            }
            return block;
        }
    }

    Vector2 ILayoutSize.Min => default;
    Vector2 ILayoutSize.Preferred => Measure(style.Wrap && Owner is { Size.X: > 0 } n ? n.Size.X : float.MaxValue);
    Vector2 ILayoutSize.Flexible => new(-1, -1);
    int ILayoutSize.Priority => 0;

    public Vector2 Measure(float maxWidth = float.MaxValue, string? text = null) =>
        Set(Plain(text ?? this.text), style.Size, style.Wrap ? maxWidth : float.MaxValue).Size;

    /// <summary>Keeps a text from being read as tags: for everything that players have typed.</summary>
    public static string Escape(string raw) => raw.Replace("<", "<\u200B");

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint) => Render(c, size, paint, Colour.White);

    internal override void Render(SKCanvas c, Vector2 size, SKPaint paint, Colour tint)
    {
        if (text.Length == 0)
            return;
        var set = Block;
        using var font = Font(set.FontSize);
        if (style.Shadow != default)
        {
            paint.Color = style.ShadowColour * tint;
            Draw(c, set, font, paint, style.Shadow.X, -style.Shadow.Y);
        }
        if (style.Outline > 0)
        {
            paint.Color = style.OutlineColour * tint;
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeJoin = SKStrokeJoin.Round;
            paint.StrokeWidth = style.Outline * 2;
            Draw(c, set, font, paint, 0, 0);
            paint.Style = SKPaintStyle.Fill;
        }
        paint.Color = style.Colour * tint;
        Draw(c, set, font, paint, 0, 0);
    }

    void Draw(SKCanvas c, TextBlock set, SKFont font, SKPaint paint, float dx, float dy)
    {
        float rise = -font.Metrics.Ascent;
        foreach (var line in set.Lines)
        {
            int shown = Math.Min(line.Length, maxVisible - line.Start);
            if (shown > 0)
                c.DrawText(
                    set.Text.Substring(line.Start, shown),
                    line.Box.X + dx,
                    line.Box.Y + dy + (line.Box.Height - font.Spacing) / 2 + rise,
                    SKTextAlign.Left,
                    font,
                    paint
                );
        }
    }

    void Forget()
    {
        block = null;
        Changed();
        if (Owner is not null)
            Layouts.Mark(this);
    }

    TextBlock Fit(Vector2 box)
    {
        string plain = Plain(text);
        float size = style.Size,
            width = style.Wrap && box.X > 0 ? box.X : float.MaxValue;
        var set = Set(plain, size, width);
        while (style.MinSize > 0 && size > style.MinSize && (set.Size.X > box.X || set.Size.Y > box.Y))
            set = Set(plain, size = Math.Max(style.MinSize, size * 0.95f), width);

        // Placed in the box by the alignment.
        float down = (box.Y - set.Size.Y) * (1 - style.Align.Y);
        var lines = set.Lines.Select(l =>
            l with
            {
                Box = l.Box with { X = (box.X - l.Box.Width) * style.Align.X, Y = l.Box.Y + down },
            }
        );
        return new TextBlock(plain, size, set.Size, [.. lines]);
    }

    TextBlock Set(string plain, float size, float width)
    {
        using var font = Font(size);
        var lines = new List<TextLine>();
        float high = size * style.LineHeight,
            widest = 0;
        int start = 0;
        while (start <= plain.Length)
        {
            int end = plain.IndexOf('\n', start);
            if (end < 0)
                end = plain.Length;
            int from = start;
            do
            {
                int to = Break(plain, from, end, font, width);
                float wide = font.MeasureText(plain.AsSpan(from, to - from).TrimEnd());
                lines.Add(new TextLine(from, to - from, new Rect(0, lines.Count * high, wide, high)));
                widest = Math.Max(widest, wide);
                from = to;
            } while (from < end);
            start = end + 1;
        }
        return new TextBlock(plain, size, new Vector2(widest, lines.Count * high), lines);
    }

    static int Break(string plain, int from, int end, SKFont font, float width)
    {
        if (font.MeasureText(plain.AsSpan(from, end - from)) <= width)
            return end;
        int last = from;
        for (int i = from; i < end; i++)
        {
            if (plain[i] != ' ')
                continue;
            if (font.MeasureText(plain.AsSpan(from, i - from)) > width)
                break;
            last = i + 1;
        }
        if (last > from)
            return last;
        int word = plain.IndexOf(' ', from, end - from);
        return word < 0 ? end : word + 1;
    }

    string Plain(string source)
    {
        string plain = source.Contains('<') ? Tags().Replace(source.Replace("<br>", "\n"), "") : source;
        return style.Upper ? plain.ToUpperInvariant() : plain;
    }

    SKFont Font(float size) =>
        new(Fonts.Find(style.Font, style.Bold, style.Italic), size)
        {
            Subpixel = true,
            Edging = SKFontEdging.Antialias,
        };

    [GeneratedRegex(@"</?(b|i|color|size|font|sprite)(=[^>]*| [^>]*)?>")]
    private static partial Regex Tags();
}
