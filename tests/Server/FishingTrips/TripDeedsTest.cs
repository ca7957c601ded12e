/*
 * Feeds deeds straight to a player of a world, without client or protocol, and checks what they do
 * to the tasks of his trip. The constructor readies a player of level 30 and lets the world's beat
 * give him a trip, on which both tests rely. A test begins a task by putting an entry into Tasks,
 * then reports deeds through Do and reads the trip again.
 */
using Tarnhook.Rules;
using Tarnhook.Server.Deeds;

namespace Tarnhook.Server.Tests.FishingTrips;

/// <summary>What fishing, duels and the like do for a trip, by the way.</summary>
public sealed class TripDeedsTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-trip-").FullName;

    // A Thursday.
    readonly HandClock clock = new(new(2030, 6, 6, 12, 0, 0, TimeSpan.Zero));
    readonly World world;
    readonly State.Player player;

    public TripDeedsTest()
    {
        // Clock and dice are fixed, so each run meets the same trip.
        world = new(PlayedServer.Content, folder, clock, new SeededDice(1), _ => { }, []);
        player = world.PlayerOf("anna");
        player.Profile.CaughtFish = 1;
        player.Profile.Level = 30;
        player.Commit();
        player.Beat();
    }

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Reports all the deeds first and commits once, so they take effect as a single change.
    /// </summary>
    void Do(params Deed[] deeds)
    {
        foreach (var deed in deeds)
            player.Did(deed);
        player.Commit();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_duel_that_is_lost_or_given_up_begins_a_row_anew(bool isGivenUp)
    {
        var row = player.Trips.Now!.Tasks["6"] = new();
        Deed won = new(DeedKind.DuelEnded) { Won = true },
            lost = new(DeedKind.DuelEnded) { IsGivenUp = isGivenUp };
        // The row goes 1, still 1 after the fish caught during a duel, 0 after the loss, and 1
        // again.
        Do(won, new(DeedKind.FishCaught, "perch") { In = Deed.Duel }, lost, won);
        Assert.Equal((1, false), (row.Streak, row.IsDone));
        // This win is the second in a row and completes the task, and the loss right after it does
        // not take that back.
        Do(won, lost);
        Assert.True(player.Trips.Now!.Tasks["6"].IsDone);
        Assert.Equal(10, player.Trips.Now.Points);
    }

    [Fact]
    public void Only_what_has_begun_counts_and_only_the_right_fish()
    {
        Deed common = new(DeedKind.FishCaught, "perch") { Rarity = "COMMON" },
            rare = new(DeedKind.FishCaught, "zander") { Rarity = "RARE" };
        Do(common, rare);
        player.Trips.Now!.Tasks["3"] = new();
        // Of the three only the zander counts for task 3, and the one caught before it was begun
        // is not made up for. Task 1 needs no beginning by hand, while M is left without an entry.
        Do(common, rare, common);
        Assert.Equal(1, player.Trips.Now!.Tasks["3"].Done);
        Assert.True(player.Trips.Now.Tasks["1"].IsDone);
        Assert.False(player.Trips.Now.Tasks.ContainsKey("M"));
    }
}
