namespace Tarnhook.Rules.Trips;

/// <summary>
/// Finds the way of a boat over the fields of a map. The client sails by it, and the server judges by it whether it could.
/// A field is named by its row × columns + its column.
/// </summary>
public sealed class SeaRoutes(int rows, int columns)
{
    readonly Dictionary<int, (int Cost, int From)> reached = [];
    readonly FieldPriorityQueue open = new();
    readonly List<int> route = [];

    /// <summary>The shortest way, without the field that it begins on. It is overwritten by the next one.</summary>
    /// <param name="isFree">Whether the boat may sail there.</param>
    /// <param name="canStay">Whether it may also stay there; the same without it.</param>
    /// <returns>
    /// None when there is no way, or nothing to sail. To a field that is not free the way ends on the one before it.
    /// </returns>
    public IReadOnlyList<int> Find(int from, int to, Func<int, bool> isFree, Func<int, bool>? canStay = null)
    {
        route.Clear();
        reached.Clear();
        open.Clear();
        reached[from] = (0, from);
        open.Enqueue(from, 0);
        while (open.Count > 0 && open.Dequeue().Field is var field && field != to)
            foreach (int next in Around(field))
            {
                int cost = reached[field].Cost + 1;
                if (next != to && !isFree(next) || reached.TryGetValue(next, out var known) && known.Cost <= cost)
                    continue;
                reached[next] = (cost, field);
                open.Enqueue(next, cost + Hexes.Distance(At(next), At(to)));
            }
        if (!reached.ContainsKey(to))
            return route;
        for (int field = to; field != from; field = reached[field].From)
            route.Add(field);
        route.Reverse();
        if (route.Count > 0 && !(canStay ?? isFree)(to))
            route.RemoveAt(route.Count - 1);
        return route;
    }

    /// <summary>All that the boat can get to, its own field among them.</summary>
    public HashSet<int> Reach(int from, Func<int, bool> isFree)
    {
        HashSet<int> found = [from];
        var open = new Queue<int>(found);
        while (open.TryDequeue(out int field))
            foreach (int next in Around(field))
                if (isFree(next) && found.Add(next))
                    open.Enqueue(next);
        return found;
    }

    public bool AreNeighbours(int field, int other) => Around(field).Contains(other);

    /// <summary>The fields around one, as far as the map goes.</summary>
    public IEnumerable<int> Around(int field)
    {
        var (row, column) = At(field);
        foreach (var next in Hexes.Around(row, column))
            if (next.Row >= 0 && next.Row < rows && next.Column >= 0 && next.Column < columns)
                yield return next.Row * columns + next.Column;
    }

    (int Row, int Column) At(int field) => (field / columns, field % columns);
}
