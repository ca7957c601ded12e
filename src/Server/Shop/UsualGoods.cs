using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop;

/// <summary>What the shop always has, for everybody whose level has opened it.</summary>
public sealed class UsualGoods : PlayerPart, IShelf
{
    public Ware? Find(string id)
    {
        if (
            World.Content.ShopItems.Find(id) is not { reward: { } pack, defaultPrice: { } price } item
            || (Enum.TryParse<LockedFeatureType>(item.lockId, out var feature) && !Player.Has(feature))
        )
            return null;
        var shelf = World.Content.Root.shopCategoryTable.Find(shelf =>
            shelf.visible && shelf.shopItems.Exists(each => each.id == id && each.visible)
        );
        return shelf == null
            ? null
            : new(pack, price, int.MaxValue) { Kind = shelf.shopItemTypeSpecified ? shelf.shopItemType : null };
    }
}
