using Tarnhook.Server;
using Tarnhook.Server.Tests;

namespace Tarnhook.Benchmarks.Server;

/// <summary>A server that knows nobody yet, and a client of it. Nothing of them stays.</summary>
sealed class FreshServer : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-table-").FullName;
    readonly LocalServer server;

    /// <param name="start">In the folder that it is given.</param>
    public FreshServer(Func<string, LocalServer> start)
    {
        server = start(folder);
        Client = new(server.Port);
    }

    public BareClient Client { get; }

    public void Dispose()
    {
        Client.Dispose();
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
