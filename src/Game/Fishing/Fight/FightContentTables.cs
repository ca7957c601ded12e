using Tarnhook.Fishing.Fight;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

// How fights feel, and what the sonar shows.
public static partial class LiveContent
{
    static readonly ContentTable<string, MinigameProto, MinigameContentModel> minigames = new(
        1,
        "minigames",
        c => c.minigameTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentRecord<SonarSettingsProto, SonarSettingsContentModel> sonarSettings = Record(
        90,
        "sonarSettings",
        c => c.sonarSettings,
        r => new SonarSettingsContentModel(r)
    );

    static readonly ContentTable<
        string,
        ComboMeterConfigurationProto,
        ComboMeterConfigurationContentModel
    > comboMeterConfigurations = new(
        116,
        "comboMeterConfigurations",
        c => c.comboMeterConfigurationTable,
        r => r.id,
        r => new(r)
    );

    static readonly ContentRecord<AutoSonarSettingsProto, AutoSonarSettingsContentModel> autoSonarSettings = new(
        139,
        "autoSonarSettings",
        c => c.autoSonarSettings,
        r => new(r)
    );

    public static SonarSettingsContentModel SonarSettings => sonarSettings.Value;
    public static AutoSonarSettingsContentModel AutoSonarSettings => autoSonarSettings.Value;

    public static MinigameContentModel? GetMinigame(string? id) => minigames.Get(id, canBeNull: true);

    public static ComboMeterConfigurationContentModel GetComboMeterConfiguration(string id) =>
        comboMeterConfigurations.Get(id);

    /// <summary>None for one that the design has no more: the combo then grows as usual.</summary>
    public static ComboMeterConfigurationContentModel? FindComboMeterConfiguration(string? id) =>
        comboMeterConfigurations.Get(id, canBeNull: true);
}

public partial class SettingsContentModel
{
    /// <summary>What a full combo adds to the points of a catch, in per cent.</summary>
    public int MostPointsForCombo => proto.maxPercentBonusPoints;
}
