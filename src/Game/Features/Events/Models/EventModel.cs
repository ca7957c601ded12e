using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Events;

public enum EventState
{
    Active = 1,
    Finished = 2,
    Approaching = 3,
    Locked = 4,
}

/// <summary>Whether an event is on. It begins and ends by itself, on the game clock.</summary>
public sealed class EventStatusModel : UpdatableModel
{
    readonly TimerTask timer;
    bool hasEnd;

    public EventStatusModel() => timer = new(OnTimerEnd, this, "EventStatusModelTimer", TimerTaskType.OnlyFuture);

    public EventState State { get; private set; }
    public TimeModel EndTime { get; private set; } = TimeModel.FromSecondsFromNow(0);
    public TimeModel StartTime { get; private set; } = TimeModel.FromSecondsFromNow(0);

    /// <summary>Nobody has said when it ends.</summary>
    public bool IsInfiniteEvent { get; private set; }

    /// <summary>Its event tells of the change.</summary>
    public void Update(EventState state, long timeToStart, long timeToEnd)
    {
        timer.Cancel();
        State = state;
        hasEnd = timeToEnd >= 1;
        IsInfiniteEvent = timeToEnd < 1 && timeToStart < 1;
        StartTime = TimeModel.FromSecondsFromNow(timeToStart);
        EndTime = TimeModel.FromSecondsFromNow(IsInfiniteEvent ? 0 : timeToEnd);
        SetupTimer();
    }

    void SetupTimer()
    {
        var next = State switch
        {
            EventState.Active => EndTime,
            EventState.Approaching => StartTime,
            _ => null,
        };
        if (next is { TimeToEnd: > 0 and var left })
            timer.Schedule(left, autoStart: true, isRepeating: false);
    }

    void OnTimerEnd()
    {
        timer.Cancel();
        if (State is not (EventState.Active or EventState.Approaching))
            return;
        // Whoever wakes his computer late may find it over before it began.
        var begins = State == EventState.Approaching && (!hasEnd || EndTime.TimeToEnd > 0);
        State = begins ? EventState.Active : EventState.Finished;
        IsInfiniteEvent = begins && !hasEnd;
        NotifyChanged();
        SetupTimer();
    }

    public override void Dispose()
    {
        timer.Dispose();
        base.Dispose();
    }
}

/// <summary>Anything that is on for a time, with goals or points: derbies, hunts, trips, events of the clan.</summary>
public abstract class EventModel : UpdatableModel, IAmountNotification
{
    public OrderedDelegate StatusChanged { get; } = new();

    public string Id { get; protected init; } = "";
    public EventStatusModel Status { get; } = new();

    /// <summary>It can be looked at from a level on at which nobody can take part yet.</summary>
    public EventSneakPeekModel SneakPeek { get; } = new();

    /// <summary>The player has looked into it.</summary>
    public bool HasBeenSeen { get; set; } = true;
    public bool HasBeenSeenInCurrentSession { get; set; }
    public virtual bool ShowOnMainscreenEventsPanel => true;

    /// <summary>Nobody is to be told how long it is on.</summary>
    public virtual bool HideTimers => false;

    /// <summary>What ends next while it is on: of several rounds the one of today.</summary>
    public virtual TimeModel NextEnd => Status.EndTime;

    /// <summary>From 1 for easy to 4 for the hardest; 0 where none is told.</summary>
    public virtual int Difficulty => 0;

    /// <summary>Behind which door of the main screen it stands, and what opens it there.</summary>
    public virtual Door Door => Door.Events;
    public virtual LockFeatureType LockedBy => LockFeatureType.SHORT_EVENTS;

    /// <summary>How far the next reward is; none where points bring none.</summary>
    public virtual Goal? Goal => null;

    /// <summary>What brings him nearer to that now, with a count of its own; none where his points say enough.</summary>
    public virtual Goal? Task => null;

    public abstract string Title { get; }

    /// <summary>What kind of event it is, where its title does not say it: signs and posters are called so.</summary>
    public virtual string PlankName => Title;
    public abstract string Description { get; }
    public abstract AssetBundleEntryModel? Icon { get; }

    /// <summary>What it is about, large: a fish where it is about one.</summary>
    public virtual AssetBundleEntryModel? Figure => Icon;

    /// <summary>A view of where it is; none where that is wherever the player likes.</summary>
    public virtual AssetBundleEntryModel? Thumbnail => null;

    /// <summary>Of an event whose days have goals of their own, the one that opened last; else 0.</summary>
    public virtual int DayNumber => 0;

    /// <summary>In the ranking; 0 for none.</summary>
    public int MyPlace { get; protected set; }

    /// <summary>It is worth telling.</summary>
    public virtual bool HasPlace => MyPlace > 0;

    /// <summary>Below its name at the door; empty where there is nothing to say.</summary>
    public virtual string SignLine => HasPlace ? Phrasel.GetPhrasel("events.place", MyPlace) : "";
    public abstract int ShowPriority { get; }

    /// <summary>The pages that explain how it works; none where its window says enough.</summary>
    public virtual string? InfoPopupId => null;

    /// <summary>What to do next, in a line; none when there is nothing to say.</summary>
    public virtual string? NextAim => null;

    /// <summary>Slots for perks that are open while it is on.</summary>
    public virtual IReadOnlyList<string> ExternalUpgradePerkSlots => [];
    public virtual string ExternalUpgradeSlotHeaderPhrasel => "";
    public virtual string ExternalUpgradeSlotTooltipPhrasel => "";

    /// <summary>An arrow leads the player there.</summary>
    public virtual bool ShouldShowEventArrow => false;

    (MinigameModel? Fight, int Points) lastGain;

    /// <summary>Points that this fight has brought.</summary>
    public int GainIn(MinigameModel fight) => lastGain.Fight == fight ? lastGain.Points : 0;

    /// <summary>The player has more points now, after a catch or at any other time.</summary>
    protected void Gain(int points)
    {
        if (points > 0 && Game.Instance.FishingManager.CurrentMinigame is { IsMinigameActive: true } fight)
            lastGain = (fight, GainIn(fight) + points);
    }

    /// <summary>One that nobody has looked into counts where the design wants that.</summary>
    public virtual int GetAmountNotification() =>
        HasBeenSeen || HasBeenSeenInCurrentSession || !LiveContent.Settings.EnableNewEventsIconsNotifications ? 0 : 1;
}
