namespace Tarnhook.Design;

/// <summary>What is wrong with the design, each fault with its place, in the form in which a build shows errors.</summary>
public sealed class Report
{
    readonly List<string> lines = [];
    int faults;

    public IReadOnlyList<string> Lines => lines;

    /// <summary>Nothing is wrong; there may still be something to do.</summary>
    public bool IsEmpty => faults == 0;

    /// <param name="place">A file, with its line in brackets when that is known, or a record of the content.</param>
    public void Error(string place, string text)
    {
        faults++;
        lines.Add($"{place}: error TH1: {text}");
    }

    /// <summary>For what the game can live with for a while.</summary>
    public void Warning(string place, string text) => lines.Add($"{place}: warning TH2: {text}");
}
