using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

public sealed class CatchPayTest : IDisposable
{
    private readonly PlayedServer played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void ALegendOfAnyWaterBringsMoreThanAGoodCommonFishOfTheNewest()
    {
        var folder = Path.Combine(played.Folder, "world");
        using var world = new World(PlayedServer.Content, folder, played.Clock, new(1), _ => { }, []);
        var anna = world.PlayerOf("anna");
        anna.Part<Maker>().Become(26);
        Assert.Equal("ocean", anna.Travels.LastOpened);
        float common = Pay(world.Content.Fish["wahoo"], 0.9f);
        Assert.All(
            world.Content.Fish.Where(fish => fish.rank == "LEGENDARY"),
            fish => Assert.True(Pay(fish, 0) > common, $"{fish.id} brings {Pay(fish, 0)}, a wahoo {common}")
        );

        float Pay(FishProto fish, float size) => CatchPay.Of(anna, fish, (int)(size * fish.maxPoints));
    }

    /// <summary>The club promises it, and the day's count has to show it, too.</summary>
    [Fact]
    public void A_club_can_have_more_fish_of_a_day_paid_in_full()
    {
        var design = ProtoMessage.Parse<GameModelProto>(PlayedServer.Content.Root.ToBytes());
        var tier = design.subscriptionTable[0];
        tier.benefits!.fishingRewardsFishCapIncrease = new() { percentage = .1f };
        using var world = new World(new(design), played.Folder + "/club", played.Clock, new(1), _ => { }, []);
        var anna = world.PlayerOf("anna");
        var (usual, fish) = (
            anna.Catches.DescribeCap().limit,
            design.fishTable.First(each => !each.ignoreDailySCLimit)
        );
        int Coins() => DailyPay.Of(anna, fish, 1000, usual);
        Assert.True(Coins() < 1000);
        anna.Subscriptions.Begin(tier);
        Assert.Equal(1000, Coins());
        Assert.Equal(usual * 11 / 10, anna.Catches.DescribeCap().limit);
    }

    [Fact]
    public void A_guest_of_honour_can_have_some_coins_more_for_each_fish_beyond_them()
    {
        var design = OtherDesign.Content;
        using var world = new World(design, played.Folder + "/guest", played.Clock, new(1), _ => { }, []);
        var anna = world.PlayerOf("anna");
        anna.Part<Maker>().Become(30);
        int Coins() => DailyPay.Of(anna, design.Fish["perch"], 1000, int.MaxValue);
        int before = Coins();
        anna.Honours.Add(design.Root.vipTierTable[1].minPoints);
        anna.Honours.Beat();
        Assert.Equal(before + Tarnhook.Tests.Passes.MoreCoins, Coins());
    }
}
