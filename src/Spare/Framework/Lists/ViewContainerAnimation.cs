namespace Tarnhook.Framework.Lists;

/// <summary>Each does what its own animator makes of it. One that has none is there at once.</summary>
/// <param name="end">When an element is done.</param>
public sealed class ViewContainerAnimatorAnimation(AnimatorParameters parameters, AnimatorFinishedCondition end)
    : ViewContainerOrderedAnimation
{
    public override async Task Play(
        ViewContainer container,
        Adapter adapter,
        ViewContainerAnimationMode mode,
        CancellationToken ct
    )
    {
        var elements = Arrange(container, adapter, mode);
        await WaitFor(container, ct);
        await Task.WhenAll(elements.Select(Run));

        async Task Run(ViewContainerCreatedElement each, int index)
        {
            await Frames.Seconds(Sequencer.GetTimeShift(each, index), ct: ct);
            if (!each.Element.IsGone)
                await each.Element.Below<Animator>().RunAsync(parameters, end);
        }
    }
}
