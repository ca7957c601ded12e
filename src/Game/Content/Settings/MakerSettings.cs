using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>What the panel for makers offers.</summary>
public sealed class DebugSettingsContentModel(DebugSettingsProto? proto)
{
    public string Id => proto?.id ?? "";

    /// <summary>Rewards that can be had at once.</summary>
    public IReadOnlyList<string> DebugPackIds => proto?.debugPackIds ?? [];
}

public static partial class LiveContent
{
    static readonly ContentTable<string, StateLogBlacklistElementProto, string> stateLogBlacklist = new(
        82,
        "stateLogBlacklist",
        c => c.stateLogBlacklistElementTable,
        r => r.id!,
        r => r.id!
    );

    static readonly ContentRecord<DebugSettingsProto, DebugSettingsContentModel> debugSettings = new(
        171,
        "debugSettings",
        c => c.debugSettings,
        r => new(r)
    );

    public static DebugSettingsContentModel GetDebugSettings() => debugSettings.Value;

    /// <summary>States that nobody wants to hear of.</summary>
    public static bool HasStateLogBlacklistElement(string name) => stateLogBlacklist.Has(name);
}
