using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>From the side, what the player stands on in a water: his boat as she is now, or a borrowed one until he has her.</summary>
public sealed class BoatHere : Component
{
    public required Picture borrowed;
    public required Boat own;

    string? lent;

    public void Show(string fishery)
    {
        var boats = Game.Instance.BoatManager;
        var isOwn = boats.HasBoat(fishery) & boats.Model.TryGetForFishery(fishery, out var boat);
        // Nobody has told of her yet.
        isOwn &= boat is { FisheryId.Length: > 0 };
        (own.Node.Active, borrowed.Node.Active) = (isOwn, !isOwn);
        if (isOwn)
            own.Setup(boat!);
        else if (lent != fishery)
            borrowed.Art = borrowed.Borrow(
                AssetFiles.Exists($"boats/{lent = fishery}") ? $"boats/{fishery}" : "boats/lake"
            );
    }
}

public static class BoatHereElements
{
    extension(INode ui)
    {
        /// <summary>Both are as wide as their place.</summary>
        public BoatHere BoatHere(At at, float width)
        {
            var place = ui.Child(at, "Boat");
            var borrowed = place.Picture(Fill);
            (borrowed.Mode, borrowed.CatchesPointer) = (PictureMode.Contain, false);
            var own = place.Put(Boat.Element, Centre(Boat.Width, Boat.Height));
            own.Node.Scale = new(width / Boat.Width);
            return place.Add(new BoatHere { borrowed = borrowed, own = own });
        }
    }
}
