using Tarnhook.Protocol;
using Tarnhook.Rules.Progress;

namespace Tarnhook.Server.Tests;

public sealed class TimedPackTest : IDisposable
{
    readonly PlayedServer played = new(typeof(TimedPackTest).Assembly);

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(600, 3600, 100)]
    [InlineData(600, 3001, 100)]
    [InlineData(600, 3000, 84)]
    [InlineData(600, 0, 1)]
    [InlineData(-1, 3500, 98)]
    [InlineData(0, 10, 100)]
    public void What_opens_soon_costs_less(int step, int left, int price) =>
        Assert.Equal(price, EarlyOpening.Price(100, 3600, step, left));

    [Fact]
    public void Packs_are_opened_one_after_the_other_and_each_is_paid_once()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        long owned = Pearls(client);
        // The first one is ready at once.
        Give(client);
        Assert.NotNull(Take(client, 0));
        Assert.Equal(owned, Pearls(client));
        Give(client);
        Give(client);
        Assert.Equal(["duel.bag", "duel.bag"], Shelf(client).Select(pack => pack.boosterId));
        Assert.True(Open(client, 0));
        Assert.False(Open(client, 1));
        played.Clock.Advance(601);
        Assert.True(Open(client, 1));

        long before = Pearls(client);
        Assert.NotNull(Take(client, 0));
        Assert.Null(Take(client, 0));
        Assert.Equal(before, Pearls(client));
        // The other one has only just begun.
        Assert.NotNull(Take(client, 1));
        Assert.Equal(before - 1, Pearls(client));
        Assert.Empty(Shelf(client));
    }

    /// <summary>Players see four places.</summary>
    [Fact]
    public void A_pack_that_found_no_place_moves_up_when_there_is_one()
    {
        using var client = played.Connect();
        client.LogIn("anna");
        for (int i = 0; i < 5; i++)
            Give(client);
        Assert.NotNull(Take(client, 0));
        Assert.Equal(
            [true, true, true, true, false],
            client
                .Heard.OfType<TimedBoosterInfoNotification>()
                .Last()
                .boosters.Select(pack => pack.boosterId is { Length: > 0 })
        );
    }

    [Fact]
    public void A_clock_that_was_wrong_keeps_no_pack_closed()
    {
        const int Days = 3 * 24 * 3600;
        played.Clock.Advance(Days);
        using (var client = played.Connect())
        {
            client.LogIn("anna");
            Give(client);
            Take(client, 0);
            Give(client);
            Assert.True(Open(client, 0));
        }
        played.Clock.Advance(-Days);
        played.Restart();
        using var again = played.Connect();
        again.LogIn("anna");
        Assert.InRange(Shelf(again).Single().timeToOpen, 1, 600);
    }

    static bool Open(BareClient client, int index) =>
        client.Ask<StartOpenTimedBoosterReply>(new StartOpenTimedBoosterRequest { index = index }).result;

    static ClaimableReward? Take(BareClient client, int index) =>
        client.Ask<ClaimOpenedTimedBoosterReply>(new ClaimOpenedTimedBoosterRequest { index = index }).reward;

    static List<TimedBooster> Shelf(BareClient client) =>
        client
            .Heard.OfType<TimedBoosterInfoNotification>()
            .Last()
            .boosters.FindAll(pack => pack.boosterId is { Length: > 0 });

    static long Pearls(BareClient client) =>
        (long)
            client
                .Ask<MyProfileReply>(new MyProfileRequest())
                .playerInfo!.resources.Find(each => each.type!.id == "HARD_CURRENCY")!
                .value;

    /// <summary>As a duel would.</summary>
    static void Give(BareClient client)
    {
        var command = new SendDebugCommandRequest { id = "RewardBook.Grant" };
        command.parameterValues.Add(new() { id = "pack", value = "duel.bag" });
        command.parameterValues.Add(new() { id = "source", value = "test" });
        client.Send(command);
        var reward = client.Heard.OfType<GivenFishRewardMessage>().Last().rewards!;
        client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = reward.mainPart!.id });
    }
}
