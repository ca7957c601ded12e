using System.Numerics;
using Tarnhook.Features.Rewards;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>Lifts what was won out of its place, shows it for a moment, and brings it to where it is kept.</summary>
public sealed class RewardMover : Component
{
    const float ZoomInDuration = .28f,
        Pause = .22f,
        MovementDuration = .45f;

    /// <summary>A part of the way, sideways.</summary>
    const float Bulge = .12f;

    public required WonRewardsView targetRewards;

    /// <summary>Where things fly; above all else.</summary>
    public required Node above;

    /// <summary>For money that has no wallet of its own here.</summary>
    public required Node money;

    /// <summary>One of them flies, and where to.</summary>
    public OrderedDelegate<(Node Thing, Node Goal)> TookOff { get; } = new();

    /// <summary>Where one has arrived.</summary>
    public OrderedDelegate<Node> Landed { get; } = new();

    /// <summary>Ends when everything has arrived, in any case. What was won several times flies once.</summary>
    public async Task Run(IEnumerable<BaseRewardElement> won, CancellationToken token)
    {
        targetRewards.Held.Lock();
        // Where they come from the next ones may stand soon.
        var things = won.CountBy(element => (element.Node, element.Model)).ToList();
        try
        {
            // The strip has its new order at the end of the frame.
            await Frames.Next(FramePoint.End);
            await Task.WhenAll(
                things.Select((each, index) => Move(each.Key.Model, each.Key.Node, each.Value, index * .12f, token))
            );
        }
        finally
        {
            targetRewards.Held.Unlock();
            // Of several things that came together one has flown.
            if (!IsDestroyed)
                targetRewards.ShowAmounts();
        }
    }

    async Task Move(IPackElementModel? model, Node from, int times, float delay, CancellationToken token)
    {
        if (IsDestroyed || model is null)
            return;
        var copy = FlyingReward.Thing.Make(above, thing => thing.Setup(model));
        copy.SetupAmount(model.Amount * times);
        var start = from.WorldPosition;
        copy.Node.WorldPosition = start;
        copy.Node.Scale = Vector3.Zero;
        try
        {
            await Sequence.RunAsync(
                copy,
                token,
                Step.Wait(delay),
                Step.Scale(copy, 1.5f, ZoomInDuration, Curve.OutBack),
                Step.Wait(Pause)
            );
            if (copy.IsDestroyed)
                return;
            var goal = TargetOf(model);
            TookOff.Invoke((copy.Node, goal));
            var end = goal.WorldPosition;
            var side = new Vector3(start.Y - end.Y, end.X - start.X, 0) * Bulge;
            await Sequence.RunAsync(
                copy,
                token,
                Step.Value(
                    0,
                    1,
                    MovementDuration,
                    t => copy.Node.WorldPosition = Vector3.Lerp(start, end, t) + side * (4 * t * (1 - t)),
                    Curve.EaseInOut
                ),
                Step.Join(Step.Scale(copy, .62f, MovementDuration, Curve.EaseIn))
            );
            Landed.Invoke(goal);
        }
        finally
        {
            if (!copy.IsDestroyed)
                copy.Node.Destroy();
        }
        if (!IsDestroyed && targetRewards.Find(model.PackElement) is SimpleRewardElement there)
        {
            there.SetupAmount(there.Model.Amount);
            MainThread.Forget(there.PlayClaimAnimation());
        }
    }

    /// <summary>Also money lies in the panel where it has to be claimed.</summary>
    Node TargetOf(IPackElementModel model) =>
        targetRewards.Find(model.PackElement) is { } there ? there.Node
        : model.ResourceId is not { } resource ? targetRewards.claimButton.Node
        : ResourceParticleAnimationHelper.TryGetAnimationTarget(resource, out var wallet) ? wallet.Node
        : money;
}

/// <summary>A thing on its way, without any ground.</summary>
sealed class FlyingReward : SimpleRewardElement
{
    public static readonly Template<FlyingReward> Thing = new(
        "guests/flying-reward",
        ui =>
        {
            ui.Place(Centre(150, 150));
            return new()
            {
                icon = ui.IconElement(Fill),
                amountText = ui.Text(Bottom(50).Up(-14), Skin.Text.Heading.Edged()),
            };
        }
    );
}
