using Tarnhook.Player;
using Tarnhook.Rendering;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The fish that the lure brings: it comes, swims, and makes room for the next one.</summary>
public sealed class LuresAlbumFishView : Component
{
    FishModelRenderer swimming = null!;

    public required ModelDisplay Fish { get; init; }
    public required CanvasGroup Group { get; init; }

    /// <summary>A water's own lure brings any fish: it shows itself.</summary>
    public void Show(LureModel? lure) =>
        swimming.Setup(
            (lure?.Fish?.AssetModel ?? lure?.LargeIcon)?.ToDefaultEntry(),
            // Who has uncovered a fish in the dark has seen it.
            lure is { Fish: not null, WasCaught: false, IsMysteriousLure: false } or { IsUncovered: false }
                ? ModelLook.NotCaught
                : ModelLook.Shown,
            FishPaint.Of(lure?.Fish)
        );

    /// <summary>The light of the water that it swims in.</summary>
    public void SetAmbientColor(Colour colour) => swimming.SetAmbientColor(colour);

    /// <summary>It leaves, and comes back with the next choice.</summary>
    public void Hide() => swimming.TryHide();

    protected override void WhenBuilt() =>
        swimming = Node.Add(
            new FishModelRenderer
            {
                Fish = Fish,
                Group = Group,
                Distance = 420,
            }
        );
}
