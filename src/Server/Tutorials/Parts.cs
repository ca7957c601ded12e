using Tarnhook.Server.Tutorials;

namespace Tarnhook.Server.State;

public partial class Player
{
    public Lessons Lessons => Part<Lessons>();
    public Leaflets Leaflets => Part<Leaflets>();
}
