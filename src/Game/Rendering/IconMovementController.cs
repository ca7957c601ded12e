using System.Numerics;

namespace Tarnhook.Rendering;

/// <summary>A part of a living icon that slides from one place to another, rests there, and begins anew.</summary>
/// <param name="Speed">Ways in a second.</param>
/// <param name="Rest">The least and the greatest number of seconds for which it rests.</param>
public sealed record MovementData(Node Part, Vector2 Start, Vector2 Goal, float Speed, Vector2 Rest)
{
    internal float Phase { get; set; }
    internal float Waits { get; set; }
}

/// <summary>Moves the parts of a living icon, such as the clouds of an avatar.</summary>
public sealed class IconMovementController : Component
{
    public required IReadOnlyList<MovementData> Parts { get; init; }

    protected override void EachFrame()
    {
        foreach (var part in Parts)
            if ((part.Waits -= Clock.Delta) <= 0)
                Move(part);
    }

    static void Move(MovementData part)
    {
        part.Phase += Clock.Delta * part.Speed;
        part.Part.AnchoredPosition = Vector2.Lerp(part.Start, part.Goal, Math.Clamp(part.Phase, 0, 1));
        if (part.Phase > 1)
            (part.Phase, part.Waits) = (0, Dice.Common.Range(part.Rest.X, part.Rest.Y));
    }
}
