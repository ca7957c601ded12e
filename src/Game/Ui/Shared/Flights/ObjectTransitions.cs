using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>Copies of a thing that fly from one part of a window to another.</summary>
public abstract class BaseObjectTransition : Component
{
    SingleTypePool? pool;

    public required ITemplate objectPrefab;
    public int count = 5;
    public required INode startTransform;
    public required INode endTransform;
    public float startScale = 1;
    public float endScale = 1;

    /// <summary>Seconds.</summary>
    public float time = 1;

    protected Node Take(int _)
    {
        var thing = (pool ??= new(this, objectPrefab, PushBehaviour.Disable)).Pop();
        thing.SetParent(this);
        thing.Active = true;
        return thing;
    }

    protected void Release(Node thing) => pool?.Push(thing);
}

/// <summary>They set off one after another and arrive together.</summary>
public sealed class ObjectTransitionElement : BaseObjectTransition
{
    /// <summary>How the height changes, which bends the way.</summary>
    public Curve verticalCurve = Curve.EaseIn;

    /// <summary>Ends after <see cref="BaseObjectTransition.time"/>, also when nothing flies.</summary>
    public async Task AnimateObjects()
    {
        var from = startTransform.Node.WorldPosition;
        var to = new Vector3[count];
        await new Flight
        {
            Count = count,
            Leaves = i => time / count * i,
            Takes = i => time - time / count * i,
            Rent = i =>
            {
                to[i] = endTransform.Node.WorldPosition;
                return Take(i);
            },
            GiveBack = Release,
            Show = (thing, i, at) =>
            {
                thing.WorldPosition = Vector3.Lerp(from, to[i], at) with
                {
                    Y = from.Y + (to[i].Y - from.Y) * verticalCurve.At(at),
                };
                thing.Scale = new(startScale + (endScale - startScale) * at);
            },
        }
            .Start(this, atLeast: time)
            .Ended();
    }
}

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

static class FlightEnd
{
    /// <summary>When a sequence that plays once has ended, however that came about.</summary>
    public static Task Ended(this Sequence sequence) => Frames.Until(() => sequence.IsGone || !sequence.IsPlaying);
}
