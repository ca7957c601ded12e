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

/// <summary>What all of them keep of themselves. By itself it measures nothing.</summary>
public abstract class BaseProfilerProcessor : IProfilerProcessor
{
    public string Name { get; private set; } = "";
    public bool IsDone { get; private set; }
    public bool IsValid { get; protected set; }
    public IProfilerProcessor.CollectMode Mode { get; private set; }
    public bool SupportSendStatsToServer { get; set; }

    /// <summary>What was slow is told of.</summary>
    protected bool UseTransactions { get; private set; }

    public virtual void Init(
        string name,
        bool supportSendStatsToServer,
        bool useTransactions,
        IProfilerProcessor.CollectMode collectMode
    )
    {
        (Name, SupportSendStatsToServer, UseTransactions, Mode) = (
            name,
            supportSendStatsToServer,
            useTransactions,
            collectMode
        );
        IsDone = false;
    }

    public virtual IProfilerProcessor SetTimingManagerToUse(IProfilerTimingsManager timingsManager) => this;

    public virtual void Reset() => IsDone = false;

    public virtual void SetAsDone(bool clear) => IsDone = true;

    public void OnActionStarted(string action, bool addTransaction = false) =>
        OnActionStarted(action, IProfilerProcessor.ProfileFlag.None, addTransaction);

    public virtual void OnActionStarted(
        string action,
        IProfilerProcessor.ProfileFlag flags,
        bool addTransaction,
        string? independentGroupName = null
    ) { }

    public virtual float OnActionFinished(string action, bool sendStatsToServer = false) => 0;

    public virtual void ProfileSize(string label, long size) { }

    public void DeepOnActionStarted(string action, string subAction) { }

    public void DeepOnActionFinished(string action, string subLabel) { }

    public void DeepProfileSize(string label, string subLabel, long size) { }
}

/// <summary>Measures nothing.</summary>
public sealed class NoProfiler : BaseProfilerProcessor;
