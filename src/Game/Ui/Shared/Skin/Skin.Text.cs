using System.Numerics;

namespace Tarnhook.Ui.Shared;

public static partial class Skin
{
    /// <summary>
    /// The text styles. On panels they stand as they are; over pictures and on buttons they get an edge with
    /// <see cref="SkinText.Edged"/>. All shrink to their box; <c>ToLeft</c> and
    /// <c>ToRight</c> align them.
    /// </summary>
    public static class Text
    {
        /// <summary>The number that a screen is about.</summary>
        public static readonly TextStyle Hero = Style("heavy", 132, Sun);
        public static readonly TextStyle Praise = Style("heavy", 84, Colour.Hex("#FFE27A")).Edged();
        public static readonly TextStyle FishName = Style("heavy", 84, Cream);
        public static readonly TextStyle Title = Style("heavy", 60, Cream);
        public static readonly TextStyle Heading = Style("heavy", 42, Cream);
        public static readonly TextStyle Button = Style("", 40, Colour.Hex("#FFFDF2"), bold: true);
        public static readonly TextStyle Value = Style("", 38, Cream, bold: true);
        public static readonly TextStyle Label = Style("", 28, Quiet);
        public static readonly TextStyle Body = Style("light", 32, Cream) with { Wrap = true };
        public static readonly TextStyle Small = Style("", 24, Cream, bold: true);
        public static readonly TextStyle OnPaper = Style("", 28, Skin.OnPaper) with { Wrap = true };

        static TextStyle Style(string font, float size, Colour colour, bool bold = false) =>
            new()
            {
                Font = font,
                Size = size,
                MinSize = Math.Max(14, size * 0.4f),
                Colour = colour,
                Bold = bold,
                Wrap = false,
            };
    }
}

/// <summary>Variations of a text style.</summary>
public static class SkinText
{
    extension(TextStyle style)
    {
        /// <summary>With an outline and a short shadow, for text over pictures and on buttons.</summary>
        public TextStyle Edged(Colour? edge = null) =>
            style with
            {
                Outline = style.Size * 0.075f + 0.75f,
                OutlineColour = edge ?? Skin.Ink,
                Shadow = new Vector2(0, -style.Size * 0.055f),
                ShadowColour = edge ?? Skin.Ink,
            };

        public TextStyle ToLeft => style with { Align = new Vector2(0, style.Align.Y) };
        public TextStyle ToRight => style with { Align = new Vector2(1, style.Align.Y) };

        /// <summary>In another size, with everything that belongs to it.</summary>
        public TextStyle Sized(float size) =>
            style with
            {
                Size = size,
                MinSize = Math.Min(style.MinSize, size),
                Outline = style.Outline > 0 ? size * 0.075f + 0.75f : 0,
                Shadow = style.Shadow * (size / style.Size),
                ShadowSpread = style.ShadowSpread * (size / style.Size),
            };

        public TextStyle In(Colour colour) => style with { Colour = colour };
    }
}
