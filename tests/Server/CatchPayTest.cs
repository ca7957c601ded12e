using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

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
}
