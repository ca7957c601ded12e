/*
 * Lets a reward open a day of an event: the gift's id is offered to the player's short events, and
 * if none takes it, the gift goes into the belongings.
 */
using Tarnhook.Protocol;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Events;

/// <summary>Opens a day of an event before its time. Where none is on it waits for the next one.</summary>
sealed class DayReward : RewardKind
{
    public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.EVENT_TAB_UNLOCK_PE];

    public override void Give(Player player, Gift gift)
    {
        // The search is also the act: it stops at the first event whose OpenDay returns true, so
        // one gift opens a day in one event at most.
        if (player.ShortEvents.FirstOrDefault(each => each.OpenDay(gift.Id)) is { } opened)
            opened.Greet();
        else
            player.Belongings.Add(gift.Kind, gift.Id, gift.Amount);
    }

    public override void Describe(Gift gift, ClaimableRewardPart part) => part.eventTabUnlocks.Add(gift.Id);
}

sealed class OpenDays : NotDone
{
    public override IEnumerable<string> In(GameModelProto design)
    {
        if (design.tabUnlocks.Exists(each => each.forceTabUnlock is { duration: > 0 }))
            yield return "a day of an event that a reward opens stays open, not for a while (tabUnlocks.forceTabUnlock.duration)";
    }
}
