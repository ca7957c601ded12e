using Tarnhook.Features.Events;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Contests;

/// <summary>A contest is over, and the player has won something.</summary>
public sealed class ContestRewardMessage(AsynchronousMessageType type, ClaimableRewardModel? reward)
    : AsynchronousClaimableMessage(reward)
{
    public override AsynchronousMessageType Type => type;

    /// <summary>Whose place has won nothing hears of that, too.</summary>
    /// <param name="lastWinner">The last place with a prize; none while nobody knows.</param>
    public static AsynchronousMessage Of(
        Game game,
        AsynchronousMessageType type,
        ClaimableReward? prize,
        string name,
        string icon,
        int place,
        Func<int?> lastWinner
    ) =>
        prize is not null
        && EventPrizes.ForPlace(game, prize, name, ContestModel.IconOf(icon), place)
            is { IsEmpty: false, FullClaimed: false } reward
            ? new ContestRewardMessage(type, reward)
            : new FlashEventRankRewardMessage(
                new(
                    game,
                    new()
                    {
                        icon = new() { bundleName = "icons", assetName = icon },
                        rankingReward = new() { place = place },
                    }
                )
                {
                    EventName = name,
                    LastWinner = lastWinner,
                }
            );
}
