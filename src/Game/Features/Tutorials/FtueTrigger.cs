using System.Globalization;

namespace Tarnhook.Features.Tutorials;

/// <summary>Waits for one kind of event and remembers whether it has come.</summary>
public interface IFtueTrigger
{
    FtueTriggerType TriggerType { get; }
    bool IsTriggered { get; }

    /// <summary>Once it has happened, nothing takes it back but <see cref="Reset"/>.</summary>
    bool IsPersistent { get; }

    bool UpdateState(FtueTriggerInput input);
    void ResetNotPersistent();
    void Reset();
}

/// <summary>Holds the value of its events against another. Events of other kinds change nothing.</summary>
public abstract class FtueBaseTrigger<T>(FtueTriggerContentModel content, T referenceValue) : IFtueTrigger
{
    protected T ReferenceValue => referenceValue;
    protected FtueTriggerOperation Operation => content.Operation;
    public FtueTriggerType TriggerType => content.Type;
    public bool IsTriggered { get; private set; }
    public bool IsPersistent => content.IsPersistent;

    public bool UpdateState(FtueTriggerInput input)
    {
        if (!(IsTriggered && IsPersistent) && input.Type == TriggerType && input is FtueTriggerInput<T> mine)
            IsTriggered = InternalCheck(mine);
        return IsTriggered;
    }

    public void ResetNotPersistent() => IsTriggered &= IsPersistent;

    public void Reset() => IsTriggered = false;

    protected abstract bool InternalCheck(FtueTriggerInput<T> input);
}

/// <inheritdoc/>
public sealed class FtueIntTrigger(FtueTriggerContentModel content, int referenceValue)
    : FtueBaseTrigger<int>(content, referenceValue)
{
    protected override bool InternalCheck(FtueTriggerInput<int> input) =>
        Operation switch
        {
            FtueTriggerOperation.Equal => input.Value == ReferenceValue,
            FtueTriggerOperation.Less => input.Value < ReferenceValue,
            FtueTriggerOperation.Greater => input.Value > ReferenceValue,
            FtueTriggerOperation.Not => input.Value != ReferenceValue,
            _ => false,
        };
}

/// <inheritdoc/>
public sealed class FtueStringTrigger(FtueTriggerContentModel content, string referenceValue)
    : FtueBaseTrigger<string>(content, referenceValue)
{
    protected override bool InternalCheck(FtueTriggerInput<string> input) =>
        input.Value == ReferenceValue != (Operation == FtueTriggerOperation.Not);
}

/// <summary>Waits for an event without a value; the next event of another kind clears it.</summary>
public sealed class FtueSimpleTrigger(FtueTriggerContentModel content) : IFtueTrigger
{
    public FtueTriggerType TriggerType => content.Type;
    public bool IsTriggered { get; private set; }
    public bool IsPersistent => content.IsPersistent;

    public bool UpdateState(FtueTriggerInput input) =>
        IsTriggered = (IsTriggered && IsPersistent) || input.Type == TriggerType;

    public void ResetNotPersistent() => IsTriggered &= IsPersistent;

    public void Reset() => IsTriggered = false;
}

/// <summary>Stands for a trigger whose design data makes no sense: what it guards never comes.</summary>
public sealed class FtueNeverTrigger(FtueTriggerContentModel content) : IFtueTrigger
{
    public FtueTriggerType TriggerType => content.Type;
    public bool IsTriggered => false;
    public bool IsPersistent => content.IsPersistent;

    public bool UpdateState(FtueTriggerInput input) => false;

    public void ResetNotPersistent() { }

    public void Reset() { }
}

/// <summary>Makes the triggers of a block.</summary>
static class FtueHelper
{
    public static IFtueTrigger CreateTrigger(FtueTriggerContentModel content, string blockId) =>
        content.Type switch
        {
            FtueTriggerType.RetentionPackCollected => new FtueSimpleTrigger(content),
            FtueTriggerType.LureUpgraded
            or FtueTriggerType.DuelsPlayed
            or FtueTriggerType.DuelsWon
            or FtueTriggerType.DuelsLost
            or FtueTriggerType.BuffOwned
            or FtueTriggerType.DuelPointsGained
            or FtueTriggerType.LevelGained
            or FtueTriggerType.FishCaughtAmount => int.TryParse(
                content.Value,
                NumberStyles.Integer,
                CultureInfo.InvariantCulture,
                out var number
            )
                ? new FtueIntTrigger(content, number)
                : Never(content, blockId, $"\"{content.Value}\" is no number"),
            FtueTriggerType.ExternallyTriggered => new FtueStringTrigger(content, blockId),
            FtueTriggerType.FishCaught
            or FtueTriggerType.BlockCompleted
            or FtueTriggerType.StepCompleted
            or FtueTriggerType.ButtonPressed
            or FtueTriggerType.ScreenEntered
            or FtueTriggerType.UpgradableLureSelected
            or FtueTriggerType.Skipped => new FtueStringTrigger(content, content.Value),
            _ => Never(content, blockId, "Incorrect trigger type"),
        };

    static FtueNeverTrigger Never(FtueTriggerContentModel content, string blockId, string reason)
    {
        Log.Error($"{reason} ({content.Type} of {blockId})", "FTUE");
        return new(content);
    }

    public static List<IFtueTrigger> CreateTriggers(List<FtueTriggerContentModel> contents, string blockId) =>
        [.. contents.Select(content => CreateTrigger(content, blockId))];

    public static IFtueTrigger CreateSkipTrigger(string blockId) =>
        CreateTrigger(new(FtueTriggerType.Skipped, FtueTriggerOperation.Equal, true, blockId), blockId);

    /// <summary>Every trigger sees the event, also behind one that is not satisfied.</summary>
    public static bool Satisfied(List<IFtueTrigger> triggers, FtueTriggerInput input)
    {
        var all = true;
        foreach (var trigger in triggers)
            all &= trigger.UpdateState(input);
        return all;
    }
}
