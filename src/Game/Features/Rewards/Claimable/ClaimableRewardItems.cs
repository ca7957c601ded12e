using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Rewards;

/// <summary>Cards of one lure.</summary>
public sealed class ClaimableRewardLureItemModel : ClaimableRewardItemModel<LureModel>
{
    public ClaimableRewardLureItemModel(
        LureModel lure,
        int amount,
        PackElementContentModel? packElement,
        bool isVipItem = false,
        bool isInChampionship = false
    )
        : base(lure, ClaimableRewardItemType.Lure, amount, packElement, isVipItem)
    {
        IsInChampionship = isInChampionship;
        LargeIcon = lure.LargeIcon;
        TranslationId = lure.Fish?.TranslationId ?? lure.Fishery?.TranslationId ?? "";
    }

    public override LureModel Lure => Item;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardLureItemModel(Item, Amount, PackElement, IsVipItem, IsInChampionship);
}

/// <summary>Helpers for fights.</summary>
public sealed class ClaimableRewardBuffItemModel(
    BuffModel buff,
    int amount,
    PackElementContentModel? packElement,
    bool isVipItem = false,
    bool isExtraItemFromCoupon = false
)
    : ClaimableRewardItemModel<BuffModel>(
        buff,
        ClaimableRewardItemType.Buff,
        amount,
        packElement,
        isVipItem,
        isExtraItemFromCoupon
    )
{
    public override bool IsBuff => true;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardBuffItemModel(Item, Amount, PackElement, IsVipItem, IsExtraItemFromCoupon);
}

/// <summary>Coins, pearls, experience and whatever an event counts.</summary>
public sealed class ClaimableRewardResourceItemModel(
    ResourceType resource,
    int amount,
    PackElementContentModel? packElement,
    bool isVipItem = false,
    bool isExtraItemFromCoupon = false
)
    : ClaimableRewardItemModel<ResourceType>(
        resource,
        ClaimableRewardItemType.Resource,
        amount,
        packElement,
        isVipItem,
        isExtraItemFromCoupon
    )
{
    public override bool IsSC => Item == ResourceType.SOFT_CURRENCY;
    public override bool IsHC => Item == ResourceType.HARD_CURRENCY;
    public override bool IsEC => Item.IsEventCurrency;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardResourceItemModel(Item, Amount, PackElement, IsVipItem, IsExtraItemFromCoupon);
}

/// <summary>A fishing licence.</summary>
public sealed class ClaimableRewardExtendedGearItemModel(
    ExtendedGearModel gear,
    int amount,
    PackElementContentModel? packElement,
    bool isPremium,
    bool isVipItem = false
)
    : ClaimableRewardItemModel<ExtendedGearModel>(
        gear,
        ClaimableRewardItemType.ExtendedGear,
        amount,
        packElement,
        isVipItem
    )
{
    public override bool IsPremiumExtendedGear => isPremium;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardExtendedGearItemModel(Item, Amount, PackElement, isPremium, IsVipItem);
}

/// <summary>A rod.</summary>
public sealed class ClaimableRewardRodItemModel(
    RodModel rod,
    int amount,
    PackElementContentModel? packElement,
    bool isVipItem = false
) : ClaimableRewardItemModel<RodModel>(rod, ClaimableRewardItemType.Rod, amount, packElement, isVipItem)
{
    public override RodModel Rod => Item;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardRodItemModel(Item, Amount, PackElement, IsVipItem);
}

/// <summary>Packs of cards, which open one by one.</summary>
public sealed class ClaimableRewardBoosterItemModel(
    BoosterContentModel booster,
    int amount,
    PackElementContentModel? packElement,
    bool isVipItem = false
)
    : ClaimableRewardItemModel<BoosterContentModel>(
        booster,
        ClaimableRewardItemType.Booster,
        amount,
        packElement,
        isVipItem
    )
{
    public override BoosterContentModel Booster => Item;

    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardBoosterItemModel(Item, Amount, PackElement, IsVipItem);
}

/// <summary>Cards of a rarity whose fish is not told yet.</summary>
public sealed class ClaimableRewardRandomLureItemModel : ClaimableRewardItemModel<LureRarity>
{
    public ClaimableRewardRandomLureItemModel(LureRarity rarity, int amount, bool isVipItem = false)
        : base(rarity, ClaimableRewardItemType.RandomLure, amount, null, isVipItem)
    {
        LargeIcon = Enum.TryParse<RarityEnumProto>(rarity.ToString(), out var known)
            ? RandomLureIcons.GetIconForRandomLureRarity(known)
            : null;
        TranslationId = rarity.ToString();
    }

    public override ClaimableRewardItemModel Clone() => new ClaimableRewardRandomLureItemModel(Item, Amount, IsVipItem);
}

/// <summary>Hooks for duels.</summary>
public sealed class ClaimableRewardDuelHookModel(ClaimableRewardItem item, PackElementContentModel? packElement)
    : ClaimableRewardItemModel<ClaimableRewardItem>(item, ClaimableRewardItemType.DuelHook, item.amount, packElement)
{
    public override ClaimableRewardItemModel Clone() =>
        new ClaimableRewardDuelHookModel(new() { id = Item.id, amount = Amount }, PackElement);
}

/// <summary>Baits that change how a fish looks.</summary>
public sealed class ClaimableRewardProBaitItemModel(
    BaitContentModel bait,
    int amount,
    PackElementContentModel? packElement
) : ClaimableRewardItemModel<BaitContentModel>(bait, ClaimableRewardItemType.ProBait, amount, packElement)
{
    public override ClaimableRewardItemModel Clone() => new ClaimableRewardProBaitItemModel(Item, Amount, PackElement);
}

/// <summary>Several things of which the player takes one.</summary>
public sealed class ClaimableRewardDraftItemModel : ClaimableRewardItemModel
{
    readonly List<ClaimableRewardItemModel?> offered;

    /// <param name="items">As the server offers them; none for what this game does not know.</param>
    public ClaimableRewardDraftItemModel(
        int draftId,
        IEnumerable<ClaimableRewardItemModel?> items,
        IEnumerable<ClaimableRewardItemModel?>? vipItems = null
    )
        : base(ClaimableRewardItemType.Draft, 0, null)
    {
        DraftId = draftId;
        offered = [.. items];
        DraftItems = [.. offered.OfType<ClaimableRewardItemModel>()];
        VipItems = [.. (vipItems ?? []).OfType<ClaimableRewardItemModel>()];
    }

    public ClaimableRewardItemModel? Chosen { get; set; }
    public int ChosenIndex => Chosen is null ? -1 : DraftItems.IndexOf(Chosen);

    /// <summary>Where the server has it: it also counts what is not shown.</summary>
    public int ChosenPlace => Chosen is null ? -1 : offered.IndexOf(Chosen);
    public ClaimableRewardItemModel? ChosenVip => ChosenIndex < 0 ? null : VipItems.ElementAtOrDefault(ChosenIndex);
    public bool IsChosen => Chosen is not null;
    public bool IsChosenVip => ChosenVip is not null;

    /// <summary>Lets chance choose.</summary>
    public void Random()
    {
        if (DraftItems.Count > 0)
            Chosen = DraftItems[Dice.Common.Range(0, DraftItems.Count)];
    }

    public override ClaimableRewardItemModel Clone() => new ClaimableRewardDraftItemModel(DraftId, offered, VipItems);
}
