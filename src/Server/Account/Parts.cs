using Tarnhook.Server.Account;

namespace Tarnhook.Server.State;

public partial class Player
{
    public Wallet Wallet => Part<Wallet>();
    public Profile Profile => Part<Profile>();
}
