using Tarnhook.Content;

namespace Tarnhook;

public partial class Game
{
    public ContentManager ContentManager { get; private set; } = null!;
}
