namespace Tarnhook.Features.Tutorials;

/// <summary>The kinds of events that tutorials wait for; the design data names them alike.</summary>
public enum FtueTriggerType
{
    None = 0,
    FishCaught = 1,
    BlockCompleted = 2,
    StepCompleted = 3,
    RetentionPackCollected = 4,
    LureUpgraded = 5,
    DuelsPlayed = 6,
    DuelsWon = 7,
    DuelsLost = 8,
    BuffOwned = 9,
    DuelPointsGained = 10,
    ButtonPressed = 11,
    LevelGained = 12,
    ScreenEntered = 13,
    FishCaughtAmount = 14,
    UpgradableLureSelected = 15,
    ExternallyTriggered = 16,
    Skipped = 17,
}

/// <summary>How an event's value is held against the one that a tutorial waits for.</summary>
public enum FtueTriggerOperation
{
    Equal = 0,
    Less = 1,
    Greater = 2,
    Not = 3,
}

/// <summary>An event without a value.</summary>
public class FtueTriggerInput(FtueTriggerType type) : IFtueTriggerInput
{
    /// <summary>Given to blocks and steps as they begin; it satisfies nothing.</summary>
    public static readonly FtueTriggerInput Empty = new(FtueTriggerType.None);

    public FtueTriggerType Type => type;
}

/// <summary>An event with a number or a name.</summary>
public sealed class FtueTriggerInput<T>(FtueTriggerType type, T value) : FtueTriggerInput(type)
{
    public T Value => value;
}
