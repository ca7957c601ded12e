using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Loading;
using Tarnhook.Net;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>A maker who has named no server chooses one at the start.</summary>
public sealed class ServerChooserTest : IDisposable
{
    readonly string? before = Config.ConfigName;

    public void Dispose() => Config.File.Modify("serverName", before);

    [Fact]
    public void Whoever_names_no_server_chooses_one_and_plays_on_it()
    {
        Config.File.Modify("serverName", "");
        using var played = new PlayedGame(new Trial());
        played.UntilOpen<ChooseConfigState>();
        var window = played.Find<ChooseConfigWindow>();
        window.searchField.Text = " LOCAL ";
        played.Engine.Run(60);
        played.Shoot("server-chooser");
        played.Engine.Tap(window.list.Below<TkButton>()!);
        Assert.Equal(ConfigManager.LocalServerName, window.saveAsText.Text);
        window.saveAsText.Text = "Mine # 1";
        played.Engine.Tap(window.saveAsButton);
        Assert.Equal("Mine1", Assert.Single(played.Game.ConfigManager.SavedConfigs).ServerId);
        // Where the game's own one is the game knows itself, so whatever is elsewhere has another name.
        window.tcpServerPortText.Text = "7";
        window.saveAsText.Text = ConfigManager.LocalServerName;
        played.Engine.Tap(window.saveAsButton);
        Assert.Equal("127.0.0.1:7", played.Game.ConfigManager.SavedConfigs[^1].ServerName);
        window.searchField.Text = "local";
        played.Engine.Run(60);
        played.Engine.Tap(window.list.Below<TkButton>()!);
        HashSet<string> founded = [];
        void Count(LogKind kind, string line, string from) => founded.UnionWith(line.EndsWith(" stands") ? [line] : []);
        EngineLog.Line += Count;
        played.Engine.Tap(window.create8clansButton);
        Assert.False(window.loginButton.Interactable);
        played.Until(() => window.loginButton.Interactable);
        EngineLog.Line -= Count;
        Assert.Equal(8, founded.Count);
        const string Own = "the maker's own";
        NativeManager.SetAuthId(Own);
        window.authInput.Text = "somebody else";
        played.Engine.Tap(window.loginButton);
        played.Until(() => SceneTree.Top.Below<LoadingScreenView>() is not null);
        played.ReachMainScreen();
        Assert.Single(played.Game.GameStateMachine.States);
        played.Game.AccountManager.DeleteAccount();
        Assert.Equal(Own, NativeManager.GetAuthId());
    }
}
