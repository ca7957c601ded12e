using Tarnhook.Server.People;

namespace Tarnhook.Server.Events;

/// <summary>Two days of goals, and a place among fifty anglers.</summary>
public sealed class Derby : ShortEvent
{
    /// <summary>That a keen angler lands on a day; the keenest a tenth more.</summary>
    const int ManyFish = 140;

    protected override string Name => "derby";

    /// <summary>Each day has its own goals. A derby of one day has them all at once.</summary>
    protected override DateTimeOffset OpensAt(State state, int group) =>
        state.Run.Start.AddDays(group) is var start
        && start < state.Run.End
        && state.Goals.Find(goal => goal.Day == group) is var first
        && (first == null || !state.Bought.Contains(first.GroupId))
            ? start
            : state.Run.Start;

    /// <summary>
    /// Others do the goals of a day first, as the player does, and go on fishing: whoever stands above him has fished longer.
    /// </summary>
    protected override Func<Angler, int> PointsIn(State state)
    {
        int more = state.Goals.Where(goal => goal.IsEndless).Sum(goal => goal.Points);
        var goals = state
            .Goals.Where(goal => !goal.IsEndless)
            .GroupBy(goal => goal.Day)
            .Select(day => (Day: day.Key, Fish: day.Sum(goal => goal.Limit), Points: DrawnGoal.AllPointsOf(day)))
            .ToList();
        return rival =>
        {
            var days = rival.EffortIn(state.Run).Select(effort => effort * ManyFish).ToList();
            double points = days.Sum() * more;
            foreach (var (day, fish, all) in goals)
            {
                double done = Math.Min(1, days[Math.Min(day, days.Count - 1)] / fish);
                points += (int)(done * all / Step) * Step;
            }
            return (int)points;
        };
    }
}
