using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop;

/// <summary>What the shop always has, for everybody whose level has opened it.</summary>
public sealed class UsualGoods : PlayerPart, IShelf
{
    /// <summary>Packs of cards that he can buy now.</summary>
    public IEnumerable<string> Packs =>
        World.Content.Root.boosterShopItemTable.Where(pack => PriceOf(pack) != null).Select(pack => pack.id!);

    /// <summary>By his newest water, or else by his level; none for what isn't for him.</summary>
    PriceModelProto? PriceOf(BoosterShopItemProto pack) =>
        pack.forceInvisibility
        || pack.visibilityLevelLimit is { } levels && !IsIn(levels)
        || pack is { isVisibilityTimeLimited: true, visibilityTimeLimit: { } days }
            && (days.min.SecondsFrom(World.Now) > 0 || days.max is { } end && end.SecondsFrom(World.Now) == 0)
            ? null
            : (
                pack.shopItemsForFishery.Find(each => each.id == Player.Travels.LastOpened)?.priceModel
                ?? pack.shopItemsForLevel.Find(each => each.levels is { } levels && IsIn(levels))?.priceModel
            );

    bool IsIn(PlayerLevelRangeProto levels) => levels.min <= Player.Profile.Level && Player.Profile.Level <= levels.max;

    public Ware? Find(string id)
    {
        if (World.Content.Root.boosterShopItemTable.Find(each => each.id == id) is { reward: { } cards } pack)
            return PriceOf(pack) is { } price
                ? new(cards, price, int.MaxValue) { Kind = ShopItemTypeEnumProto.SHOP_ITEM_TYPE_BOOSTER }
                : null;
        if (
            World.Content.ShopItems.Find(id) is not { reward: { } things, defaultPrice: { } usual } item
            || (Enum.TryParse<LockedFeatureType>(item.lockId, out var feature) && !Player.Has(feature))
        )
            return null;
        var shelf = World.Content.Root.shopCategoryTable.Find(shelf =>
            shelf.visible && shelf.shopItems.Exists(each => each.id == id && each.visible)
        );
        return shelf == null
            ? null
            : new(things, usual, int.MaxValue) { Kind = shelf.shopItemTypeSpecified ? shelf.shopItemType : null };
    }
}
