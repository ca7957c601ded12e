using System.Globalization;
using HarfBuzzSharp;

namespace Tarnhook.Engine;

/// <summary>What the text engine has to know of single characters.</summary>
static class Characters
{
    public const char Object = '\uFFFC';

    public static UnicodeFunctions Unicode { get; } = UnicodeFunctions.Default;

    public static Script ScriptOf(int codePoint) =>
        codePoint >= 0x80 ? Unicode.GetScript(codePoint)
        : char.IsAsciiLetter((char)codePoint) ? Script.Latin
        : Script.Common;

    /// <summary>Belongs to the character before it: accents, second halves, joiners, the colour of a hand, half a flag.</summary>
    public static bool Extends(string text, int i) =>
        i > 0
        && text[i] >= '\u0300'
        && (
            char.IsLowSurrogate(text[i]) && char.IsHighSurrogate(text[i - 1])
            || text[i] is '\u200D' or >= '\uFE00' and <= '\uFE0F'
            || text[i - 1] == '\u200D'
            || text.AsSpan(i) is ['\uD83C', >= '\uDFFB' and <= '\uDFFF', ..]
            || IsFlagLetter(text, i) && FlagLettersBefore(text, i) % 2 == 1
            || char.GetUnicodeCategory(text, i) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark
        );

    /// <summary>Two of them are the flag of a country.</summary>
    static bool IsFlagLetter(string text, int i) =>
        i >= 0 && text.AsSpan(i) is ['\uD83C', >= '\uDDE6' and <= '\uDDFF', ..];

    static int FlagLettersBefore(string text, int i)
    {
        int count = 0;
        while (IsFlagLetter(text, i - 2 * (count + 1)))
            count++;
        return count;
    }

    /// <summary>Where the character that holds this place ends.</summary>
    public static int End(string text, int i)
    {
        do i++;
        while (i < text.Length && Extends(text, i));
        return i;
    }

    /// <summary>Steers the text and is never seen.</summary>
    public static bool IsIgnorable(int codePoint) =>
        codePoint
            is 0x00AD
                or 0x061C
                or 0x200B
                or 0x200C
                or 0x200D
                or 0x200E
                or 0x200F
                or (>= 0x202A and <= 0x202E)
                or (>= 0x2060 and <= 0x206F)
                or (>= 0xFE00 and <= 0xFE0F)
                or 0xFEFF;

    /// <summary>Written without spaces, so that a line can end after nearly every character.</summary>
    public static bool IsEastAsian(char c) =>
        c is >= '\u2E80' and <= '\u9FFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFFEF'
        || char.IsHighSurrogate(c) && c is >= '\uD840' and <= '\uD888';

    /// <summary>For each place whether a new line may begin there.</summary>
    public static bool[] FindBreaks(string text)
    {
        var breaks = new bool[text.Length + 1];
        for (int i = 1; i < text.Length; i++)
            breaks[i] = !Extends(text, i) && CanBreak(text, i);
        return breaks;
    }

    static bool CanBreak(string text, int i)
    {
        char before = text[i - 1],
            after = text[i];
        if (after is ' ' or '\u00A0' or '\u202F' or '\u2060' || before is '\u00A0' or '\u202F' or '\u2060')
            return false;
        if (before is ' ' or '\u200B' or '\u2003' or '\u3000')
            return true;
        // No line begins with what closes, none ends with what opens.
        if (NeverFirst.Contains(after) || NeverLast.Contains(before))
            return false;
        if (IsEastAsian(before) || IsEastAsian(after))
            return true;
        // Between the parts of a word, not before the digits of a negative number.
        return before is '-' or '\u2010' or '\u2013' or '\u2014' or '/'
            && i > 1
            && char.IsLetter(text[i - 2])
            && char.IsLetter(after);
    }

    const string NeverFirst = ")]}!?.,:;%»”’…、。」』）】！？，．：；ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
    const string NeverLast = "([{«“‘「『（【";
}
