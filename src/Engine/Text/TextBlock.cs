using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>A line of a text: which characters, and its box in the label's space, whose origin is the upper left corner and whose y runs down.</summary>
public readonly record struct TextLine(int Start, int Length, Rect Box);

/// <summary>A text set in lines.</summary>
public sealed class TextBlock
{
    internal TextBlock(string text, float fontSize, Vector2 size, IReadOnlyList<TextLine> lines) =>
        (Text, FontSize, Size, Lines) = (text, fontSize, size, lines);

    public float FontSize { get; }
    public Vector2 Size { get; }
    public IReadOnlyList<TextLine> Lines { get; }

    internal string Text { get; }

    public Rect GlyphBox(int character)
    {
        foreach (var line in Lines)
            if (character >= line.Start && character < line.Start + line.Length)
            {
                float each = line.Box.Width / line.Length;
                return line.Box with { X = line.Box.X + each * (character - line.Start), Width = each };
            }
        return default;
    }

    public int CharacterAt(Vector2 p)
    {
        foreach (var line in Lines)
            if (p.Y < line.Box.YMax && line.Box.Width > 0)
                return line.Start
                    + Math.Clamp((int)((p.X - line.Box.X) / line.Box.Width * line.Length), 0, line.Length);
        return Text.Length;
    }
}

/// <summary>Pictures that stand in texts as <c>&lt;sprite name=star&gt;</c>.</summary>
public static class TextIcons
{
    static readonly Dictionary<string, Art> Known = [];

    public static void Add(string name, Art art) => Known[name] = art;

    internal static Art? Find(string name) => Known.GetValueOrDefault(name);
}
