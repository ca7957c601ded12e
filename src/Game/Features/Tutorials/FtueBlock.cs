namespace Tarnhook.Features.Tutorials;

/// <summary>
/// One thing that is taught: steps one after another. It begins with its start triggers, begins anew with its reset
/// triggers, and is over with its last step, its end triggers or when the player skips it.
/// </summary>
public sealed class FtueBlock
{
    readonly List<IFtueTrigger> startTriggers;
    readonly List<IFtueTrigger> resetTriggers;
    readonly List<IFtueTrigger> endTriggers;
    readonly IFtueTrigger skipTrigger;
    readonly List<FtueStep> steps;
    int current;

    /// <exception cref="ArgumentException">The design data of the block cannot be played.</exception>
    public FtueBlock(FtueBlockContentModel content)
    {
        Id = content.Id;
        startTriggers = FtueHelper.CreateTriggers(content.StartTriggers, Id);
        resetTriggers = FtueHelper.CreateTriggers(content.ResetTriggers, Id);
        endTriggers = FtueHelper.CreateTriggers(content.EndTriggers, Id);
        skipTrigger = FtueHelper.CreateSkipTrigger(Id);
        steps = [.. content.Steps.Where(step => step.Enabled).Select(step => new FtueStep(step))];
        if (steps.Count == 0)
            throw new ArgumentException($"Tutorial {Id} has no step");
        BlockModel = new(this, steps[0]);
        foreach (var step in steps)
        {
            step.OnStart.Add(id =>
            {
                BlockModel.SetCurrentStepState(FtueState.InProgress);
                OnStepStart.Invoke(Id, id);
            });
            step.OnReset.Add(id =>
            {
                BlockModel.ResetStep(id);
                OnStepReset.Invoke(Id, id);
            });
            step.OnFinish.Add(GoOn);
        }
    }

    public string Id { get; }
    public FtueBlockModel BlockModel { get; }
    public FtueState State
    {
        get;
        private set
        {
            field = value;
            BlockModel.SetBlockState(value);
        }
    }
    public string? CurrentStepId => current < steps.Count ? steps[current].Id : null;
    public OrderedDelegate<string> OnBlockStart { get; } = new();
    public OrderedDelegate<string> OnBlockReset { get; } = new();
    public OrderedDelegate<string> OnBlockFinish { get; } = new();
    public OrderedDelegate<string, string> OnStepStart { get; } = new();
    public OrderedDelegate<string, string> OnStepReset { get; } = new();
    public OrderedDelegate<string, string> OnStepFinish { get; } = new();

    /// <summary>Looks at an event, and goes as far as it leads.</summary>
    public bool Validate(FtueTriggerInput input)
    {
        if (State == FtueState.Finished)
            return false;
        if ((endTriggers.Count > 0 && FtueHelper.Satisfied(endTriggers, input)) || skipTrigger.UpdateState(input))
        {
            Finish();
            return false;
        }
        if (State == FtueState.Ready)
            return TryStart(input);
        if (resetTriggers.Count == 0 || !FtueHelper.Satisfied(resetTriggers, input))
            return steps[current].Validate(input);
        Reset();
        return TryStart(input);
    }

    /// <summary>The player has it behind him since another day.</summary>
    public void MarkAsFinished() => State = FtueState.Finished;

    bool TryStart(FtueTriggerInput input)
    {
        if (!FtueHelper.Satisfied(startTriggers, input))
            return false;
        State = FtueState.InProgress;
        OnBlockStart.Invoke(Id);
        // What a listener has opened may have taken the block further already.
        if (State == FtueState.InProgress && steps[current].State == FtueState.Ready)
            steps[current].Validate(FtueTriggerInput.Empty);
        return true;
    }

    void Finish()
    {
        State = FtueState.Finished;
        OnBlockFinish.Invoke(Id);
    }

    void Reset()
    {
        current = 0;
        foreach (var trigger in resetTriggers)
            trigger.Reset();
        foreach (var trigger in startTriggers)
            trigger.ResetNotPersistent();
        foreach (var step in steps)
            step.ResetStep(false);
        BlockModel.ResetBlock();
        State = FtueState.Ready;
        OnBlockReset.Invoke(Id);
    }

    void GoOn(string finished)
    {
        BlockModel.SetCurrentStepState(FtueState.Finished);
        OnStepFinish.Invoke(Id, finished);
        if (State != FtueState.InProgress)
            return;
        if (++current == steps.Count)
            Finish();
        else
        {
            BlockModel.SetCurrentStep(steps[current]);
            Validate(new FtueTriggerInput<string>(FtueTriggerType.StepCompleted, finished));
        }
    }
}
