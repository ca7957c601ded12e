namespace Tarnhook.Features.Tutorials;

/// <summary>Where a block or a step of a tutorial is.</summary>
public enum FtueState
{
    Ready = 0,
    InProgress = 1,
    Finished = 2,
}

/// <summary>One thing that the player is shown until he has done it.</summary>
public sealed class FtueStep(FtueStepContentModel content)
{
    readonly List<IFtueTrigger> startTriggers = FtueHelper.CreateTriggers(content.StartTriggers, content.Block.Id);
    readonly List<IFtueTrigger> stopTriggers = FtueHelper.CreateTriggers(content.EndTriggers, content.Block.Id);
    readonly List<IFtueTrigger> resetTriggers = FtueHelper.CreateTriggers(content.ResetTriggers, content.Block.Id);

    public string Id => content.Id;
    public FtueState State { get; private set; }
    public OrderedDelegate<string> OnStart { get; } = new();
    public OrderedDelegate<string> OnReset { get; } = new();
    public OrderedDelegate<string> OnFinish { get; } = new();

    public bool Validate(FtueTriggerInput input)
    {
        switch (State)
        {
            case FtueState.Ready:
                return TryStart(input);
            case FtueState.InProgress when resetTriggers.Count > 0 && FtueHelper.Satisfied(resetTriggers, input):
                ResetStep(true);
                return TryStart(input);
            case FtueState.InProgress:
                return TryFinish(input);
            default:
                return false;
        }
    }

    public void ResetStep(bool notify)
    {
        foreach (var trigger in resetTriggers)
            trigger.Reset();
        foreach (var trigger in startTriggers)
            trigger.ResetNotPersistent();
        foreach (var trigger in stopTriggers)
            trigger.ResetNotPersistent();
        State = FtueState.Ready;
        if (notify)
            OnReset.Invoke(Id);
    }

    bool TryStart(FtueTriggerInput input)
    {
        if (!FtueHelper.Satisfied(startTriggers, input))
            return false;
        State = FtueState.InProgress;
        OnStart.Invoke(Id);
        // The event that began the step is used up: what ends it has to come after.
        Validate(FtueTriggerInput.Empty);
        return true;
    }

    bool TryFinish(FtueTriggerInput input)
    {
        if (!FtueHelper.Satisfied(stopTriggers, input))
            return false;
        State = FtueState.Finished;
        OnFinish.Invoke(Id);
        return true;
    }
}
