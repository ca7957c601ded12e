using Tarnhook.Server.Fisheries;

namespace Tarnhook.Server.State;

public partial class Player
{
    public Travels Travels => Part<Travels>();
}
