using Tarnhook.Server.Duels;

namespace Tarnhook.Server.State;

public partial class Player
{
    public DuelBook DuelBook => Part<DuelBook>();
}
