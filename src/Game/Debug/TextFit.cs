/*
 * Measures the laid-out texts of a window and returns one sentence for each fault found. Faults
 * first picks the labels that can be seen and gives each a box in the window's coordinates, so
 * that labels from different parents can be compared. It then checks each label alone, for room,
 * size and the edge of the screen, and last each pair for overlap.
 */
using System.Numerics;

namespace Tarnhook.Debug;

/// <summary>Finds texts of a window that are cut off, run into each other or cannot be read.</summary>
public static class TextFit
{
    /// <summary>
    /// Overruns and overlaps up to this many units are let pass.
    /// </summary>
    const float Slack = 3;

    /// <summary>Units of a screen that is 1920 wide.</summary>
    const float Readable = 17;

    public static List<string> Faults(INode window)
    {
        var labels = new List<Label>();
        window.All(labels);
        var shown = labels.Where(IsShown).Select(label => (Label: label, Box: BoxOf(label, window))).ToList();
        var faults = new List<string>();
        foreach (var (label, box) in shown)
        {
            var room = label.Node.Rect;
            var widest = label.Block.Lines.Max(line => line.Box.Width);
            // A room 40 high lets a text be 40 × 1.25 + 3 = 53 high before it is reported; the
            // width gets only the slack.
            var height = label.Block.Size.Y;
            // The line height leaves air above and below the letters.
            if (widest > room.Width + Slack || height > room.Height * 1.25f + Slack)
                faults.Add($"\"{label.Text}\" needs {widest:0} × {height:0} and has {room.Width:0} × {room.Height:0}");
            if (label.Block.FontSize < Readable)
                faults.Add($"\"{label.Text}\" is only {label.Block.FontSize:0.#} high");
            var screen = window.Node.Rect;
            // A text inside a scroll area may lie beyond the edge, since scrolling brings it in.
            if (box.X < screen.X || box.XMax > screen.XMax || box.Y < screen.Y || box.YMax > screen.YMax)
                if (label.Above<ScrollArea>() is null)
                    faults.Add($"\"{label.Text}\" leaves the screen");
        }
        // Starting at i + 1 compares each pair once and no label with itself.
        for (var i = 0; i < shown.Count; i++)
        for (var j = i + 1; j < shown.Count; j++)
            if (Meet(shown[i].Box, shown[j].Box))
                faults.Add($"\"{shown[i].Label.Text}\" runs into \"{shown[j].Label.Text}\"");
        return faults;
    }

    static bool IsShown(Label label)
    {
        if (label.Text.Length == 0 || label.Node.Size.X <= 0 || !IsSeen(label.Node))
            return false;
        // The middle decides: a label half out of its clip area still counts while its centre is
        // inside.
        var middle = label.Node.ToWorld(new Vector3(label.Node.Rect.At(.5f, .5f), 0));
        return label.Above<ClipArea>() is not { } clip || clip.Contains(middle);
    }

    /// <summary>It has not faded, nor anything around it.</summary>
    internal static bool IsSeen(Node part)
    {
        // Each group is judged alone and the values are not multiplied: two nested groups at .6
        // still count as seen.
        for (var node = part; node is not null; node = node.Parent)
            if (node.Get<CanvasGroup>() is { Alpha: < .5f })
                return false;
        return true;
    }

    /// <summary>Without the air above and below the letters.</summary>
    static Rect BoxOf(Label label, INode window)
    {
        // Starts inside out, so the first corner sets both ends.
        Vector2 low = new(float.MaxValue),
            high = new(float.MinValue);
        foreach (var line in label.Block.Lines)
        foreach (var corner in (Vector2[])[line.Box.At(0, .25f), line.Box.At(1, .75f)])
        {
            var at = window.Node.FromWorld(label.Node.ToWorld(new Vector3(corner, 0)));
            low = Vector2.Min(low, new(at.X, at.Y));
            high = Vector2.Max(high, new(at.X, at.Y));
        }
        // A text wholly outside the clip ends with high below low; that negative size can't meet
        // any other box.
        if (label.Above<ClipArea>()?.Node is { } clip)
        {
            // What a list cuts off runs into nothing.
            var (one, other) = (Place(clip, 0), Place(clip, 1));
            (low, high) = (Vector2.Max(low, Vector2.Min(one, other)), Vector2.Min(high, Vector2.Max(one, other)));
        }
        return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);

        Vector2 Place(Node node, float corner)
        {
            var at = window.Node.FromWorld(node.ToWorld(new Vector3(node.Rect.At(corner, corner), 0)));
            return new(at.X, at.Y);
        }
    }

    /// <summary>
    /// Both overlaps must exceed the slack, so boxes that share exactly 3 units don't meet.
    /// </summary>
    static bool Meet(Rect a, Rect b) =>
        MathF.Min(a.XMax, b.XMax) - MathF.Max(a.X, b.X) > Slack
        && MathF.Min(a.YMax, b.YMax) - MathF.Max(a.Y, b.Y) > Slack;
}
