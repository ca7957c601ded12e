using System.Collections;
using System.Reflection;
using Tarnhook.Content;
using Tarnhook.Content.Order;
using Tarnhook.Jobs;
using Tarnhook.Rules.Content;

namespace Tarnhook.Tests.Content;

/// <summary>The order in which the tables of the design can be built on several threads.</summary>
public sealed class TableOrderTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnhook-order-").FullName;
    readonly List<string> log = [];
    const string Mode = "contentInitMode";

    public TableOrderTests()
    {
        Files.Use(folder);
        EngineLog.Line += Hear;
    }

    public void Dispose()
    {
        EngineLog.Line -= Hear;
        LiveContent.Reset();
        Config.File.Modify(Mode, "");
        Directory.Delete(folder, recursive: true);
    }

    void Hear(LogKind kind, string line, string from)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            lock (log)
                log.Add(line);
    }

    static Graph Draw(string edges)
    {
        Graph graph = new();
        foreach (var edge in edges.Split(' '))
            graph.TryAddVertex(edge[..1], edge.Length > 1 ? edge[1..] : null, isLazy: false);
        graph.ComputeSortedCost();
        graph.ComputeIsolatedVertices();
        graph.DoTopologicalSorting();
        return graph;
    }

    [Theory]
    [InlineData("ab bc", "abc", "abc", "a|b|c")]
    [InlineData("ac bc bc d", "abc", "abc,d", "dab|c")]
    [InlineData("ab ba ca", "c", "abc", "c|a|b")]
    [InlineData("ab c de", "adbe", "ab,de,c", "cad|be")]
    public void Tables_come_after_those_that_they_need(string edges, string sorted, string groups, string line)
    {
        var graph = Draw(edges);
        Assert.Equal(sorted, string.Concat(graph.SortedVertices.Select(each => each.typeName)));
        Assert.Equal(edges.Contains("ba") ? ["Cyclic dependency detected!"] : [], log);
        var names = edges.Where(char.IsLetter).Distinct().Order().Select(each => $"{each}").ToList();
        var data = TableOrder.Of(graph, names);
        Assert.Equal(
            groups,
            string.Join(',', data.IndependentQueue.Select(each => string.Concat(each.IndependentQueue)))
        );
        Assert.Equal(
            line,
            string.Concat(
                data.GetQueueElements().Select(each => each.Type == QueueElementType.FlushBarrier ? "|" : each.Id)
            )
        );
    }

    [Fact]
    public void Built_side_by_side_as_recorded_every_table_is_as_before()
    {
        GameContent design = new(ShippedContent.Read(), "here");
        var content = design.Root;
        LiveContent.Prepare(content);
        var before = Describe();
        Config.File.Modify(Mode, nameof(ContentInitMode.MultiThreadedInitAndResolveWithValidation));
        // The first start notes down what the others go by.
        for (int i = 0; i < 6; i++)
        {
            ContentBuilding.PrepareTables(design);
            Assert.Equal(before, Describe());
        }

        var tables = Tables.ToDictionary(table => table.Name);
        foreach (var table in tables.Values)
            table.Begin(new(content));
        var line = DependencyDataControl.GetJobsQueue(tables, content)!;
        ParallelTasksControl.Instance.AddQueue(line);
        ParallelTasksControl.Instance.Finish(line);
        Assert.All(tables.Values, table => Assert.True(table.WasParsedOrLazy));
        Assert.Empty(log);
        Assert.False(DependencyDataControl.LoadData("elsewhere"));
    }

    static IEnumerable<ContentTable> Tables =>
        typeof(LiveContent)
            .GetFields(BindingFlags.Static | BindingFlags.NonPublic)
            .Select(each => each.GetValue(null))
            .OfType<ContentTable>();

    /// <summary>A line for each row of each table that is not lazy, with what is plain to see of it.</summary>
    static List<string> Describe() =>
        [
            .. Tables
                .Where(table => !table.IsLazy)
                .SelectMany(table => Rows(table).Select(row => $"{table.Name} {Describe(row, 2)}")),
        ];

    static IEnumerable<object?> Rows(ContentTable table) =>
        table.GetType().GetProperty("All") is { } all
            ? ((IEnumerable)all.GetValue(table)!).Cast<object?>()
            : [table.GetType().GetProperty("Value")!.GetValue(table)];

    static string Describe(object? value, int depth) =>
        value switch
        {
            null => "-",
            string or ValueType => $"{value}",
            ICollection many => $"{many.Count}",
            _ when depth == 0 => value.GetType().Name,
            _ => string.Join(
                ' ',
                value
                    .GetType()
                    .GetFields(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public)
                    .Select(field => $"{field.Name}={Describe(field.GetValue(value), depth - 1)}")
            ),
        };
}
