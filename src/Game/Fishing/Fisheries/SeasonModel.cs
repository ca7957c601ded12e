using Tarnhook.Content;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>A time in which a fishery is open that is closed otherwise.</summary>
public partial class SeasonModel : UpdatableModel
{
    public MinMaxModel LevelRange { get; protected set; } = new(0, 0);
    public bool IsCompleted { get; protected set; }
}
