using System.Globalization;

namespace Tarnhook.Engine;

/// <summary>The direction of each character in a text that mixes scripts: even levels run right, odd ones left.</summary>
static class Bidi
{
    enum Kind : byte
    {
        Left,
        Right,
        Arabic,
        Number,
        ArabicNumber,
        Sign,
        Currency,
        Separator,
        Mark,
        Neutral,
    }

    /// <summary>Whether a paragraph begins at the right: its first letter decides.</summary>
    /// <param name="amongOthers">
    /// Those around it do, so it does too if it has any letter that runs left, or none at all: a sentence may begin with a
    /// foreign name.
    /// </param>
    public static bool StartsRight(ReadOnlySpan<char> text, bool amongOthers = false)
    {
        var hasLetters = false;
        for (int i = 0; i < text.Length; i++)
        {
            var kind = Of(text, i);
            if (kind is Kind.Right or Kind.Arabic)
                return true;
            if (kind != Kind.Left)
                continue;
            if (!amongOthers)
                return false;
            hasLetters = true;
        }
        return amongOthers && !hasLetters;
    }

    /// <summary>One level for each character of a paragraph.</summary>
    public static void Resolve(ReadOnlySpan<char> text, bool rightToLeft, Span<byte> levels)
    {
        byte own = rightToLeft ? (byte)1 : (byte)0;
        if (!rightToLeft && IsPlain(text))
        {
            levels.Fill(0);
            return;
        }
        var kinds = text.Length <= 512 ? stackalloc Kind[text.Length] : new Kind[text.Length];
        for (int i = 0; i < text.Length; i++)
            kinds[i] = IsOfInitial(text, i) ? Kind.Left : Of(text, i);
        ResolveNumbers(kinds, rightToLeft);
        ResolveNeutrals(kinds, rightToLeft);
        for (int i = 0; i < kinds.Length; i++)
            levels[i] = kinds[i] switch
            {
                Kind.Left => (byte)(own + own),
                Kind.Right => 1,
                _ => 2,
            };
    }

    /// <summary>Puts parts of a line, given in reading order, into the order in which they are seen from left to right.</summary>
    public static void Reorder<T>(List<T> parts, int first, Func<T, byte> level)
    {
        int highest = 0;
        for (int i = first; i < parts.Count; i++)
            highest = Math.Max(highest, level(parts[i]));
        for (; highest > 0; highest--)
        for (int i = first; i < parts.Count; i++)
        {
            int from = i;
            while (i < parts.Count && level(parts[i]) >= highest)
                i++;
            if (i > from + 1)
                parts.Reverse(from, i - from);
        }
    }

    // Numbers take their kind from the letters before them, signs theirs from the numbers beside them.
    static void ResolveNumbers(Span<Kind> kinds, bool rightToLeft)
    {
        Kind before = rightToLeft ? Kind.Right : Kind.Left,
            letter = before;
        for (int i = 0; i < kinds.Length; i++)
        {
            if (kinds[i] == Kind.Mark)
                kinds[i] = before;
            else if (kinds[i] is Kind.Left or Kind.Right or Kind.Arabic)
                letter = kinds[i];
            else if (kinds[i] == Kind.Number && letter == Kind.Arabic)
                kinds[i] = Kind.ArabicNumber;
            before = kinds[i];
        }

        for (int i = 1; i < kinds.Length - 1; i++)
            if (
                kinds[i - 1] == kinds[i + 1]
                && (
                    kinds[i] is Kind.Separator && kinds[i - 1] is Kind.Number or Kind.ArabicNumber
                    || kinds[i] is Kind.Sign && kinds[i - 1] is Kind.Number
                )
            )
                kinds[i] = kinds[i - 1];

        for (int i = 0; i < kinds.Length; i++)
        {
            if (kinds[i] != Kind.Currency)
                continue;
            int from = i;
            while (i < kinds.Length && kinds[i] == Kind.Currency)
                i++;
            bool beside = from > 0 && kinds[from - 1] == Kind.Number || i < kinds.Length && kinds[i] == Kind.Number;
            kinds[from..i].Fill(beside ? Kind.Number : Kind.Neutral);
        }

        letter = rightToLeft ? Kind.Right : Kind.Left;
        for (int i = 0; i < kinds.Length; i++)
        {
            if (kinds[i] is Kind.Sign or Kind.Separator)
                kinds[i] = Kind.Neutral;
            else if (kinds[i] == Kind.Arabic)
                letter = kinds[i] = Kind.Right;
            else if (kinds[i] is Kind.Left or Kind.Right)
                letter = kinds[i];
            // After Latin letters a number is part of them.
            else if (kinds[i] == Kind.Number && letter == Kind.Left)
                kinds[i] = Kind.Left;
        }
    }

    // What stands between two parts of one direction belongs to them, the rest to the paragraph.
    static void ResolveNeutrals(Span<Kind> kinds, bool rightToLeft)
    {
        var own = rightToLeft ? Kind.Right : Kind.Left;
        for (int i = 0; i < kinds.Length; i++)
        {
            if (kinds[i] != Kind.Neutral)
                continue;
            int from = i;
            while (i < kinds.Length && kinds[i] == Kind.Neutral)
                i++;
            var before = from == 0 ? own : Way(kinds[from - 1]);
            var after = i == kinds.Length ? own : Way(kinds[i]);
            kinds[from..i].Fill(before == after ? before : own);
        }

        static Kind Way(Kind kind) => kind == Kind.Left ? Kind.Left : Kind.Right;
    }

    /// <summary>The point of "Yuki S." belongs to the name, also where the sentence runs the other way.</summary>
    static bool IsOfInitial(ReadOnlySpan<char> text, int i) =>
        text[i] == '.'
        && i > 0
        && char.IsUpper(text[i - 1])
        && Of(text[i - 1]) == Kind.Left
        && (i == 1 || text[i - 2] == ' ');

    static bool IsPlain(ReadOnlySpan<char> text)
    {
        foreach (char c in text)
            if (c >= '\u0590' && Of(c) is Kind.Right or Kind.Arabic or Kind.ArabicNumber || char.IsSurrogate(c))
                return false;
        return true;
    }

    static Kind Of(ReadOnlySpan<char> text, int i)
    {
        char c = text[i];
        if (!char.IsSurrogate(c))
            return Of(c);
        int high = char.IsHighSurrogate(c) ? i : i - 1;
        if (high < 0 || high + 1 >= text.Length || !char.IsSurrogatePair(text[high], text[high + 1]))
            return Kind.Neutral;
        int code = char.ConvertToUtf32(text[high], text[high + 1]);
        return code is >= 0x10800 and <= 0x10FFF or >= 0x1E800 and <= 0x1EFFF ? Kind.Right
            : CharUnicodeInfo.GetUnicodeCategory(code) <= UnicodeCategory.OtherLetter ? Kind.Left
            : Kind.Neutral;
    }

    static Kind Of(char c) =>
        c switch
        {
            >= '0' and <= '9' or >= '\u06F0' and <= '\u06F9' => Kind.Number,
            >= '\u0660' and <= '\u0669' or '\u066B' or '\u066C' => Kind.ArabicNumber,
            // "3 of 7" keeps its order in Arabic numbers, as dates do there.
            '+' or '-' or '\u2212' or '/' => Kind.Sign,
            '#' or '$' or '%' or '°' or '£' or '€' or '\u066A' => Kind.Currency,
            ',' or '.' or ':' or '\u00A0' => Kind.Separator,
            '\u200E' => Kind.Left,
            '\u200F' => Kind.Right,
            '\u061C' => Kind.Arabic,
            _ when Characters.IsIgnorable(c) => Kind.Mark,
            _ => char.GetUnicodeCategory(c) switch
            {
                UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark => Kind.Mark,
                _ when c is >= '\u0590' and <= '\u05FF' or >= '\u07C0' and <= '\u085F' or >= '\uFB1D' and <= '\uFB4F' =>
                    Kind.Right,
                _ when c
                        is >= '\u0600'
                            and <= '\u07BF'
                            or >= '\u0860'
                            and <= '\u08FF'
                            or >= '\uFB50'
                            and <= '\uFDFF'
                            or >= '\uFE70'
                            and <= '\uFEFE' => Kind.Arabic,
                <= UnicodeCategory.OtherLetter
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.LetterNumber => Kind.Left,
                _ => Kind.Neutral,
            },
        };
}
