using Tarnhook.Player;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How many stars the player has in a fishery, of how many.</summary>
public partial class StarMeterModel : UpdatableModel
{
    public FisheryModel? Fishery { get; protected set; }
    public int Points { get; protected set; }
    public int MaxPoints { get; protected set; }
    public bool Enabled => MaxPoints > 0;
}
