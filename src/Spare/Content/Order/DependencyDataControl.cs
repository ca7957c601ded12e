using System.Text.Json;
using Tarnhook.Jobs;
using Tarnhook.Protocol;

namespace Tarnhook.Content.Order;

/// <summary>
/// Notes down which table of the design reads which other while it is built, and makes of that an order in which they can
/// be built on several threads. Every table reports here when it is built and when it is read.
/// </summary>
public static class DependencyDataControl
{
    enum Mode
    {
        Disabled = 0,
        Enabled = 1,
    }

    const string FileName = "DependencyQueue";

    static Graph graph = new();

    /// <summary>All tables that were built, and when.</summary>
    static readonly Dictionary<string, int> dataTypes = [];
    static readonly Stack<string> dependencyStack = [];
    static Mode mode;
    static LiveContentQueueData? gameData;
    static IReadOnlyDictionary<string, ContentTable>? cachedDataLocal;
    static bool isLocked;
    static int workingThread;
    static bool ignoreThread;

    public static bool IsEnabled => mode == Mode.Enabled;

    /// <summary>Somebody listens to what is read: elsewhere reading costs no more than this question.</summary>
    public static bool IsRecording => IsEnabled && !isLocked;

    public static Graph GetGraph() => graph;

    public static void Enable() => mode = Mode.Enabled;

    /// <summary>What a table is told by which it is watched.</summary>
    sealed class Section(Action end) : IDisposable
    {
        public void Dispose() => end();
    }

    static Section Hear(ContentTable table, bool isBuilt)
    {
        if (isBuilt)
            BEGIN_SECTION(table.Name, firstAccess: true, table.IsLazy);
        else
            ADD_DEPENDENCY(table.Name, table.IsLazy);
        return new(() =>
        {
            if (isBuilt)
                END_SECTION(table.Name);
            else
                END_DEPENDENCY_SECTION(table.Name);
        });
    }

    /// <summary>From now on this thread builds the tables. Notes of an earlier design in this run are no longer true.</summary>
    public static void Init(bool ignoreThreadCheck)
    {
        (workingThread, ignoreThread) = (Environment.CurrentManagedThreadId, ignoreThreadCheck);
        (graph, isLocked) = (new(), false);
        ContentTable.Watch = Hear;
        dataTypes.Clear();
        dependencyStack.Clear();
    }

    /// <summary>All tables are there: whoever reads them from now on needs nothing.</summary>
    public static void Lock()
    {
        isLocked = true;
        ContentTable.Watch = null;
    }

    static bool Hears => IsRecording && (ignoreThread || Environment.CurrentManagedThreadId == workingThread);

    /// <summary>A table is being built.</summary>
    public static void BEGIN_SECTION(string typeName, bool firstAccess, bool isLazy)
    {
        if (!Hears)
            return;
        if (firstAccess)
            dataTypes.TryAdd(typeName, dataTypes.Count);
        graph.TryAddVertex(typeName, null, isLazy);
        graph.StartTimerForVertex(typeName);
        dependencyStack.Push(typeName);
    }

    public static void END_SECTION(string typeName)
    {
        if (!Hears)
            return;
        dependencyStack.Pop();
        graph.StopTimerForVertex(typeName);
    }

    /// <summary>A table is read, by the one that is being built. A lazy one may read others in its turn.</summary>
    public static void ADD_DEPENDENCY(string typeName, bool isLazy)
    {
        if (!Hears)
            return;
        if (dependencyStack.TryPeek(out var reader) && reader != typeName)
            graph.TryAddVertex(typeName, reader, isLazy);
        dependencyStack.Push(typeName);
    }

    public static void END_DEPENDENCY_SECTION(string typeName)
    {
        if (Hears)
            dependencyStack.Pop();
    }

    /// <summary>Takes the notes of an earlier start, if they were made by the same program with the same design.</summary>
    public static bool LoadData(string origin)
    {
        gameData = null;
        try
        {
            if (Files.Read(FileName) is { } file && PlainJson.Read<LiveContentQueueData>(file) is var data)
                gameData = data.Origin == origin ? data : null;
        }
        catch (JsonException e)
        {
            EngineLog.Exception(e);
        }
        return gameData is not null;
    }

    /// <summary>For the next start.</summary>
    public static void SaveData(string origin)
    {
        var data = TableOrder.Of(
            graph,
            [.. dataTypes.OrderBy(static each => each.Value).Select(static each => each.Key)]
        );
        data.Origin = origin;
        Files.Write(FileName, PlainJson.Write(data));
    }

    /// <summary>Of all tables that this thread need not build itself; none without notes.</summary>
    public static ParallelQueue? GetIndependentQueue(
        GameModelProto model,
        IReadOnlyDictionary<string, ContentTable> registry
    )
    {
        if (gameData is null)
            return null;
        cachedDataLocal = registry;
        var queue = new ParallelQueue();
        for (int i = 1; i < gameData.GetIndependentQueueCount(); i++)
            queue.EnqueueJob(new ParallelLiveContentGroupJob([.. TablesOf(i)], model));
        queue.EnqueueBarrier(new(BarrierType.Flush)).BuildQueue();
        return queue;
    }

    /// <summary>Builds what the queue leaves to this thread, while that runs.</summary>
    public static void RunFirstIndependentQueue(
        GameModelProto model,
        IReadOnlyDictionary<string, ContentTable> registry
    )
    {
        if (gameData is null)
            return;
        cachedDataLocal = registry;
        var others = Enumerable.Range(1, gameData.GetIndependentQueueCount() - 1).SelectMany(TablesOf).ToHashSet();
        var last = gameData.GetIndependentQueue(0)[^1];
        foreach (var (name, table) in registry)
        {
            if (!table.IsLazy && !others.Contains(table))
                table.Parse(model);
            if (name == last)
                return;
        }
    }

    /// <summary>Of all tables, each after those that it needs; none without notes.</summary>
    public static ParallelQueue? GetJobsQueue(IReadOnlyDictionary<string, ContentTable> registry, GameModelProto model)
    {
        if (gameData is null)
            return null;
        cachedDataLocal = registry;
        var queue = new ParallelQueue();
        foreach (var element in gameData.GetQueueElements())
            if (element.Type == QueueElementType.FlushBarrier)
                queue.EnqueueBarrier(new(BarrierType.Flush));
            else if (element.Type == QueueElementType.Job && registry.TryGetValue(element.Id, out var table))
                queue.EnqueueJob(new ParallelLiveContentJob(table, model));
        queue.BuildQueue();
        return queue;
    }

    static IEnumerable<ContentTable> TablesOf(int group) =>
        gameData!
            .GetIndependentQueue(group)
            .Select(static name => cachedDataLocal!.GetValueOrDefault(name))
            .OfType<ContentTable>();
}
