using System.Numerics;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Events;

/// <summary>
/// What happens in the slots, one thing after another: a goal that is done says so and goes, the others close up while the
/// next one rises from below, and who can be done now loses his padlock.
/// </summary>
public sealed class FlashEventGoalsReorderAnimation(float time = .35f, Curve? easing = null)
    : DynamicLayoutReorderAnimation
{
    readonly List<Task> playing = [];

    public override async Task Play(ViewContainer layout, ViewContainerReorder data, CancellationToken ct)
    {
        try
        {
            await PlaySteps(layout, data, ct);
        }
        finally
        {
            // Its view is used again.
            foreach (var each in data.Elements)
                if (each is { Type: ReorderType.Removed, Element.IsGone: false })
                    each.Element.Get<EventGoalElement>()?.completeAnimation.Rewind();
        }
    }

    async Task PlaySteps(ViewContainer layout, ViewContainerReorder data, CancellationToken ct)
    {
        SetActive(data, isActive: false);
        UpdateData(data, 0);
        try
        {
            await PlayAll(data, ReorderType.Removed, goal => goal.PlayCompleteAnimation());
            SetActive(data, isActive: true);
            if (!ct.IsCancellationRequested)
                await Sequence.RunAsync(
                    layout,
                    ct,
                    Step.Value(0, 1, time, at => UpdateData(data, at), easing ?? Curve.OutBack)
                );
        }
        finally
        {
            SetActive(data, isActive: true);
            UpdateData(data, 1);
        }
        if (!ct.IsCancellationRequested)
            await PlayAll(data, null, goal => goal.PlayUnlockAnimation());
    }

    /// <param name="type">None for all that stay and that have come.</param>
    async Task PlayAll(ViewContainerReorder data, ReorderType? type, Func<EventGoalElement, Task> play)
    {
        playing.Clear();
        foreach (var each in data.Elements)
            if (
                (type is null ? each.Type is ReorderType.Normal or ReorderType.Added : each.Type == type)
                && !each.Element.IsGone
                && each.Element.Get<EventGoalElement>() is { } goal
            )
                playing.Add(play(goal));
        await Task.WhenAll(playing);
    }

    static void SetActive(ViewContainerReorder data, bool isActive)
    {
        foreach (var each in data.Elements)
            if (each is { Type: ReorderType.Added, Element.IsGone: false })
                each.Element.Active = isActive;
    }

    static void UpdateData(ViewContainerReorder data, float at)
    {
        foreach (var each in data.Elements)
        {
            if (each.Element.IsGone || each.Type is ReorderType.Removed or ReorderType.Manual)
                continue;
            var target = GetAnchoredPosition(each.TargetRect, each.Element);
            // A new one begins its own height below its place.
            var from =
                each.Type == ReorderType.Added
                    ? target - new Vector2(0, each.Element.Size.Y)
                    : GetAnchoredPosition(each.OriginalRect, each.Element);
            each.Element.AnchoredPosition = Vector2.Lerp(from, target, at);
        }
    }
}
