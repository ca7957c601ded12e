using Tarnhook.Rules;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests;

/// <summary>A server with a folder and a clock of its own.</summary>
public sealed class PlayedServer : IDisposable
{
    public static readonly GameContent Content = GameContent.Load(
        Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")
    );

    public string Folder { get; } = Directory.CreateTempSubdirectory("tarnhook-server-").FullName;

    public PlayedServer() => Server = Start();

    public LocalServer Server { get; private set; }
    public HandClock Clock { get; } = new();
    public List<string> Log { get; } = [];

    public BareClient Connect() => new(Server.Port);

    /// <param name="content">Another design, as after an update.</param>
    public void Restart(GameContent? content = null)
    {
        Server.Dispose();
        Server = Start(content);
    }

    LocalServer Start(GameContent? content = null) =>
        LocalServer.Start(Folder, content ?? Content, Clock, new SeededDice(7), Log.Add);

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}
