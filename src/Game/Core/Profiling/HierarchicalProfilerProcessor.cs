/*
 * Builds a tree of timed actions, with one lock over all its state. OnActionStarted hangs a new
 * node below the open group, below a named action or at the top, and OnActionFinished adds the
 * time and memory growth to it and closes the group if it was one. The dictionary finds a node by
 * its name, while the lists of children keep the order for Describe. In accumulative mode a name
 * keeps one node that gathers samples; otherwise each start makes a new node. SetAsDone can hand
 * the totals to analytics before it empties the tree.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;
using static Tarnhook.Framework.Root.IProfilerProcessor;

namespace Tarnhook;

/// <summary>
/// Measures the start as a tree: what begins while a group is open stands below it, and what goes on beside it below the
/// group that it names. Any thread may begin and end actions.
/// </summary>
public sealed class HierarchicalProfilerProcessor : BaseProfilerProcessor
{
    const string TAG = "HVN PROFILER";

    /// <summary>Bytes of the whole program, and of what its own code has made.</summary>
    readonly record struct Memory(long Sys, long GC)
    {
        /// <summary>
        /// Production does without these readings: both numbers are 0 there, and so is each growth
        /// taken from them.
        /// </summary>
        public static Memory Now =>
            Config.ProductionEnvironment ? default : new(Environment.WorkingSet, System.GC.GetTotalMemory(false));

        public static Memory operator +(Memory one, Memory other) => new(one.Sys + other.Sys, one.GC + other.GC);

        public static Memory operator -(Memory one, Memory other) => new(one.Sys - other.Sys, one.GC - other.GC);
    }

    sealed class ActionData(string name, ActionData? parent, bool isGroup)
    {
        public readonly string Name = name;
        public readonly ActionData? Parent = parent;
        public readonly bool IsGroup = isGroup;
        public readonly List<ActionData> Children = [];
        public long Began = Stopwatch.GetTimestamp();
        public Memory Before = Memory.Now;
        public Memory Growth;

        // Of several samples, where one action may run more than once.
        public int Samples;
        /// <summary>
        /// Least starts at the greatest value, so the first sample becomes both least and most.
        /// </summary>
        public TimeSpan Time,
            Least = TimeSpan.MaxValue,
            Most;
        public bool IsRunning = true;

        /// <summary>
        /// Adds one sample to the totals and returns only that sample's time. After samples of 2 s
        /// and 4 s, Time is 6 s, Least 2 s and Most 4 s. The caller holds the gate.
        /// </summary>
        public TimeSpan Finish()
        {
            var took = Stopwatch.GetElapsedTime(Began);
            IsRunning = false;
            Samples++;
            Time += took;
            (Least, Most) = (took < Least ? took : Least, took > Most ? took : Most);
            // May go down as well as up, since a collection during the action can free more than
            // the action made.
            Growth += Memory.Now - Before;
            return took;
        }

        /// <summary>
        /// Sets only the start of the next sample; totals, children and the place in the tree stay.
        /// </summary>
        public void Restart() => (Began, Before, IsRunning) = (Stopwatch.GetTimestamp(), Memory.Now, true);
    }

    /// <summary>
    /// Guards the three fields below and the nodes they lead to, because actions start and end on
    /// any thread.
    /// </summary>
    readonly Lock gate = new();
    /// <summary>
    /// The latest node of each name. An earlier one of the same name stays in the tree but can no
    /// longer be ended.
    /// </summary>
    readonly Dictionary<string, ActionData> actions = [];
    readonly List<ActionData> top = [];
    /// <summary>
    /// The innermost open group, or null while new actions belong at the top.
    /// </summary>
    ActionData? group;

    public override void Init(string name, bool supportSendStatsToServer, bool useTransactions, CollectMode collectMode)
    {
        base.Init(name, supportSendStatsToServer, useTransactions, collectMode);
        IsValid = true;
    }

    public override void Reset()
    {
        base.Reset();
        Clear();
    }

    public override void SetAsDone(bool clear)
    {
        base.SetAsDone(clear);
        // Must run before Clear, which drops the totals. An action that has never ended is sent
        // with 0 seconds.
        if (UseTransactions)
            lock (gate)
                foreach (var (name, data) in actions)
                    Game.Instance?.AnalyticsManager.LogLoading(name, (float)data.Time.TotalSeconds);
        if (clear)
            Clear();
    }

    void Clear()
    {
        lock (gate)
        {
            actions.Clear();
            top.Clear();
            group = null;
        }
    }

    /// <param name="independentGroupName">With <see cref="ProfileFlag.Independent"/>: where it belongs; top where that is unknown.</param>
    public override void OnActionStarted(
        string action,
        ProfileFlag flags,
        bool addTransaction,
        string? independentGroupName
    )
    {
        lock (gate)
        {
            // A known action returns to its old node, so the flags and group name of this call
            // have no effect.
            if (Mode == CollectMode.Accumulative && actions.TryGetValue(action, out var known))
            {
                // Started again without an end: the open sample is closed here, so its time still
                // counts.
                if (known.IsRunning)
                    known.Finish();
                known.Restart();
                return;
            }
            bool isIndependent = flags.HasFlag(ProfileFlag.Independent);
            // A missing or unknown group name gives null, which puts the action at the top.
            var parent = isIndependent ? actions.GetValueOrDefault(independentGroupName ?? "") : group;
            // An independent action never becomes the open group, so what starts after it does not
            // slip below it.
            var data = new ActionData(action, parent, !isIndependent && flags.HasFlag(ProfileFlag.NewGroup));
            (parent?.Children ?? top).Add(data);
            actions[action] = data;
            if (data.IsGroup)
                group = data;
        }
    }

    public override float OnActionFinished(string action, bool sendStatsToServer)
    {
        TimeSpan took;
        lock (gate)
        {
            // An action that was never started, or has ended already, gives 0 and leaves no line
            // in the log.
            if (!actions.TryGetValue(action, out var data) || !data.IsRunning)
                return 0;
            // Ending a group looks for it from the innermost open one outwards. If A holds B and A
            // ends first, the search passes B, finds A and sets the group to A's parent; when B
            // ends later it is no longer on that path, and the group stays as it is.
            took = data.Finish();
            // It may end before what stands below it.
            if (data.IsGroup)
                for (var open = group; open is not null; open = open.Parent)
                    if (open == data)
                        group = data.Parent;
        }
        // Logged after the gate is released, so other threads need not wait for the log.
        Log.Info($"ACTION {action} took {took.TotalSeconds:0.000} seconds", TAG);
        return (float)took.TotalMilliseconds;
    }

    /// <summary>The whole tree; for makers.</summary>
    public string Describe()
    {
        var text = new StringBuilder($"[Hierarchical Profiler {Name} Log:]\n");
        lock (gate)
        {
            // Nobody waits for the game while he chooses a server.
            if (actions.TryGetValue("LOAD_GAME", out var start) && actions.TryGetValue("CHOOSE_CONFIG", out var choice))
                text.Append(
                    CultureInfo.InvariantCulture,
                    $"Time: LOAD_GAME - CHOOSE_CONFIG: {(start.Time - choice.Time).TotalSeconds:0.000}\n"
                );
            foreach (var each in top)
                Describe(each, 1, text);
        }
        return text.ToString();
    }

    /// <summary>
    /// Writes a node and then its children, each level four spaces deeper. The caller holds the
    /// gate, as the lists may grow meanwhile. The shift by 20 turns bytes into whole MB: 5,242,880
    /// becomes 5.
    /// </summary>
    static void Describe(ActionData data, int depth, StringBuilder text)
    {
        text.Append(' ', depth * 4)
            .Append(
                CultureInfo.InvariantCulture,
                $"{data.Name} Time: {data.Time.TotalSeconds:0.000}s Memory[Sys]: {data.Growth.Sys >> 20} MB Memory[GC]: {data.Growth.GC >> 20} MB"
            );
        // With one sample, average, least and most would only repeat the time.
        if (data.Samples > 1)
            text.Append(
                CultureInfo.InvariantCulture,
                $" Sample Count: {data.Samples}, Average Time: {data.Time.TotalSeconds / data.Samples:0.000}s, Min Time: {data.Least.TotalSeconds:0.000}s, Max Time: {data.Most.TotalSeconds:0.000}s"
            );
        text.Append('\n');
        foreach (var child in data.Children)
            Describe(child, depth + 1, text);
    }

    public override void ProfileSize(string label, long size) => Log.Info($"SIZE of {label}: {size}", TAG);
}
