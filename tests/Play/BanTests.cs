using Tarnhook.Engine;
using Tarnhook.Features.Account;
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
}
