using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;

namespace Tarnhook.Features.Contests;

/// <summary>A contest is over, and the player has won something.</summary>
public sealed class ContestRewardMessage(AsynchronousMessageType type, ClaimableRewardModel? reward)
    : AsynchronousClaimableMessage(reward)
{
    public override AsynchronousMessageType Type => type;
}
