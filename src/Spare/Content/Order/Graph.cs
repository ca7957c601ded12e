using System.Diagnostics;

namespace Tarnhook.Content.Order;

/// <summary>Which table has to be there before which other, and how long each takes to be built.</summary>
public sealed class Graph
{
    readonly List<Vertex> vertices = [];
    readonly List<Vertex> isolatedVertices = [];
    readonly List<Vertex> sortedVertices = [];
    List<Vertex> verticesCopy = [];

    public IReadOnlyList<Vertex> Vertices => vertices;

    /// <summary>What needs nothing, and is needed by nothing.</summary>
    public IReadOnlyList<Vertex> IsolatedVertices => isolatedVertices;

    /// <summary>Wave after wave: what one needs stands in those before it.</summary>
    public IReadOnlyList<Vertex> SortedVertices => sortedVertices;

    /// <summary>In milliseconds.</summary>
    public float TotalTime { get; private set; }

    /// <param name="targetTypeName">Needs the other one.</param>
    public void TryAddVertex(string typeName, string? targetTypeName, bool isLazy)
    {
        var target = targetTypeName is null ? null : FindOrAdd(targetTypeName);
        var source = FindOrAdd(typeName);
        if (target is null || source.edges.Exists(edge => edge.target == target))
            return;
        source.edges.Add(new(source, target));
        target.degree++;

        Vertex FindOrAdd(string name)
        {
            if (Find(name) is { } known)
                return known;
            vertices.Add(new(name, isLazy));
            return vertices[^1];
        }
    }

    Vertex? Find(string typeName) => vertices.Find(each => each.typeName == typeName);

    public void StartTimerForVertex(string typeName) => Find(typeName)?.stopwatch.Start();

    public void StopTimerForVertex(string typeName) => Find(typeName)?.StopTimer();

    public void ComputeSortedCost() => TotalTime = vertices.Select(static each => each.Cost).Order().Sum();

    public void ComputeIsolatedVertices()
    {
        isolatedVertices.AddRange(vertices.Where(static each => each is { degree: 0, edges.Count: 0 }));
        vertices.RemoveAll(isolatedVertices.Contains);
    }

    /// <summary>It can be done once: the numbers of what each one needs are counted down.</summary>
    public void DoTopologicalSorting()
    {
        verticesCopy = [.. vertices];
        while (verticesCopy.Count > 0)
        {
            var wave = verticesCopy.FindAll(static each => each.degree == 0);
            if (wave.Count == 0)
            {
                EngineLog.Write(LogKind.Error, "Cyclic dependency detected!");
                return;
            }
            foreach (var edge in wave.SelectMany(static each => each.edges))
                edge.target.degree--;
            sortedVertices.AddRange(wave);
            verticesCopy.RemoveAll(wave.Contains);
        }
    }
}

/// <summary>A table.</summary>
public sealed class Vertex(string typeName, bool lazy)
{
    const float Least = 2,
        Most = 1000;

    public readonly string typeName = typeName;
    public readonly bool lazy = lazy;
    public readonly List<Edge> edges = [];
    public readonly Stopwatch stopwatch = new();

    /// <summary>How many others it needs.</summary>
    public int degree;

    /// <summary>In milliseconds, as measured.</summary>
    public float Cost { get; private set; }

    public void StopTimer()
    {
        stopwatch.Stop();
        Cost = Math.Clamp(stopwatch.ElapsedMilliseconds, Least, Most);
    }
}

/// <summary>The source has to be there before the target.</summary>
public readonly record struct Edge(Vertex source, Vertex target);
