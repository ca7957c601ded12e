using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Shop;

/// <summary>Tokens for the skills of one water. The server says how much they cost today, and how often they were had.</summary>
public sealed class SkillTokenPackShopItemModel : BaseShopItem, IShopItem
{
    readonly SkillTokenPackContentModel pack;
    PriceContentModel price = null!;
    int purchases;

    public SkillTokenPackShopItemModel(SkillTokenPackContentModel pack, SkillTokenPackInfo info)
    {
        this.pack = pack;
        Reward = new(
            new PackElementProto
            {
                packElementType = PackElementTypeEnumProto.SKILL_TOKEN_PE,
                id = pack.FisheryId,
                amount = pack.TokensCount,
            }
        );
        Update(info);
    }

    public string Id => pack.Id;
    public string TranslationId => pack.TranslationId;
    public ShopItemType ShopItemType => ShopItemType.SKILL_TOKEN;
    public PriceContentModel? Price => ForAll(price);
    public RewardContentModel Reward { get; }
    public AssetBundleEntryModel? LargeIcon => Reward.FirstPackElement?.Pack?.LargeIcon;
    public int Order => LiveContent.GetFishery(pack.FisheryId)?.Order ?? 0;
    public TimeModel? EndTime { get; private set; }

    /// <summary>So many more can be had before they become dearer.</summary>
    public int AmountOfItemsWithTheSamePrice { get; private set; }
    public override int PurchaseLeft =>
        pack.HasPurchaseLimit ? Math.Max(0, pack.PurchaseLimit - purchases) : int.MaxValue;
    public override bool MultiplePurchase => pack.MultiplePurchase;

    public bool IsBuyable => PurchaseLeft > 0 && EndTime is not { IsFinished: true };

    /// <summary>It is sold beside the skills, not in the shop.</summary>
    public bool IsSkillTreePack => pack.IsSkillTreePack;

    /// <summary>None for a pack or a water that the design does not know.</summary>
    public static SkillTokenPackShopItemModel? Create(SkillTokenPackInfo info) =>
        LiveContent.GetSkillTokenPack(info.id, canBeNull: true) is { } pack
        && LiveContent.GetFishery(pack.FisheryId) is not null
            ? new(pack, info)
            : null;

    public void Update(SkillTokenPackInfo info)
    {
        Lock();
        price = new(new Price { prices = { info.price! } });
        purchases = info.purchases;
        EndTime = pack.HasTimeLimit ? TimeModel.FromSecondsFromNow(info.timeToEnd) : null;
        AmountOfItemsWithTheSamePrice = info.amountOfItemsWithTheSamePrice;
        ChangeMultiplePurchaseAmount(0);
        Unlock();
    }

    public void SignalBought()
    {
        purchases++;
        NotifyChanged();
    }
}
