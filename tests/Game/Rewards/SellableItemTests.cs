using Tarnhook.Content;
using Tarnhook.Gear.Packs;
using Tarnhook.Player;

namespace Tarnhook.Tests.Rewards;

public sealed class SellableItemTests
{
    sealed record Thing(int SellableAmount) : ISellable
    {
        public string Id => "spoon";
        public bool IsSellable => SellableAmount > 0;
        public SinglePriceContentModel? SellPrice { get; } = new(ResourceType.SOFT_CURRENCY, 20, "coins");
    }

    /// <summary>Never more than the packs gave, nor more than the player can spare, and each only once.</summary>
    [Theory]
    [InlineData(5, 3, 3)]
    [InlineData(2, 9, 2)]
    [InlineData(4, 0, 0)]
    public void Only_what_is_too_much_of_these_packs_is_sold(int given, int spare, int sold)
    {
        var item = new SellableItem(new Thing(spare), given - 1);
        item.Add(1);
        Assert.Equal(sold > 0 ? 20 * sold : null, item.SellPrice?.Price);
        Assert.Equal(sold, item.GetAmountAndSell());
        Assert.Equal((0, false), (item.SellableAmount, item.IsSellable));
    }
}
