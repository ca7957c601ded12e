using System.Diagnostics;
using Tarnhook.Content.Order;
using Tarnhook.Jobs;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// The ways in which the tables come to be.
public static partial class LiveContent
{
    static void BuildOneByOne(GameModelProto gameModel)
    {
        var watch = Stopwatch.StartNew();
        ParseAll(gameModel);
        Resolve();
        Tell($"[Init Content]All init content jobs are done in time: {watch.ElapsedMilliseconds}");
    }

    static void BuildAndRecord(GameModelProto gameModel)
    {
        DependencyDataControl.Init(ignoreThreadCheck: false);
        var watch = Stopwatch.StartNew();
        ParseAll(gameModel);
        Tell($"Total time for creating init content data: {watch.ElapsedMilliseconds}");
        DependencyDataControl.Lock();
        Resolve();
        var graph = DependencyDataControl.GetGraph();
        graph.ComputeSortedCost();
        graph.ComputeIsolatedVertices();
        graph.DoTopologicalSorting();
    }

    /// <summary>On several threads, as an earlier start has noted down; on this one alone if there are no notes.</summary>
    static void BuildSideBySide(GameModelProto gameModel, ContentInitMode mode)
    {
        var total = Stopwatch.StartNew();
        var registry = tables.Value.ToDictionary(static table => table.Name);
        if (DependencyDataControl.GetIndependentQueue(gameModel, registry) is not { } queue)
        {
            BuildOneByOne(gameModel);
            return;
        }
        ParallelTasksControl.Instance.AddQueue(queue);
        var setup = total.ElapsedMilliseconds;
        ParallelTasksControl.Instance.Hurry(queue);
        var first = Stopwatch.StartNew();
        DependencyDataControl.RunFirstIndependentQueue(gameModel, registry);
        first.Stop();
        ParallelTasksControl.Instance.Finish(queue);
        Resolve();
        if (mode == ContentInitMode.MultiThreadedInitAndResolveWithValidation)
            ValidateInitContentJobs();
        Tell(
            $"[Init Content] Init completed in {total.ElapsedMilliseconds}ms. Dependent jobs: {setup}ms, Independent jobs: {first.ElapsedMilliseconds}ms."
        );
    }

    static void ParseAll(GameModelProto gameModel)
    {
        foreach (var table in tables.Value)
            table.Parse(gameModel);
    }

    static void Resolve()
    {
        foreach (var table in tables.Value)
            table.Resolve();
        LinkPredefinedRods();
        LinkFisheries();
    }

    static void ValidateInitContentJobs()
    {
        foreach (var table in tables.Value.Where(static table => !table.WasParsedOrLazy))
            EngineLog.Write(LogKind.Error, $"[Content Init Validation]Content element {table.Name} was not parsed");
    }

    static void Tell(string line) => Log.Info(line, LogTags.LIVE_CONTENT_TAG);
}
