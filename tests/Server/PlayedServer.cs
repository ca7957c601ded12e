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

    /// <summary>Begins where everybody is on another one.</summary>
    PlayedServer(PlayedServer other)
    {
        (features, receipts, content) = (other.features, other.receipts, other.content);
        Clock = new(other.Clock.GetUtcNow());
        // Only one that has ended has written everything down.
        other.Server.Dispose();
        foreach (string file in Directory.GetFiles(other.Folder))
            File.Copy(file, Path.Combine(Folder, Path.GetFileName(file)));
        other.Server = other.Start(content);
        Server = Start(content);
    }

    GameContent content;

    public LocalServer Server { get; private set; }
    public HandClock Clock { get; } = new();
    public ConcurrentQueue<string> Log { get; } = [];

    public BareClient Connect() => new(Server.Port);

    /// <summary>Anna is there, as she was.</summary>
    public BareClient LogIn()
    {
        var client = Connect();
        client.LogIn("anna");
        return client;
    }

    /// <summary>She has come so far, and what has opened for her is there.</summary>
    public BareClient Enter(int level)
    {
        var client = LogIn();
        client.Command("Maker.Become", ("level", level));
        Clock.Advance(1);
        return client;
    }

    /// <summary>Another server with the same players, who go on from here. Whoever is connected has to come back.</summary>
    public PlayedServer Copy() => new(this);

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
