using System.IO.Compression;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Fishing;

/// <summary>Waters that come with an event, plain and packed.</summary>
public sealed class DynamicFisheryTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    static FisheryDynamicModel Water(string id, string title)
    {
        var water = new FisheryDynamicModel
        {
            id = id,
            titleId = title,
            type = "SEASONAL",
            requirements = new() { level = 9 },
            defaultLure = Lure(id + ".lure", null),
        };
        water.fishes.Add(new() { id = "ghost", rank = "EPIC" });
        water.lures.Add(Lure("lantern", "ghost"));
        return water;
    }

    static LureDynamicModel Lure(string id, string? fish)
    {
        var lure = new LureDynamicModel
        {
            id = id,
            fishId = fish,
            rank = "EPIC",
        };
        lure.upgradeIds.AddRange(["one", "two"]);
        return lure;
    }

    internal static byte[] Pack(ProtoMessage message)
    {
        using var packed = new MemoryStream();
        using (var zip = new GZipStream(packed, CompressionMode.Compress))
            zip.Write(message.ToBytes());
        return packed.ToArray();
    }

    [Fact]
    public void They_stand_apart_and_what_is_known_stays()
    {
        var message = new FisheryDynamicModelNotification();
        message.models.Add(Water("pond", "plain"));
        message.modelsBytes.AddRange([Pack(Water("pond", "packed")), Pack(Water("bog", "packed"))]);
        played.Hear(message);
        var manager = played.Game.FisheryManager;
        Assert.Equal(["pond", "bog"], manager.DynamicFisheryModels.Select(water => water.Id));
        var pond = manager.DynamicFisheryModels.First();
        Assert.Equal(
            ("plain", FisheryType.SEASONAL, 9),
            (pond.ContentItem.TranslationId, pond.Type, pond.MinimalLevel)
        );
        Assert.Equal(["lantern", "pond.lure"], pond.PlayerLures.Select(lure => lure.Id));
        Assert.Equal("ghost", pond.Lures.First().Fish?.Id);
        Assert.Equal((null, null), (pond.SmallIcon, pond.Lures.First().Fish!.AssetModel));
        Assert.Equal(2, pond.Lures.First().Upgrades.Length);
        Assert.Null(manager.GetFishery("pond"));
    }
}
