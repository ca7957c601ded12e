using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>They jump one after another, and grow and shrink on the way.</summary>
public sealed class OutcomeWindowObjectTransitionElement : BaseObjectTransition
{
    public float middleScale = 1.3f;

    /// <summary>Seconds between two.</summary>
    public float offset = 0.1f;
    public float jumpPower = 120;
    public Curve scaleEase = Curve.EaseOut;
    public Curve moveEase = Curve.EaseInOut;

    /// <param name="onComplete">When the last one has arrived.</param>
    public void Animate(Action? onComplete = null)
    {
        var (from, to) = (startTransform.Node.WorldPosition, endTransform.Node.WorldPosition);
        new Flight
        {
            Count = count,
            Leaves = i => offset * i,
            Takes = _ => time,
            Rent = Take,
            GiveBack = Release,
            Show = (thing, _, at) =>
            {
                var way = moveEase.At(at);
                thing.WorldPosition = Vector3.Lerp(from, to, way) + new Vector3(0, jumpPower * 4 * way * (1 - way), 0);
                var group = thing.Get<CanvasGroup>() ?? thing.Add(new CanvasGroup { BlocksPointer = false });
                group.Alpha = Math.Min(1, at * 10);
                thing.Scale = new(
                    at < .5f
                        ? startScale + (middleScale - startScale) * scaleEase.At(at * 2)
                        : middleScale + (endScale - middleScale) * scaleEase.At(at * 2 - 1)
                );
            },
            Arrived = i =>
            {
                if (i == count - 1)
                    onComplete?.Invoke();
            },
        }.Start(this);
    }
}
