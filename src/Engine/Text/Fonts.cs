using SkiaSharp;

namespace Tarnhook.Engine;

/// <summary>Fonts by name, from files that come with the program.</summary>
public static class Fonts
{
    static readonly Dictionary<string, SKTypeface[]> ByName = [];
    static readonly List<SKTypeface> Fallbacks = [];
    static readonly HashSet<string> Missed = [];

    /// <summary>The first one added is what texts without a font use.</summary>
    public static void Add(string name, string regular, string? bold = null, string? italic = null)
    {
        if (Read(regular) is not { } face)
            return;
        ByName[name] = [face, Read(bold) ?? face, Read(italic) ?? face];
    }

    /// <summary>Asked for characters that the text's own font lacks, in the order added.</summary>
    public static void AddFallback(string file)
    {
        if (Read(file) is { } face)
            Fallbacks.Add(face);
    }

    public static bool Has(string font, int codePoint, bool fallbacks) =>
        Covers(Find(font, false, false), codePoint) || fallbacks && Fallbacks.Exists(f => Covers(f, codePoint));

    static bool Covers(SKTypeface face, int codePoint)
    {
        using var font = face.ToFont();
        return font.ContainsGlyph(codePoint);
    }

    internal static SKTypeface Find(string name, bool bold, bool italic)
    {
        if (ByName.Count == 0)
            AddOwn();
        if (!ByName.TryGetValue(name, out var faces))
        {
            if (name.Length > 0 && Missed.Add(name))
                EngineLog.Write(LogKind.Warning, $"There is no font '{name}'.");
            if (ByName.Count == 0)
                return SKTypeface.Default;
            faces = ByName.Values.First();
        }
        return faces[
            bold ? 1
            : italic ? 2
            : 0
        ];
    }

    // The fonts beside the program, or in the sources above it.
    static void AddOwn()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            string folder = Path.Combine(at.FullName, "art", "fonts");
            if (!Directory.Exists(folder))
                continue;
            Add(
                "",
                Path.Combine(folder, "FiraSansCondensed-600.ttf"),
                Path.Combine(folder, "FiraSansCondensed-800.ttf")
            );
            AddFallback(Path.Combine(folder, "NotoSans-Regular.ttf"));
            AddFallback(Path.Combine(folder, "NotoSansArabic-Regular.ttf"));
            return;
        }
    }

    static SKTypeface? Read(string? file)
    {
        if (file is null)
            return null;
        if (File.Exists(file) && SKTypeface.FromFile(file) is { } face)
            return face;
        EngineLog.Write(LogKind.Warning, $"No font could be read from {file}.");
        return null;
    }
}
