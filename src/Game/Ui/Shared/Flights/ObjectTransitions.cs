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

static class FlightEnd
{
    /// <summary>When a sequence that plays once has ended, however that came about.</summary>
    public static Task Ended(this Sequence sequence) => Frames.Until(() => sequence.IsGone || !sequence.IsPlaying);
}
