namespace Tarnhook.Rendering;

/// <summary>Something that may happen.</summary>
/// <param name="Probability">How often it does when it is its turn.</param>
public sealed record FuzzyAction(Action Action, float Probability = 1)
{
    public bool TryPlay(Dice dice)
    {
        if (dice.Range(0f, 1f) > Probability)
            return false;
        Action();
        return true;
    }
}

/// <summary>What an animal or a thing at the water answers to a tap: one thing after the other, and then the first again.</summary>
public sealed class FisheryEvent : Component, IPointerClick
{
    public required IReadOnlyList<FuzzyAction> Actions { get; init; }

    int index;

    public void Play()
    {
        if (Actions.Count == 0)
            return;
        Actions[index].TryPlay(Dice.Common);
        index = (index + 1) % Actions.Count;
    }

    public void PointerClick(PointerEvent e)
    {
        if (!e.Dragging)
            Play();
    }
}

/// <summary>Stirs every now and then by itself.</summary>
public sealed class AnimatedFisheryObject : Component
{
    /// <summary>Seconds before the first time, and the least and the most between two of them.</summary>
    public float StartTimeSeconds { get; init; } = 5;
    public float MinDelayTimeSeconds { get; init; } = 1;
    public float MaxDelayTimeSeconds { get; init; } = 5;
    public required Action Animate { get; init; }

    float? left;

    /// <summary>While it is out of sight its time stands still.</summary>
    protected override void EachFrame()
    {
        left = (left ?? StartTimeSeconds) - Clock.Delta;
        if (left > 0)
            return;
        left = Dice.Common.Range(MinDelayTimeSeconds, MaxDelayTimeSeconds);
        Animate();
    }
}
