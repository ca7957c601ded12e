using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>The logged-in player, as the server tells it.</summary>
public partial class PlayerManager : AbstractRequestGameManager
{
    /// <summary>Raised once, with the profile, just before <see cref="initialized"/>.</summary>
    public event Action<MyProfileReply>? initData;

    /// <summary>Raised once, when the profile has been taken over.</summary>
    public readonly OrderedDelegate initialized = new();

    public virtual bool IsInitialized { get; protected set; }

    /// <summary>Tells every manager about the player, in the order that they rely on.</summary>
    protected void SignalInitialized(MyProfileReply profile)
    {
        var first = initData;
        initData = null;
        first?.Invoke(profile);
        IsInitialized = true;
        initialized.InvokeAndClear();
    }
}
