using System.Security.Cryptography;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Tarnhook.Design.Texts;

/// <summary>Writes each language as the game reads it, and the list of the languages.</summary>
static class TextFiles
{
    sealed record Language(string Code, string Name, string OwnName, Func<string, string>? MadeUp = null);

    static readonly Language[] languages =
    [
        new("en-US", "English", "English"),
        new("en-XA", "Long English", "Löönĝ Éñĝļîîšĥ", MadeUpLanguages.Lengthen),
        new("ar-XB", "Backward English", "احبدا", MadeUpLanguages.Arabicize),
    ];

    static readonly JsonSerializerOptions readable = new()
    {
        WriteIndented = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static void Write(TextTable english, string texts, string output, Report report)
    {
        Directory.CreateDirectory(Path.Combine(output, "Languages"));
        foreach (var language in languages)
            WriteJson(
                Path.Combine(output, "Languages", language.Code + ".txt"),
                Sentences(language, english, texts, report)
            );
        WriteJson(
            Path.Combine(output, "supportedLanguages.txt"),
            new
            {
                languages = languages.ToDictionary(
                    l => l.Code,
                    l => new
                    {
                        country_code = l.Code,
                        display_name = l.Name,
                        display_name_in_locale = l.OwnName,
                        language_name = l.Name,
                        language_name_in_locale = l.OwnName,
                    }
                ),
            }
        );
    }

    static object Sentences(Language language, TextTable english, string texts, Report report)
    {
        var sentences = english.All.ToDictionary();
        if (language.MadeUp is { } make)
            foreach (var (key, text) in english.All)
                sentences[key] = make(text);
        else if (language.Code != "en-US")
        {
            // What nobody has translated yet is shown in English.
            var translated = new TextTable();
            translated.AddFolder(Path.Combine(texts, language.Code), report);
            foreach (var (key, text) in translated.All)
                sentences[key] = text;
        }

        var print = SHA256.HashData(JsonSerializer.SerializeToUtf8Bytes(sentences));
        return new
        {
            version = Convert.ToHexStringLower(print.AsSpan(0, 8)),
            language = language.Code,
            sentences,
            diffs = Array.Empty<string>(),
        };
    }

    static void WriteJson(string file, object value) =>
        File.WriteAllBytes(file, JsonSerializer.SerializeToUtf8Bytes(value, readable));
}
