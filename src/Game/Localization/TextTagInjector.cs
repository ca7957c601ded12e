using System.Text.RegularExpressions;

namespace Tarnhook.Localization;

/// <summary>
/// Texts that only the running game knows: translators write [put:clan.name] or [put:price:worm,3], and whoever has set that
/// name says what stands there.
/// </summary>
public static partial class TextTagInjector
{
    static readonly Dictionary<string, Func<IReadOnlyList<string>, string>> map = [];

    /// <summary>The last one counts.</summary>
    public static void SetMapping(string tagId, Func<IReadOnlyList<string>, string> callback) => map[tagId] = callback;

    public static string GetInjectedText(string id, IReadOnlyList<string> args) =>
        map.TryGetValue(id, out var callback) ? callback(args) : $"(missing callback: {id})";

    internal static string Fill(string text) =>
        !text.Contains("[put:")
            ? text
            : Tags()
                .Replace(
                    text,
                    static tag =>
                        GetInjectedText(
                            tag.Groups[1].Value,
                            tag.Groups[2].Success ? tag.Groups[2].Value.Split(',', StringSplitOptions.TrimEntries) : []
                        )
                );

    [GeneratedRegex(@"\[put:([^]:]+)(?::([^]]*))?\]")]
    private static partial Regex Tags();
}
