using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BossHunt;

public enum CollectionStatus
{
    Disabled = 1,
    Active = 2,
    Finished = 3,
    Approaching = 4,
}

/// <summary>A collection as far as somebody has come with it. It begins and ends by itself.</summary>
public sealed class BossCollectionModel
    : UpdatableModel,
        IAmountNotification,
        IComparable<BossCollectionModel>,
        IComparable
{
    readonly BossCollectionContentModel content;
    readonly TimerTask timer;

    public BossCollectionModel(BossCollectionContentModel content)
    {
        this.content = content;
        timer = new(OnTimer, this, "BossCollectionModelTimer", TimerTaskType.OnlyFuture);
        Entries =
        [
            .. from entry in content.Entries
            let boss = LiveContent.FindBossHuntBoss(entry.Id)
            where boss is not null
            select new BossCollectionEntryModel(content, entry, boss.Assets.Icon),
        ];
        Thresholds = [.. content.Thresholds.Select(threshold => new BossCollectionThresholdModel(threshold))];
    }

    public string Id => content.Id;
    public string NameId => content.Name;
    public string StoryId => content.Story;
    public uint Order => content.Order;
    public BossCollectionType Type => content.Type;
    public AssetBundleEntryModel Image => content.Image;
    public int EntriesNo => Entries.Count;

    public CollectionStatus Status { get; private set; } = CollectionStatus.Disabled;
    public TimeModel? StartTime { get; private set; }
    public TimeModel? EndTime { get; private set; }
    public IReadOnlyList<BossCollectionEntryModel> Entries { get; }
    public IReadOnlyList<BossCollectionThresholdModel> Thresholds { get; }
    public int CompletedEntryCount { get; private set; }
    public bool WasSeen { get; private set; }

    /// <summary>A boss waits to be looked at.</summary>
    public bool HasNewEntry { get; private set; }
    public int NewEntryCount { get; private set; }
    public bool IsCompleted { get; private set; }

    /// <summary>The highest that was reached and not claimed.</summary>
    public BossCollectionThresholdModel? RewardToClaimModel { get; private set; }

    public bool IsVisible => Status != CollectionStatus.Disabled;
    public bool IsAccessible => Status is CollectionStatus.Active or CollectionStatus.Finished;
    public bool HasReward => IsAccessible && RewardToClaimModel is not null;
    public bool HasNewNotification => IsAccessible && !WasSeen;
    public bool HasNewBossEntry => IsAccessible && HasNewEntry;
    public bool HasRewardOrNotification => HasReward || HasNewNotification || HasNewBossEntry;

    public int GetAmountNotification() => NewEntryCount;

    /// <summary>What the record doesn't name keeps its values, but counts for nothing.</summary>
    public void UpdateInfo(BossCollectionInfo info)
    {
        (WasSeen, HasNewEntry, NewEntryCount) = (info.wasSeen, info.hasNewEntry, 1);
        StartTime = TimeModel.FromSecondsFromNow(info.timeToStart);
        EndTime = TimeModel.FromSecondsFromNow(info.timeToEnd);
        Status = GetStatus(info);
        CompletedEntryCount = 0;
        // One that the design no longer has must not cost the others their update.
        foreach (var record in info.entries)
            if (Entries.FirstOrDefault(entry => entry.Id == record.entryId) is { } entry)
            {
                entry.UpdateInfo(record);
                if (entry.IsCompleted)
                    CompletedEntryCount++;
            }
        IsCompleted = CompletedEntryCount == Entries.Count;
        foreach (var record in info.thresholds)
            Thresholds
                .FirstOrDefault(threshold => threshold.Id == record.thresholdId)
                ?.UpdateInfo(record, CompletedEntryCount);
        RewardToClaimModel = Thresholds.LastOrDefault(each => each is { ThresholdReached: true, IsClaimed: false });
        SetupTimer();
        NotifyChanged();
    }

    static CollectionStatus GetStatus(BossCollectionInfo info) =>
        !info.statusSpecified ? CollectionStatus.Disabled
        : Enum.IsDefined((CollectionStatus)info.status) ? (CollectionStatus)info.status
        : throw new ArgumentException($"Wrong boss collection info status {info.status}");

    public void SetupTimer()
    {
        CancelTimer();
        var next = Status switch
        {
            CollectionStatus.Active => EndTime,
            CollectionStatus.Approaching => StartTime,
            _ => null,
        };
        if (next is { TimeToEnd: > 0 and var left })
            timer.Schedule(left, autoStart: true, isRepeating: false);
    }

    public void CancelTimer() => timer.Cancel();

    void OnTimer()
    {
        if (Status is not (CollectionStatus.Active or CollectionStatus.Approaching))
            return;
        Status = Status == CollectionStatus.Active ? CollectionStatus.Finished : CollectionStatus.Active;
        SetupTimer();
        NotifyChanged();
    }

    public void MarkAsSeen()
    {
        (WasSeen, HasNewEntry) = (true, false);
        NotifyChanged();
    }

    /// <summary>What is still to come stands first, what is over last.</summary>
    static int Rank(CollectionStatus status) =>
        status switch
        {
            CollectionStatus.Approaching => 0,
            CollectionStatus.Active => 1,
            CollectionStatus.Finished => 2,
            _ => 3,
        };

    public int CompareTo(BossCollectionModel? other) =>
        other is null ? 1
        : Rank(Status).CompareTo(Rank(other.Status)) is not 0 and var byStatus ? byStatus
        : Order.CompareTo(other.Order);

    int IComparable.CompareTo(object? other) =>
        other is BossCollectionModel collection
            ? CompareTo(collection)
            : throw new ArgumentException("Object is not a BossCollectionModel");

    public override void Dispose()
    {
        timer.Dispose();
        base.Dispose();
    }
}

/// <summary>A boss in its place, caught or not.</summary>
public sealed class BossCollectionEntryModel(
    BossCollectionContentModel collection,
    BossCollectionEntryContentModel content,
    AssetBundleEntryModel icon
) : UpdatableModel
{
    public string CollectionId => collection.Id;

    /// <summary>That of the boss.</summary>
    public string Id => content.Id;
    public uint Points => 1;
    public string StoryText => content.StoryText;
    public AssetBundleEntryModel Icon => icon;
    public float BestWeight { get; private set; }
    public int BestFinalScore { get; private set; }
    public int TotalCaught { get; private set; }
    public bool IsCompleted => TotalCaught > 0;

    public void UpdateInfo(BossCollectionEntryInfo info)
    {
        (BestWeight, BestFinalScore, TotalCaught) = (info.bestWeight, (int)info.bestFinalScore, (int)info.totalCaught);
        NotifyChanged();
    }
}

/// <summary>A reward for so many bosses.</summary>
public sealed class BossCollectionThresholdModel(BossCollectionThresholdContentModel content) : UpdatableModel
{
    public string Id => content.Id;
    public AssetBundleEntryModel Icon => content.Icon;
    public string RewardTranslationId => content.RewardTranslationId;
    public uint Points => content.RequiredEntriesNo;
    public RewardContentModel? Reward { get; } = LiveContent.GetReward(content.RewardId);
    public bool ThresholdReached { get; private set; }
    public bool IsClaimed { get; private set; }

    public void UpdateInfo(BossCollectionThresholdInfo info, int currentPoints)
    {
        (ThresholdReached, IsClaimed) = (currentPoints >= content.RequiredEntriesNo, info.claimed);
        NotifyChanged();
    }
}
