using System.Text.RegularExpressions;

namespace Tarnhook.Localization;

/// <summary>Bold and italic as translators write them: [b]…[/b] and [i]…[/i].</summary>
static partial class BracketTags
{
    /// <summary>Turns them into the tags that labels know. Where they do not match, they stay as they are.</summary>
    public static string Replace(string text)
    {
        if (!text.Contains('['))
            return text;
        var open = new Stack<char>();
        foreach (Match tag in Tags().Matches(text))
        {
            var letter = char.ToLowerInvariant(tag.ValueSpan[^2]);
            if (tag.Length == 3)
                open.Push(letter);
            else if (!open.TryPop(out var last) || last != letter)
                return text;
        }
        return open.Count > 0 ? text : Tags().Replace(text, static tag => $"<{tag.Value[1..^1].ToLowerInvariant()}>");
    }

    [GeneratedRegex(@"\[/?[bi]\]", RegexOptions.IgnoreCase)]
    private static partial Regex Tags();
}
