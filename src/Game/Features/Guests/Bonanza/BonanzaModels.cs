/*
 * Keeps the client's picture of the bonanza event and of the open round, filled from the server's
 * records. BonanzaManager hands availability records to BonanzaEventAvailabilityModel, locks it
 * when a round is opened and unlocks it when the player goes back. Round records go to
 * BonanzaRoundModel.Update, which spreads them by position over the models of cards and steps and
 * keeps those objects from one record to the next. Turning a card creates the redraw state, an
 * exchange updates it, and choosing a fish marks the current card before that state is dropped.
 */
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Guests;

/// <summary>
/// Update casts the status of the record to this enum by number, so the values must stay equal to
/// those of the protocol.
/// </summary>
public enum BonanzaEventAvailabilityStatus
{
    Available = 0,
    Approaching = 1,
    Unavailable = 2,
}

/// <summary>Whether rounds can be begun. While one is open it holds back what the server tells.</summary>
public sealed class BonanzaEventAvailabilityModel : UpdatableModel
{
    readonly TimerTask endTimeTask;
    /// <summary>
    /// Holds one record, not a queue: a later one that comes during the lock replaces it.
    /// </summary>
    BonanzaEventAvailability? pendingUpdate;
    bool updateLock;

    /// <summary>
    /// The initializer of OnEndTimeReached runs before this body, so the delegate already exists
    /// when the timer takes its Invoke.
    /// </summary>
    public BonanzaEventAvailabilityModel() =>
        endTimeTask = TimerTask.Create(
            OnEndTimeReached.Invoke,
            "BonanzaEventAvailabilityModelTimer",
            this,
            TimerTaskType.OnlyFuture
        );

    public OrderedDelegate OnEndTimeReached { get; } = new();
    public string? EventId { get; private set; }
    public TimeModel EndTimeModel { get; private set; } = TimeModel.FromSecondsFromNow(0);
    public BonanzaEventAvailabilityStatus Status { get; private set; } = BonanzaEventAvailabilityStatus.Unavailable;
    public bool HasEventId => !string.IsNullOrEmpty(EventId);
    /// <summary>
    /// Also true while the guest is only approaching, when EventPlayable is still false.
    /// </summary>
    public bool EventVisible => HasEventId && Status != BonanzaEventAvailabilityStatus.Unavailable;
    public bool EventPlayable => HasEventId && Status == BonanzaEventAvailabilityStatus.Available;

    public void Update(BonanzaEventAvailability record)
    {
        if (updateLock)
        {
            pendingUpdate = record;
            return;
        }
        // Whatever was kept is older than this record, and must not come back at the next unlock.
        pendingUpdate = null;
        EventId = record.eventId;
        Status = (BonanzaEventAvailabilityStatus)record.status;
        // While the guest approaches, the manager reads this same time as the time until he comes.
        EndTimeModel = TimeModel.FromSecondsFromNow(record.timeToEnd);
        if (Status != BonanzaEventAvailabilityStatus.Unavailable)
            endTimeTask.Schedule(record.timeToEnd);
        NotifyChanged();
    }

    public void LockUpdates() => updateLock = true;

    /// <summary>
    /// The lock is a flag and not a count, so one call undoes any number of LockUpdates. It must be
    /// cleared before Update runs, or the record would only be put aside again.
    /// </summary>
    public void UnlockUpdates()
    {
        updateLock = false;
        if (pendingUpdate is { } pending)
            Update(pending);
    }

    public override void Dispose()
    {
        TimerTask.DestroyTask(endTimeTask);
        base.Dispose();
    }
}

/// <summary>
/// Cast by number from the status in the record, like the availability status. Hidden must stay 0,
/// because the constructor that takes only a fish id passes default for it.
/// </summary>
public enum BonanzaFishRoundStatus
{
    Hidden = 0,
    Used = 1,
}

/// <summary>One card of a round.</summary>
public sealed class BonanzaRoundFishModel : UpdatableModel
{
    BackpackModel? backpack;
    /// <summary>
    /// Set by Choose and not cleared again, so it lasts as long as this object. That is why the
    /// round updates its card models instead of making new ones.
    /// </summary>
    bool isChosen;

    public BonanzaRoundFishModel(BonanzaRoundFish record, BackpackModel backpack) => Setup(record, backpack);

    public BonanzaRoundFishModel(string fishId, BackpackModel backpack) => Setup(fishId, default, 0, backpack);

    public string FishId { get; private set; } = "";
    public BonanzaFishRoundStatus Status { get; private set; }
    public int FishingScore { get; private set; }

    /// <summary>The lure that brings it; none while the card lies face down.</summary>
    public LureModel? FishLureModel { get; private set; }
    public FishContentModel? Fish => LiveContent.GetFish(FishId, canBeNull: true);
    public bool IsLureUnused => Status == BonanzaFishRoundStatus.Hidden;

    /// <summary>The player has chosen it, and can still fish for it.</summary>
    public bool IsStillThere => IsLureUnused && isChosen;

    /// <summary>It was fished for, and is still there: of a chosen one the server tells again when its fight is over.</summary>
    public bool GotAway { get; private set; }

    public void Setup(BonanzaRoundFish record, BackpackModel backpack)
    {
        // Worked out before the other Setup, which notifies at its end. A chosen card that comes
        // back as HIDDEN got away; one that comes back as used did not. Choose calls the other
        // Setup directly and so leaves this flag alone.
        GotAway = isChosen && record.status == BonanzaRoundFishStatus.HIDDEN;
        Setup(record.fishId ?? "", (BonanzaFishRoundStatus)record.status, record.fishingScore, backpack);
    }

    /// <summary>From now on it is known what lies here.</summary>
    public void Choose(string fishId)
    {
        isChosen = true;
        // Only the id changes; status and score stay until the server's next record. The backpack
        // is there because both constructors go through Setup.
        Setup(fishId, Status, FishingScore, backpack!);
    }

    public void Setup(string fishId, BonanzaFishRoundStatus status, int score, BackpackModel backpack)
    {
        (FishId, Status, FishingScore, this.backpack) = (fishId, status, score, backpack);
        // Fish looks itself up by FishId, so the new id must be assigned before this line.
        FishLureModel = backpack.TryGetLure(Fish?.Lure?.Id);
        NotifyChanged();
    }
}

/// <summary>What was turned up, and whether it may be exchanged.</summary>
public sealed class BonanzaRoundFishRedrawStateModel : UpdatableModel
{
    readonly BonanzaEventContentModel? currentEvent;

    public BonanzaRoundFishRedrawStateModel(BonanzaRoundFishRedrawState record, BonanzaEventContentModel? currentEvent)
    {
        // Must come before Update, which looks for the price in this event.
        this.currentEvent = currentEvent;
        Update(record);
    }

    public string OldFishId { get; private set; } = "";

    /// <summary>From the last exchange; empty before the first.</summary>
    public string NewFishId { get; private set; } = "";
    public bool RedrawInteractable { get; private set; }
    public bool RedrawVisible { get; private set; }

    /// <summary>Below 0 nobody counts them.</summary>
    public int RedrawsLeft { get; private set; }
    public PriceContentModel? RedrawPrice { get; private set; }
    /// <summary>
    /// With 0 left the number is still shown; with -1 it is not.
    /// </summary>
    public bool RedrawsLeftVisible => RedrawVisible && RedrawsLeft >= 0;

    public void Update(BonanzaRoundFishRedrawState record)
    {
        (OldFishId, NewFishId) = (record.oldFishId ?? "", record.newFishId ?? "");
        (RedrawInteractable, RedrawVisible, RedrawsLeft) = (record.isEnabled, record.isVisible, record.redrawsLeft);
        // The record names only a place and an id; the price itself stands in the content. It is
        // null when there is no event, when the index lies outside the draws, or when no price of
        // that draw has the id.
        RedrawPrice = currentEvent
            ?.RoundFishDraws.ElementAtOrDefault(record.fishDrawIndex)
            ?.RedrawPrices.Find(price => price.Id == record.priceId)
            is { } price
            ? new(price)
            : null;
        NotifyChanged();
    }
}

/// <summary>A step of the ladder.</summary>
public sealed class BonanzaRoundThresholdModel(BonanzaRoundThreshold record, RewardContentModel reward, float place)
    : UpdatableModel
{
    public int MinFishingScore { get; private set; } = record.minFishingScore;
    public RewardContentModel Reward => reward;

    /// <summary>Along the bar, from 0 to 1.</summary>
    public float DistanceParameter => place;

    /// <summary>The player has seen that it was reached.</summary>
    public bool TresholdAchieved { get; set; }

    /// <summary>All that it brings.</summary>
    public List<IPackElementModel> PackElements => ModelHandlers.PackModelHandlerInstance.Convert(reward);

    /// <summary>
    /// Only the points can change; reward and place stay as constructed, and TresholdAchieved
    /// outlives the update.
    /// </summary>
    public void Update(BonanzaRoundThreshold record)
    {
        MinFishingScore = record.minFishingScore;
        NotifyChanged();
    }
}

/// <summary>Five cards, and the ladder that their points climb.</summary>
public sealed class BonanzaRoundModel : UpdatableModel, IFightContest
{
    readonly BackpackModel backpack;

    public BonanzaRoundModel(BonanzaRound record, string? eventId, BackpackModel backpack)
    {
        (this.backpack, CurrentEvent) = (backpack, LiveContent.GetBonanzaEvent(eventId));
        // Needs CurrentEvent, through which Update finds the ladder.
        Update(record);
    }

    public bool IsPvP => false;
    public string Comfort =>
        GetCurrentBonanzaRoundFish() is { GotAway: true } ? Phrasel.GetPhrasel("bonanza.stillThere") : "";
    public int RoundId { get; private set; }
    public BonanzaEventContentModel? CurrentEvent { get; }
    public string Title => CurrentEvent?.Title ?? "";
    public List<BonanzaRoundFishModel> Fishes { get; } = [];
    public List<BonanzaRoundThresholdModel> Thresholds { get; } = [];
    public HistoricVariable<int> FishingScoreSum { get; } = new();
    public bool IsEnded { get; private set; }

    /// <summary>From the turning of a card until its fish is chosen.</summary>
    public BonanzaRoundFishRedrawStateModel? RedrawModel { get; private set; }
    /// <summary>
    /// Looks at the first step alone, and so relies on the lowest one standing first.
    /// </summary>
    public bool ReachedAnyThreshold => Thresholds.Count > 0 && FishingScoreSum.Value >= Thresholds[0].MinFishingScore;

    /// <summary>No card was turned: as yet the round costs nothing.</summary>
    public bool IsUntouched => RedrawModel is null && Fishes.TrueForAll(fish => fish.FishId == "");

    /// <summary>
    /// The first hidden card in the order of the list, so the cards are played from front to back.
    /// Null when all are used.
    /// </summary>
    public BonanzaRoundFishModel? GetCurrentBonanzaRoundFish() => Fishes.Find(fish => fish.IsLureUnused);

    /// <summary>-1 when all are used.</summary>
    public int GetUnusedLureIndex() => Fishes.FindIndex(fish => fish.IsLureUnused);

    /// <summary>
    /// Takes the first step above the sum, which is the nearest only if the steps ascend. With
    /// steps at 100, 250 and 500 and a sum of 250 the second counts as reached, and 250 points are
    /// missing to the third. At 500 or more the result is 0.
    /// </summary>
    public int GetPointsToNextTreshold() =>
        Thresholds.Find(each => each.MinFishingScore > FishingScoreSum.Value) is { } next
            ? next.MinFishingScore - FishingScoreSum.Value
            : 0;

    public void Update(BonanzaRound record)
    {
        Lock();
        RoundId = record.roundId;
        // Stays null when the event, its list or the entry for this difficulty is not found. Then
        // known steps are still updated, but no new ones are added.
        var ladder = LiveContent
            .GetBonanzaDifficulties(CurrentEvent?.DifficultyListId)
            ?.Entries.Find(each => each.Id == record.difficultyId);
        // Cards are matched by position, and a known one is refilled in place so that it remembers
        // having been chosen.
        foreach (var (i, fish) in record.fishes.Index())
            if (i < Fishes.Count)
                Fishes[i].Setup(fish, backpack);
            else
                Fishes.Add(new(fish, backpack));
        // A new step needs a reward in the ladder: with four rewards, a fifth step is left out.
        // DistanceParameters is read at the same index without a check of its own, so it must be
        // as long as Rewards.
        foreach (var (i, step) in record.thresholds.Index())
            if (i < Thresholds.Count)
                Thresholds[i].Update(step);
            else if (ladder is not null && i < ladder.Rewards.Count)
                Thresholds.Add(new(step, ladder.Rewards[i], ladder.DistanceParameters[i]));
        FishingScoreSum.Update(record.fishingScoreSum);
        IsEnded = record.isEnded;
        Unlock();
    }

    public void CreateRedrawState(BonanzaRoundFishRedrawState record) => RedrawModel = new(record, CurrentEvent);

    /// <summary>
    /// Does nothing when no card is turned.
    /// </summary>
    public void UpdateRedrawState(BonanzaRoundFishRedrawState record) => RedrawModel?.Update(record);

    /// <summary>
    /// The manager calls Choose first. In the other order IsUntouched could be true for a moment on
    /// the first card, as neither a redraw state nor a fish id would be there.
    /// </summary>
    public void DisposeRedrawState() => RedrawModel = null;
}
