using Tarnhook.Player;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>What the player looks at in the album: all its panels show this.</summary>
public sealed class LuresAlbumCurrentSelectionModel : UpdatableModel
{
    public LureModel? SelectedLure { get; set; }
    public FisheryModel? SelectedFishery { get; set; }

    /// <summary>The rod that the lure is used with.</summary>
    public RodModel? CurrentRod { get; set; }
    public bool CurrentLureHasFish => SelectedLure?.Fish is not null;
    public bool HasValidFishery => SelectedFishery is not null;
}
