using System.Text.Json.Serialization;
using Tarnhook.Rules.Time;

namespace Tarnhook.Server.State;

/// <summary>What a part keeps for one run.</summary>
public abstract class RunState
{
    /// <summary>Kept whole, so that a design with other days does not touch a run that is on.</summary>
    public Run Run { get; set; }
}

/// <summary>
/// A part that begins anew with each run of something: a day's missions, a week's ranking. The player joins every run that
/// he sees, and each is settled once, also when he was away at its end.
/// </summary>
public abstract class RunPart<T> : PlayerPart
    where T : RunState, new()
{
    /// <summary>A clock that was further ahead than this was wrong, and what was kept then means nothing now.</summary>
    static readonly TimeSpan farAhead = TimeSpan.FromDays(35);

    /// <summary>Of each schedule the run that the player is in.</summary>
    public Dictionary<string, T> Runs { get; set; } = [];

    /// <summary>Of each schedule the end of the last run: a clock that is set back must not bring it again.</summary>
    public Dictionary<string, DateTimeOffset> Settled { get; set; } = [];

    /// <summary>What the player can join now; a run that he is in goes on to its end in any case.</summary>
    protected abstract IEnumerable<Schedule> Schedules { get; }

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
        Runs.Values.Select(End).Concat(Schedules.Where(each => !Runs.ContainsKey(each.Id)).Select(Start)).Min();

    DateTimeOffset? End(T state) => IsWrong(state.Run.Start) ? World.Now : state.Run.End;

    DateTimeOffset? Start(Schedule schedule)
    {
        var run = World.Days.Latest(schedule, World.Now);
        bool isSettled = Settled.TryGetValue(schedule.Id, out var until) && run.Start < until && !IsWrong(until);
        return run.IsOn(World.Now) && !isSettled ? run.Start : World.Days.Next(schedule, World.Now).Start;
    }

    bool IsWrong(DateTimeOffset moment) => moment - World.Now > farAhead;

    public sealed override void Beat()
    {
        // Of several that have ended the oldest comes first.
        // By the name that it is kept under: what was begun by hand has another one of its own.
        if (Runs.Keys.Where(key => End(Runs[key]) <= World.Now).MinBy(key => Runs[key].Run.End) is { } key)
        {
            Runs.Remove(key, out var over);
            if (IsWrong(over!.Run.Start))
                return;
            Settled[key] = over.Run.End;
            Close(over);
            return;
        }
        var schedule = Schedules.First(each => !Runs.ContainsKey(each.Id) && Start(each) <= World.Now);
        Open(Runs[schedule.Id] = new() { Run = World.Days.Latest(schedule, World.Now) });
    }
}
