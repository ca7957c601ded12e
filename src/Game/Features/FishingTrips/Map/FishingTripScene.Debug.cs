using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

// For makers.
public sealed partial class FishingTripScene
{
    Node? labels;

    /// <summary>Where each field of water lies, as the server calls it.</summary>
    /// <returns>they are seen now</returns>
    public bool DebugToggleLabels()
    {
        if (labels is not null)
            return labels.Active = !labels.Active;
        labels = sea.Child(Fill, "Labels");
        foreach (var field in map.Fields.Where(field => field.IsWalkableType))
        {
            var (x, y, _) = field.Position.WithoutOffset();
            var label = labels.Text(Spot(0, 0, 90, 30), Skin.Text.Small.Edged(), $"x{x}y{y}");
            label.CatchesPointer = false;
            label.Node.AnchoredPosition = map.PlaceOf(field.Id);
        }
        return true;
    }
}
