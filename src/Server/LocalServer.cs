using System.Reflection;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Shop;
using Tarnhook.Server.Wire;

namespace Tarnhook.Server;

/// <summary>The game server that comes with the game, for players of this machine only.</summary>
public sealed class LocalServer : IDisposable
{
    const string PortFile = "port";

    static readonly TimeSpan beat = TimeSpan.FromSeconds(1);

    readonly World world;
    readonly FrameServer frames;
    readonly ITimer heart;
    readonly string portFile;

    LocalServer(World world, string folder, int port)
    {
        this.world = world;
        portFile = Path.Combine(folder, PortFile);
        frames = new FrameServer(port, world.Answer, world.Log);
        heart = world.Clock.CreateTimer(_ => frames.Do(world.Beat), null, beat, beat);
    }

    public int Port => frames.Port;

    /// <summary>To everybody who plays on it.</summary>
    public void Tell(ProtoMessage message) => frames.Do(() => world.TellAll(message));

    /// <summary>
    /// Whoever plays in another window lands the fish on his hook and has a look at it before the server goes. Who fishes on
    /// and on has less and less time to look, but never loses a fish; only a fight that doesn't end in minutes is no reason to
    /// stay.
    /// </summary>
    /// <param name="pause">Milliseconds between two looks at him; with fewer all of this goes faster.</param>
    public void LetLand(int pause = 100)
    {
        // In pauses: ten seconds, three minutes, and somewhat more than the longest match.
        const int Look = 100,
            Patience = 1800,
            Longest = 3600;
        for (int wait = 0, calm = Look, fight = 0; ; wait++, Thread.Sleep(pause))
        {
            frames.Do(() =>
                (calm, fight) =
                    world.HasFights ? (0, fight + 1)
                    : world.IsEmpty ? (Look, 0)
                    : (calm + 1, 0)
            );
            if (fight > Longest || calm > 0 && calm >= Look - Look * wait / Patience)
                return;
        }
    }

    internal Action<ProtoMessage>? Trouble
    {
        set => world.Trouble = value;
    }

    internal Func<ProtoMessage, ProtoMessage>? Accent
    {
        set => world.Accent = value;
    }

    /// <param name="folder">Where the players are kept.</param>
    /// <param name="content">The same design as the client has.</param>
    /// <param name="clock">What buffs, packs and fights take for the time.</param>
    /// <param name="port">0 takes any free one.</param>
    /// <param name="obeysDevelopers">Lures and money for whoever asks.</param>
    /// <param name="trial">For a game that begins somewhere else than at its beginning.</param>
    /// <param name="features">Where else there are parts, handlers and the like: in tests.</param>
    /// <param name="receipts">Of a store for money, where there is one.</param>
    /// <param name="country">Where its players are, as two letters.</param>
    /// <param name="warn">Hears what a player may miss; else <paramref name="log"/> does.</param>
    /// <exception cref="IOException">Another server uses this folder.</exception>
    public static LocalServer Start(
        string folder,
        GameContent content,
        TimeProvider? clock = null,
        SeededDice? dice = null,
        Action<string>? log = null,
        int port = 0,
        bool obeysDevelopers = false,
        Trial? trial = null,
        IEnumerable<Assembly>? features = null,
        IReceipts? receipts = null,
        string country = "",
        Action<string>? warn = null
    )
    {
        var world = new World(
            content,
            folder,
            clock ?? TimeProvider.System,
            dice ?? new SeededDice((ulong)Random.Shared.NextInt64()),
            log ?? (_ => { }),
            features ?? [],
            warn
        )
        {
            ObeysDevelopers = obeysDevelopers,
            Trial = trial,
            Receipts = receipts,
            Country = country,
        };
        if (trial?.Day is { } day)
            world.Clock.GoTo(day, hour: 12);
        LocalServer? server = null;
        try
        {
            server = new LocalServer(world, folder, port);
            File.WriteAllText(server.portFile, server.Port.ToString());
            return server;
        }
        catch
        {
            server?.heart.Dispose();
            server?.frames.Dispose();
            world.Dispose();
            throw;
        }
    }

    /// <summary>Where the server listens that uses this folder now, or used it last before it was killed.</summary>
    public static int? FindPort(string folder)
    {
        try
        {
            // On Windows a reader who shares less keeps the server from writing the file, and from taking it away.
            using var file = new FileStream(
                Path.Combine(folder, PortFile),
                FileMode.Open,
                FileAccess.Read,
                FileShare.ReadWrite | FileShare.Delete
            );
            return int.TryParse(new StreamReader(file).ReadToEnd(), out int port) ? port : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void Dispose()
    {
        heart.Dispose();
        frames.Dispose();
        // Gone before the folder is free for the next server.
        File.Delete(portFile);
        world.Dispose();
    }
}
