using System.Numerics;
using Tarnhook.Rendering;

namespace Tarnhook.Tests.Rendering;

public sealed class FisheryElementsTests
{
    [Theory]
    [InlineData("fishery-lake")]
    [InlineData("fishery-ocean")]
    public void A_place_on_the_water_is_found_again(string bundle)
    {
        var ground = FisheryElements.Of(bundle);
        foreach (var place in (Vector2[])[new(0, 0), new(-1, 1), new(1, -1), new(.3f, -1.2f)])
        {
            var back = ground.PointFromWorldToFish(ground.PointFromFishToWorld(place));
            Assert.Equal(0, Vector2.Distance(place, back), .001f);
        }
    }

    /// <summary>The hole in the ice is narrow, and the sea has no shore.</summary>
    [Fact]
    public void Each_water_has_its_own_room()
    {
        var (tarn, lake, ocean) = (
            FisheryElements.Of("fishery-tarn"),
            FisheryElements.Of("fishery-lake"),
            FisheryElements.Of("fishery-ocean")
        );
        Assert.True(tarn.FarReach < lake.FarReach && lake.FarReach < ocean.FarReach);
        Assert.Equal((false, true), (lake.IsOpenSea, ocean.IsOpenSea));
        Assert.Equal(new(), FisheryElements.Of("fishery-nowhere"));
    }

    [Theory]
    [InlineData(1920)]
    [InlineData(1440)]
    [InlineData(607)]
    public void No_fish_leaves_a_narrow_window(float width)
    {
        var ground = FisheryElements.Of("fishery-lake").Within(width);
        foreach (var place in (Vector2[])[new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)])
            Assert.InRange(ground.PointFromFishToView(place).X, -width / 2, width / 2);
    }
}
