/*
 * Lets a ParallelQueue have tables parsed on other threads, one per job or a group in list order
 * within one job, and logs a failure before the base class handles it.
 */
using Tarnhook.Jobs;
using Tarnhook.Protocol;

namespace Tarnhook.Content.Order;

/// <summary>Builds a table.</summary>
sealed class ParallelLiveContentJob(ContentTable element, GameModelProto model) : ParallelJob
{
    protected override void DoWork()
    {
        element.Parse(model);
        EngineLog.Write(LogKind.Log, "[ParallelLiveContentJob] Parsed live content element: " + element.Name);
    }

    protected override void HandleException(Exception exception)
    {
        EngineLog.Write(
            LogKind.Error,
            "[ParallelLiveContentJob] Exception while parsing live content element: " + element.Name
        );
        // The base throws again; if this returned instead, Execute would mark the job as
        // completed.
        base.HandleException(exception);
    }
}

/// <summary>Builds tables one after another.</summary>
sealed class ParallelLiveContentGroupJob(IReadOnlyList<ContentTable> element, GameModelProto model) : ParallelJob
{
    protected override void DoWork()
    {
        // A table that throws ends the loop, and those after it are not parsed here.
        foreach (var each in element)
            each.Parse(model);
    }

    protected override void HandleException(Exception exception)
    {
        EngineLog.Write(
            LogKind.Error,
            "[ParallelLiveContentJob] Exception while parsing live content elements group: "
        );
        base.HandleException(exception);
    }
}
