using System.Globalization;
using System.Text.RegularExpressions;
using Tarnhook.Engine;
using Tarnhook.Framework.Common;

namespace Tarnhook.Framework.Root;

/// <summary>
/// For makers who want to see what players on a slow line see. In the file "config":
/// <c>slowConnectionSimulation = true</c> and <c>slowConnectionData = ^fish/ 1 4; .* 0.2 0.5</c> let fish come after one to
/// four seconds, and all else after less.
/// </summary>
public static class SlowConnection
{
    public static void Configure(ConfigFile config) =>
        AssetFiles.Delay = config.GetBool("slowConnectionSimulation")
            ? Read(config.GetString("slowConnectionData") ?? ".* 1 3")
            : null;

    /// <summary>Of several that fit a name the first counts.</summary>
    static Func<string, TimeSpan> Read(string text)
    {
        var lines = text.Split(';', StringSplitOptions.TrimEntries)
            .Select(line => line.Split(' '))
            .Select(words => (Names: new Regex(words[0]), Least: Seconds(words[1]), Most: Seconds(words[2])))
            .ToList();
        return path =>
            lines.Find(each => each.Names.IsMatch(path)) is { Names: not null } line
                ? TimeSpan.FromSeconds(line.Least + Random.Shared.NextDouble() * (line.Most - line.Least))
                : default;
    }

    static double Seconds(string word) => double.Parse(word, CultureInfo.InvariantCulture);
}
