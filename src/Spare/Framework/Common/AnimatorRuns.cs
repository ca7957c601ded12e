using System.Numerics;

namespace Tarnhook.Framework.Common;

/// <summary>Tells when an element comes and goes.</summary>
public sealed class ActiveListener : Component
{
    public OrderedDelegate<bool> activityChanged { get; } = new();
    public OrderedDelegate onActive { get; } = new();
    public OrderedDelegate onNoActive { get; } = new();

    protected override void WhenEnabled()
    {
        activityChanged.Invoke(true);
        onActive.Invoke();
    }

    protected override void WhenDisabled()
    {
        activityChanged.Invoke(false);
        onNoActive.Invoke();
    }
}

/// <summary>Moves and scales an element between two places, as far as a curve says.</summary>
/// <param name="origin">World position and own scale, asked for in every frame.</param>
public sealed class PositionAndScaleAnimationData(
    Curve animationCurve,
    Func<(Vector3 Position, Vector3 Scale)> origin,
    Func<(Vector3 Position, Vector3 Scale)> destination
) : IAnimatingElementData
{
    public PositionAndScaleAnimationData(Curve animationCurve, INode origin, INode destination)
        : this(animationCurve, Of(origin), Of(destination)) { }

    public float AnimationTime => animationCurve.Length;

    public static Func<(Vector3, Vector3)> Of(INode place) => () => (place.Node.WorldPosition, place.Node.Scale);

    public void OnAnimationEvaluation(Node node, float time)
    {
        var (from, to, at) = (origin(), destination(), animationCurve.At(time));
        node.WorldPosition = from.Position + (to.Position - from.Position) * at;
        node.Scale = from.Scale + (to.Scale - from.Scale) * at;
    }
}

/// <summary>An element that can be sent on its way.</summary>
public class AnimatingElement : BaseElement<IAnimatingElementData>
{
    public void StartAnimations(Action? onFinish = null)
    {
        if (!this.Running)
        {
            onFinish?.Invoke();
            return;
        }
        var time = Model.AnimationTime;
        Sequence.Run(
            this,
            Step.Value(0, time, time, t => Model.OnAnimationEvaluation(Node, t), Curve.Line),
            Step.Call(() => onFinish?.Invoke())
        );
    }
}
