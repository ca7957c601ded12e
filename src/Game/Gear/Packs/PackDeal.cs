using Tarnhook.Features.Rewards;
using Tarnhook.Player;

namespace Tarnhook.Gear.Packs;

/// <summary>What is special about a lure card that has just been turned.</summary>
public enum CardNews
{
    BASIC = 0,
    NEW_CARD = 1,
    UPGRADABLE = 2,
    NEW_CARD_UPGRADABLE = 3,
}

/// <summary>The cards of a pack in the order in which the player sees them. What is extra lies beside them at the end.</summary>
public sealed class PackDeal(ClaimableRewardPartModel part)
{
    readonly Queue<ClaimableRewardItemModel> remaining = new(
        part.AllItems.Where(item => !item.IsVipItem && !item.IsExtraItemFromCoupon)
    );

    /// <summary>Cards of one choice count as one.</summary>
    public IReadOnlyList<ClaimableRewardItemModel> Remaining =>
        [.. remaining.DistinctBy(item => (object)(item is ClaimableRewardDraftItemModel ? item.DraftId : item))];

    /// <summary>Takes the next card, or the next choice of cards; none at the end. Its copies count as the player's.</summary>
    public ClaimableRewardItemModel? Next()
    {
        if (!remaining.TryDequeue(out var item))
            return null;
        if (item.Lure is { } lure)
            part.SaveGainedLureAmount(lure, item.Amount);
        return item;
    }

    public void Choose(ClaimableRewardDraftItemModel draft, ClaimableRewardItemModel chosen)
    {
        draft.Chosen = chosen;
        if (chosen.Lure is { } lure)
            part.SaveGainedLureAmount(lure, chosen.Amount + (draft.ChosenVip?.Amount ?? 0));
    }

    /// <summary>The copies that the player will have of a lure of this pack.</summary>
    public int AmountWith(LureModel lure) =>
        lure.Amount
        + part.GetGainedLureAmount(lure)
        + part.Earlier.Where(each => !each.IsClaimed).Sum(each => each.GetGainedLureAmount(lure));

    /// <summary>There are copies enough to find out what takes it.</summary>
    public bool CanUncover(LureModel lure) => AmountWith(lure) >= (lure.NextUpgrade?.FusionQuantity ?? 0);

    public CardNews News(LureModel lure)
    {
        if (lure.IsMysteriousLure)
            return CardNews.BASIC;
        var isNew = lure.Amount == 0;
        return lure.GetUpgradeableStatus(AmountWith(lure)) == UpgradeableStatus.UPGRADEABLE
            ? isNew
                ? CardNews.NEW_CARD_UPGRADABLE
                : CardNews.UPGRADABLE
            : isNew
                ? CardNews.NEW_CARD
                : CardNews.BASIC;
    }
}
