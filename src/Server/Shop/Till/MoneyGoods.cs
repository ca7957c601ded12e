using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop;

/// <summary>Bundles that only a store sells. Without one nobody hears of them.</summary>
public sealed class MoneyGoods : PlayerPart, IShelf
{
    const int AYear = 365 * 24 * 3600;

    public Dictionary<string, int> Bought { get; set; } = [];

    IEnumerable<ShopBundleProto> Bundles =>
        World.Content.Root.shopBundleTable.Where(each =>
            each is { IsForMoney: true, hideInShop: false } && World.Sells(each)
        );

    public Ware? Find(string id) =>
        Bundles.FirstOrDefault(each => each.id == id) is { } bundle
            ? bundle.For(bundle.purchaseLimit - Bought.GetValueOrDefault(id)) with
            {
                Sold = amount => Bought[id] = Bought.GetValueOrDefault(id) + amount,
            }
            : null;

    public override void Tell(PlayerInfo info)
    {
        foreach (var bundle in Bundles)
            info.offeredBundles.Add(
                new()
                {
                    id = bundle.id,
                    bundleId = bundle.id,
                    purchaseCount = Bought.GetValueOrDefault(bundle.id!),
                    purchaseLimit = bundle.purchaseLimit,
                    timeToExpire = AYear,
                    type = OfferedBundle.Type.SHOP_BUNDLE,
                }
            );
    }
}
