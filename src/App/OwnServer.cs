using System.Net.Sockets;
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Net;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;

namespace Tarnhook.App;

/// <summary>The server that runs inside this program, so that the game needs no other.</summary>
static class OwnServer
{
    static readonly Lock starting = new();
    static readonly Lazy<Task<GameContent>> design = new(() =>
        Task.Run(() => GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")))
    );
    static LocalServer? running;
    static Trial? trial;

    /// <summary>Offers the server to the game, and starts it while the first pictures are drawn.</summary>
    /// <param name="trial">For makers, who want to be where something is open.</param>
    public static void Offer(Trial? trial = null)
    {
        OwnServer.trial = trial;
        ConfigManager.StartLocalServer = Start;
        ContentManager.PrepareAhead(design.Value);
        // Should it fail, the game asks again and tells the player why.
        _ = Task.Run(Start);
    }

    /// <summary>After the last frame; a server that is still starting is waited for.</summary>
    public static void Close()
    {
        lock (starting)
            running?.Dispose();
    }

    /// <summary>Its port. A second game on this machine plays on the server of the first.</summary>
    static int Start()
    {
        lock (starting)
            return running?.Port ?? Open();
    }

    static int Open()
    {
        var folder = Path.Combine(Files.Private, "server");
        try
        {
            running = LocalServer.Start(
                folder,
                design.Value.GetAwaiter().GetResult(),
                log: line => EngineLog.Write(LogKind.Log, "[Server] " + line),
                obeysDevelopers: Config.DebugControlsEnabled,
                trial: trial,
                receipts: Config.HasTrialStore ? new TrialReceipts() : null
            );
            return running.Port;
        }
        catch (IOException) when (LocalServer.FindPort(folder) is { } port && Answers(port))
        {
            return port;
        }
    }

    static bool Answers(int port)
    {
        try
        {
            using var probe = new TcpClient("127.0.0.1", port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
