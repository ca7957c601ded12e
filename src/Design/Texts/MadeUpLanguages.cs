using System.Text;
using System.Text.RegularExpressions;

namespace Tarnhook.Design.Texts;

/// <summary>
/// Languages that nobody speaks, made from the English texts. They show in a window what a real translation will
/// do to it: text that is no longer English, longer words, and writing from right to left.
/// </summary>
public static partial class MadeUpLanguages
{
    const string Plain = "AaBbCcDdEeGgHhIiJjKkLlNnOoRrSsTtUuWwYyZz";
    const string Accented = "ÅåƁƀÇçÐðÉéĜĝĤĥÎîĴĵĶķĻļÑñÖöŔŕŠšŢţÛûŴŵÝýŽž";
    const string Arabic = "ابجدهوزحطيكلمنسعفصقرشتثخذض";

    // What must reach the player as it stands: {0}, {name}, <tags>, [color:…], and line breaks written as \n.
    [GeneratedRegex(@"\{[^}]*\}|<[^>]*>|\[[^\]]*\]|\\n")]
    private static partial Regex Fixed { get; }

    /// <summary>Accents on every letter that has one, and words 40 % longer.</summary>
    public static string Lengthen(string text) =>
        Rewrite(
            text,
            plain =>
            {
                var longer = new StringBuilder();
                var owed = 0.0;
                foreach (var letter in plain)
                {
                    var at = Plain.IndexOf(letter);
                    longer.Append(at < 0 ? letter : Accented[at]);
                    owed += char.IsLetter(letter) ? 0.4 : 0;
                    if (owed < 1 || !"aeiou".Contains(letter))
                        continue;
                    var more = (int)owed;
                    longer.Append(Accented[at], more);
                    owed -= more;
                }
                return longer.ToString();
            }
        );

    /// <summary>Arabic letters in place of the Latin ones; numbers and signs stay.</summary>
    public static string Arabicize(string text) =>
        Rewrite(
            text,
            plain =>
                string.Concat(plain.Select(c => char.IsAsciiLetter(c) ? Arabic[char.ToLowerInvariant(c) - 'a'] : c))
        );

    static string Rewrite(string text, Func<string, string> change)
    {
        var result = new StringBuilder();
        var at = 0;
        foreach (Match kept in Fixed.Matches(text))
        {
            result.Append(change(text[at..kept.Index])).Append(kept.Value);
            at = kept.Index + kept.Length;
        }
        return result.Append(change(text[at..])).ToString();
    }
}
