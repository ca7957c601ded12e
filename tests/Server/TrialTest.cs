using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

public sealed class TrialTest : IDisposable
{
    readonly PlayedServer played = new(typeof(TrialTest).Assembly);

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData(2)]
    [InlineData(30)]
    [InlineData(100)]
    public void A_maker_is_where_he_wants_to_be_and_can_play_on(int level)
    {
        using var client = played.Connect();
        client.LogIn("anna");
        client.Heard.Clear();
        client.Command("Maker.Become", ("level", level.ToString()));
        Assert.DoesNotContain(client.Heard, message => message is LevelUpMessage or GivenFishRewardMessage);
        var info = client.Heard.OfType<PlayerInfo>().Last();
        Assert.InRange(info.generalInfo!.level, level, level + 1);
        Assert.Equal(
            PlayedServer.Content.Fisheries.Count(water =>
                water.type != FisheryProto.FisheryTypeProto.SEASONAL
                && water.minimalLevel!.level <= info.generalInfo.level
            ),
            info.fisheries.Count
        );
        client.Command("Maker.GoTo", ("day", "fri"));
        Assert.NotNull(client.Ask<StartFishingReply>(new StartFishingRequest()).mainFish);
        played.Clock.Advance(60);
        Assert.NotNull(client.Ask<FinishFishingReply>(FirstHourTest.Success(0.5f)).successInfo);
    }
}
