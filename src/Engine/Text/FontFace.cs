using HarfBuzzSharp;
using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>One font file, for shaping and for painting. Its measures are parts of the font size.</summary>
sealed class FontFace
{
    static readonly Dictionary<string, FontFace?> Read = [];

    static readonly HarfBuzzSharp.Buffer Work = new();
    static readonly Language AnyLanguage = Language.Default;

    // One bit for each character of the basic plane: every text asks for each of its characters.
    readonly ulong[] asked = new ulong[1024],
        found = new ulong[1024];
    readonly Font shaper;
    readonly float unit;

    public string Source { get; }

    FontFace(string file, SKTypeface typeface)
    {
        Source = file;
        Typeface = typeface;
        using var blob = Blob.FromFile(file);
        using var face = new Face(blob, 0);
        unit = 1f / Math.Max(1, face.UnitsPerEm);
        shaper = new Font(face);
        shaper.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        shaper.SetFunctionsOpenType();
        if (shaper.TryGetNominalGlyph('0', out uint zero))
            DigitWidth = shaper.GetHorizontalGlyphAdvance(zero) * unit;
        if (shaper.TryGetHorizontalFontExtents(out var extents))
            (Ascent, Descent) = (extents.Ascender * unit, -extents.Descender * unit);
    }

    public SKTypeface Typeface { get; }
    public float Ascent { get; } = 0.8f;
    public float Descent { get; } = 0.2f;

    /// <summary>Of a 0.</summary>
    public float DigitWidth { get; }

    /// <summary>Null, and one warning, when it cannot be read.</summary>
    public static FontFace? Open(string? file)
    {
        if (file is null)
            return null;
        if (Read.TryGetValue(file, out var known))
            return known;
        var face = File.Exists(file) && SKTypeface.FromFile(file) is { } typeface ? new FontFace(file, typeface) : null;
        if (face is null)
            EngineLog.Write(LogKind.Warning, $"No font could be read from {file}.");
        Read.Add(file, face);
        return face;
    }

    public bool Has(int codePoint)
    {
        if (codePoint >= asked.Length * 64)
            return shaper.TryGetNominalGlyph(codePoint, out _);
        ulong bit = 1ul << (codePoint & 63);
        ref ulong known = ref asked[codePoint >> 6],
            there = ref found[codePoint >> 6];
        if ((known & bit) == 0)
        {
            known |= bit;
            if (shaper.TryGetNominalGlyph(codePoint, out _))
                there |= bit;
        }
        return (there & bit) != 0;
    }

    /// <summary>Turns characters of one script and direction into glyphs, in the order they are seen.</summary>
    public void Shape(ReadOnlySpan<char> text, int start, int length, bool rightToLeft, Script script, List<Glyph> into)
    {
        var buffer = Work;
        buffer.ClearContents();
        buffer.AddUtf16(text, start, length);
        buffer.Direction = rightToLeft ? Direction.RightToLeft : Direction.LeftToRight;
        buffer.Script = script;
        buffer.Language = AnyLanguage;
        shaper.Shape(buffer);
        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (int i = 0; i < infos.Length; i++)
            into.Add(
                new Glyph(
                    (ushort)infos[i].Codepoint,
                    (int)infos[i].Cluster,
                    places[i].XAdvance * unit,
                    places[i].XOffset * unit,
                    places[i].YOffset * unit
                )
            );
    }
}

/// <summary>A shape of a font, and the first character it stands for.</summary>
readonly record struct Glyph(ushort Id, int Character, float Advance, float X, float Y);
