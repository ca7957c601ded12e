using Tarnhook.App;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Fishing;

/// <summary>The server says nothing for longer than a player waits for a bite, and then answers after all.</summary>
public sealed class SilentServerTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 10));

    public void Dispose() => played.Dispose();

    [Fact]
    public void Who_casts_again_fights_the_fish_that_the_server_has_on_his_hook()
    {
        using var wire = new Wire(played.Server.Port);
        ConfigManager.StartLocalServer = () => wire.Port;
        played.ReachMainScreen();
        StartFishingReply? told = null;
        played.Game.ConnectionManager.Register<StartFishingReply>(reply => told = reply, false);
        var silence = new TaskCompletionSource();
        wire.Hold(silence.Task);
        // Time goes on without an answer.
        played.Engine.Awaits = static () => AssetFiles.IsReading;
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitFor<SimplePopupState>();
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MainScreenWindowState>();
        angler.Cast();
        played.Engine.Awaits = static () => ShownGame.IsAwaited;
        silence.SetResult();
        angler.WaitForBite();
        Assert.Equal(told!.mainFish!.weight, angler.Fight!.MainFish.Weight);
    }
}
