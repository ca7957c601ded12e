using System.Numerics;

namespace Tarnhook.Engine;

/// <summary>A font of pictures: where each letter lies in its texture, and how far the next one stands from it.</summary>
public sealed class FontInfo
{
    /// <summary>A texture of letters, and the text that describes them.</summary>
    public sealed record GlyphSource(string Description, Art Texture)
    {
        public PaintEffect? Shader { get; set; }
    }

    /// <summary>A picture that stands for a letter.</summary>
    public sealed record IconSource(int Id, string Code, Art Texture)
    {
        public float Scale { get; init; } = 1;
        public bool IsColorEnabled { get; init; }
        public Vector2 Offset { get; init; }
        public PaintEffect? Shader { get; set; }
    }

    /// <summary>With what letters are drawn; several share one.</summary>
    public sealed class Material(Art texture)
    {
        public Art Texture => texture;
        public PaintEffect? Shader { get; set; }
    }

    /// <param name="Uv">In the texture.</param>
    /// <param name="Geom">Seen from the pen.</param>
    public sealed record GlyphInfo(int Id, Rect Uv, Rect Geom, float Advance, Material Material)
    {
        /// <summary>It keeps its own colours, whatever the text has.</summary>
        public bool IsColorEnabled { get; init; }
    }

    public sealed record Kerning(int From, int To, float Amount);

    readonly Dictionary<int, GlyphInfo> glyphs = [];
    readonly ILookup<int, Kerning> kernings;

    public FontInfo(
        IEnumerable<GlyphSource> glyphSources,
        IEnumerable<IconSource> iconSources,
        IEnumerable<GlyphInfo> glyphs,
        IEnumerable<Kerning> kernings
    )
    {
        GlyphSources = [.. glyphSources];
        IconSources = [.. iconSources];
        foreach (var glyph in glyphs)
            this.glyphs[glyph.Id] = glyph;
        this.kernings = kernings.ToLookup(each => each.From);
    }

    public string Name { get; init; } = "";
    public Colour Color { get; init; } = Colour.White;
    public float FontSize { get; init; } = 1;
    public float Skew { get; init; }
    public float LineHeight { get; init; } = 1;
    public float BaseSize { get; init; } = 1;
    public IReadOnlyList<GlyphSource> GlyphSources { get; }
    public IReadOnlyList<IconSource> IconSources { get; }
    public IReadOnlyDictionary<int, GlyphInfo> Glyphs => glyphs;

    /// <summary>Of all its letters and pictures.</summary>
    public PaintEffect? Shader
    {
        get => GlyphSources.FirstOrDefault()?.Shader;
        set
        {
            foreach (var source in GlyphSources)
                source.Shader = value;
            foreach (var glyph in glyphs.Values)
                glyph.Material.Shader = value;
            foreach (var icon in IconSources)
                icon.Shader = value;
        }
    }

    /// <summary>By how much the second letter moves when it follows the first.</summary>
    public float GetKerning(int from, int to) => kernings[from].FirstOrDefault(each => each.To == to)?.Amount ?? 0;

    /// <summary>One that can be drawn otherwise. Letters that shared a material share its copy.</summary>
    public FontInfo Clone()
    {
        var materials = glyphs
            .Values.Select(glyph => glyph.Material)
            .Distinct()
            .ToDictionary(
                material => material,
                material => new Material(material.Texture) { Shader = material.Shader }
            );
        return new(
            GlyphSources.Select(source => source with { }),
            IconSources.Select(icon => icon with { }),
            glyphs.Values.Select(glyph => glyph with { Material = materials[glyph.Material] }),
            kernings.SelectMany(each => each)
        )
        {
            Name = Name,
            Color = Color,
            FontSize = FontSize,
            Skew = Skew,
            LineHeight = LineHeight,
            BaseSize = BaseSize,
        };
    }
}
