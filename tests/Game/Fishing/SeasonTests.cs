using Tarnhook.Features.LuresAlbum;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Fishing;

/// <summary>The reef is open in spring, and in all of the year.</summary>
public sealed class SeasonTests : IDisposable
{
    readonly PlayedGame played = new(change: design =>
    {
        foreach (var id in (string[])["spring", "year"])
        {
            var season = new SeasonProto
            {
                id = id,
                levelRange = new() { min = 3, max = 30 },
            };
            season.fisheries.Add(new() { id = "reef" });
            design.seasonsTable.Add(season);
        }
    });

    public void Dispose() => played.Dispose();

    void Announce(string id, int from, int to)
    {
        var message = new SeasonsInfoNotification();
        message.seasons.Add(new() { id = "no such season" });
        message.seasons.Add(
            new()
            {
                id = id,
                timeToStart = from,
                timeToEnd = to,
            }
        );
        played.Hear(message);
    }

    [Fact]
    public void A_season_begins_and_ends_in_its_time_and_its_fisheries_know()
    {
        var seasons = played.Game.SeasonsManager;
        var reef = played.Game.FisheryManager.GetFishery("reef")!;
        Assert.Equal((null, false), (seasons.GetSeason("reef"), reef.IsPartOfSeason));
        int told = 0,
            changed = 0;
        seasons.OnSeasonUpdated.Add(() => told++);
        Announce("spring", 1, 3);
        reef.Register(() => changed++);
        Assert.Equal(("spring", 3, true), (reef.Season?.Id, reef.MinimalLevel, reef.IsPartOfSeason));
        Assert.Null(seasons.CurrentSeason);

        played.Engine.Run(90);
        Assert.Same(reef.Season, seasons.CurrentSeason);
        played.Engine.Run(120);
        Assert.Equal((null, false, 1), (seasons.CurrentSeason, reef.IsPartOfSeason, changed));

        // Its clock begins anew, and nobody is told of it twice.
        Announce("spring", 0, 500);
        played.Engine.Run(2);
        Assert.Equal((true, 1, 2), (reef.IsPartOfSeason, changed, told));
        Announce("year", 0, 100);
        played.Engine.Run(2);
        Assert.Equal(("year", "spring"), (seasons.CurrentSeason?.Id, seasons.GetSeason("reef")?.Id));
    }

    [Theory]
    // Away. Who is far enough is told when it comes.
    [InlineData(null, 15, "InActive", "Off season")]
    [InlineData(null, 1, "InActive", "Level 12 · one week a month")]
    [InlineData(100, 15, "TimeLock", "")]
    [InlineData(100, 1, "LevelLock", "Level 12 · one week a month")]
    public void A_water_of_a_season_says_why_it_is_closed(int? beginsIn, int level, string state, string needs)
    {
        var water = played.Game.FisheryManager.GetFishery("tarn")!;
        water.IsUnlocked = false;
        played.Game.PlayerManager.OnPlayerInfoReply(new() { generalInfo = new() { level = level } });
        if (beginsIn is { } start)
            Announce("tarn", start, 500);
        var picture = FisheryThumbnails.Tile.Make(SceneTree.Top);
        picture.Setup(new FisheryWrapperModel(water));
        Assert.Equal((state, needs), (picture.lockStateSwitch.CurrentState, picture.levelLockText.Text));
    }
}
