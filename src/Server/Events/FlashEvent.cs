using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Events;

/// <summary>
/// An hour a day that begins when the player wants it: with the last of the fish that open it. A few goals at a time stand
/// in slots; into an empty one the next comes after some minutes, or at once for a price.
/// </summary>
public sealed class FlashEvent : ShortEvent
{
    /// <summary>That a keen angler lands in the hour, and how many of them the goals take.</summary>
    const int ManyFish = 110,
        FishForGoals = 40;

    static readonly TimeSpan lasts = TimeSpan.FromHours(1);

    protected override string Name => "flash";

    static EventTargetsGroupActiveTaskSlotsSettingsProto? SlotsOf(EventBasketProto basket) =>
        basket.targetGroups.Find(group => group.activeTaskSlotsSettings != null)?.activeTaskSlotsSettings;

    EventTargetsGroupActiveTaskSlotsSettingsProto Slots(State state) => SlotsOf(BasketOf(state)) ?? new();

    bool IsEntrance(State state, DrawnGoal goal) =>
        BasketOf(state).targetGroups.Find(group => group.id == goal.GroupId)?.isFlashEventEntranceRequirement == true;

    protected override bool IsOpen(State state, DrawnGoal goal) =>
        state.Opened is null ? IsEntrance(state, goal) : state.Active.Contains(goal.Id);

    protected override SingleEventInfo.Status StatusOf(State state) =>
        state.Opened is null ? SingleEventInfo.Status.LOCKED : SingleEventInfo.Status.ACTIVE;

    protected override Run Contest(State state) => state.Run with { Start = state.Opened ?? state.Run.Start };

    /// <summary>Others go on fishing after the goals, as the player can: whoever stands above him has fished longer.</summary>
    protected override Func<Angler, int> PointsIn(State state)
    {
        int all = DrawnGoal.AllPointsOf(state.Goals),
            more = state.Goals.Where(goal => goal.IsEndless).Sum(goal => goal.Points);
        return rival =>
        {
            double fish = rival.EffortIn(Contest(state)).Average() * ManyFish;
            int goals = (int)(all * Math.Min(1, fish / FishForGoals) / Step) * Step;
            return goals + (int)Math.Max(0, fish - FishForGoals) * more;
        };
    }

    protected override void Advanced(State state)
    {
        if (state.Opened is null)
        {
            if (state.Goals.Exists(goal => IsEntrance(state, goal) && !goal.IsDone))
                return;
            state.Opened = World.Now;
            // A new day brings its own.
            if (World.Now + lasts < state.Run.End)
                state.Run = state.Run with { End = World.Now + lasts };
            while (HasRoom(state))
                state.Active.Add(Next(state)!.Id);
            return;
        }
        state.Active.RemoveAll(id => state.Goals.Exists(goal => goal.Id == id && goal.IsDone));
        if (HasRoom(state))
            state.Refill ??= World.Now.AddSeconds(Slots(state).refillIntervalSeconds);
    }

    /// <summary>In the order of the design: clients show no goal that stands before the last one in a slot.</summary>
    static DrawnGoal? Next(State state) =>
        state.Goals.Find(goal => !goal.IsDone && goal.Day > 0 && !state.Active.Contains(goal.Id));

    bool HasRoom(State state) => state.Active.Count < Slots(state).slotsAmount && Next(state) != null;

    protected internal override void CatchUp()
    {
        if (Now() is not { } state)
            return;
        while (state.Refill <= World.Now)
        {
            for (int i = 0; i < Slots(state).refillSlotAmount && HasRoom(state); i++)
                state.Active.Add(Next(state)!.Id);
            state.Refill = HasRoom(state) ? state.Refill.Value.AddSeconds(Slots(state).refillIntervalSeconds) : null;
        }
    }

    /// <summary>Fills empty slots at once, for a price each.</summary>
    public EventActiveTargetsDiff Refill(EventTargetSlotRefillRequest request)
    {
        var state = Asked(request.eventId);
        CatchUp();
        RefusedException.Unless(state.Opened != null, "it has not begun");
        RefusedException.Unless(request.slotAmount > 0, "no slot is meant");
        var price = Slots(state).singleSlotRefillPrice;
        for (int i = 0; i < request.slotAmount && HasRoom(state); i++)
        {
            Player.Wallet.Pay([price!], price!.id);
            state.Active.Add(Next(state)!.Id);
        }
        if (!HasRoom(state))
            state.Refill = null;
        Greet();
        return DescribeSlots(state);
    }

    [Command("Begins one today")]
    public void BeginOne()
    {
        if (Now() != null)
            return;
        int today = World.Days.Day(World.Now);
        var state = Runs[Name] = new() { Run = World.Days.Latest(World.Days.Once(Name, today, 1), World.Now) };
        Open(state);
        Greet();
    }

    /// <summary>Nothing when it is over: whoever still looks has seen them.</summary>
    public void SeeSlots(string? eventId)
    {
        if (Now(eventId) is { } state)
            state.Known = [.. state.Active];
    }

    static EventActiveTargetsDiff DescribeSlots(State state)
    {
        var slots = new EventActiveTargetsDiff();
        slots.currentActiveTargetIds.AddRange(state.Active);
        slots.lastActiveTargetIds.AddRange(state.Known);
        return slots;
    }

    protected override void Describe(State state, EventTargetsGroupProgress group)
    {
        var plan = BasketOf(state).targetGroups.Find(each => each.id == group.groupId);
        group.active = state.Opened is null == (plan?.isFlashEventEntranceRequirement == true);
        if (plan?.activeTaskSlotsSettings == null || state.Opened is null)
            return;
        group.activeTargetsDiff = DescribeSlots(state);
        if (state.Refill is { } refill)
            group.timeToNextActiveTaskSlotsFreeRefill = Run.Seconds(refill - World.Now);
    }
}
