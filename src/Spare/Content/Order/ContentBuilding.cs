/*
 * Builds the content tables in one of several modes: one after another, the same while recording
 * dependencies, or side by side from recorded ones. PrepareTables picks the mode and loads or
 * saves the record; Prepare does the building. Whatever the mode, LiveContent.Begin comes first
 * and LiveContent.Resolve only after the parsing.
 */
using System.Diagnostics;
using Tarnhook.Jobs;
using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Content.Order;

/// <summary>Further ways in which the tables of <see cref="LiveContent"/> can come to be.</summary>
public static class ContentBuilding
{
    /// <summary>
    /// As "contentInitMode" says in the file "config": side by side as soon as an earlier start with the same design has noted
    /// down which tables need which others.
    /// </summary>
    public static void PrepareTables(GameContent content)
    {
        // A missing or unknown name leaves the mode at the enum's zero value.
        _ = Enum.TryParse(Config.File.GetString("contentInitMode"), out ContentInitMode mode);
        // Names both the compiled module and the content, so a record is asked for by the pair it
        // was made with.
        var origin = $"{typeof(LiveContent).Module.ModuleVersionId} {content.Hash}";
        if (mode != ContentInitMode.Legacy && !DependencyDataControl.LoadData(origin))
            mode = ContentInitMode.MultiThreadedCreateData;
        // Has to happen before Prepare, which records only if this is enabled and otherwise builds
        // side by side.
        if (mode == ContentInitMode.MultiThreadedCreateData)
            DependencyDataControl.Enable();
        Prepare(content.Root, mode);
        if (mode == ContentInitMode.MultiThreadedCreateData)
            DependencyDataControl.SaveData(origin);
    }

    public static void Prepare(GameModelProto gameModel, ContentInitMode mode)
    {
        LiveContent.Begin(gameModel);
        if (mode == ContentInitMode.Legacy)
            BuildOneByOne(gameModel);
        else if (mode == ContentInitMode.MultiThreadedCreateData && DependencyDataControl.IsEnabled)
            BuildAndRecord(gameModel);
        else
            BuildSideBySide(gameModel, mode);
    }

    static void BuildOneByOne(GameModelProto gameModel)
    {
        ParseAll(gameModel);
        LiveContent.Resolve();
    }

    static void BuildAndRecord(GameModelProto gameModel)
    {
        // Recording spans the parsing alone: Init opens it, and Lock comes before Resolve. The
        // graph is worked out last, before PrepareTables saves the data.
        DependencyDataControl.Init(ignoreThreadCheck: false);
        var watch = Stopwatch.StartNew();
        ParseAll(gameModel);
        Tell($"Total time for creating init content data: {watch.ElapsedMilliseconds}");
        DependencyDataControl.Lock();
        LiveContent.Resolve();
        var graph = DependencyDataControl.GetGraph();
        graph.ComputeSortedCost();
        graph.ComputeIsolatedVertices();
        graph.DoTopologicalSorting();
    }

    /// <summary>On several threads, as an earlier start has noted down; on this one alone if there are no notes.</summary>
    static void BuildSideBySide(GameModelProto gameModel, ContentInitMode mode)
    {
        var total = Stopwatch.StartNew();
        // Table names must be unique, or this throws.
        var registry = LiveContent.Tables.ToDictionary(static table => table.Name);
        if (DependencyDataControl.GetIndependentQueue(gameModel, registry) is not { } queue)
        {
            BuildOneByOne(gameModel);
            return;
        }
        // The queue goes to the parallel tasks first, so that they can work while this thread runs
        // the first independent queue. Finish must come before Resolve, which needs the tables
        // parsed.
        ParallelTasksControl.Instance.AddQueue(queue);
        var setup = total.ElapsedMilliseconds;
        ParallelTasksControl.Instance.Hurry(queue);
        var first = Stopwatch.StartNew();
        DependencyDataControl.RunFirstIndependentQueue(gameModel, registry);
        first.Stop();
        ParallelTasksControl.Instance.Finish(queue);
        LiveContent.Resolve();
        if (mode == ContentInitMode.MultiThreadedInitAndResolveWithValidation)
            ValidateInitContentJobs();
        Tell(
            $"[Init Content] Init completed in {total.ElapsedMilliseconds}ms. Dependent jobs: {setup}ms, Independent jobs: {first.ElapsedMilliseconds}ms."
        );
    }

    static void ParseAll(GameModelProto gameModel)
    {
        foreach (var table in LiveContent.Tables)
            table.Parse(gameModel);
    }

    /// <summary>
    /// Only logs the tables that were left out; the start goes on.
    /// </summary>
    static void ValidateInitContentJobs()
    {
        foreach (var table in LiveContent.Tables.Where(static table => !table.WasParsedOrLazy))
            EngineLog.Write(LogKind.Error, $"[Content Init Validation]Content element {table.Name} was not parsed");
    }

    static void Tell(string line) => Log.Info(line, LogTags.LIVE_CONTENT_TAG);
}
