using System.Reflection;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests;

/// <summary>All players of a server, without a server: a test asks them directly.</summary>
public sealed class PlayedWorld : IDisposable
{
    /// <summary>At noon, in a week like any other.</summary>
    public static readonly DateTimeOffset Monday = new(2030, 6, 3, 12, 0, 0, TimeSpan.Zero);

    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-world-").FullName;
    readonly Func<World> open;

    /// <param name="features">Where there are more of them than the server has.</param>
    public PlayedWorld(HandClock? clock = null, int seed = 1, GameContent? content = null, params Assembly[] features)
    {
        Clock = clock ?? new();
        open = () =>
            new(content ?? PlayedServer.Content, folder, Clock, new SeededDice((ulong)seed), _ => { }, features);
        World = open();
    }

    public World World { get; private set; }
    public HandClock Clock { get; }
    public State.Player Anna => World.PlayerOf("anna");

    public void Restart()
    {
        World.Dispose();
        World = open();
    }

    public void Dispose()
    {
        World.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
