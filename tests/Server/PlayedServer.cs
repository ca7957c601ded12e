using System.Collections.Concurrent;
using System.Reflection;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Shop;

namespace Tarnhook.Server.Tests;

/// <summary>A server with a folder and a clock of its own.</summary>
public sealed class PlayedServer : IDisposable
{
    public static readonly GameContent Content = GameContent.Load(
        Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")
    );

    public string Folder { get; } = Directory.CreateTempSubdirectory("tarnhook-server-").FullName;

    readonly Assembly[] features;
    readonly IReceipts? receipts;

    /// <param name="features">Where there are more of them than the server has.</param>
    /// <param name="receipts">Of a store for money.</param>
    public PlayedServer(Assembly? features = null, GameContent? content = null, IReceipts? receipts = null)
    {
        this.receipts = receipts;
        this.features = features == null ? [] : [features];
        Server = Start(this.content = content ?? Content);
    }

    GameContent content;

    public LocalServer Server { get; private set; }
    public HandClock Clock { get; } = new();
    public ConcurrentQueue<string> Log { get; } = [];

    public BareClient Connect() => new(Server.Port);

    /// <param name="content">Another design, as after an update.</param>
    public void Restart(GameContent? content = null)
    {
        Server.Dispose();
        Server = Start(this.content = content ?? this.content);
    }

    LocalServer Start(GameContent content) =>
        LocalServer.Start(
            Folder,
            content,
            Clock,
            new SeededDice(7),
            Log.Enqueue,
            obeysDevelopers: features.Length > 0,
            features: features,
            receipts: receipts
        );

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}
