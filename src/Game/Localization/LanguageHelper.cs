/*
 * Maps the system's locale or language to the code of a translation, and tells which codes are
 * written from right to left. Both answers come from fixed tables.
 */
namespace Tarnhook.Localization;

/// <summary>Which texts suit the machine that the game runs on.</summary>
public static class LanguageHelper
{
    /// <summary>By what the system calls its language: the two letters, or with the region where that matters.</summary>
    static readonly Dictionary<string, string> SystemLanguageToLanguageCode = new()
    {
        ["ar"] = "ar-AE",
        ["zh"] = "zh-CN",
        ["zh_TW"] = "zh-TW",
        ["zh_HK"] = "zh-TW",
        ["cs"] = "cs-CZ",
        ["da"] = "da-DK",
        ["en"] = "en-US",
        ["fi"] = "fi-FI",
        ["fr"] = "fr-FR",
        ["de"] = "de-DE",
        ["el"] = "el-GR",
        ["he"] = "he-IL",
        ["hu"] = "hu-HU",
        ["id"] = "id-ID",
        ["it"] = "it-IT",
        ["ja"] = "ja-JP",
        ["ko"] = "ko-KR",
        ["ms"] = "ms-MY",
        ["nb"] = "nb-NO",
        ["no"] = "nb-NO",
        ["pl"] = "pl-PL",
        ["pt"] = "pt-BR",
        ["ro"] = "ro-RO",
        ["ru"] = "ru-RU",
        ["es"] = "es-ES",
        ["sv"] = "sv-SE",
        ["tr"] = "tr-TR",
        ["uk"] = "uk-UA",
    };

    static readonly HashSet<string> rightToLeft = ["ar-AE", "he-IL", "fa-IR", "dv-MV", "ku-TR", "ur-IN", "ar-XB"];

    /// <summary>
    /// The full locale is tried first, so "zh_TW" gives "zh-TW" rather than the "zh-CN" that plain
    /// "zh" would give. A locale such as "de_AT" is not in the table, so the language "de" decides
    /// and gives "de-DE". A language that is missing too gets the service's default.
    /// </summary>
    public static string GetSystemLanguageCode() =>
        SystemLanguageToLanguageCode.GetValueOrDefault(Desktop.Locale)
        ?? SystemLanguageToLanguageCode.GetValueOrDefault(Desktop.Language, LocalizationsService.DefaultLanguage);

    /// <summary>
    /// The match is exact, including case: "ar-AE" is found, "ar" is not.
    /// </summary>
    public static bool IsRightToLeft(string langCode) => rightToLeft.Contains(langCode);
}
