namespace Tarnhook.Fishing.Fight;

/// <summary>
/// Nothing in a fight is finer to see than a large fish in the air: whatever it passes behind grows faint until it has passed.
/// </summary>
public sealed class FaintBeforeLeap : Component
{
    const float Faint = .15f;

    /// <summary>How fast, in a second.</summary>
    const float Pace = 16;

    /// <summary>All that there is to see, where its box has room for more.</summary>
    public IReadOnlyList<Label> Words { get; init; } = [];

    CanvasGroup group = null!;

    protected override void WhenBuilt() => group = Node.Get<CanvasGroup>() ?? Node.Add(new CanvasGroup());

    protected override void EachFrame()
    {
        var wanted = Game.Instance?.FishingManager.Scene.LargeLeap is { } fish && IsBefore(fish) ? Faint : 1;
        if (group.Alpha == wanted)
            return;
        var alpha = group.Alpha + (wanted - group.Alpha) * (1 - MathF.Exp(-Pace * Clock.Delta));
        group.Alpha = MathF.Abs(wanted - alpha) < .01f ? wanted : alpha;
    }

    bool IsBefore(Rect fish) =>
        Words.Count == 0
            ? Meets(Node, Node.Rect, fish)
            : Words.Any(text =>
                text.Node.ActiveInTree && text.Block.Lines.Any(line => Meets(text.Node, line.Box, fish))
            );

    static bool Meets(Node node, Rect box, Rect fish)
    {
        var (from, to) = (node.FromScreen(fish.Min), node.FromScreen(fish.Min + fish.Size));
        return box.Overlaps(new(from.X, from.Y, to.X - from.X, to.Y - from.Y));
    }
}
