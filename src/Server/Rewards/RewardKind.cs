using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Rewards;

/// <summary>Something that is given: so many of one thing.</summary>
public sealed record Gift(PackElementTypeEnumProto Kind, string Id, int Amount)
{
    public GiftFrom From { get; init; }

    /// <summary>The same as the design writes it.</summary>
    internal PackElementProto Element =>
        new()
        {
            packElementType = Kind,
            id = Id,
            amount = Amount,
        };
}

/// <summary>Where a gift comes from; what is laid on top of a reward is shown apart.</summary>
public enum GiftFrom
{
    Reward,
    Vip,
    Coupon,
    Bonus,
}

/// <summary>A kind of thing that rewards can hold. Each feature brings its own; they are found by themselves.</summary>
public abstract class RewardKind
{
    public abstract IEnumerable<PackElementTypeEnumProto> Types { get; }

    /// <summary>Hands it over: once, and saved together with the mark that it is claimed.</summary>
    public abstract void Give(Player player, Gift gift);

    /// <summary>Shows it to the client before it is claimed.</summary>
    public abstract void Describe(Gift gift, ClaimableRewardPart part);
}
