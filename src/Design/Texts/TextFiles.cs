using System.Security.Cryptography;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Tarnhook.Design.Texts;

/// <summary>Writes each language as the game reads it, and the list of the languages.</summary>
public sealed class TextFiles
{
    sealed record Language(string Code, string Name, string OwnName, Func<string, string>? MadeUp = null);

    static readonly Language[] languages =
    [
        new("en-US", "English", "English"),
        new("de-DE", "German", "Deutsch"),
        new("ar-AE", "Arabic", "العربية"),
        new("en-XA", "Long English", "Löönĝ Éñĝļîîšĥ", MadeUpLanguages.Lengthen),
        new("ar-XB", "Backward English", "احبدا", MadeUpLanguages.Arabicize),
    ];

    static readonly JsonSerializerOptions readable = new()
    {
        WriteIndented = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    readonly List<(Language Language, Dictionary<string, string> Sentences)> all = [];

    /// <summary>Puts the languages together from the English texts and the translations beside them.</summary>
    public TextFiles(TextTable english, string texts, Report report)
    {
        foreach (var language in languages)
            all.Add((language, Sentences(language, english, texts, report)));
    }

    public void Write(string output)
    {
        Directory.CreateDirectory(Path.Combine(output, "Languages"));
        foreach (var (language, sentences) in all)
        {
            var print = SHA256.HashData(JsonSerializer.SerializeToUtf8Bytes(sentences));
            WriteJson(
                Path.Combine(output, "Languages", language.Code + ".txt"),
                new
                {
                    version = Convert.ToHexStringLower(print.AsSpan(0, 8)),
                    language = language.Code,
                    sentences,
                    diffs = Array.Empty<string>(),
                }
            );
        }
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

    static Dictionary<string, string> Sentences(Language language, TextTable english, string texts, Report report)
    {
        var sentences = english.All.ToDictionary();
        if (language.MadeUp is { } make)
            foreach (var (key, text) in english.All)
                sentences[key] = make(text);
        else if (language.Code != "en-US")
        {
            var folder = Path.Combine(texts, language.Code);
            var translated = new TextTable();
            translated.AddFolder(folder, report);
            TranslationCheck.Check(english, translated, folder, report);
            // What nobody has translated yet is shown in English.
            foreach (var (key, text) in translated.All)
                sentences[key] = text;
        }
        foreach (var (key, text) in sentences)
            sentences[key] = english.WithNumbers(text, () => $"{language.Code}, {key}", report);
        return sentences;
    }

    static void WriteJson(string file, object value) =>
        File.WriteAllBytes(file, JsonSerializer.SerializeToUtf8Bytes(value, readable));
}
