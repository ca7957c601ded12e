/*
 * Plays weekly trips through a client and a Skipper, from a whole year of them down to single
 * refused moves. Enter puts the clock on a trip's day and the player at level 30 with a given
 * number of tickets, and Listen then fetches the news that Skipper reads. The tests check that
 * rewards come once, that the boat moves only where it may, that a task takes one ticket, and that
 * a player who stays away is still paid.
 */
using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.FishingTrips;

/// <summary>Trips as clients see them.</summary>
public sealed class TripTest : IDisposable
{
    const double Day = 24 * 3600;
    readonly PlayedServer played = new(typeof(TripTest).Assembly);

    public void Dispose() => played.Dispose();

    /// <summary>On the first Thursday, with so many tickets.</summary>
    BareClient Enter(int tickets = 0)
    {
        played.Clock.Advance(5 * Day);
        var client = played.Connect();
        client.LogIn("anna");
        client.Command("Maker.Become", ("level", 30));
        // The amount is a difference that leaves the count asked for: for one ticket it is -19,
        // which takes away instead of adding.
        client.Command("Wallet.Add", ("resource", "TICKET"), ("amount", tickets - 20));
        Listen(client);
        return client;
    }

    /// <summary>What the server has said meanwhile comes with the next answer.</summary>
    void Listen(BareClient client)
    {
        played.Clock.Advance(1);
        client.Send(new GetEventsRequest());
    }

    /// <summary>Whatever has come: what lies about for a year makes each request slow.</summary>
    static void Unpack(BareClient client)
    {
        // Claiming may bring new messages into Heard, and a list that changes while it is walked
        // through throws, so a copy is taken.
        foreach (var given in client.Heard.OfType<GivenFishRewardMessage>().ToList())
            Unpack(client, given.rewards!);
        // The trip notifications must stay, as Skipper reads the trip from the last of them.
        client.Heard.RemoveAll(message => message is not FishingTripInfoNotification);
    }

    static void Unpack(BareClient client, ClaimableReward reward)
    {
        // The main part and each booster are claimed one by one, by the ids of the reward and of
        // the part.
        foreach (var part in reward.boosters.Prepend(reward.mainPart!))
            client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = part.id });
    }

    [Fact, Trait("Speed", "Slow")]
    public void Each_reward_of_each_week_of_a_year_can_be_fetched_and_comes_once()
    {
        using var client = Enter(tickets: 1000);
        var skipper = new Skipper(client);
        var seas = new HashSet<string>();
        // One day passes inside the loop and six after it, which makes a week. Each Listen adds a
        // second, 104 over the year, too little to leave the right day.
        for (int week = 0; week < 52; week++, played.Clock.Advance(6 * Day), Listen(client))
        {
            // The end of the last one has brought nothing more.
            Assert.DoesNotContain(
                client.Heard.OfType<GivenFishRewardMessage>(),
                given => given.rewards!.source == "FishingTrip"
            );
            Unpack(client);
            seas.Add(skipper.Design.titleId!);
            skipper.Rewards.Clear();
            skipper.Sail();
            // On the first day something can be had but not everything, since part of the tasks is
            // still locked.
            Assert.InRange(skipper.Taken.Count, 1, skipper.Design.rewards.Count - 1);
            played.Clock.Advance(Day);
            Listen(client);
            skipper.Sail();
            Assert.Equal(skipper.Design.rewards.Select(each => each.id).Order(), skipper.Taken.Order());
            Assert.Equal(skipper.Design.maxPoints, skipper.Trip.currentScore);
            skipper.Rewards.Add(skipper.FetchPrize()!);
            Assert.Null(skipper.FetchPrize());
            // One id for each reward on the map and one for the main prize. A reward handed out
            // twice under the same id would make the count too small.
            Assert.Equal(
                skipper.Design.rewards.Count + 1,
                skipper.Rewards.Select(reward => reward.id).Distinct().Count()
            );
            skipper.Rewards.ForEach(reward => Unpack(client, reward));
        }
        Assert.Equal(2, seas.Count);
    }

    [Fact]
    public void The_boat_stays_where_it_is_when_it_cannot_sail_there()
    {
        using var client = Enter();
        var skipper = new Skipper(client);
        var start = (skipper.Trip.currentX, skipper.Trip.currentY);
        var (taskX, taskY) = skipper.PlaceOf("1");
        var (behindX, behindY) = skipper.PlaceOf("d");
        // Tried in turn are a field with an unfinished task, one behind it, a corner, and a place
        // off the map. None may move the boat.
        Assert.False(skipper.Move(taskX, taskY));
        Assert.False(skipper.Move(behindX, behindY));
        Assert.False(skipper.Move(0, 0));
        Assert.False(skipper.Move(99, -7));
        Assert.Equal(start, (skipper.Trip.currentX, skipper.Trip.currentY));
        // Stopped on the way the boat is told of twice, the second time from where it was to go.
        Assert.True(skipper.Move(4, 0));
        Assert.True(skipper.Move(3, 0, from: (4, 0)));
        // The boat lies at (3, 0) by now, so a move said to begin at the old start is refused and
        // leaves it there.
        Assert.False(skipper.Move(4, 0, from: start));
        Assert.Equal((3, 0), (skipper.Trip.currentX, skipper.Trip.currentY));
        Assert.Null(skipper.Fetch(behindX, behindY));
        Assert.False(skipper.Begin(taskX, taskY));
    }

    [Fact]
    public void A_task_costs_its_ticket_once()
    {
        using var client = Enter(tickets: 1);
        var skipper = new Skipper(client);
        skipper.Sail();
        // What is free, and of the others the one that he has come to first.
        var done = skipper.Tasks.completedTargets.ConvertAll(each => each.targetId!);
        // Two tasks are free and the only ticket pays for a third.
        Assert.Equal(3, done.Count);
        // Which of 2 and 3 was done depends on the way the boat took, so the test finds out which
        // is left. That one cannot be begun without a ticket.
        var left = Assert.Single(["2", "3"], (string each) => !done.Contains(each));
        var (x, y) = skipper.PlaceOf(left);
        Assert.False(skipper.Begin(x, y));
    }

    [Fact]
    public void Whoever_stays_away_gets_all_that_he_could_have_fetched_and_gets_it_once()
    {
        using (var client = Enter())
        {
            var skipper = new Skipper(client);
            // The tasks are completed without sailing, so all points are reached while no reward
            // on the map is fetched.
            foreach (var task in (string[])["1", "M", "2", "3", "4", "N", "5"])
                client.Send(
                    new DebugFishingTripCompleteTargetRequest { fishingTripId = skipper.Trip.id, targetId = task }
                );
            Assert.Equal(skipper.Design.maxPoints, skipper.Trip.currentScore);
        }
        // What is owed must outlast both the restart and the two days away.
        played.Restart();
        played.Clock.Advance(2 * Day);
        long? first = null;
        // The reward is not claimed at the first login, so the second must offer the same one,
        // under the same id, and not another.
        for (int login = 0; login < 2; login++)
        {
            using var client = played.Connect();
            client.LogIn("anna");
            var reward = client
                .Heard.OfType<AfterLoginClaimableRewards>()
                .SelectMany(each => each.rewards)
                .Single(each => each.source == "FishingTrip");
            first ??= reward.id;
            Assert.Equal(first, reward.id);
            // All that was left lies in one reward, where Single also demands one entry for the
            // currency and not one for each field.
            Assert.Equal(6, reward.mainPart!.resources.Single(each => each.type!.id == "HARD_CURRENCY").amount);
            Assert.Single(reward.boosters);
        }
    }
}
