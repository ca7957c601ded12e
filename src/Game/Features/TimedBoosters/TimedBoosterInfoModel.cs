using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.TimedBoosters;

/// <summary>The packs that the player has won and not opened yet, each in its place.</summary>
public sealed class TimedBoosterInfoModel(int priceDropTime) : UpdatableModel
{
    /// <summary>No harbour has room for more, whatever the server says.</summary>
    const int MostPlaces = 64;

    public List<TimedBoosterModel> Boosters { get; } = [];
    public int SlotsNo { get; set; }

    /// <summary>Those that there are now: what stood in one that the server has taken back is not seen any more.</summary>
    public IEnumerable<TimedBoosterModel> Places => Boosters.Take(SlotsNo);

    /// <summary>So many can be opened at a time.</summary>
    public int QueueLength { get; set; }
    public int PriceDropTime => priceDropTime;
    public bool QueueHasEmptySlots =>
        Places.Count(booster => booster is { InQueue: true, ReadyToClaim: false }) < QueueLength;
    public List<TimedBoosterModel> BoostersToAnimate =>
        [.. Places.Where(booster => booster.WaitingForReceiveAnimation)];

    public void Update(TimedBoosterInfoNotification info, bool hasTimedBoostersOpeningSpeedUp)
    {
        Lock();
        (SlotsNo, QueueLength) = (Math.Clamp(info.slotsNo, 0, MostPlaces), info.queueLength);
        for (int index = 0; index < SlotsNo; index++)
        {
            // Some servers end the list with the last pack: the places behind it are empty.
            var booster = info.boosters.ElementAtOrDefault(index) ?? new();
            if (index == Boosters.Count)
                Boosters.Add(new(this, booster, index));
            Boosters[index].Update(booster, hasTimedBoostersOpeningSpeedUp);
        }
        Unlock();
    }
}

/// <summary>A place for a pack, and the pack in it.</summary>
public sealed class TimedBoosterModel : UpdatableModel
{
    public TimedBoosterModel(TimedBoosterInfoModel context, TimedBooster? booster, int index)
    {
        (Context, Index) = (context, index);
        if (booster is not null)
            Read(booster);
    }

    public TimedBoosterInfoModel Context { get; }
    public int Index { get; }

    /// <summary>It has just come, and nobody has seen it arrive.</summary>
    public bool WaitingForReceiveAnimation { get; private set; }
    public string? BoosterId { get; private set; }
    public int BoosterUnlockTime { get; private set; }
    public string? LeagueId { get; private set; }

    /// <summary>As it was when the server told of it; -1 while nobody opens it.</summary>
    public float TimeToOpen { get; private set; } = -1;
    public bool InQueue { get; private set; }
    public bool HasTimedBoostersOpeningSpeedUp { get; private set; }
    public float UpdatedOn { get; private set; }

    public TimedBoosterContentModel? Booster => LiveContent.GetTimedBooster(BoosterId);
    public BoosterParamsContentModel? BoosterParams => Booster?.GetParamsForLeague(LeagueId);
    public LeagueContentModel? League => LiveContent.FindLeague(LeagueId);
    public bool IsEmpty => Booster is null;

    /// <summary>On the game clock.</summary>
    public float OpenTimestamp => TimeToOpen + UpdatedOn;
    public bool ReadyToClaim => InQueue && Timer.TimeFromStart >= OpenTimestamp;
    public bool ReadyToOpen => !IsEmpty && !InQueue && Context.QueueHasEmptySlots;

    /// <summary>As the server counts them: a second that has begun costs as much as a whole one.</summary>
    int SecondsLeft => (int)MathF.Ceiling(OpenTimestamp - Timer.TimeFromStart);

    /// <summary>To have it at once.</summary>
    public SinglePriceContentModel? Price =>
        InQueue ? Booster?.GetPrice(BoosterUnlockTime, Context.PriceDropTime, SecondsLeft) : Booster?.BaseUnlockPrice;
    public float TimeToPriceUpdate =>
        TimedBoosterContentModel.GetNextPriceUpdateTime(BoosterUnlockTime, Context.PriceDropTime, SecondsLeft);

    public void Update(TimedBooster booster, bool hasTimedBoostersOpeningSpeedUp)
    {
        Lock();
        HasTimedBoostersOpeningSpeedUp = hasTimedBoostersOpeningSpeedUp;
        WaitingForReceiveAnimation |= string.IsNullOrEmpty(BoosterId) && !string.IsNullOrEmpty(booster.boosterId);
        Read(booster);
        Unlock();
    }

    void Read(TimedBooster booster)
    {
        (BoosterId, LeagueId, BoosterUnlockTime) = (booster.boosterId, booster.leagueId, booster.boosterOpeningTime);
        InQueue = booster.timeToOpenSpecified;
        TimeToOpen = InQueue ? booster.timeToOpen : -1;
        UpdatedOn = Timer.TimeFromStart;
    }

    public void UpdateTimedBoostersOpeningSpeedUp(bool value)
    {
        if (HasTimedBoostersOpeningSpeedUp == value)
            return;
        HasTimedBoostersOpeningSpeedUp = value;
        NotifyChanged();
    }

    public void NotifyReceiveAnimationFinished()
    {
        if (!WaitingForReceiveAnimation)
            return;
        WaitingForReceiveAnimation = false;
        NotifyChanged();
    }
}
