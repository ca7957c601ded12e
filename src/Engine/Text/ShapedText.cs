using HarfBuzzSharp;

namespace Tarnhook.Engine;

/// <summary>Characters of one look, font and direction. Widths are parts of the size of the whole text.</summary>
readonly record struct TextRun(
    int Start,
    int End,
    byte Level,
    TextLook Look,
    FontChoice Font,
    int FirstGlyph,
    int EndGlyph
);

/// <summary>A text turned into glyphs once; every size and every width of lines is worked out from that by adding widths.</summary>
sealed class ShapedText
{
    readonly bool evenDigits;
    HashSet<int>? rightwards;

    public ShapedText(RichText rich, TextStyle style, bool? rightToLeft)
    {
        Rich = rich;
        Spacing = style.Spacing;
        evenDigits = style.EvenDigits;
        Widths = new float[Text.Length];
        Breaks = Characters.FindBreaks(Text);
        var levels = new byte[Text.Length];
        for (int start = 0; start < Text.Length; start++)
        {
            int end = Text.IndexOf('\n', start);
            if (end < 0)
                end = Text.Length;
            var paragraph = Text.AsSpan(start, end - start);
            // Signs around a number stand as they do in a sentence.
            bool right = rightToLeft ?? Bidi.StartsRight(paragraph, Layouts.RightToLeft);
            Bidi.Resolve(paragraph, right, levels.AsSpan(start, end - start));
            if (right)
                (rightwards ??= []).Add(start);
            Shape(start, end, levels, style);
            start = end;
        }
    }

    public RichText Rich { get; }
    public string Text => Rich.Plain;
    public List<TextRun> Runs { get; } = [];
    public List<Glyph> Glyphs { get; } = [];

    /// <summary>Between letters, part of the widths.</summary>
    public float Spacing { get; }

    /// <summary>Of each character.</summary>
    public float[] Widths { get; }

    /// <summary>Whether a line may begin at a character.</summary>
    public bool[] Breaks { get; }

    /// <summary>Whether the paragraph of a character begins at the right.</summary>
    public bool BeginsRight(int character) =>
        rightwards is not null && rightwards.Contains(character == 0 ? 0 : Text.LastIndexOf('\n', character - 1) + 1);

    void Shape(int start, int end, byte[] levels, TextStyle style)
    {
        int part = 0;
        var parts = Rich.Parts;
        while (start < end)
        {
            while (part + 1 < parts.Count && parts[part + 1].Start <= start)
                part++;
            var look = parts[part].Look;
            int limit = part + 1 < parts.Count ? Math.Min(end, parts[part + 1].Start) : end;
            var own = Fonts.Choose(look.Font ?? style.Font, look.Bold || style.Bold, look.Italic || style.Italic);
            if (own is not { } font)
                return;

            var (choice, script) = Pick(start, font, Script.Common, null);
            int to = Characters.End(Text, start);
            while (to < limit && levels[to] == levels[start])
            {
                // The usual case, without all the questions.
                if (char.IsAscii(Text[to]) && choice == font && (script == Script.Latin || script == Script.Common))
                {
                    if (char.IsAsciiLetter(Text[to]))
                        script = Script.Latin;
                    to = Characters.End(Text, to);
                    continue;
                }
                var (next, nextScript) = Pick(to, font, script, choice);
                if (next != choice || script != Script.Common && nextScript != script)
                    break;
                script = nextScript;
                to = Characters.End(Text, to);
            }
            to = Math.Min(to, limit);
            Add(start, to, levels[start], look, choice, script);
            start = to;
        }
    }

    // The text's own font where it has the character, else a fallback; the script of what came before for signs and spaces.
    (FontChoice Font, Script Script) Pick(int i, FontChoice own, Script before, FontChoice? last)
    {
        var cluster = Text.AsSpan(i, Characters.End(Text, i) - i);
        int code = char.IsSurrogatePair(Text, i) ? char.ConvertToUtf32(Text, i) : Text[i];
        var script = Characters.ScriptOf(code);
        if (script == Script.Common || script == Script.Inherited)
            script = before;
        // A space between two foreign words is theirs.
        if (last is { } font && Text[i] is ' ' && font.Face.Has(' '))
            return (font, script);
        if (Fonts.Covers(own.Face, cluster) || Fonts.Fallback(cluster, own) is not { } face)
            return (own, script);
        return (own with { Face = face }, script);
    }

    void Add(int start, int end, byte level, TextLook look, FontChoice font, Script script)
    {
        int first = Glyphs.Count;
        if (look.Icon is { } icon)
        {
            Widths[start] = look.Size * IconHeight * icon.Size.X / Math.Max(1, icon.Size.Y);
            Runs.Add(new TextRun(start, end, level, look, font, first, first));
            return;
        }
        font.Face.Shape(Text, start, end - start, (level & 1) == 1, script, Glyphs);
        Runs.Add(new TextRun(start, end, level, look, font, first, Glyphs.Count));

        for (int i = first; i < Glyphs.Count; i++)
        {
            var glyph = Glyphs[i];
            if (evenDigits && char.IsAsciiDigit(Text[glyph.Character]))
            {
                float room = font.Face.DigitWidth;
                Glyphs[i] = glyph = glyph with { Advance = room, X = glyph.X + (room - glyph.Advance) / 2 };
            }
            Widths[glyph.Character] += glyph.Advance * look.Size;
        }
        // A glyph for several letters: each takes its part, so that a caret finds a place between them.
        for (int i = start; i < end; )
        {
            int next = i + 1;
            while (
                next < end
                && Widths[next] == 0
                && !Characters.Extends(Text, next)
                && !Characters.IsIgnorable(Text[next])
            )
                next++;
            float each = Widths[i] / (next - i);
            Widths.AsSpan(i, next - i).Fill(each);
            i = next;
        }
        if (Spacing != 0)
            for (int i = start; i < end; i = Characters.End(Text, i))
                Widths[i] += Spacing;
    }

    /// <summary>Of an icon, to the size of the letters around it.</summary>
    public const float IconHeight = 1.1f;
}
