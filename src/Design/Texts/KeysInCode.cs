using System.Text.RegularExpressions;

namespace Tarnhook.Design.Texts;

/// <summary>Finds the keys that the game asks for by name, so that one without a text stops the build.</summary>
public static partial class KeysInCode
{
    // A key is a plain literal; one that is put together at run time belongs to a table and is checked there. Planks and
    // windows are among these since a new feature begins with their titles, before any text of its family is there.
    [GeneratedRegex(
        """(?:(?:GetPhrasel|Texts\.Get|CreateFromPhraselId|PhraselText)\(\s*|Door\.\w+,\s*|(?:Full|Popup)Window\((?:[^"():;]|\([^()]*\))*|(?:PhraselId|TranslationId|TextId|TextKey)(?:\s*\{[^}]*\})?\s*=\s*)"(?<key>[^"{}\\]+)\x22\s*[,;)}]"""
    )]
    private static partial Regex Use { get; }

    // Whatever it is given to: "boat.title" is a key as soon as there is a text called "boat.something". Names of
    // other things that look the same are constants.
    [GeneratedRegex("""(?<!\$)"(?<key>(?<family>[a-z]\w*)(?:\.\w+)+)\x22""")]
    private static partial Regex Dotted { get; }

    public static void Check(string sources, TextTable texts, Report report)
    {
        foreach (var file in Directory.EnumerateFiles(sources, "*.cs", SearchOption.AllDirectories))
        {
            if (file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"))
                continue;
            var code = File.ReadAllText(file);
            var uses = Use.Matches(code)
                .Concat(
                    Dotted
                        .Matches(code)
                        .Where(use => texts.HasFamily(use.Groups["family"].Value) && IsKey(code, use.Index))
                );
            foreach (var use in uses.DistinctBy(use => use.Groups["key"].Index))
                if (!texts.Has(use.Groups["key"].Value))
                    report.Error(
                        $"{file}({code.AsSpan(0, use.Index).Count('\n') + 1})",
                        $"no text \"{use.Groups["key"].Value}\" in texts/en-US"
                    );
        }
    }

    static bool IsKey(string code, int at)
    {
        var before = code.AsSpan(0, at);
        return !before[(before.LastIndexOf('\n') + 1)..].TrimStart().StartsWith("//")
            && !before[(before.LastIndexOfAny(';', '{', '}') + 1)..].Contains("const ", StringComparison.Ordinal);
    }
}
