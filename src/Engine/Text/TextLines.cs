using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>Characters on one line. Width and size are parts of the size of the whole text; spaces at the end do not count.</summary>
readonly record struct LineSpan(int Start, int End, int SeenEnd, float Width, float Size, bool Torn);

/// <summary>Breaks a shaped text into lines, finds its size and shortens it.</summary>
static class TextLines
{
    // The measures of fonts and boxes are not exact to the last bit.
    const float Tolerance = 0.001f;

    static readonly List<LineSpan> Trial = [];

    /// <summary>Lines of at most this width, as far as words allow it.</summary>
    public static void Break(ShapedText text, float width, List<LineSpan> into)
    {
        into.Clear();
        string plain = text.Text;
        int start = 0;
        while (true)
        {
            int end = plain.IndexOf('\n', start);
            if (end < 0)
                end = plain.Length;
            BreakParagraph(text, start, end, width * (1 + Tolerance), into);
            if (end == plain.Length)
                return;
            start = end + 1;
        }
    }

    /// <summary>The largest size between the smallest and the wished one at which all fits into the box.</summary>
    public static float FindSize(ShapedText text, TextStyle style, Vector2 box)
    {
        float low = style.MinSize,
            high = style.Size;
        if (low <= 0 || low >= high || Fits(text, style, box, high))
            return high;
        for (int i = 0; i < 8; i++)
        {
            float middle = (low + high) / 2;
            if (Fits(text, style, box, middle))
                low = middle;
            else
                high = middle;
        }
        return low;
    }

    /// <summary>The text with dots in place of what does not fit; the same one when all fits.</summary>
    public static ShapedText Shorten(
        ShapedText text,
        TextStyle style,
        Vector2 box,
        float size,
        bool? rightToLeft,
        List<LineSpan> lines
    )
    {
        float width = box.X / size * (1 + Tolerance);
        int rows = Rows(style, box.Y, size);
        int last = Math.Min(rows, lines.Count) - 1;
        // A line that is too long only shows where lines are not broken.
        int wide = lines.FindIndex(0, last + 1, l => l.Width > width);
        if (wide >= 0)
            last = wide;
        else if (lines.Count <= rows)
            return text;

        const string Dots = "…";
        var dots = new ShapedText(RichText.Read(Dots, style.Size, false), style, false);
        float room = width - dots.Widths.Sum();
        int start = lines[last].Start,
            tail = text.Text.Length;
        if (style.End == TextEnd.KeepEnding)
        {
            tail = FindTail(text, start, room);
            room -= Sum(text, tail, text.Text.Length);
        }
        int head = start;
        for (int next; head < tail && text.Text[head] != '\n'; head = next)
        {
            next = Characters.End(text.Text, head);
            room -= Sum(text, head, next);
            if (room < 0)
                break;
        }
        bool right = rightToLeft ?? text.BeginsRight(start);
        while (true)
        {
            while (head > start && text.Text[head - 1] == ' ')
                head--;
            var shorter = new ShapedText(text.Rich.Cut(head, tail, Dots), style, right);
            // An Arabic letter is wider where its word now ends.
            if (head == start || Sum(shorter, start, shorter.Text.Length) <= width)
                return shorter;
            do head--;
            while (head > start && Characters.Extends(text.Text, head));
        }
    }

    // The last word if it leaves room for a beginning, else the last letters.
    static int FindTail(ShapedText text, int start, float room)
    {
        string plain = text.Text;
        int word = plain.LastIndexOf(' ') + 1;
        if (word > start && Sum(text, word, plain.Length) <= room / 2)
            return word;
        int tail = plain.Length;
        for (float used = 0; tail > start + 1; tail--)
        {
            used += text.Widths[tail - 1];
            if (used > room / 2)
                break;
        }
        while (tail < plain.Length && Characters.Extends(plain, tail))
            tail++;
        return tail;
    }

    static bool Fits(ShapedText text, TextStyle style, Vector2 box, float size)
    {
        float width = box.X > 0 ? box.X / size : float.MaxValue;
        Break(text, style.Wrap ? width : float.MaxValue, Trial);
        foreach (var line in Trial)
            if (line.Torn || line.Width > width * (1 + Tolerance))
                return false;
        return box.Y <= 0 || Trial.Count <= Rows(style, box.Y, size);
    }

    // The first line needs only the height of its letters, so that a text may fill a low box.
    static int Rows(TextStyle style, float height, float size) =>
        height <= 0
            ? int.MaxValue
            : Math.Max(1, 1 + (int)((height - size + Tolerance) / Math.Max(1, size * style.LineHeight)));

    static float Sum(ShapedText text, int start, int end)
    {
        float sum = 0;
        for (int i = start; i < end; i++)
            sum += text.Widths[i];
        return sum;
    }

    static void BreakParagraph(ShapedText text, int start, int end, float width, List<LineSpan> into)
    {
        var (plain, widths) = (text.Text, text.Widths);
        do
        {
            float used = 0,
                seen = 0;
            int to = start,
                chance = start;
            bool torn = false;
            for (; to < end; to++)
            {
                if (to > start && text.Breaks[to])
                    chance = to;
                used += widths[to];
                if (plain[to] == ' ')
                    continue;
                if (used > width && to > start && !Characters.Extends(plain, to))
                {
                    // A word longer than the line is torn where the line ends.
                    torn = chance == start;
                    to = torn ? to : chance;
                    break;
                }
            }
            int seenEnd = to;
            while (seenEnd > start && plain[seenEnd - 1] == ' ')
                seenEnd--;
            seen = Sum(text, start, seenEnd);
            into.Add(new LineSpan(start, to, seenEnd, seen, LargestSize(text, start, to), torn));
            start = to;
        } while (start < end);
    }

    static float LargestSize(ShapedText text, int start, int end)
    {
        float largest = 0;
        foreach (var run in text.Runs)
            if (run.Start < end && run.End > start)
                largest = Math.Max(largest, run.Look.Size);
        return largest > 0 ? largest : 1;
    }
}
