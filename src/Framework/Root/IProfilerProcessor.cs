namespace Tarnhook.Framework.Root;

/// <summary>Measures how long named actions take.</summary>
public interface IProfilerProcessor
{
    public enum CollectMode
    {
        Single = 0,
        Accumulative = 1,
    }

    [Flags]
    public enum ProfileFlag
    {
        None = 0,
        NewGroup = 1,
        Independent = 2,
    }

    string Name { get; }
    bool IsDone { get; }
    bool IsValid { get; }
    CollectMode Mode { get; }
    bool SupportSendStatsToServer { get; set; }
    IProfilerProcessor SetTimingManagerToUse(IProfilerTimingsManager timingsManager);
    void Reset();
    void SetAsDone(bool clear);
    void Init(string name, bool supportSendStatsToServer, bool useTransactions, CollectMode collectMode);
    void DeepOnActionStarted(string action, string subAction);
    void OnActionStarted(string action, ProfileFlag flags, bool addTransaction, string? independentGroupName = null);
    void OnActionStarted(string action, bool addTransaction = false);
    void DeepOnActionFinished(string action, string subLabel);
    float OnActionFinished(string action, bool sendStatsToServer = false);
    void DeepProfileSize(string label, string subLabel, long size);
    void ProfileSize(string label, long size);
}

/// <summary>Takes the timings of a profiler away.</summary>
public interface IProfilerTimingsManager
{
    void LogTimings(Dictionary<string, List<float>> timings);
}

/// <summary>Measures nothing.</summary>
public sealed class NoProfiler : IProfilerProcessor
{
    public string Name { get; private set; } = "";
    public bool IsDone { get; private set; }
    public bool IsValid => false;
    public IProfilerProcessor.CollectMode Mode { get; private set; }
    public bool SupportSendStatsToServer { get; set; }

    public IProfilerProcessor SetTimingManagerToUse(IProfilerTimingsManager timingsManager) => this;

    public void Reset() => IsDone = false;

    public void SetAsDone(bool clear) => IsDone = true;

    public void Init(
        string name,
        bool supportSendStatsToServer,
        bool useTransactions,
        IProfilerProcessor.CollectMode collectMode
    )
    {
        Name = name;
        Mode = collectMode;
        SupportSendStatsToServer = supportSendStatsToServer;
    }

    public void DeepOnActionStarted(string action, string subAction) { }

    public void OnActionStarted(
        string action,
        IProfilerProcessor.ProfileFlag flags,
        bool addTransaction,
        string? independentGroupName
    ) { }

    public void OnActionStarted(string action, bool addTransaction) { }

    public void DeepOnActionFinished(string action, string subLabel) { }

    public float OnActionFinished(string action, bool sendStatsToServer) => 0;

    public void DeepProfileSize(string label, string subLabel, long size) { }

    public void ProfileSize(string label, long size) { }
}
