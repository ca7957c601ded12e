using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.BuffMeters;

/// <summary>The meter that runs, or whose rewards still wait.</summary>
public sealed class BuffMeterModel : UpdatableModel
{
    /// <summary>None while there is no meter.</summary>
    public string? Id { get; private set; }

    /// <summary>There is something to show.</summary>
    public bool IsAvailable { get; private set; }
    public bool IsFinished { get; private set; }

    /// <summary>All its rewards were taken, or its time is over.</summary>
    public bool IsCompleted { get; private set; }
    public BuffMeterPreviewModel BuffMeterPreviewModel { get; } = new();

    /// <summary>Taken on the server, and not shown yet: the oldest first.</summary>
    public Queue<BuffMeterClaimThresholdModel> ThresholdsToClaim { get; } = [];

    /// <summary>Points that the next fish brings.</summary>
    public UpdatableModel<int> Multiplier { get; } = new(0);
    public int ActiveBuffsCount { get; internal set; }

    /// <summary>Helpers that the player could take along.</summary>
    public int BuffsCount { get; internal set; }

    public BuffMeterClaimThresholdModel GetCurrentThreshold => ThresholdsToClaim.Peek();
    public bool HasThresholdToClaim => BuffMeterPreviewModel.IsReadyToClaim || ThresholdsToClaim.Count > 0;
    public bool HasThresholdFromOtherBuffMeter =>
        ThresholdsToClaim.TryPeek(out var first) && (first.BuffMeterId != Id || first.IsFromOtherBuffMeter);

    /// <summary>It runs, or has left something.</summary>
    public bool IsPanelAvailable => HasThresholdToClaim || IsAvailable && !IsFinished;

    public void Update(BuffMeterUpdateNotification record)
    {
        (Id, IsAvailable, IsFinished, IsCompleted) = (record.buffMeterId, true, false, record.isCompleted);
        BuffMeterPreviewModel.Update(record);
        NotifyChanged();
    }

    public void MarkThresholdToClaim(BuffMeterClaimThresholdReply reply)
    {
        BuffMeterPreviewModel.IsReadyToClaim = reply.thresholdToClaim;
        ThresholdsToClaim.Enqueue(new(reply, Id));
    }

    public BuffMeterClaimThresholdModel? PopReward() => ThresholdsToClaim.TryDequeue(out var first) ? first : null;

    public void ClearRewards()
    {
        ThresholdsToClaim.Clear();
        NotifyChanged();
    }

    public void MarkAsFinished()
    {
        IsFinished = IsCompleted = true;
        IsAvailable = HasThresholdToClaim;
        NotifyChanged();
    }

    /// <summary>What was reached and not taken comes with the end. The player may be looking at one that he has taken.</summary>
    public void OnFinished(BuffMeterFinishedNotification record)
    {
        var taken = ThresholdsToClaim.Where(each => !each.IsFromOtherBuffMeter).ToList();
        ThresholdsToClaim.Clear();
        taken.ForEach(ThresholdsToClaim.Enqueue);
        foreach (var threshold in record.claimedThresholds)
            ThresholdsToClaim.Enqueue(new(threshold, record.buffMeterId));
        BuffMeterPreviewModel.IsReadyToClaim = false;
        if (ThresholdsToClaim.Count == 0)
            Id = null;
        MarkAsFinished();
    }
}

/// <summary>How far the next reward is.</summary>
public sealed class BuffMeterPreviewModel : UpdatableModel
{
    /// <summary>The server's word comes first.</summary>
    const int timerDelay = 2;

    TimerTask? timerTask;

    public int RequiredPoints { get; private set; }
    public int CurrentProgress { get; private set; }
    public bool IsReadyToClaim { get; internal set; }

    /// <summary>The last news brought points.</summary>
    public bool IsIncreasing { get; private set; }
    public float ProgressValue => RequiredPoints == 0 ? 1 : Math.Min(1, (float)CurrentProgress / RequiredPoints);
    public OrderedDelegate OnTimerEnded { get; } = new();

    public void Update(BuffMeterUpdateNotification record)
    {
        IsIncreasing = CurrentProgress < record.progress;
        (RequiredPoints, CurrentProgress) = ((int)record.threshold, (int)record.progress);
        IsReadyToClaim = record.thresholdToClaim;
        timerTask ??= TimerTask.Create(OnTimerEnded.Invoke, "BuffMeterPreviewModelTimer", this);
        // Not every server says when it ends.
        if (record.endsInSecondsSpecified)
            timerTask.Schedule(record.endsInSeconds + timerDelay);
        else
            timerTask.Cancel();
        NotifyChanged();
    }

    public override void Dispose()
    {
        base.Dispose();
        timerTask?.Dispose();
    }
}

/// <summary>A reward that was taken, and what can be bought beside it.</summary>
public sealed class BuffMeterClaimThresholdModel : UpdatableModel
{
    public BuffMeterClaimThresholdModel(BuffMeterClaimThresholdReply reply, string? meterId)
        : this(reply.freeReward, reply.paidThresholdOfferId, meterId, false) { }

    public BuffMeterClaimThresholdModel(BuffMeterClaimedThresholdInfo info, string? meterId)
        : this(info.freeReward, info.paidThresholdOfferId, meterId, true) { }

    BuffMeterClaimThresholdModel(ClaimableReward? free, string? offerId, string? meterId, bool isFromOther)
    {
        (BuffMeterId, IsFromOtherBuffMeter) = (meterId, isFromOther);
        FreeRewardModel = ClaimableRewardModel.Create(free);
        PaidOfferModel = LiveContent.GetBuffMeterThresholdOffer(offerId);
    }

    public string? BuffMeterId { get; }
    public ClaimableRewardModel? FreeRewardModel { get; }
    public bool HasFreeReward => FreeRewardModel is not null;
    public BuffMeterThresholdOfferContentModel? PaidOfferModel { get; }
    public bool HasPaidReward => PaidOfferModel is not null;

    /// <summary>It came with the end of its meter.</summary>
    public bool IsFromOtherBuffMeter { get; }
}

public enum BuffMeterThresholdBarStateEnum
{
    FINISHED = 0,
    IN_PROGRESS = 1,

    /// <summary>Others come before it.</summary>
    LOCKED = 2,
}

/// <summary>What the player has had of one reward of the meter.</summary>
public sealed record BuffMeterThresholdStatusModel(bool FreeRewardClaimed, bool OfferBought, bool ShowOffer);

/// <summary>A reward of the meter, and how far it is.</summary>
public sealed record BuffMeterThresholdBarModel(
    BuffMeterThresholdContentModel ContentModel,
    BuffMeterThresholdStatusModel Status,
    int MinPoints,
    int CurrentPoints
) : IModel
{
    public BuffMeterThresholdBarStateEnum State =>
        CurrentPoints < MinPoints ? BuffMeterThresholdBarStateEnum.LOCKED
        : CurrentPoints < ContentModel.RequiredPoints ? BuffMeterThresholdBarStateEnum.IN_PROGRESS
        : BuffMeterThresholdBarStateEnum.FINISHED;

    public BuffMeterOfferStateEnum OfferState =>
        !Status.ShowOffer ? BuffMeterOfferStateEnum.NotAvailable
        : Status.OfferBought ? BuffMeterOfferStateEnum.Bought
        : BuffMeterOfferStateEnum.Available;

    /// <summary>Of the way from the one before to this one.</summary>
    public float Progress =>
        Math.Clamp((float)(CurrentPoints - MinPoints) / Math.Max(1, ContentModel.RequiredPoints - MinPoints), 0, 1);

    public string ProgressText =>
        State == BuffMeterThresholdBarStateEnum.IN_PROGRESS
            ? $"{CurrentPoints - MinPoints}/{ContentModel.RequiredPoints - MinPoints}"
            : "";
}

public enum BuffMeterOfferStateEnum
{
    Available = 0,
    NotAvailable = 1,
    Bought = 2,
}

/// <summary>All rewards of the meter, as the server has them when the window opens.</summary>
public sealed class BuffMeterWindowModel : UpdatableModel
{
    readonly TimerTask timerTask;

    public BuffMeterWindowModel(BuffMeterWindowReply reply)
    {
        TotalPoints = (int)reply.totalPoints;
        ContentModel = LiveContent.GetBuffMeter(reply.buffMeterId);
        ThresholdStatuses =
        [
            .. reply.thresholds.Select(each => new BuffMeterThresholdStatusModel(
                each.freeRewardsClaimed,
                each.offerBought,
                each.showOffer
            )),
        ];
        EndTime = TimeModel.FromSecondsFromNow(reply.endsInSeconds);
        timerTask = TimerTask.Create(OnEndTimeReached.Invoke, "BuffMeterWindowModelTimer", this);
        timerTask.Schedule(EndTime.TimeToEnd);
    }

    public int TotalPoints { get; }

    /// <summary>None for a meter that this client does not know.</summary>
    public BuffMeterContentModel? ContentModel { get; }
    public IReadOnlyList<BuffMeterThresholdStatusModel> ThresholdStatuses { get; }
    public TimeModel EndTime { get; }
    public OrderedDelegate OnEndTimeReached { get; } = new();

    /// <summary>The highest first.</summary>
    public IReadOnlyList<BuffMeterThresholdBarModel> GetThresholds()
    {
        var all = ContentModel?.Thresholds ?? [];
        return
        [
            .. all.Select(
                    (threshold, place) =>
                        new BuffMeterThresholdBarModel(
                            threshold,
                            ThresholdStatuses.ElementAtOrDefault(place) ?? new(false, false, false),
                            place == 0 ? 0 : all[place - 1].RequiredPoints,
                            TotalPoints
                        )
                )
                .Reverse(),
        ];
    }

    public override void Dispose()
    {
        timerTask.Dispose();
        base.Dispose();
    }
}
