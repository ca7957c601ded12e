using System.Text.RegularExpressions;

namespace Tarnhook.Design.Texts;

/// <summary>Holds a language against the English texts.</summary>
public static partial class TranslationCheck
{
    // Without the words that a number chooses from: "{0:point|points}".
    [GeneratedRegex(@"\{[^}:]*")]
    private static partial Regex Place { get; }

    /// <param name="folder">Where its files are.</param>
    public static void Check(TextTable english, TextTable translated, string folder, Report report)
    {
        var texts = english.All.ToDictionary();
        foreach (var (key, text) in translated.All)
            if (!texts.Remove(key, out var original))
                report.Error(translated.PlaceOf(key), $"there is no English text \"{key}\"");
            else if (!PlacesIn(text).SetEquals(PlacesIn(original)))
                report.Error(translated.PlaceOf(key), $"\"{key}\" has other {{places}} than in English: {original}");
        if (texts.Count > 0)
            report.Warning(
                folder,
                $"{texts.Count} texts show in English until they stand here: {string.Join(", ", texts.Keys)}"
            );
    }

    static HashSet<string> PlacesIn(string text) => [.. Place.Matches(text).Select(match => match.Value)];
}
