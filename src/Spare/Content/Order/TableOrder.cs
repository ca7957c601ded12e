namespace Tarnhook.Content.Order;

/// <summary>Makes of what was noted down an order for several threads.</summary>
static class TableOrder
{
    /// <summary>Beside the server and the pictures, which are made ready at the same time.</summary>
    const int MostGroups = 4;

    /// <param name="built">All tables that have to be built, as they were one after another.</param>
    public static LiveContentQueueData Of(Graph graph, IReadOnlyList<string> built)
    {
        var data = new LiveContentQueueData();
        var groups = Group([.. graph.Vertices, .. graph.IsolatedVertices]);
        foreach (
            var names in groups.Select(group => built.Where(group.Contains).ToList()).Where(each => each.Count > 0)
        )
        {
            if (data.GetIndependentQueueCount() > 0)
                data.IncrementIndependentChunk();
            names.ForEach(data.AddIndependentElement);
        }
        Line(graph, built, data);
        return data;
    }

    /// <summary>What is tied together stays together; the rest is dealt out so that all have as much to do.</summary>
    static HashSet<string>[] Group(List<Vertex> tables)
    {
        var tied = tables.ToDictionary(static each => each, static each => new List<Vertex> { each });
        foreach (var (source, target) in tables.SelectMany(static each => each.edges))
        {
            var (into, from) = (tied[source], tied[target]);
            if (into == from)
                continue;
            into.AddRange(from);
            from.ForEach(each => tied[each] = into);
        }
        HashSet<string>[] groups = [.. Enumerable.Range(0, MostGroups).Select(static _ => new HashSet<string>())];
        var loads = new (float Cost, int Count)[MostGroups];
        foreach (var part in tied.Values.Distinct().OrderByDescending(static part => part.Sum(each => each.Cost)))
        {
            int idlest = Array.IndexOf(loads, loads.Min());
            groups[idlest].UnionWith(part.Select(static each => each.typeName));
            loads[idlest].Cost += part.Sum(static each => each.Cost);
            loads[idlest].Count += part.Count;
        }
        return groups;
    }

    static void Line(Graph graph, IReadOnlyList<string> built, LiveContentQueueData data)
    {
        var waiting = built.ToHashSet();
        HashSet<Vertex> sinceBarrier = [];
        foreach (var vertex in graph.IsolatedVertices.Concat(graph.SortedVertices))
        {
            if (sinceBarrier.Any(each => each.edges.Exists(edge => edge.target == vertex)))
                AddBarrier();
            sinceBarrier.Add(vertex);
            if (waiting.Remove(vertex.typeName))
                data.AddElement(new(vertex.typeName, QueueElementType.Job));
        }
        // Those that need each other in a circle come as they always have.
        foreach (var name in built.Where(waiting.Contains))
        {
            AddBarrier();
            data.AddElement(new(name, QueueElementType.Job));
        }

        void AddBarrier()
        {
            sinceBarrier.Clear();
            if (data.GetQueueElements() is [.., { Type: QueueElementType.Job }])
                data.AddElement(new("", QueueElementType.FlushBarrier));
        }
    }
}
