namespace Tarnhook.Engine;

/// <summary>Fonts by name, from files that come with the program.</summary>
public static class Fonts
{
    static readonly Dictionary<string, Family> ByName = [];
    static readonly List<FontFace> Fallbacks = [];
    static readonly HashSet<string> Missed = [];
    static Family? first;
    static volatile bool lookedForOwn;
    static readonly Lock Gate = new();

    /// <summary>Changes when a text could look different with the fonts there are now.</summary>
    internal static int Version { get; private set; }

    /// <summary>The first one added is what texts without a font use.</summary>
    public static void Add(string name, string regular, string? bold = null, string? italic = null)
    {
        if (FontFace.Open(regular) is not { } face)
            return;
        var family = new Family(face, FontFace.Open(bold), FontFace.Open(italic));
        ByName[name] = family;
        first ??= family;
        Version++;
    }

    /// <summary>Asked for characters that the text's own font lacks: of those that have them the one nearest in weight.</summary>
    public static void AddFallback(string file)
    {
        if (FontFace.Open(file) is not { } face || Fallbacks.Contains(face))
            return;
        Fallbacks.Add(face);
        Version++;
    }

    public static void RemoveFallback(string file)
    {
        if (Fallbacks.RemoveAll(face => face.Source == file) > 0)
            Version++;
    }

    public static bool Has(string font, int codePoint, bool fallbacks) =>
        Find(font) is { } family && family.Regular.Has(codePoint)
        || fallbacks && Fallbacks.Exists(f => f.Has(codePoint));

    /// <summary>No letter of it would come out as an empty box.</summary>
    public static bool CanWrite(string text)
    {
        foreach (var rune in text.EnumerateRunes())
            if (!Has("", rune.Value, true) && !Characters.IsIgnorable(rune.Value))
                return false;
        return true;
    }

    /// <summary>The face for a text, and whether it must be made bold or slanted by drawing.</summary>
    internal static FontChoice? Choose(string font, bool bold, bool italic)
    {
        if (Find(font) is not { } family)
            return null;
        return (bold, italic) switch
        {
            (true, _) when family.Bold is { } face => new FontChoice(face, false, italic),
            (_, true) when family.Italic is { } face => new FontChoice(face, bold, false),
            _ => new FontChoice(family.Regular, bold, italic),
        };
    }

    /// <summary>One that has them all, so that an accent comes from the same font as its letter.</summary>
    internal static FontFace? Fallback(ReadOnlySpan<char> cluster, FontChoice own)
    {
        FontFace? best = null;
        int weight = own.Face.Typeface.FontWeight,
            least = int.MaxValue;
        foreach (var face in Fallbacks)
        {
            int away = Math.Abs(face.Typeface.FontWeight - weight);
            if (away < least && Covers(face, cluster))
                (best, least) = (face, away);
        }
        return best;
    }

    internal static bool Covers(FontFace face, ReadOnlySpan<char> cluster)
    {
        int before = 0;
        foreach (var rune in cluster.EnumerateRunes())
        {
            // An accent can also be there as one glyph with its letter.
            if (
                !face.Has(rune.Value)
                && !Characters.IsIgnorable(rune.Value)
                && !(Characters.Unicode.TryCompose(before, rune.Value, out int whole) && face.Has(whole))
            )
                return false;
            before = rune.Value;
        }
        return true;
    }

    /// <summary>Opens those of the program on another thread, before the first text is drawn.</summary>
    internal static void ReadAhead() => Task.Run(() => Find(""));

    static Family? Find(string name)
    {
        if (!lookedForOwn)
            lock (Gate)
                if (!lookedForOwn && first is null)
                    AddOwn();
        if (ByName.TryGetValue(name, out var family))
            return family;
        if (name.Length > 0 && Missed.Add(name))
            EngineLog.Write(LogKind.Warning, $"There is no font '{name}'.");
        return first;
    }

    static void AddOwn()
    {
        if (ProgramFolder.Find("art/fonts") is { } folder)
            AddOwn(folder);
        lookedForOwn = true;
    }

    static void AddOwn(string folder)
    {
        Add("", Path.Combine(folder, "FiraSansCondensed-600.ttf"), Path.Combine(folder, "FiraSansCondensed-800.ttf"));
        Add("light", Path.Combine(folder, "FiraSansCondensed-500.ttf"));
        Add("heavy", Path.Combine(folder, "FiraSansCondensed-900.ttf"));
        // Emoji come last: where a font of letters has a sign too, that one fits the text better.
        string[] emoji = Directory.GetFiles(folder, "NotoEmoji*.ttf");
        foreach (string file in Directory.GetFiles(folder, "Noto*.ttf").Except(emoji).Order(StringComparer.Ordinal))
            AddFallback(file);
        Array.ForEach(emoji, AddFallback);
    }

    sealed record Family(FontFace Regular, FontFace? Bold, FontFace? Italic);
}

readonly record struct FontChoice(FontFace Face, bool Embolden, bool Slant);
