namespace Tarnhook.Features.Tutorials;

/// <summary>How far a tutorial is, for whoever shows that.</summary>
public sealed class FtueBlockModel : UpdatableModel
{
    readonly string defaultStepId;

    public FtueBlockModel(FtueBlock block, FtueStep firstStep)
    {
        (BlockId, BlockState) = (block.Id, block.State);
        (CurrentStepId, StepState) = (defaultStepId = firstStep.Id, firstStep.State);
    }

    public string BlockId { get; }
    public string CurrentStepId { get; private set; }
    public FtueState StepState { get; private set; }
    public FtueState BlockState { get; private set; }
    public OrderedDelegate OnBlockStart { get; } = new();
    public OrderedDelegate OnBlockReset { get; } = new();
    public OrderedDelegate OnBlockFinish { get; } = new();
    public OrderedDelegate<string> OnStepStart { get; } = new();
    public OrderedDelegate<string> OnStepReset { get; } = new();
    public OrderedDelegate<string> OnStepFinish { get; } = new();

    public void SetCurrentStep(FtueStep step)
    {
        (CurrentStepId, StepState) = (step.Id, step.State);
        NotifyChanged();
    }

    public void SetCurrentStepState(FtueState state)
    {
        if (StepState == state)
            return;
        StepState = state;
        NotifyChanged();
        if (state == FtueState.InProgress)
            OnStepStart.Invoke(CurrentStepId);
        else if (state == FtueState.Finished)
            OnStepFinish.Invoke(CurrentStepId);
    }

    public void SetBlockState(FtueState state)
    {
        if (BlockState == state)
            return;
        BlockState = state;
        NotifyChanged();
        if (state == FtueState.InProgress)
            OnBlockStart.Invoke();
        else if (state == FtueState.Finished)
            OnBlockFinish.Invoke();
    }

    /// <summary>It begins anew with its first step.</summary>
    public void ResetBlock()
    {
        (CurrentStepId, StepState, BlockState) = (defaultStepId, FtueState.Ready, FtueState.Ready);
        NotifyChanged();
        OnBlockReset.Invoke();
    }

    public void ResetStep(string stepId)
    {
        if (CurrentStepId == stepId)
            StepState = FtueState.Ready;
        OnStepReset.Invoke(stepId);
        if (CurrentStepId == stepId)
            NotifyChanged();
    }
}
