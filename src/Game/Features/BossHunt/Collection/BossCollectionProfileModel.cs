using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt;

/// <summary>Somebody's album of bosses.</summary>
public sealed class BossCollectionProfileModel : UpdatableModel, IAmountNotification
{
    public BossCollectionProfileModel(BossCollectionProfileContentModel content, BossCollectionsInfo? info)
    {
        AllCollections = [.. content.Collections.Select(collection => new BossCollectionModel(collection))];
        if (info is not null)
            Update(info);
    }

    public IReadOnlyList<BossCollectionModel> AllCollections { get; }

    /// <summary>Those that are to be seen, in their order.</summary>
    public IReadOnlyList<BossCollectionModel> Collections { get; private set; } = [];

    /// <summary>What a fight with a boss is paid with.</summary>
    public string TicketResourceId { get; private set; } = "";
    public int TotalEntryCount { get; private set; }
    public int CompletedEntryCount { get; private set; }

    public void Update(BossCollectionsInfo info)
    {
        foreach (var record in info.collections)
            AllCollections.FirstOrDefault(each => each.Id == record.collectionId)?.UpdateInfo(record);
        Collections = [.. AllCollections.Where(collection => collection.IsVisible).Order()];
        TotalEntryCount = Collections.Sum(collection => collection.Entries.Count);
        CompletedEntryCount = Collections.Sum(collection => collection.CompletedEntryCount);
        TicketResourceId = info.resourceId ?? "";
        NotifyChanged();
    }

    public bool TryGetCollection(string? id, out BossCollectionModel? collection) =>
        (collection = Collections.FirstOrDefault(each => each.Id == id)) is not null;

    /// <summary>The player has caught it.</summary>
    public bool Contains(string? bossId) =>
        !string.IsNullOrEmpty(bossId)
        && Collections.SelectMany(collection => collection.Entries).FirstOrDefault(entry => entry.Id == bossId)
            is { IsCompleted: true };

    public int GetAmountNotification() =>
        CompletedEntryCount < 1 ? 0 : Collections.Count(collection => collection.HasRewardOrNotification);
}
