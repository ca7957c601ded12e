using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.Fisheries;

namespace Tarnhook.Server.Tests;

/// <summary>A water that is open for one week in four.</summary>
public sealed class SeasonTest : IDisposable
{
    const string Tarn = "tarn";

    readonly PlayedWorld played = new(new(PlayedWorld.Monday));
    readonly State.Player player;

    public SeasonTest()
    {
        player = played.Anna;
        player.Profile.CaughtFish = 1;
        player.Profile.Level = 12;
        player.Commit();
    }

    public void Dispose() => played.Dispose();

    void PassTo(int week)
    {
        played.Clock.Advance(week * 7 * 24 * 3600);
        player.Beat();
    }

    [Fact]
    public void It_opens_and_closes_and_keeps_what_the_player_has_there()
    {
        player.Beat();
        string newest = player.Travels.LastOpened;
        Assert.False(player.Travels.IsOpen(Tarn));

        PassTo(3);
        Assert.True(player.Travels.IsOpen(Tarn));
        player.Travels.GoTo(Tarn);
        player.Travels.Fisheries[Tarn].CaughtFish.Add("char");

        PassTo(1);
        Assert.False(player.Travels.IsOpen(Tarn));
        Assert.Equal((newest, newest), (player.Travels.Current, player.Travels.LastOpened));
        Assert.Throws<RefusedException>(() => player.Travels.GoTo(Tarn));
        // What its stars have brought can still be taken.
        var told = new PlayerInfo();
        player.Stars.Tell(told);
        Assert.Contains(told.starMeterFisheryInfos, info => info.fisheryId == Tarn);

        PassTo(3);
        Assert.Equal(["char"], player.Travels.Fisheries[Tarn].CaughtFish);
    }
}
