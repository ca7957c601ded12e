using Tarnhook.Player;

namespace Tarnhook.Features.Boats;

/// <summary>Whose boat is seen in the hub, and how it is called.</summary>
public sealed class BoatNameModel : UpdatableModel
{
    public int CurrentLevel { get; private set; }
    public int MaxLevel { get; private set; }
    public string BoatName { get; private set; } = "";

    /// <summary>The player's own one, not that of somebody whom he has found in the ranking.</summary>
    public bool IsCurrentPlayerBoat => PlayerProfile is null or { IsCurrentPlayer: true };
    public PlayerProfileModel? PlayerProfile { get; private set; }

    public void Show(string name, int level, int maxLevel, PlayerProfileModel? owner)
    {
        (BoatName, CurrentLevel, MaxLevel, PlayerProfile) = (name, level, maxLevel, owner);
        NotifyChanged();
    }
}
