using Tarnhook.Assets;
using Tarnhook.Fishing.Fisheries;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A net in the water, in which the fish are kept that count for something.</summary>
public sealed class KeepNet : Component
{
    /// <summary>At its usual size.</summary>
    public const float Width = 396,
        Height = 340;

    static readonly (float X, float Y, float Width)[] places =
    [
        (-44, -104, 200),
        (60, -76, 190),
        (-50, -44, 210),
        (66, -16, 200),
        (-66, 14, 200),
        (48, 46, 220),
        (-50, 78, 200),
    ];

    public required IReadOnlyList<LoadableImage> fish;

    public static KeepNet Build(INode ui, At at)
    {
        var net = ui.Node.Child(at, "Net");
        var fish = places
            .Select(place => net.Image(Centre(place.Width, place.Width * .5f).Along(place.X).Up(place.Y)))
            .ToList();
        net.Image(Fill).Setup(LoadEntry.CreateFromResource("ui/keep-net"));
        return net.Add(new KeepNet { fish = fish });
    }

    /// <param name="share">Of what it holds. The fish are those of the water where the player is.</param>
    public void Show(float share)
    {
        var species = Game
            .Instance.FisheryManager.CurrentFisheryModel?.PlayerLures.Select(lure => lure.Fish)
            .OfType<FishContentModel>()
            .ToList();
        int count = (int)MathF.Round(fish.Count * Math.Clamp(share, 0, 1));
        foreach (var (index, image) in fish.Index())
        {
            var one = species is { Count: > 0 } ? species[index % species.Count] : null;
            image.Node.Active = index < count && one is not null;
            image.Setup(one?.AssetModel?.ToDefaultEntry());
        }
    }
}
