using Tarnhook.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>How often the player has caught a species in each colour of its own.</summary>
public sealed class CaughtColoursModel : UpdatableModel
{
    IReadOnlyDictionary<string, int> amounts = new Dictionary<string, int>();

    public bool Has(string variantId) => amounts.GetValueOrDefault(variantId) > 0;

    internal void Update(IReadOnlyDictionary<string, int> told)
    {
        amounts = told;
        NotifyChanged();
    }
}

/// <summary>The places beside a species for it in gold and in moonlight. They are only shapes until it has been caught so.</summary>
public sealed class GoldenPlaces : Component
{
    /// <summary>What is missing, in gold and in moonlight.</summary>
    static readonly PaintEffect[] empty =
    [
        PaintEffect.Silhouette(Colour.Hex("#A07A1E")),
        PaintEffect.Silhouette(Colour.Hex("#5E86A0")),
    ];

    public required IReadOnlyList<LoadableImage> places;

    /// <summary>What is missing has a place, too.</summary>
    public bool ShowsMissing { get; set; } = true;

    FishContentModel? shown;
    CaughtColoursModel? colours;

    /// <summary>There are none before the player may use baits.</summary>
    public void Show(FishContentModel? fish)
    {
        var manager = Game.Instance?.FishVariantManager;
        Node.Active = manager is not null && manager.HasVariants(fish);
        colours?.Unregister(Refresh);
        colours = null;
        if (!Node.Active)
            return;
        shown = fish;
        colours = manager!.ColoursOf(fish!);
        colours.Register(Refresh);
        Refresh();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        colours?.Unregister(Refresh);
    }

    void Refresh()
    {
        var variants = shown!.Variants.Values.Where(each => each.Enabled).ToList();
        foreach (var (i, place) in places.Index())
        {
            place.Node.Active = i < variants.Count && (ShowsMissing || colours!.Has(variants[i].Id));
            if (!place.Node.Active)
                continue;
            place.Component!.Effect = colours!.Has(variants[i].Id)
                ? PaintEffect.Raised
                : empty[Math.Min(i, empty.Length - 1)];
            place.Setup(variants[i].Icon?.ToDefaultEntry());
        }
    }

    /// <param name="places">One for each colour.</param>
    public static GoldenPlaces Build(Node ui, params At[] places) =>
        ui.Add(
            new GoldenPlaces
            {
                places =
                [
                    .. places.Select(at =>
                    {
                        var image = ui.Image(at);
                        image.Get<Picture>()!.Mode = PictureMode.Contain;
                        return image;
                    }),
                ],
            }
        );
}
