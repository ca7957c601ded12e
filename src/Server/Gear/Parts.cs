using Tarnhook.Server.Gear;

namespace Tarnhook.Server.State;

public partial class Player
{
    public LureBox LureBox => Part<LureBox>();
    public RodRack RodRack => Part<RodRack>();
    public Helpers Helpers => Part<Helpers>();
}
