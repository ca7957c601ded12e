using Tarnhook.Protocol;
using Tarnhook.Server.Account;

namespace Tarnhook.Server.State;

public partial class Player
{
    public Wallet Wallet => Part<Wallet>();
    public Profile Profile => Part<Profile>();

    /// <summary>True once the player has come far enough for a feature.</summary>
    public bool Has(LockedFeatureType feature) => FeatureLocks.IsOpen(this, feature);
}
