using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

public sealed class DeeplinkTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 10));

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_link_that_started_the_game_leads_to_its_window_once_the_player_is_there()
    {
        DeeplinkManager.Open("tarnhook://open?deep_link_shortcut_type=card_album");
        played.UntilOpen<LuresAlbumWindowState>();
    }

    [Fact]
    public void A_code_in_a_link_waits_for_whoever_redeems_it()
    {
        played.ReachMainScreen();
        played.Game.DeeplinkManager.Follow(DeeplinkManager.Read("TARNHOOK:?deep_link_code=AB%20C"));
        var codes = new List<string>();
        played.Game.DeeplinkManager.GiftCodeOpened.Add(codes.Add);
        Assert.Equal(["AB C"], codes);
    }
}
