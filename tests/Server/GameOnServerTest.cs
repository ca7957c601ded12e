using Tarnhook.Engine;
using Tarnhook.Framework.Root;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules.Progress;

namespace Tarnhook.Server.Tests;

/// <summary>The game's own connection against the server that comes with it.</summary>
public sealed class GameOnServerTest : IDisposable
{
    readonly PlayedServer played = new();
    readonly Headless engine = new();
    string? authId;

    public void Dispose()
    {
        engine.Dispose();
        played.Dispose();
    }

    [Fact]
    public void The_game_finds_its_server_logs_in_and_hears_of_changes()
    {
        ConfigManager.StartLocalServer = () => played.Server.Port;
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var game = Game.Instance;
        var config = game.ConfigManager.LoadConfig();
        Assert.Equal(ConfigManager.LocalServerName, config!.ServerName);
        game.ConfigManager.ChooseConfig(config, null);
        game.OnConfigConfirmed();

        var hello = Await<HelloWorldReply>(game, new HelloWorld { versionCode = 1 });
        Assert.True(hello.isVersionCurrent);
        authId = hello.authId;
        var login = new LoginRequest
        {
            authId = hello.authId,
            osVersion = "",
            platform = "",
            deviceInfo = new(),
        };
        Assert.Equal(PlayedServer.Content.Hash, Await<LoginReply>(game, login).modelMD5);
        Assert.Equal("lake", Await<MyProfileReply>(game, new MyProfileRequest()).playerInfo!.currentFishery);

        PlayerInfo? told = null;
        game.ConnectionManager.Register<PlayerInfo>(info => told = info, false);
        Assert.True(Await<MarkLureAsSeenReply>(game, new MarkLureAsSeenRequest { lureIds = { "lake.lure" } }).result);
        Assert.False(told!.backpack!.lures.Single().isNew);
    }

    [Fact]
    public void Whoever_logs_in_last_plays()
    {
        The_game_finds_its_server_logs_in_and_hears_of_changes();
        var game = Game.Instance;
        using (var other = played.Connect())
            other.LogIn(authId!);
        Assert.True(Until(() => game.GameStateMachine.CurrentState is SessionSupersededWindowState { IsActive: true }));
        var restart = new List<SessionSupersededMainView>();
        SceneTree.Top.All(restart, inactive: false);
        engine.Run(30);
        engine.Tap(restart.Single().restartButton);
        Assert.True(Until(() => game.IsDestroyed));
    }

    [Fact]
    public void What_the_game_has_kept_is_not_sent_again()
    {
        using var client = played.Connect();
        var all = client.LogIn("keeper").playerInfo!;
        var (backpack, fisheries) = (ProfileDigest.Of(all.backpack!), ProfileDigest.Of(all.fisheries));
        // Another test may have played here.
        new PlayerInfoCache().DeleteCurrentCache();
        var cache = new PlayerInfoCache();
        Assert.False(cache.CreateRequest().backpackHashSpecified);
        cache.Complete(all);
        cache.SaveCache();

        var again = new PlayerInfoCache();
        var rest = client.Ask<MyProfileReply>(again.CreateRequest()).playerInfo!;
        Assert.Null(rest.backpack);
        Assert.Empty(rest.fisheries);
        again.Complete(rest);
        Assert.Equal((backpack, fisheries), (ProfileDigest.Of(rest.backpack!), ProfileDigest.Of(rest.fisheries)));

        // A change that the cache has heard of is known at the next login. Who has deleted his account leaves nothing.
        again.Update(
            client.Send(new MarkLureAsSeenRequest { lureIds = { "lake.lure" } }).OfType<PlayerInfo>().Single()
        );
        again.SaveCache();
        Assert.Null(client.Ask<MyProfileReply>(new PlayerInfoCache().CreateRequest()).playerInfo!.backpack);
        cache.DeleteCurrentCache();
        cache.Update(all);
        cache.SaveCache();
        Assert.NotNull(client.Ask<MyProfileReply>(new PlayerInfoCache().CreateRequest()).playerInfo!.backpack);
    }

    bool Until(Func<bool> test)
    {
        var end = DateTime.UtcNow.AddMinutes(1);
        while (!test() && DateTime.UtcNow < end)
        {
            engine.Run(1);
            Thread.Sleep(1);
        }
        return test();
    }

    T Await<T>(Game game, ProtoMessage request)
        where T : ProtoMessage
    {
        var reply = game.ConnectionManager.SendDataAndRegister<T>(request);
        Assert.True(Until(() => reply.IsCompleted), $"no {typeof(T).Name}");
        return reply.Result;
    }
}
