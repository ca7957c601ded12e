using Tarnhook.Debug;

namespace Tarnhook.Rendering.Quality;

// For makers.
public sealed partial class QualityManager
{
    /// <summary>The present one comes first.</summary>
    IEnumerable<string> Levels =>
        Enum.GetValues<QualityLevel>()
            .Where(level => level != QualityLevel.NONE)
            .OrderByDescending(level => level == QualityLevel)
            .Select(level => level.ToString());

    [Cheat(CheatTab.MISC, 1, "SET QUALITY")]
    public void DebugSetQualityLevel([From(nameof(Levels))] string level)
    {
        SetQualityLevel(Enum.Parse<QualityLevel>(level));
        Game.FisheryManager.DebugForceReloadFishery();
    }

    [Cheat(CheatTab.MISC, 11, "AUTO ADJUST QUALITY")]
    public void AutoAdjustQuality() => InitQualityAdapter();
}
