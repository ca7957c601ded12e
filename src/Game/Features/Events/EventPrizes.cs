using Tarnhook.Assets;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events;

/// <summary>An event is over: what the player has won in it waits until he is on the main screen.</summary>
public sealed class ShortEventClaimRewardMessage(IEnumerable<ClaimableRewardModel?> rewards)
    : AsynchronousClaimableMessage(rewards)
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.SHORT_EVENT_CLAIM_REWARD;
}

/// <summary>What an event is, before the first prize of a player who has not looked at it yet.</summary>
public sealed class EventIntroductionMessage(string pages) : AsynchronousMessage
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.EVENT_INTRODUCTION;
    public override bool ComesFirst => true;

    public override void ShowMessage(Game game) => game.InfoPopupManager.OpenInfoPopup(pages, ChangeStateFlag.Replace);
}

/// <summary>What events bring, each with the reason for it: a place, points, or goals that were done.</summary>
public static class EventPrizes
{
    public static IEnumerable<ClaimableRewardModel?> Of(Game game, GivenShortEventReward given)
    {
        var name = DynamicTextBuilder.InstantCreate(given.parametrizedTranslation, given.transactionId);
        var icon = AssetBundleEntryModel.Create(given.icon);
        foreach (var reached in given.guaranteedReward.Where(IsNew).OrderBy(each => each.order))
        {
            var info = new EventAdditionalInfo
            {
                EventName = name,
                Icon = icon,
                Points = reached.score,
                ThresholdIcon = AssetBundleEntryModel.Create(reached.icon),
                ThresholdName = reached.transactionId is { Length: > 0 } own
                    ? Phrasel.GetPhrasel(own)
                    : Phrasel.GetPhrasel("events.wonFor", reached.score),
            };
            info.SetThresholdReward();
            yield return game.RewardManager.Create(reached.reward, info);
        }
        if (given is { isFlashEvent: false, rankingReward: { reward: { } prize } place })
            yield return ForPlace(game, prize, name, icon, place.place, place.score);
        if (given.goalRewards is { } goals)
            yield return game.RewardManager.Create(
                goals,
                new EventAdditionalInfo
                {
                    EventName = name,
                    Icon = icon,
                    ThresholdName = Phrasel.GetPhrasel("events.wonByGoals"),
                }
            );
    }

    /// <summary>At the end also those are named that were paid on the way.</summary>
    internal static bool IsNew(GivenGuaranteedShortEventReward reached) => reached.reward is not null;

    /// <summary>For whatever ends with a ranking.</summary>
    public static ClaimableRewardModel? ForPlace(
        Game game,
        ClaimableReward reward,
        string name,
        AssetBundleEntryModel? icon,
        int place,
        int points = 0
    )
    {
        var info = new EventAdditionalInfo
        {
            EventName = name,
            Icon = icon,
            Place = place,
            Points = points,
        };
        info.SetRankingReward();
        return game.RewardManager.Create(reward, info);
    }
}
