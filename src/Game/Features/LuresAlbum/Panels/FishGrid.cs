using Tarnhook.Fishing.Fisheries;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>Small pictures of fish; of those that were never caught only the shape.</summary>
public sealed class FishGrid : Component
{
    static readonly PaintEffect Shape = PaintEffect.Silhouette(Colour.Hex("#4C9DB3"));

    readonly List<LoadableImage> pictures = [];

    public void Show(IReadOnlyList<(FishContentModel Fish, bool IsCaught)> fish)
    {
        while (pictures.Count < fish.Count)
        {
            var node = this.Child("Fish");
            node.Add(new Picture { Mode = PictureMode.Contain, CatchesPointer = false });
            pictures.Add(node.Add(new LoadableImage()));
        }
        for (var i = 0; i < pictures.Count; i++)
        {
            pictures[i].Node.Active = i < fish.Count;
            if (i >= fish.Count)
                continue;
            pictures[i].Component!.Effect = fish[i].IsCaught ? null : Shape;
            pictures[i].Setup(fish[i].Fish.SmallIcon?.ToDefaultEntry());
        }
    }
}
