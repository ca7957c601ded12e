using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Deeds;

namespace Tarnhook.Server.Events;

/// <summary>How goals belong together.</summary>
public enum Joint
{
    None,

    /// <summary>The best of them counts.</summary>
    Either,

    /// <summary>They count when all are done.</summary>
    All,
}

/// <summary>A goal as it was drawn for one player. A new design leaves it as it is.</summary>
public sealed class DrawnGoal
{
    public string Id { get; set; } = "";

    /// <summary>The group that it opens with, from 0 on: in a derby a day.</summary>
    public int Day { get; set; }
    public string Kind { get; set; } = "";
    public string Title { get; set; } = "";
    public int Limit { get; set; }
    public int Points { get; set; }
    public string? Pays { get; set; }
    public Dictionary<string, string> Conditions { get; set; } = [];
    public int Done { get; set; }

    /// <summary>How often in a row, where that counts.</summary>
    public int Streak { get; set; }
    public bool IsPaid { get; set; }

    /// <summary>What joins it with others; none for most.</summary>
    public string? Group { get; set; }
    public Joint Joint { get; set; }

    /// <summary>It goes on as long as its event, so there is always something that brings points.</summary>
    internal bool IsEndless => Limit < 0;
    internal bool IsDone => !IsEndless && Done >= Limit;

    /// <summary>True when the deed has brought it nearer.</summary>
    internal bool Count(Deed deed, GameContent content)
    {
        if (IsDone || EventGoal.Of(this, content) is not { } goal)
            return false;
        long more = goal.Count(deed);
        if (Conditions.TryGetValue(nameof(EventConditionEnumProto.MIN_STREAK), out var needed))
        {
            // Whoever has lost begins anew, also by giving up.
            more = goal.Count(deed with { IsGivenUp = false });
            if (more == 0)
                return false;
            Streak = deed.Won ? Streak + 1 : 0;
            more = Streak >= int.Parse(needed, CultureInfo.InvariantCulture) ? 1 : 0;
            if (more > 0)
                Streak = 0;
            else
                return true;
        }
        Done += IsEndless ? (int)more : (int)Math.Min(more, Limit - Done);
        return more > 0;
    }

    internal bool CanClaim => Pays is { Length: > 0 } && IsDone && !IsPaid;
    internal string GroupId => Id[..Id.LastIndexOf('.')];

    /// <summary>What goals bring together.</summary>
    internal static int PointsOf(IEnumerable<DrawnGoal> goals) => Sum(goals, goal => goal.Done * goal.Points);

    /// <summary>What they bring to whoever does all that have an end.</summary>
    internal static int AllPointsOf(IEnumerable<DrawnGoal> goals) =>
        Sum(goals, goal => Math.Max(0, goal.Limit) * goal.Points);

    static int Sum(IEnumerable<DrawnGoal> goals, Func<DrawnGoal, int> points) =>
        goals
            .GroupBy(goal => goal.Group ?? goal.Id)
            .Sum(joined =>
                joined.First().Joint switch
                {
                    Joint.Either => joined.Max(points),
                    Joint.All when joined.Any(goal => points(goal) < goal.Limit * goal.Points) => 0,
                    _ => joined.Sum(points),
                }
            );

    /// <summary>Nothing is left to do: of goals that stand for each other one is enough.</summary>
    internal static bool AreDone(IEnumerable<DrawnGoal> goals) =>
        goals
            .GroupBy(goal => goal.Group ?? goal.Id)
            .All(joined =>
                joined.First().Joint == Joint.Either ? joined.Any(goal => goal.IsDone) : joined.All(goal => goal.IsDone)
            );
}
