using Tarnhook.Player;

namespace Tarnhook;

// How the player joins the game.
public partial class Game
{
    public PlayerManager PlayerManager { get; private set; } = null!;
}
