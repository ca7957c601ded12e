using System.Numerics;

namespace Tarnhook.Features.Guests;

/// <summary>What is new in the list appears only when it has flown there; the others make room meanwhile.</summary>
public sealed class HeldReorder : DynamicLayoutReorderAnimation
{
    /// <summary>A flight that never ends must not keep the list shut.</summary>
    const float Longest = 4;

    int held;

    public bool IsLocked => held > 0;

    public void Lock() => held++;

    public void Unlock() => held = Math.Max(0, held - 1);

    public override async Task Play(ViewContainer layout, ViewContainerReorder data, CancellationToken ct)
    {
        Show(data, 0);
        try
        {
            await Sequence.RunAsync(layout, ct, Step.Value(0, 1, .25f, at => Slide(data, at)));
            await Task.WhenAny(Frames.Until(() => !IsLocked, ct), Frames.Seconds(Longest, real: true, ct));
        }
        finally
        {
            Slide(data, 1);
            Show(data, 1);
        }
    }

    static void Slide(ViewContainerReorder data, float at)
    {
        foreach (var each in data.Elements)
            if (each is { Type: ReorderType.Normal, Element.IsGone: false })
                each.Element.AnchoredPosition = Vector2.Lerp(
                    GetAnchoredPosition(each.OriginalRect, each.Element),
                    GetAnchoredPosition(each.TargetRect, each.Element),
                    at
                );
    }

    static void Show(ViewContainerReorder data, float scale)
    {
        foreach (var each in data.Elements)
            if (each is { Type: ReorderType.Added or ReorderType.Removed, Element.IsGone: false })
                each.Element.Scale = each.Type == ReorderType.Removed ? Vector3.One : new(scale, scale, 1);
    }
}
