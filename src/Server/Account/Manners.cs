using System.Globalization;
using System.Text;
using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account;

/// <summary>Keeps the coarsest words out of what players write to each other.</summary>
public static class Manners
{
    static readonly string[] stems =
    [
        "fuck",
        "shit",
        "bitch",
        "cunt",
        "ashole",
        "whore",
        "slut",
        "wanker",
        "fick",
        "fotze",
        "scheise",
        "arschloch",
        "hure",
        "wichser",
    ];
    static readonly string[] endings = ["", "s", "er", "ers", "ing", "ed", "y", "e", "en", "n", "t"];

    static readonly HashSet<string> rude = [.. stems.SelectMany(_ => endings, (stem, ending) => Plain(stem + ending))];

    /// <summary>Only whole words count: Scunthorpe is a town, and shiitake a mushroom.</summary>
    public static bool IsAcceptable(string? text) =>
        !(text ?? "")
            .Split([.. " .,;:!?-_/()\"'\n\t"], StringSplitOptions.RemoveEmptyEntries)
            .Any(word => rude.Contains(Plain(word)));

    /// <summary>Without accents, doubled letters and figures that stand for letters.</summary>
    static string Plain(string word)
    {
        var plain = new StringBuilder();
        foreach (char letter in word.Replace("ß", "ss").ToLowerInvariant())
        {
            if (CharUnicodeInfo.GetUnicodeCategory(letter) == UnicodeCategory.NonSpacingMark)
                continue;
            char read = letter switch
            {
                '0' or (>= 'ò' and <= 'ö') => 'o',
                '1' or (>= 'ì' and <= 'ï') => 'i',
                '3' or (>= 'è' and <= 'ë') => 'e',
                '4' or '@' or (>= 'à' and <= 'å') => 'a',
                '5' or '$' => 's',
                >= 'ù' and <= 'ü' => 'u',
                'ç' => 'c',
                'ñ' => 'n',
                _ => letter,
            };
            if (plain.Length == 0 || plain[^1] != read)
                plain.Append(read);
        }
        return plain.ToString();
    }
}

public sealed class MannersHandler : Handler
{
    public CheckProfanityWordsReply Check(Player player, CheckProfanityWordsRequest request) =>
        new() { isAcceptable = Manners.IsAcceptable(request.message) };
}
