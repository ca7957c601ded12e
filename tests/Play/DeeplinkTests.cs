using Tarnhook.Engine;
using Tarnhook.Features.Calendar;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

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
    public void A_link_that_is_pressed_while_the_game_runs_opens_its_window_at_once()
    {
        played.ReachMainScreen();
        DeeplinkManager.Open("file:///home/ann/notes.txt");
        DeeplinkManager.Open("tarnhook://open?deep_link_shortcut_type=card_album");
        played.UntilOpen<LuresAlbumWindowState>();
    }

    [Theory]
    [InlineData("arena")]
    [InlineData("nowhere")]
    public void A_link_that_opens_nothing_keeps_nothing_else_waiting(string type)
    {
        DeeplinkManager.Open($"tarnhook://open?deep_link_shortcut_type={type}");
        played.Until(() => played.Window is RetentionCalendarState or SingleRewardWindowState or RewardsWindowState);
    }

    /// <summary>Who is away from the keyboard would lose it.</summary>
    [Theory]
    [InlineData("duel")]
    [InlineData("battle_royale")]
    public void A_link_begins_no_match_but_leads_to_the_contests(string type)
    {
        played.ReachMainScreen();
        DeeplinkManager.Open($"tarnhook://open?deep_link_shortcut_type={type}");
        played.Until(() => played.Find<DoorsView>().Model.Open == Door.Contests);
        Assert.IsType<MainScreenWindowState>(played.Window);
    }

    [Fact]
    public void A_code_in_a_link_is_redeemed_also_when_the_server_does_not_answer_at_first()
    {
        played.ReachMainScreen();
        played.RefuseOnce<GiftCodeClaimRequest>();
        played.Game.DeeplinkManager.Follow(DeeplinkManager.Read("TARNHOOK:?deep_link_code=FIRST%20LIGHT"));
        played.UntilOpen<RewardsWindowState>();
    }

    [Fact]
    public void A_link_of_somebody_makes_him_a_friend_and_may_bring_a_gift_besides()
    {
        played.ReachMainScreen();
        var link = DeeplinkManager.LinkToFriend("100777", null, "");
        played.Game.DeeplinkManager.Follow(DeeplinkManager.Read(link + "&deep_link_code=FIRST%20LIGHT"));
        played.UntilOpen<RewardsWindowState>();
        played.Until(() => played.Game.FriendsManager.IsFriend("100777"));
    }

    /// <summary>Whoever has sent it plays on a machine of his own, and has the same number there.</summary>
    [Fact]
    public void A_link_with_a_code_opens_the_place_for_codes()
    {
        played.ReachMainScreen();
        var link = DeeplinkManager.LinkToFriend($"{played.Game.PlayerManager.PlayerNumber}", null, "7Y4GF2");
        played.Game.DeeplinkManager.Follow(DeeplinkManager.Read(link));
        played.UntilOpen<ViralityPopupState>();
        Assert.Equal("7Y4GF2", played.Find<ViralityPopup>().input.Text);
        Assert.Null(SceneTree.Top.Below<ToastElement>());
    }
}
