using System.Collections.Concurrent;

namespace Tarnhook.Engine;

/// <summary>One thread for what no frame waits for. It takes a core from none of those that paint.</summary>
sealed class Backroom : TaskScheduler
{
    /// <summary>Milliseconds from one look at the other threads to the next.</summary>
    const int Round = 1000;

    /// <summary>It compiles anew what is often called, for milliseconds at a time.</summary>
    const string Compiler = ".NET Tiered";
    static readonly Lazy<Backroom> one = new(() => new Backroom());
    readonly BlockingCollection<Task> waiting = [];

    Backroom() => new Thread(Work) { IsBackground = true, Name = "Backroom" }.Start();

    public static Backroom One => one.Value;

    public override int MaximumConcurrencyLevel => 1;

    protected override void QueueTask(Task task) => waiting.Add(task);

    protected override bool TryExecuteTaskInline(Task task, bool wasQueued) => false;

    protected override IEnumerable<Task> GetScheduledTasks() => [.. waiting];

    void Work()
    {
        Cores.StepBack(0);
        while (true)
            if (waiting.TryTake(out var task, Round))
                TryExecuteTask(task);
            else
                HoldBack(Compiler);
    }

    static void HoldBack(string name)
    {
        const string Threads = "/proc/self/task";
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            foreach (var thread in Directory.EnumerateDirectories(Threads))
                if (File.ReadAllText(Path.Combine(thread, "comm")).StartsWith(name, StringComparison.Ordinal))
                    Cores.StepBack(int.Parse(Path.GetFileName(thread)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // One has just ended, or this system shows none.
        }
    }
}
