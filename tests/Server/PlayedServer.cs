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

    public void Restart()
    {
        Server.Dispose();
        Server = Start();
    }

    private LocalServer Start() => LocalServer.Start(Folder, Content, Clock, new SeededDice(7), Log.Add);

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}
