using Tarnhook.Net;

namespace Tarnhook;

// How the connection joins the game.
public partial class Game
{
    public IConnectionManager ConnectionManager { get; private set; } = null!;
    public ConfigManager ConfigManager { get; private set; } = null!;
    public ServerRestartManager ServerRestartManager { get; private set; } = null!;
}
