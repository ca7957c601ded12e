namespace Tarnhook.Debug;

/// <summary>A line of the log, with how the game ran at that moment.</summary>
/// <param name="From">Where it came from: a stack trace, or what it is about.</param>
public sealed record LogModel(LogKind LogType, string Condition, string From, float Time, float Fps, float Memory)
{
    /// <summary>How often the same has been said; all lines that say it share the count.</summary>
    public required Repeats Repeats { get; init; }

    /// <summary>Errors, failed claims and exceptions are shown as one.</summary>
    public LogKind Level => LevelOf(LogType);

    /// <summary>Bytes, roughly.</summary>
    public long Size => 2L * (Condition.Length + From.Length) + 100;

    public static LogKind LevelOf(LogKind kind) => kind is LogKind.Log or LogKind.Warning ? kind : LogKind.Error;
}

/// <summary>What has been said more than once.</summary>
public sealed class Repeats
{
    public LogModel? First { get; set; }
    public int Count { get; set; }
}

/// <summary>Which lines are shown.</summary>
public readonly record struct KilnReporterLogFilterCriteria(
    bool LogLevelEnabled,
    bool WarningLevelEnabled,
    bool ErrorLevelEnabled,
    string TextFilter,
    bool IsCollapsed
)
{
    public bool Passes(LogModel line) =>
        line.Level switch
        {
            LogKind.Log => LogLevelEnabled,
            LogKind.Warning => WarningLevelEnabled,
            _ => ErrorLevelEnabled,
        }
        && (!IsCollapsed || ReferenceEquals(line.Repeats.First, line))
        && (TextFilter.Length == 0 || line.Condition.Contains(TextFilter, StringComparison.OrdinalIgnoreCase));
}

/// <summary>Keeps the last lines of the log, of client and server, and those of them that a maker wants to see.</summary>
public sealed class KilnReporterLogger : IDisposable
{
    const string SKIP_LOGS_CONTAINING_TEXT = "!--";

    readonly Lock gate = new();

    /// <summary>Each level by itself: an error is not hidden behind a harmless line of the same words.</summary>
    readonly Dictionary<(LogKind Level, string Text), Repeats> repeats = [];
    readonly List<LogModel> logs = [];
    readonly List<LogModel> filteredLogs = [];
    List<(LogKind Kind, string Text, string From)> threadedLogs = [],
        draining = [];
    KilnReporterLogFilterCriteria filter = new(true, true, true, "", false);
    long size;

    public KilnReporterLogger() => EngineLog.Line += Capture;

    /// <summary>Beyond it the oldest go.</summary>
    public int LogsLimit { get; init; } = 100_000;
    public int MemoryLimitMb { get; init; } = 40;

    /// <summary>Those that pass the filter, oldest first.</summary>
    public IReadOnlyList<LogModel> Logs => filteredLogs;
    public float MemoryMb => size / 1048576f;

    /// <summary>So many of each level: log, warning, error.</summary>
    public IReadOnlyDictionary<LogKind, int> Counts => counts;
    readonly Dictionary<LogKind, int> counts = [];

    /// <summary>Each line, on the main thread.</summary>
    public event Action<LogModel>? Added;

    /// <summary>The shown lines have changed; so many have gone from their beginning, or below 0 all are others.</summary>
    public event Action<int>? Changed;

    public void Dispose() => EngineLog.Line -= Capture;

    public void Filter(KilnReporterLogFilterCriteria criteria)
    {
        filter = criteria;
        filteredLogs.Clear();
        filteredLogs.AddRange(logs.Where(filter.Passes));
        Changed?.Invoke(-1);
    }

    public void Clear()
    {
        logs.Clear();
        filteredLogs.Clear();
        repeats.Clear();
        counts.Clear();
        size = 0;
        Changed?.Invoke(-1);
    }

    /// <summary>Once a frame: what other threads have said, too.</summary>
    public void Drain(float time, float fps, float memory)
    {
        lock (gate)
        {
            if (threadedLogs.Count == 0)
                return;
            (threadedLogs, draining) = (draining, threadedLogs);
        }
        foreach (var (kind, text, from) in draining)
            Add(kind, text, from, time, fps, memory);
        draining.Clear();
        var gone = MakeRoom();
        Changed?.Invoke(gone);
    }

    void Capture(LogKind kind, string text, string from)
    {
        if (text.Contains(SKIP_LOGS_CONTAINING_TEXT))
            return;
        lock (gate)
            threadedLogs.Add((kind, text, from));
    }

    void Add(LogKind kind, string text, string from, float time, float fps, float memory)
    {
        var key = (LogModel.LevelOf(kind), text);
        if (!repeats.TryGetValue(key, out var same))
            repeats.Add(key, same = new());
        var line = new LogModel(kind, text, from, time, fps, memory) { Repeats = same };
        same.First ??= line;
        same.Count++;
        logs.Add(line);
        size += line.Size;
        counts[line.Level] = counts.GetValueOrDefault(line.Level) + 1;
        if (filter.Passes(line))
            filteredLogs.Add(line);
        Added?.Invoke(line);
    }

    /// <summary>A tenth more than needed, so that it is seldom done.</summary>
    /// <returns>so many of the shown ones have gone</returns>
    int MakeRoom()
    {
        var limit = MemoryLimitMb * 1048576L;
        if (logs.Count <= LogsLimit && size <= limit)
            return 0;
        int gone = 0,
            goneShown = 0;
        while (gone < logs.Count - 1 && (logs.Count - gone > LogsLimit * .9f || size > limit * .9f))
        {
            var line = logs[gone++];
            size -= line.Size;
            counts[line.Level]--;
            line.Repeats.First = null;
            if (--line.Repeats.Count == 0)
                repeats.Remove((line.Level, line.Condition));
            if (goneShown < filteredLogs.Count && ReferenceEquals(filteredLogs[goneShown], line))
                goneShown++;
        }
        logs.RemoveRange(0, gone);
        filteredLogs.RemoveRange(0, goneShown);
        // Of what is said again and again the oldest line that is left stands for all.
        foreach (var line in logs)
            line.Repeats.First ??= line;
        if (!filter.IsCollapsed)
            return goneShown;
        filteredLogs.Clear();
        filteredLogs.AddRange(logs.Where(filter.Passes));
        return -1;
    }
}
