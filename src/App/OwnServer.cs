using System.Net.Sockets;
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Root;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;

namespace Tarnhook.App;

/// <summary>The server that runs inside this program, so that the game needs no other.</summary>
static class OwnServer
{
    static readonly System.Threading.Lock starting = new();

    /// <summary>Seconds after which somebody who plays hears of new packs.</summary>
    const int SecondsBetweenLooks = 5;

    static Task<GameContent> design = null!;

    /// <summary>The packs that the design was read with.</summary>
    static string packs = "";
    static System.Threading.Timer? look;
    static LocalServer? running;
    static Trial? trial;

    /// <summary>Offers the server to the game, and starts it while the first pictures are drawn.</summary>
    /// <param name="trial">For makers, who want to be where something is open.</param>
    public static void Offer(Trial? trial = null)
    {
        OwnServer.trial = trial;
        ConfigManager.StartLocalServer = Start;
        Read();
        // Should it fail, the game asks again and tells the player why.
        _ = Task.Run(Start);
        // Whoever plays hears of what has come.
        if (Uri.TryCreate(Config.File.GetString("localAssets"), UriKind.Absolute, out var shelf))
            _ = Task.Run(() => PackDownloads.Fetch(shelf, ContentPacks.Fetched));
    }

    static void Read()
    {
        packs = DescribePacks();
        design = Task.Run(ContentPacks.Read);
        ContentManager.PrepareAhead(design);
    }

    static string DescribePacks() =>
        string.Join(
            '|',
            ContentPack
                .FoldersIn(ContentPacks.Folders)
                .Select(each => $"{each} {File.GetLastWriteTimeUtc(Path.Combine(each, ContentPack.ListName)).Ticks}")
        );

    /// <summary>After the last frame; a server that is still starting is waited for.</summary>
    public static void Close()
    {
        lock (starting)
        {
            look?.Dispose();
            // A second game starts a server of its own when this one has gone, and begins anew.
            running?.LetLand();
            running?.Dispose();
        }
    }

    /// <summary>Its port. A second game on this machine plays on the server of the first.</summary>
    static int Start()
    {
        lock (starting)
        {
            // A file that could not be read may be there by now: the player has tried again.
            if (running is null ? design.IsFaulted : packs != DescribePacks())
            {
                running?.Dispose();
                running = null;
                Read();
            }
            return running?.Port ?? Open();
        }
    }

    /// <summary>Whoever plays is asked once whether to start anew with what has come.</summary>
    static void Look()
    {
        lock (starting)
        {
            if (running is null || packs == DescribePacks())
                return;
            look?.Dispose();
            look = null;
            running.Tell(new NewContentNotificationMessage { waitUntilMainscreen = true });
        }
    }

    static int Open()
    {
        var folder = Path.Combine(Files.Private, "server");
        try
        {
            running = LocalServer.Start(
                folder,
                design.GetAwaiter().GetResult(),
                log: line => EngineLog.Write(LogKind.Log, "[Server] " + line),
                warn: line => EngineLog.Write(LogKind.Warning, "[Server] " + line),
                obeysDevelopers: Config.DebugControlsEnabled,
                trial: trial,
                receipts: Config.HasTrialStore ? new TrialReceipts() : null,
                country: Desktop.Country
            );
            look?.Dispose();
            look = new(_ => Faults.Run(Look), null, SecondsBetweenLooks * 1000, SecondsBetweenLooks * 1000);
            return running.Port;
        }
        catch (IOException)
        {
            if (PortOfOther(folder) is { } port)
                return port;
            throw;
        }
    }

    /// <summary>A game that was started a moment earlier may not say yet where it listens.</summary>
    static int? PortOfOther(string folder)
    {
        const int Tries = 20,
            Pause = 100;
        for (int i = 0; i < Tries; i++)
        {
            if (LocalServer.FindPort(folder) is { } port && Answers(port))
                return port;
            Thread.Sleep(Pause);
        }
        return null;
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
