using Tarnhook.Features.Vanity;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Boats;

/// <summary>What there is of one kind for each boat: paints, stickers or trophies, whether the player owns them or not.</summary>
public sealed class BoatLooksModel : UpdatableModel
{
    readonly Dictionary<string, BoatLooksForFisheryModel> all = [];

    /// <summary>An empty one for a water of which nothing has been heard yet.</summary>
    public BoatLooksForFisheryModel GetForFishery(string fisheryId)
    {
        if (!all.TryGetValue(fisheryId, out var model))
            all[fisheryId] = model = new(fisheryId);
        return model;
    }

    public void Update(string fisheryId, IEnumerable<VanityItemModel> items)
    {
        GetForFishery(fisheryId).Update(items);
        NotifyChanged();
    }
}

/// <inheritdoc cref="BoatLooksModel"/>
public sealed class BoatLooksForFisheryModel(string fisheryId) : UpdatableModel
{
    public string FisheryId => fisheryId;
    public IReadOnlyList<VanityItemModel> Items { get; private set; } = [];

    /// <summary>Those at which nobody has looked yet.</summary>
    public AmountNotificationCounter NewCounter { get; } = new();

    public void Update(IEnumerable<VanityItemModel> items)
    {
        Items = [.. items];
        NewCounter.Set(Items);
        NotifyChanged();
    }
}
