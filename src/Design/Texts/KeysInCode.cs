using System.Text.RegularExpressions;

namespace Tarnhook.Design.Texts;

/// <summary>Finds the keys that the game asks for by name, so that one without a text stops the build.</summary>
public static partial class KeysInCode
{
    // A key is a plain literal; one that is put together at run time belongs to a table and is checked there.
    [GeneratedRegex(
        """(?:(?:GetPhrasel|Texts\.Get|CreateFromPhraselId|PhraselText)\(\s*|(?:PhraselId|TranslationId|TextId|TextKey)(?:\s*\{[^}]*\})?\s*=\s*)"(?<key>[^"{}\\]+)\x22\s*[,;)}]"""
    )]
    private static partial Regex Use { get; }

    public static void Check(string sources, TextTable texts, Report report)
    {
        foreach (var file in Directory.EnumerateFiles(sources, "*.cs", SearchOption.AllDirectories))
        {
            if (file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"))
                continue;
            var code = File.ReadAllText(file);
            foreach (Match use in Use.Matches(code))
                if (!texts.Has(use.Groups["key"].Value))
                    report.Error(
                        $"{file}({code.AsSpan(0, use.Index).Count('\n') + 1})",
                        $"no text \"{use.Groups["key"].Value}\" in texts/en-US"
                    );
        }
    }
}
