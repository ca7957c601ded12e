using Tarnhook.Features.LittleShops;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Shop;

/// <summary>Shops of designs that leave out what ours say.</summary>
public sealed class LittleShopModelTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_thing_of_no_known_worth_is_sold_like_the_others()
    {
        var shop = Shop(thresholds: 0);
        Assert.Equal(["plain", "odd"], shop.Offers.Where(each => each.CanBeBought).Select(each => each.Id));
    }

    /// <summary>Its bar is full then, and its window opens.</summary>
    [Theory]
    [InlineData(2, 1, 20)]
    [InlineData(2, 2, -1)]
    [InlineData(0, 0, -1)]
    public void Behind_the_last_present_there_is_none(int thresholds, int next, int required)
    {
        var bar = Shop(thresholds, next).ProgressBarModel!;
        Assert.Equal(required, bar.PointsRequiredForNextThreshold);
        Assert.Equal(required < 0, bar.AllThresholdsClaimed);
        Assert.Null(bar.CurrentThresholdReward);
    }

    static StandaloneShopModel Shop(int thresholds, int next = 0)
    {
        var group = new StandaloneShopRewardGroupProto();
        for (int i = 1; i <= thresholds; i++)
            group.thresholds.Add(new() { points = 10 * i });
        var shop = new StandaloneShopModel(
            new(
                new()
                {
                    id = "cart",
                    offers =
                    {
                        new StandaloneShopOfferProto { id = "plain", tier = "nobody knows it" },
                        new StandaloneShopOfferProto { id = "odd" },
                    },
                    rewardGroups = { group },
                }
            ),
            static () => { }
        );
        var told = new StandaloneShop
        {
            shopId = "cart",
            status = FeatureCommons.Status.ACTIVE,
            timeToRefresh = 100,
            thresholdRewardProgress = new() { thresholdIndex = next },
        };
        foreach (var offer in new[] { "plain", "odd" })
            told.offers.Add(
                new()
                {
                    offerId = offer,
                    status = FeatureCommons.Status.ACTIVE,
                    timeToRefresh = 100,
                }
            );
        shop.Update(told);
        return shop;
    }
}
