using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>A line of a text: which characters, without tags, and its box in the space of the label's node.</summary>
public readonly record struct TextLine(int Start, int Length, Rect Box);

/// <summary>A part of a run on one line. Its left end and the baseline are seen from the upper left corner of the box, y runs down.</summary>
readonly record struct TextPiece(int Run, int Start, int End, float X, float Baseline, int Line);

/// <summary>A text set in lines.</summary>
public sealed class TextBlock
{
    readonly TextLine[] lines;
    readonly float[] left;
    readonly float[] wide;
    readonly Rect box;

    /// <param name="text">The glyphs.</param>
    /// <param name="spans">The lines they are broken into.</param>
    /// <param name="style">For alignment and line height.</param>
    /// <param name="size">Of the font.</param>
    /// <param name="box">The label's box in its node's space; without a size the text itself is the box.</param>
    internal TextBlock(ShapedText text, List<LineSpan> spans, TextStyle style, float size, Rect box)
    {
        Shaped = text;
        FontSize = size;
        float widest = 0,
            high = 0;
        foreach (var span in spans)
        {
            widest = Math.Max(widest, span.Width * size);
            high += span.Size * size * style.LineHeight;
        }
        Size = new Vector2(widest, high);
        this.box = box = box.Width > 0 || box.Height > 0 ? box : new Rect(0, 0, widest, high);

        left = new float[text.Text.Length];
        wide = new float[text.Text.Length];
        lines = new TextLine[spans.Count];
        float y = (box.Height - high) * (1 - style.Align.Y);
        for (int i = 0; i < spans.Count; i++)
        {
            var span = spans[i];
            float tall = span.Size * size * style.LineHeight,
                x = (box.Width - span.Width * size) * style.Align.X;
            lines[i] = new TextLine(
                span.Start,
                span.End - span.Start,
                new Rect(box.X + x, box.YMax - y - tall, span.Width * size, tall)
            );
            Place(span, i, x, y + tall / 2 + Rise(style) * span.Size * size);
            y += tall;
        }
    }

    public float FontSize { get; }
    public Vector2 Size { get; }
    public IReadOnlyList<TextLine> Lines => lines;

    internal ShapedText Shaped { get; }
    internal string Text => Shaped.Text;

    /// <summary>In the order in which they are seen from left to right.</summary>
    internal List<TextPiece> Pieces { get; } = [];

    /// <summary>The room of a character in the space of the label's node; empty beyond the text.</summary>
    public Rect GlyphBox(int character)
    {
        if (character < 0 || character >= left.Length)
            return default;
        var line = lines[LineOf(character)].Box;
        return new Rect(box.X + left[character], line.Y, wide[character], line.Height);
    }

    /// <summary>The character at a point of the label's node; -1 where there is none.</summary>
    public int CharacterAt(Vector2 p)
    {
        foreach (var line in lines)
            if (p.Y >= line.Box.Y && p.Y < line.Box.YMax)
                for (int i = line.Start; i < line.Start + line.Length; i++)
                    if (p.X >= box.X + left[i] && p.X < box.X + left[i] + wide[i])
                        return i;
        return -1;
    }

    /// <summary>Where a caret before that character stands: a box without width.</summary>
    internal Rect Caret(int index)
    {
        int last = Math.Min(index, left.Length) - 1;
        bool before =
            index < left.Length && (index == 0 || lines[LineOf(index)].Start == index || Text[index - 1] == '\n');
        if (left.Length == 0 || !before && Text[last] == '\n')
        {
            // An empty line has no character to stand beside.
            var empty = lines[^1].Box;
            return empty with { Width = 0 };
        }
        int beside = before ? index : last;
        var line = lines[LineOf(beside)].Box;
        float x = left[beside] + (before == RunsLeft(beside) ? wide[beside] : 0);
        return new Rect(box.X + x, line.Y, 0, line.Height);
    }

    /// <summary>The caret nearest to a point.</summary>
    internal int CaretAt(Vector2 p)
    {
        int nearest = 0;
        float least = float.MaxValue;
        for (int i = 0; i <= left.Length; i++)
        {
            if (i < left.Length && Characters.Extends(Text, i))
                continue;
            var caret = Caret(i);
            // The line counts first, then the place on it.
            float away = MathF.Max(0, MathF.Max(caret.Y - p.Y, p.Y - caret.YMax)) * 1000 + MathF.Abs(caret.X - p.X);
            if (away < least)
                (least, nearest) = (away, i);
        }
        return nearest;
    }

    int LineOf(int character)
    {
        int found = 0;
        for (int i = 1; i < lines.Length && lines[i].Start <= character; i++)
            found = i;
        return found;
    }

    bool RunsLeft(int character)
    {
        foreach (var run in Shaped.Runs)
            if (character >= run.Start && character < run.End)
                return (run.Level & 1) == 1;
        return false;
    }

    void Place(LineSpan span, int line, float x, float baseline)
    {
        int first = Pieces.Count;
        var runs = Shaped.Runs;
        for (int i = 0; i < runs.Count; i++)
            if (runs[i].Start < span.SeenEnd && runs[i].End > span.Start)
                Pieces.Add(
                    new TextPiece(
                        i,
                        Math.Max(runs[i].Start, span.Start),
                        Math.Min(runs[i].End, span.SeenEnd),
                        0,
                        baseline,
                        line
                    )
                );
        Bidi.Reorder(Pieces, first, p => runs[p.Run].Level);

        float from = x;
        for (int i = first; i < Pieces.Count; i++)
        {
            var piece = Pieces[i];
            Pieces[i] = piece with { X = x };
            bool leftwards = (runs[piece.Run].Level & 1) == 1;
            for (int n = piece.Start; n < piece.End; n++)
            {
                int character = leftwards ? piece.End - 1 - (n - piece.Start) : n;
                left[character] = x;
                x += wide[character] = Shaped.Widths[character] * FontSize;
            }
        }
        // Spaces at the end hang out on the side to which the paragraph runs.
        bool right = Shaped.BeginsRight(span.Start);
        for (int i = span.SeenEnd; i < span.End; i++)
        {
            wide[i] = Shaped.Widths[i] * FontSize;
            left[i] = right ? from -= wide[i] : x;
            x += right ? 0 : wide[i];
        }
    }

    // From the middle of a line down to the baseline, so that ascent and descent lie evenly around it.
    static float Rise(TextStyle style) =>
        Fonts.Choose(style.Font, style.Bold, style.Italic) is { Face: var face }
            ? (face.Ascent - face.Descent) / 2
            : 0.35f;
}
