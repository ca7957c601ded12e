/*
 * Runs a trip on content with its own design and checks that order, time locks, rewards and main
 * prize follow that design. Developer commands set the player up and call the trip, and a Skipper
 * then sails it using only what the client hears. The second test starts a trip under this design
 * and goes on with it after a restart on the common content.
 */
using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests.FishingTrips;

/// <summary>A trip of a design that orders, dates and pays its tasks in its own way.</summary>
public sealed class OtherTripTest : IDisposable
{
    readonly PlayedServer played = new(typeof(OtherTripTest).Assembly, OtherDesign.Content);

    public void Dispose() => played.Dispose();

    [Fact]
    public void What_a_trip_promises_arrives_on_its_day()
    {
        using var client = played.Enter(level: 30);
        client.Command("Wallet.Add", ("resource", "TICKET"), ("amount", 9));
        client.Command("Looks.AddAll");
        client.Command("Trips.Call");
        var skipper = new Skipper(client);
        // The design's own order must reach the client unsorted, with the lettered tasks between
        // the numbered ones.
        Assert.Equal(["6", "5", "N", "4", "3", "2", "M", "1"], skipper.Design.targets.ConvertAll(each => each.id));
        Assert.Equal(["4", "6"], skipper.Tasks.timeLockedTargets.ConvertAll(each => each.targetId));

        client.Command("Trips.Do", ("task", "1"));
        var chest = client
            .Heard.OfType<GivenFishRewardMessage>()
            .Single(given => given.rewards!.source == "FishingTrip");
        Assert.NotEmpty(chest.rewards!.mainPart!.resources);
        Assert.Equal(["a"], skipper.Taken);
        // Skipper takes a task's field as passable only once the task is completed and seen, so
        // without this the way past task 1 stays shut.
        client.Send(new FishingTripSeenCompletedTargetsRequest { fishingTripId = skipper.Trip.id, targets = { "1" } });

        // The first round leaves the time-locked tasks. A day later GetEvents brings the news, and
        // the second round asks for the locks anew and gets the rest.
        skipper.Sail();
        played.Clock.Advance(24 * 3600);
        client.Send(new GetEventsRequest());
        skipper.Sail();
        // Taken is in the order of fetching, so both sides are sorted before they are compared.
        Assert.Equal(skipper.Design.rewards.Select(each => each.id).Order(), skipper.Taken.Order());
        // Whoever has its look already gets a chest for it.
        var prize = skipper.FetchPrize()!;
        Assert.Equal(Trips.Pearls, prize.mainPart!.resources.Single().amount);
        Assert.Empty(prize.mainPart.vanityItems);
        Assert.Single(prize.boosters);
    }

    /// <summary>It had been promised by a design that had a pack for it, which is gone.</summary>
    [Fact]
    public void A_main_reward_that_the_design_has_dropped_gives_way_to_the_one_that_it_has()
    {
        // The first client must be closed before the restart, and the player comes back through a
        // new one.
        using (var client = played.Enter(level: 30))
            client.Command("Trips.Call");
        played.Restart(PlayedServer.Content);
        using var later = played.LogIn();
        var skipper = new Skipper(later);
        Assert.Equal("trip.palms", skipper.Design.mainReward);
        foreach (var task in skipper.Design.targets)
            later.Send(
                new DebugFishingTripCompleteTargetRequest { fishingTripId = skipper.Trip.id, targetId = task.id }
            );
        Assert.NotNull(skipper.FetchPrize());
    }
}
