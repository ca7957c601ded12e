using System.Text.Json.Serialization;

namespace Tarnhook.Localization;

/// <summary>The texts of one language by id. A patch carries operations on an older set instead.</summary>
public struct Translations
{
    public static readonly Translations Default = new() { sentences = [] };

    public string? version;
    public string? language;
    public Dictionary<string, string>? sentences;
    public List<JsonPatchOperation>? diffs;

    [JsonIgnore]
    public readonly string? Version => version;

    [JsonIgnore]
    public readonly string? Language => language;

    [JsonIgnore]
    public readonly IReadOnlyDictionary<string, string> Sentences => sentences ?? [];

    [JsonIgnore]
    public readonly int Count => sentences?.Count ?? 0;

    /// <summary>Only the texts that the start needs.</summary>
    [JsonIgnore]
    public readonly bool AreFiltered =>
        version?.Contains(FilteredTranslations.FilterKeyword, StringComparison.Ordinal) == true;

    public readonly bool TryGetKey(string id, out string? translation)
    {
        translation = null;
        return sentences is not null && sentences.TryGetValue(id, out translation);
    }

    public override readonly string ToString() =>
        $"Version: {version}\nLanguage: {language}\nNumber of keys: {sentences?.Count}\nNumber of diffs: {diffs?.Count}";
}

/// <summary>One change that leads from an older set of texts to a newer one.</summary>
public struct JsonPatchOperation
{
    public string? op;
    public string? path;
    public string? value;
    public string? from;
}

/// <summary>The same few texts in several languages.</summary>
public readonly struct FilteredTranslations : IEnumerable<Translations>
{
    public const string FilterKeyword = "filtered";
    public static readonly FilteredTranslations Default = new("", []);

    readonly string _version;
    readonly Dictionary<string, Translations> _translations;

    public FilteredTranslations(string version, Dictionary<string, Dictionary<string, string>> translations)
    {
        _version = version;
        _translations = translations.ToDictionary(
            t => t.Key,
            t => new Translations
            {
                version = $"{FilterKeyword}_{version}",
                language = t.Key,
                sentences = t.Value,
            }
        );
    }

    public bool TryGetTranslations(string language, out Translations translations) =>
        _translations.TryGetValue(language, out translations);

    public IEnumerator<Translations> GetEnumerator() => _translations.Values.GetEnumerator();

    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();

    public override string ToString() => $"Version: {_version}\nNumber of languages: {_translations.Count}";
}

/// <summary>The languages that there are texts for.</summary>
public struct LanguageCollection
{
    public static readonly LanguageCollection Default = new() { _languages = [] };

    [JsonInclude, JsonPropertyName("languages")]
    internal Dictionary<string, LanguageHeader>? _languages;

    [JsonIgnore]
    public readonly int Count => _languages?.Count ?? 0;

    [JsonIgnore]
    public readonly IEnumerable<LanguageHeader> Languages => _languages?.Values ?? Enumerable.Empty<LanguageHeader>();

    public readonly bool TryGetLanguage(string countryCode, out LanguageHeader languageHeader)
    {
        languageHeader = default;
        return _languages is not null && _languages.TryGetValue(countryCode, out languageHeader);
    }

    public readonly bool ContainsLanguage(string countryCode) => TryGetLanguage(countryCode, out _);

    public override readonly string ToString() =>
        $"Number of languages: {Count}" + string.Concat(Languages.Select(l => "\n" + l.DisplayName));
}

/// <summary>How a language is called, in English and in itself.</summary>
public struct LanguageHeader
{
    [JsonPropertyName("country_code")]
    public string? CountryCode { get; set; }

    [JsonPropertyName("display_name")]
    public string? DisplayName { get; set; }

    [JsonPropertyName("display_name_in_locale")]
    public string? DisplayNameInLocale { get; set; }

    [JsonPropertyName("language_name")]
    public string? LanguageName { get; set; }

    [JsonPropertyName("language_name_in_locale")]
    public string? LanguageNameInLocale { get; set; }
}
