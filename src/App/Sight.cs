using System.Globalization;
using Tarnhook.Debug;
using Tarnhook.Engine;

namespace Tarnhook.App;

/// <summary>What somebody wants to look at, and on which screen.</summary>
/// <param name="Names">Parts of them; none for all.</param>
sealed record Sight(int Width, int Height, NotchSide Notch, IReadOnlyList<string> Names)
{
    /// <summary>Reads "1280x720 notch=left clans/", in any order.</summary>
    public static Sight Read(string[] words)
    {
        var (width, height) = (1920, 1080);
        var notch = NotchSide.None;
        List<string> names = [];
        foreach (var word in words)
            if (
                word.Split('x') is [var w, var h]
                && int.TryParse(w, CultureInfo.InvariantCulture, out var x)
                && int.TryParse(h, CultureInfo.InvariantCulture, out var y)
            )
                (width, height) = (x, y);
            else if (word.Split('=') is ["notch", var side])
                notch = Enum.Parse<NotchSide>(side, ignoreCase: true);
            else
                names.Add(word);
        return new(width, height, notch, names);
    }

    public bool Wants(ITemplate template) =>
        Names.Count == 0 || Names.Any(n => template.Address.Contains(n, StringComparison.OrdinalIgnoreCase));
}
