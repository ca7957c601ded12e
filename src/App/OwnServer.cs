using Tarnhook.Engine;
using Tarnhook.Rules.Content;
using Tarnhook.Server;

namespace Tarnhook.App;

/// <summary>The server that runs inside this program, so that the game needs no other.</summary>
static class OwnServer
{
    static LocalServer? running;

    /// <summary>Starts it at the first call. A second game on this machine plays on the server of the first.</summary>
    public static int Start()
    {
        if (running != null)
            return running.Port;
        var folder = Path.Combine(Files.Private, "server");
        try
        {
            running = LocalServer.Start(
                folder,
                GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes")),
                log: line => EngineLog.Write(LogKind.Log, "[Server] " + line)
            );
            return running.Port;
        }
        catch (IOException) when (LocalServer.FindPort(folder) is { } port)
        {
            return port;
        }
    }
}
