using Tarnhook.Protocol;
using Status = Tarnhook.Protocol.ArenaFinishFishingReply.Status;

namespace Tarnhook.Server.Tests.Arena;

public sealed class ArenaTest : IDisposable
{
    const string Id = "arena";

    readonly PlayedServer played = new(typeof(ArenaTest).Assembly);
    readonly BareClient client;

    public ArenaTest()
    {
        client = played.Connect();
        client.LogIn("anna");
    }

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    void Open() => client.Command("Arenas.Call");

    ArenaStartFishingReply Cast() => client.Ask<ArenaStartFishingReply>(new ArenaStartFishingRequest { arenaId = Id });

    ArenaFinishFishingReply? Finish(double damage, int seconds, bool lineBreak = false)
    {
        played.Clock.Advance(seconds);
        return client
            .Send(
                new ArenaFinishFishingRequest
                {
                    arenaId = Id,
                    dmgDealt = damage,
                    lineBreak = lineBreak,
                }
            )
            .OfType<ArenaFinishFishingReply>()
            .SingleOrDefault();
    }

    [Fact]
    public void It_is_open_for_its_time_only()
    {
        Assert.Equal(ArenaStartFishingReply.Status.ARENA_TIME_HAS_ENDED, Cast().status);
        Open();
        Assert.Equal(ArenaStartFishingReply.Status.SUCCESS, Cast().status);
        Assert.Equal(Status.ARENA_TIME_HAS_ENDED, Finish(9999, 3700)!.status);
        Assert.Equal(ArenaStartFishingReply.Status.ARENA_TIME_HAS_ENDED, Cast().status);
    }

    [Theory]
    [InlineData(9999, 45, false, Status.SUCCESS)]
    [InlineData(9999, 45, true, Status.FISH_ESCAPED)]
    [InlineData(9999, 2, false, Status.FISH_ESCAPED)]
    [InlineData(double.NaN, 45, false, Status.FISH_ESCAPED)]
    public void A_fish_is_caught_once_by_whoever_can_have_beaten_it(double damage, int seconds, bool broken, Status end)
    {
        Open();
        Cast();
        Assert.Equal(end, Finish(damage, seconds, broken)!.status);
        Assert.Null(Finish(damage, seconds, broken));
    }

    [Fact]
    public void A_lost_fish_keeps_its_wounds_until_it_is_caught()
    {
        Open();
        var first = Cast();
        Finish(300, 20, lineBreak: true);
        ArenaStartFishingReply again;
        // Others bite in between, and go unhurt.
        while ((again = Cast()).fishId != first.fishId)
            Finish(0, 20, lineBreak: true);
        Assert.Equal(first.currentHp - 300, again.currentHp);
        Assert.InRange(again.hpPercentage, .4, .9);
        Assert.Equal(1, Finish(again.currentHp, 45)!.caughtFishCatch!.catchAmount);
    }
}
