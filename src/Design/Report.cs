namespace Tarnhook.Design;

/// <summary>What is wrong with the design, each fault with its place, in the form in which a build shows errors.</summary>
public sealed class Report
{
    readonly List<string> lines = [];

    public IReadOnlyList<string> Lines => lines;

    public bool IsEmpty => lines.Count == 0;

    /// <param name="place">A file, with its line in brackets when that is known, or a record of the content.</param>
    public void Error(string place, string text) => lines.Add($"{place}: error TH1: {text}");
}
