using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The points that a fish may bring now, and with the next upgrade.</summary>
public sealed record PossibleFishScoreModel(int CurrentValue, int NextValue)
{
    public PossibleFishScoreModel(PossibleFishScore score)
        : this(score.currentValue, score.nextValue) { }
}

/// <summary>How much of their full bonus to the weight rod, licence and skills give; -1 where there is none.</summary>
public sealed record WeightBonusesInfoModel(float Rod, float Licence, float SkillTree)
{
    public WeightBonusesInfoModel(WeightBonusesInfo info)
        : this(info.rodWeightBonusesProgress, info.licenceWeightBonusesProgress, info.skillTreeWeightBonusesProgress)
    { }
}

/// <summary>What one window may show of a lure's scores.</summary>
public sealed class FishScoreUIData(
    string lureId,
    bool isSimulated,
    IEnumerable<PossibleFishScoreModel> scores,
    WeightBonusesInfoModel? weightBonuses,
    FishScoreTargetWindow targetWindow,
    GearManagerSettingsContentModel settings
)
{
    readonly Queue<PossibleFishScoreModel> scores = new(scores);

    public string LureId => lureId;
    public bool IsSimulated => isSimulated;
    public WeightBonusesInfoModel? WeightBonuses => weightBonuses;
    public FishScoreTargetWindow TargetWindow => targetWindow;
    public bool HasScores => scores.Count > 0;
    public GearManagerScoreSettingsContentModel ScoreSettings => settings.GetSettings(targetWindow);

    /// <summary>Seconds from one to the next.</summary>
    public float SimulationInterval => ScoreSettings.ScoreParams.Interval;
    public bool ScoreEnabled => settings.ScoreEnabledForWindow(targetWindow);

    /// <summary>Simulated scores are shown one after another, each once.</summary>
    public PossibleFishScoreModel? GetPossibleScore() =>
        !HasScores ? null
        : isSimulated ? scores.Dequeue()
        : scores.Peek();
}
