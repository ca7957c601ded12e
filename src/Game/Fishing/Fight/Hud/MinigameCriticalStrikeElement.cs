namespace Tarnhook.Fishing.Fight;

/// <summary>The word for a strike that had gathered its strength.</summary>
public sealed class MinigameCriticalStrikeElement : BaseView<MinigameModel>
{
    public required Label word;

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

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        oldModel?.CriticalStrikes.Remove(Show);
        newModel.CriticalStrikes.Add(Show);
        word.Node.Active = false;
        base.OnModelChanged(oldModel, newModel);
    }
}
