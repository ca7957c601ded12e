/*
 * Covers players whom the server shuts out, at login, in the middle of a game or from support
 * alone. The tests hang a function on the server's Trouble, which looks at a request and either
 * returns or throws a refusal carrying the ban message. Counters and flags caught by that function
 * tell afterwards what the client has asked for.
 */
using Tarnhook.Engine;
using Tarnhook.Features.Account;
using Tarnhook.Features.Tutorials;
using Tarnhook.Loading;
using Tarnhook.Protocol;
using Tarnhook.Server;

namespace Tarnhook.Tests.Play;

public sealed class BanTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Whoever_is_not_let_in_reads_for_how_long()
    {
        // Counted before the refusal is thrown, so refused attempts are included and a client that
        // tried again would bring it to 2.
        int logins = 0;
        played.Server.Trouble = request =>
        {
            if (request is not LoginRequest)
                return;
            logins++;
            throw new RefusedException("banned", new PlayerBanInfo { banDuration = 3600, caseSignature = "A-17" });
        };
        played.UntilOpen<PlayerBanPopupWindowState>();
        played.Until(() => SceneTree.Top.Below<LoadingScreenView>() is null);
        played.Engine.Run(60);
        played.Shoot("ban");
        Assert.IsType<PlayerBanPopupWindowState>(played.Window);
        Assert.Equal(1, logins);
    }

    /// <summary>
    /// The two ends of the range: zero seconds, and the largest number a ulong can hold, which is
    /// far more than a TimeSpan can express.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(ulong.MaxValue)]
    public void Without_an_end_the_game_does_not_begin_again_and_again(ulong seconds)
    {
        int logins = 0;
        played.Server.Trouble = request =>
        {
            if (request is not LoginRequest)
                return;
            logins++;
            throw new RefusedException("banned", new PlayerBanInfo { banDuration = seconds });
        };
        played.UntilOpen<PlayerBanPopupWindowState>();
        // A long wait, so that a client which took the ban for already over would have time to log
        // in again and raise the count.
        played.Engine.Run(300);
        played.Shoot($"ban-{seconds}");
        Assert.IsType<PlayerBanPopupWindowState>(played.Window);
        Assert.Equal(1, logins);
        Assert.False(played.Find<PlayerBanPopupMainView>().durationText.Node.Active);
    }

    [Fact]
    public void Who_is_shut_out_while_he_plays_reads_it_at_once()
    {
        played.ReachMainScreen();
        // Sent by the server unasked, while no login is under way, so the popup has to come from
        // the message alone.
        played.Server.Tell(new PlayerBanInfo { banDuration = 3600 });
        played.UntilOpen<PlayerBanPopupWindowState>();
    }

    /// <summary>He goes on playing, but reads a page of the server's where others find help.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_who_is_not_shut_out_from_support_finds_help_in_the_game(bool isBanned)
    {
        var asked = false;
        played.Server.Trouble = request =>
        {
            if (request is not PlayerBanOnHelpshiftInfoRequest)
                return;
            asked = true;
            throw new RefusedException("", new PlayerBanOnHelpshiftInfoReply { isBanned = isBanned });
        };
        played.ReachMainScreen();
        // The refusal must have been given before help is opened, or the test would look at a
        // client that does not know its answer yet.
        played.Until(() => asked);
        played.Engine.Run(60);
        played.Game.HelpshiftManager.ShowFAQs();
        played.Engine.Run(60);
        // With isBanned false the help window of the game must be in front, with true it must not.
        Assert.Equal(!isBanned, played.Window is FeatureTutorialWindowState);
    }
}
