using Tarnhook.Engine;
using Tarnhook.Features.Shop;

namespace Tarnhook.Tests.Play;

static class ShopShelves
{
    /// <summary>All that lies in the open shop, in order.</summary>
    public static IReadOnlyList<IShopItem> ShopGoods(this PlayedGame played)
    {
        var shelves = played.Find<ShopWindow>().items.Adapter!;
        return [.. Enumerable.Range(0, shelves.Count).Select(shelves.GetModel).OfType<IShopItem>()];
    }

    /// <summary>Goes to it in the open shop.</summary>
    public static Node ShopCard(this PlayedGame played, IShopItem item)
    {
        var window = played.Find<ShopWindow>();
        var place = Enumerable
            .Range(0, window.items.Adapter!.Count)
            .First(i => window.items.Adapter.GetModel(i) == item);
        window.anchor.MoveToElementImmediately(place);
        played.Engine.Run(30);
        Assert.True(window.items.TryGetCreateElement(place, out var card));
        return card.Element;
    }
}
