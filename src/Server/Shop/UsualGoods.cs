using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop;

/// <summary>What the shop always has, for everybody whose level has opened it.</summary>
public sealed class UsualGoods : PlayerPart, IShelf
{
    public Ware? Find(string id) =>
        World.Content.ShopItems.Find(id) is { reward: { } pack, defaultPrice: { } price } item
        && World.Content.Root.shopCategoryTable.Exists(shelf =>
            shelf.visible && shelf.shopItems.Exists(each => each.id == id && each.visible)
        )
        && (!Enum.TryParse<LockedFeatureType>(item.lockId, out var feature) || Player.Has(feature))
            ? new(pack, price, int.MaxValue)
            : null;
}
