using System.Globalization;
using System.Text;

namespace Tarnhook.Engine;

/// <summary>How a part of a text differs from the style of the whole.</summary>
readonly record struct TextLook(
    string? Font = null,
    bool Bold = false,
    bool Italic = false,
    Colour? Colour = null,
    float Size = 1,
    Art? Icon = null
)
{
    public static TextLook Plain { get; } = new(Size: 1);
}

/// <summary>A text without its tags, and what they said.</summary>
sealed class RichText
{
    /// <summary>Takes no room: each character keeps its place in the text.</summary>
    const char Nothing = '\u2060';

    readonly List<(int Start, TextLook Look)> parts = [];

    RichText(string plain) => Plain = plain;

    public string Plain { get; private set; }

    /// <summary>Each part reaches to the next one.</summary>
    public IReadOnlyList<(int Start, TextLook Look)> Parts => parts;

    /// <param name="size">The size of the whole, for sizes given in units.</param>
    public static RichText Read(string source, float size, bool upper)
    {
        if (!source.Contains('<') && !source.Contains('\r'))
            return new RichText(upper ? source.ToUpperInvariant() : source) { parts = { (0, TextLook.Plain) } };

        var plain = new StringBuilder(source.Length);
        var rich = new RichText("");
        var open = new Stack<(string Name, TextLook Before)>();
        var look = TextLook.Plain;
        rich.parts.Add((0, look));
        for (int i = 0; i < source.Length; i++)
        {
            if (source[i] == '\r')
                continue;
            int end = source[i] == '<' ? source.IndexOf('>', i) : -1;
            if (end < 0 || !rich.Apply(source.AsSpan(i + 1, end - i - 1), size, open, ref look, plain))
                plain.Append(upper ? char.ToUpperInvariant(source[i]) : source[i]);
            else
                i = end;
        }
        rich.Plain = plain.ToString();
        return rich;
    }

    /// <summary>For languages that are read from right to left: arrows point on, and numbers have signs of their own.</summary>
    /// <param name="zero">The first of ten.</param>
    public void TurnAround(char zero) =>
        Plain = string.Create(
            Plain.Length,
            (Plain, zero),
            static (to, from) =>
            {
                for (int i = 0; i < to.Length; i++)
                    to[i] = from.Plain[i] switch
                    {
                        '→' => '←',
                        // Beside a number it would be one more zero, so a comma takes its place, close behind the word,
                        // and of the room around it a single space is left.
                        ' ' when IsBeforeDot(from.Plain, i) => '،',
                        '·' => i > 0 && from.Plain[i - 1] == ' ' ? Nothing : '،',
                        ' ' when IsRoomAroundDot(from.Plain, i) => Nothing,
                        // Behind a word in these letters, or a number.
                        ',' when i > 0 && from.Plain[i - 1] is >= '\u0600' and < '\u0700' => '،',
                        ',' when EndsNumber(from.Plain, i) => '،',
                        // For a name that nobody knows yet.
                        '?' when to.Length == 1 => '؟',
                        >= '0' and <= '9' and var digit when !IsInCode(from.Plain, i) => (char)(
                            from.zero + digit - '0'
                        ),
                        var other => other,
                    };
            }
        );

    /// <summary>The first of the spaces before a dot.</summary>
    static bool IsBeforeDot(string text, int at) =>
        at > 0 && text[at - 1] != ' ' && text.AsSpan(at).TrimStart(' ') is ['·', ..];

    static bool IsRoomAroundDot(string text, int at)
    {
        var after = text.AsSpan(at + 1);
        return after.TrimStart(' ') is ['·', ..] || after is [' ', ..] && text.AsSpan(0, at).TrimEnd(' ') is [.., '·'];
    }

    /// <summary>Whether it stands between a number and the next word, not between digits or after a name.</summary>
    static bool EndsNumber(string text, int at) =>
        at > 0
        && char.IsAsciiDigit(text[at - 1])
        && at + 1 < text.Length
        && text[at + 1] == ' '
        && !IsInCode(text, at - 1);

    /// <summary>Codes are typed as they stand, and names such as "Leila 77" written so. One letter alone is a unit.</summary>
    static bool IsInCode(string text, int at)
    {
        int start = at,
            letters = 0;
        while (start > 0 && char.IsAsciiLetterOrDigit(text[start - 1]))
            start--;
        if (start > 1 && text[start - 1] == ' ' && char.IsAsciiLetter(text[start - 2]))
            return IsInCode(text, start - 2);
        for (int i = start; i < text.Length && char.IsAsciiLetterOrDigit(text[i]); i++)
            if (char.IsAsciiLetter(text[i]))
                letters++;
        return letters > 1;
    }

    /// <summary>The same look for another text, of which the first characters and the last are from this one.</summary>
    public RichText Cut(int start, int end, string between)
    {
        var cut = new RichText(string.Concat(Plain.AsSpan(0, start), between, Plain.AsSpan(end)));
        int shift = start + between.Length - end;
        foreach (var (at, look) in parts)
            if (at < start)
                cut.parts.Add((at, look));
        // What follows an icon says how the letters around it look.
        int letter = start;
        while (LookAt(letter).Icon is not null)
            letter++;
        cut.parts.Add((start, LookAt(letter)));
        cut.parts.Add((start + between.Length, LookAt(end)));
        foreach (var (at, look) in parts)
            if (at > end)
                cut.parts.Add((at + shift, look));
        return cut;
    }

    TextLook LookAt(int character)
    {
        var found = parts[0].Look;
        foreach (var (at, look) in parts)
            if (at <= character)
                found = look;
        return found;
    }

    /// <summary>False for what is no tag, and is shown as written.</summary>
    bool Apply(
        ReadOnlySpan<char> tag,
        float size,
        Stack<(string Name, TextLook Before)> open,
        ref TextLook look,
        StringBuilder plain
    )
    {
        if (tag is "br" or "br/")
        {
            plain.Append('\n');
            return true;
        }
        if (tag.StartsWith("sprite "))
        {
            AddIcon(tag[7..], look, plain);
            return true;
        }
        if (tag.StartsWith("/"))
        {
            if (open.Count == 0 || !tag[1..].SequenceEqual(open.Peek().Name))
                return false;
            look = open.Pop().Before;
        }
        else
        {
            int equals = tag.IndexOf('=');
            var name = equals < 0 ? tag : tag[..equals];
            string value = equals < 0 ? "" : tag[(equals + 1)..].Trim("\"' ").ToString();
            TextLook? next = name switch
            {
                "b" when equals < 0 => look with { Bold = true },
                "i" when equals < 0 => look with { Italic = true },
                "color" when value.Length > 0 => look with { Colour = Colour.Hex(value) },
                "font" when value.Length > 0 => look with { Font = value },
                "size" when ReadSize(value, size, look.Size) is { } factor => look with { Size = factor },
                _ => null,
            };
            if (next is not { } changed)
                return false;
            open.Push((name.ToString(), look));
            look = changed;
        }
        Begin(look, plain.Length);
        return true;
    }

    void AddIcon(ReadOnlySpan<char> words, TextLook look, StringBuilder plain)
    {
        string name = "";
        Colour? tint = null;
        foreach (var range in words.Split(' '))
        {
            var word = words[range];
            int equals = word.IndexOf('=');
            if (equals < 0)
                continue;
            var value = word[(equals + 1)..].Trim("\"'");
            if (word[..equals] is "name")
                name = value.ToString();
            else if (word[..equals] is "tint" or "color")
                tint = Colour.Hex(value.ToString());
        }
        if (TextIcons.Find(name) is not { } icon)
            return;
        Begin(look with { Icon = icon, Colour = tint ?? Colour.White }, plain.Length);
        plain.Append(Characters.Object);
        Begin(look, plain.Length);
    }

    void Begin(TextLook look, int at)
    {
        if (parts[^1].Start == at)
            parts.RemoveAt(parts.Count - 1);
        parts.Add((at, look));
    }

    static float? ReadSize(string value, float whole, float now)
    {
        bool percent = value.EndsWith('%');
        if (
            !float.TryParse(
                value.AsSpan().TrimEnd('%'),
                NumberStyles.Float,
                CultureInfo.InvariantCulture,
                out float number
            )
        )
            return null;
        return Math.Clamp(percent ? now * number / 100 : number / Math.Max(1, whole), 0.01f, 100);
    }
}
