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
    public static void Configure(ConfigFile config)
    {
        AssetFiles.Delay = null;
        if (!config.GetBool("slowConnectionSimulation"))
            return;
        var text = config.GetString("slowConnectionData") ?? ".* 1 3";
        try
        {
            AssetFiles.Delay = Read(text);
        }
        // Whoever has mistyped plays on a fast line.
        catch (Exception e) when (e is FormatException or ArgumentException)
        {
            Log.Error($"slowConnectionData = {text}: {e.Message}");
        }
    }

    /// <summary>Of several that fit a name the first counts.</summary>
    static Func<string, TimeSpan> Read(string text)
    {
        var lines = text.Split(';', StringSplitOptions.TrimEntries)
            .Select(line => line.Split(' '))
            .Select(words =>
                words is [var names, var least, var most]
                    ? (Names: new Regex(names), Least: Seconds(least), Most: Seconds(most))
                    : throw new FormatException("names are followed by the least and the most seconds")
            )
            .ToList();
        return path =>
            lines.Find(each => each.Names.IsMatch(path)) is { Names: not null } line
                ? TimeSpan.FromSeconds(line.Least + Random.Shared.NextDouble() * (line.Most - line.Least))
                : default;
    }

    static double Seconds(string word) => double.Parse(word, CultureInfo.InvariantCulture);
}
