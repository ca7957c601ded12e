namespace Tarnhook.Fishing.Fight;

/// <summary>The word for a strike that had gathered its strength.</summary>
public sealed class MinigameCriticalStrikeElement : BaseUpdatableView<MinigameModel>
{
    public required Label word;

    /// <summary>It has landed the fish by itself: the word is for the catch, too.</summary>
    public bool LandsFish { get; init; }

    Sequence? flash;

    public void Show(float damage)
    {
        flash ??= Node.Sequence(
            Step.Call(() =>
            {
                word.Node.Active = true;
                word.Node.Scale = new(.3f);
            }),
            Step.Fade(word, 1, .01f),
            Step.Scale(word, 1, .2f, Curve.OutBack),
            Step.Wait(1.3f),
            Step.Fade(word, 0, .4f),
            Step.Call(() => word.Node.Active = false)
        );
        flash.Play();
    }

    public override void OnModelUpdated()
    {
        if (LandsFish || Model.Status < MinigameStatus.PULL_OUT || !word.Node.Active)
            return;
        flash?.Kill();
        word.Node.Active = false;
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        oldModel?.CriticalStrikes.Remove(Show);
        newModel.CriticalStrikes.Add(Show);
        word.Node.Active = false;
        base.OnModelChanged(oldModel, newModel);
    }
}
