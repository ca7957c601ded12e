using System.Text.Json.Serialization;
using Tarnhook.Rules.Time;

namespace Tarnhook.Server.State;

/// <summary>What a part keeps for one run.</summary>
public abstract class RunState
{
    /// <summary>Kept whole, so that a design with other days does not touch a run that is on.</summary>
    public Run Run { get; set; }

    /// <summary>When it was put aside, as the clock stood then; none while it is on.</summary>
    public DateTimeOffset? LeftAt { get; set; }
}

/// <summary>
/// A part that begins anew with each run of something: a day's missions, a week's ranking. The player joins every run that
/// he sees, and each is settled once, also when he was away at its end.
/// </summary>
/// <remarks>
/// A clock can be wrong for a start: months behind where its battery is empty, or ahead. Nobody can tell that from a
/// player who was away, so a run that began months from now, before or after, is only put aside. It goes on when the clock
/// is back in its time, and is settled when the clock is still the same on the next day.
/// </remarks>
public abstract class RunPart<T> : PlayerPart
    where T : RunState, new()
{
    /// <summary>What is further away than this may belong to another time than ours.</summary>
    static readonly TimeSpan far = TimeSpan.FromDays(35);

    /// <summary>For so long an end that fails is tried again.</summary>
    static readonly TimeSpan late = TimeSpan.FromDays(1);

    /// <summary>Of each schedule the run that the player is in.</summary>
    public Dictionary<string, T> Runs { get; set; } = [];

    /// <summary>Of each schedule the end of the last run: a clock that is set back must not bring it again.</summary>
    public Dictionary<string, DateTimeOffset> Settled { get; set; } = [];

    /// <summary>Runs of other times, by the name that they were kept under and their start.</summary>
    public Dictionary<string, T> Aside { get; set; } = [];

    /// <summary>
    /// False where the end of a run touches the one after it. Then it is settled at once, and begins anew should its time
    /// come back.
    /// </summary>
    protected virtual bool CanWait => true;

    /// <summary>What the player can join now; a run that he is in goes on to its end in any case.</summary>
    protected abstract IEnumerable<Schedule> Schedules { get; }

    /// <summary>False for what a new design has taken away: there is nothing left to go on with, or to pay.</summary>
    protected virtual bool IsKnown(T state) => true;

    public override void Mend()
    {
        foreach (var schedule in Runs.Keys.Where(each => !IsKnown(Runs[each])).ToList())
            Runs.Remove(schedule);
    }

    /// <summary>For parts that remember their last run.</summary>
    protected T? IfKnown(T? over) => over != null && IsKnown(over) ? over : null;

    /// <summary>The player sees this run for the first time.</summary>
    protected virtual void Open(T state) { }

    /// <summary>The run is over: pays what it has earned. Its state is gone afterwards.</summary>
    protected virtual void Close(T state) { }

    /// <summary>
    /// What is kept of the run that is on; none between two runs. What has begun is on, also when the clock was set back
    /// since.
    /// </summary>
    protected T? Current(string schedule) =>
        Runs.GetValueOrDefault(schedule) is { } state && End(state) > World.Now ? state : null;

    [JsonIgnore]
    public sealed override DateTimeOffset? Due =>
        Runs
            .Values.Select(End)
            .Concat(Schedules.Where(each => !Runs.ContainsKey(each.Id)).Select(Start))
            .Concat(Aside.Select(each => Back(each.Key, each.Value)))
            .Min();

    DateTimeOffset? End(T state) => IsWrong(state.Run.Start) ? World.Now : state.Run.End;

    DateTimeOffset? Start(Schedule schedule)
    {
        var run = World.Days.Latest(schedule, World.Now);
        bool isSettled = Settled.TryGetValue(schedule.Id, out var until) && run.Start < until && !IsWrong(until);
        return run.IsOn(World.Now) && !isSettled ? run.Start : World.Days.Next(schedule, World.Now).Start;
    }

    /// <summary>When something happens to a run that was put aside: it goes on in its place, or it is settled.</summary>
    DateTimeOffset? Back(string place, T state)
    {
        if (state.Run.End > World.Now)
            return Runs.TryGetValue(KeyOf(place), out var other) && !IsEarly(other, state)
                ? End(other)
                : state.Run.Start;
        int today = World.Days.Day(World.Now);
        return World.Days.Day(state.LeftAt!.Value) == today ? World.Days.StartOf(today + 1) : World.Now;
    }

    /// <summary>One that a wrong clock has begun must not keep the player out of the one that is on.</summary>
    bool IsEarly(T other, T state) => other.Run.Start > World.Now && state.Run.Start <= World.Now;

    static string KeyOf(string place) => place[..place.LastIndexOf('@')];

    bool IsWrong(DateTimeOffset moment) => moment - World.Now > far;

    public sealed override void Beat()
    {
        // Of several that have ended the oldest comes first.
        // By the name that it is kept under: what was begun by hand has another one of its own.
        if (Runs.Keys.Where(key => End(Runs[key]) <= World.Now).MinBy(key => Runs[key].Run.End) is { } key)
        {
            Runs.Remove(key, out var over);
            bool isElsewhere = (World.Now - over!.Run.Start).Duration() > far;
            if (isElsewhere && CanWait)
                PutAside(key, over);
            else if (!IsWrong(over.Run.Start))
                Settle(key, over, again: isElsewhere);
            return;
        }
        if (Aside.Keys.FirstOrDefault(each => Back(each, Aside[each]) <= World.Now) is { } place)
        {
            Aside.Remove(place, out var back);
            if (back!.Run.End > World.Now)
            {
                if (Runs.Remove(KeyOf(place), out var early))
                    PutAside(KeyOf(place), early);
                (Runs[KeyOf(place)], back.LeftAt) = (back, null);
            }
            else
                Settle(KeyOf(place), back, again: false);
            return;
        }
        var schedule = Schedules.First(each => !Runs.ContainsKey(each.Id) && Start(each) <= World.Now);
        Open(Runs[schedule.Id] = new() { Run = World.Days.Latest(schedule, World.Now) });
    }

    void PutAside(string key, T state)
    {
        state.LeftAt = World.Now;
        Aside[$"{key}@{state.Run.Start:yyyy-MM-dd HH:mm}"] = state;
    }

    /// <param name="again">It may come again.</param>
    void Settle(string key, T over, bool again)
    {
        // One that was put aside may be older than the last.
        if (!again && !(Settled.TryGetValue(key, out var until) && until > over.Run.End && !IsWrong(until)))
            Settled[key] = over.Run.End;
        try
        {
            Close(over);
        }
        catch (Exception e) when (World.Now - over.Run.End > late)
        {
            // What a new design has taken away must not keep the next run from beginning for ever.
            World.LogOnce($"{GetType().Name} has not ended as it should: {e}");
        }
    }
}
