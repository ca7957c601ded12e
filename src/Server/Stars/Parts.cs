using Tarnhook.Server.Stars;

namespace Tarnhook.Server.State;

public partial class Player
{
    public StarBook Stars => Part<StarBook>();
}
