using System.Numerics;
using Tarnhook.Features.Guests;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Events;

/// <summary>What a goal has brought, or another gift, flies from where it lay into the purse, and grows small on the way.</summary>
static class EventGoalRewardMoveAnimator
{
    const float MovementDuration = .7f,
        RewardShrinkScale = .35f;

    /// <summary>A part of the way, sideways.</summary>
    const float Bend = .05f;

    /// <summary>Where it is counted, if that is in sight.</summary>
    public static INode? TargetOf(CompositeRewardElement reward) =>
        reward.Node.ActiveInTree
        && reward.Model?.ResourceId is { } resource
        && ResourceParticleAnimationHelper.TryGetAnimationTarget(resource, out var purse)
            ? purse.Node
            : null;

    /// <summary>Ends when it is there, or when the window has closed.</summary>
    /// <param name="above">In which it flies.</param>
    public static async Task CopyAndMoveRewardToTargetPosition(
        IPackElementModel reward,
        Vector3 start,
        INode target,
        Node above
    )
    {
        var copy = FlyingReward.Thing.Make(above, thing => thing.Setup(reward));
        Vector3 end = target.Node.WorldPosition,
            side = new Vector3(start.Y - end.Y, end.X - start.X, 0) * Bend;
        copy.Node.WorldPosition = start;
        await Sequence.RunAsync(
            copy,
            default,
            Step.Value(
                0,
                1,
                MovementDuration,
                t => copy.Node.WorldPosition = Vector3.Lerp(start, end, t) + side * (4 * t * (1 - t)),
                Curve.EaseInOut
            ),
            Step.Join(Step.Scale(copy, RewardShrinkScale, MovementDuration, Curve.EaseIn))
        );
        if (!copy.IsDestroyed)
            copy.Node.Destroy();
    }
}
