namespace Tarnhook.Localization;

/// <summary>The game's own codes of languages, and what the texts call them.</summary>
public static class PhraselHelper
{
    /// <summary>By the system's two letters, where the game's code differs from them.</summary>
    static readonly Dictionary<string, string> SystemLanguageToLanguageCode = new()
    {
        ["be"] = "by",
        ["id"] = "in",
        ["nb"] = "no",
        ["zh"] = "zh-s",
        ["zh_TW"] = "zh-t",
        ["zh_HK"] = "zh-t",
    };

    static readonly Dictionary<string, string> LanguageMap = new()
    {
        ["en"] = "en-us",
        ["en-gb"] = "en-us",
        ["pt"] = "br",
    };

    static readonly Dictionary<string, string> HvnPhraselLanguageMap = new()
    {
        ["ar"] = "ar-AE",
        ["cs"] = "cs-CZ",
        ["da"] = "da-DK",
        ["de"] = "de-DE",
        ["el"] = "el-GR",
        ["en-us"] = "en-US",
        ["es"] = "es-ES",
        ["fi"] = "fi-FI",
        ["fr"] = "fr-FR",
        ["he"] = "he-IL",
        ["hu"] = "hu-HU",
        ["in"] = "id-ID",
        ["ir"] = "fa-IR",
        ["it"] = "it-IT",
        ["ja"] = "ja-JP",
        ["ko"] = "ko-KR",
        ["ms"] = "ms-MY",
        ["no"] = "nb-NO",
        ["pl"] = "pl-PL",
        ["br"] = "pt-BR",
        ["ro"] = "ro-RO",
        ["ru"] = "ru-RU",
        ["sv"] = "sv-SE",
        ["tr"] = "tr-TR",
        ["uk"] = "uk-UA",
        ["zh-s"] = "zh-CN",
        ["zh-t"] = "zh-TW",
        // Made up, for looking at windows: long words, and writing from right to left.
        ["en-xa"] = "en-XA",
        ["ar-xb"] = "ar-XB",
    };

    public static bool DefaultUseMetricSystem => true;

    /// <summary>English for a language that there can be no texts for.</summary>
    public static string SystemLanguage { get; } =
        MapToSupported(
            SystemLanguageToLanguageCode.GetValueOrDefault(Desktop.Locale)
                ?? SystemLanguageToLanguageCode.GetValueOrDefault(Desktop.Language, Desktop.Language)
        )
            is { } code
        && HvnPhraselLanguageMap.ContainsKey(code)
            ? code
            : PhraselManager.DefaultLanguage;

    public static string? MapToSupported(string? language) =>
        string.IsNullOrEmpty(language) ? null : LanguageMap.GetValueOrDefault(language, language);

    public static string ToHvnLanguage(string language)
    {
        if (HvnPhraselLanguageMap.TryGetValue(language, out var code))
            return code;
        Log.Warning(
            $"PhraselHelper Couldn't convert from TK language {language} to HVN language.",
            LogTags.PHRASEL_TAG
        );
        return language;
    }
}
