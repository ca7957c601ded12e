using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

public sealed class OtherLooksTest
{
    [Fact]
    public void A_fish_and_a_water_look_otherwise_once_the_player_has_come_so_far()
    {
        using var played = new PlayedServer(typeof(OtherLooksTest).Assembly, OtherDesign.Content);
        using var client = played.LogIn();
        Assert.Equal("", Pike());
        client.Send(new SetLureLevelRequest { id = "pike.lure", level = 4 });
        Wait();
        Assert.Equal(Looks.OldPike, Pike());

        client.Command("Wallet.Add", ("resource", "default"), ("amount", Looks.Tokens));
        Wait();
        Assert.Equal(Looks.Reef, Water());
        client.Command("Wallet.Add", ("resource", "default"), ("amount", -1));
        Wait();
        Assert.Equal("", Water());
        using var again = played.LogIn();
        Assert.Equal(Looks.OldPike, again.Last<ChangeFishAssetsNotification>().fishAssetsChanges[0].fishAssetsId);

        string? Pike() => client.Last<ChangeFishAssetsNotification>().fishAssetsChanges.Single().fishAssetsId;
        string? Water() => client.Last<ChangeFisheryAssetsNotification>().fisheryAssetsChanges.Single().fisheryAssetsId;
        void Wait()
        {
            played.Clock.Advance(1);
            client.Send(new GetEventsRequest());
        }
    }
}
