using Tarnhook.Content;

namespace Tarnhook.Rendering.Quality;

/// <summary>Watches the frame rate and moves the quality down when the game runs slowly and up when it has time to spare.</summary>
public sealed class AutoQualityAdapter : Component, IAdaptable<QualityLevel>
{
    const string TAG = "AutoQualityAdapter";

    /// <summary>Once may be chance; a level that was too slow twice is not tried again, as the player sees each change.</summary>
    const int Tries = 2;

    /// <summary>Below it the game looks the same and only shows fewer frames: that is for who chooses it.</summary>
    internal const QualityLevel Lowest = QualityLevel.FAST;

    readonly int[] tooSlow = new int[(int)QualityLevel.FANTASTIC + 1];
    QualityAdapter? adapter;
    QualityManager manager = null!;
    QualityAdaptContentModel settings = null!;
    int numberOfDataPoints;

    public int Flickering { get; set; }
    public int Stability { get; set; }
    public bool LastMoveWasDown { get; set; }
    public QualityLevel Level
    {
        get => manager.QualityLevel;
        set => manager.SetQualityLevel(value);
    }

    public int NumberOfSamplesToAdopt => settings.NumberOfSamplesToAdopt;

    /// <summary>A slow display is no reason for a lower level.</summary>
    public float LowerFPSThreshold => MathF.Min(settings.LowerFPSThreshold, manager.TargetFPS * .75f);
    public float UpperFPSThreshold => manager.TargetFPS - settings.UpperTargetFPSMaxOffset;

    /// <param name="onStable">a level has held; this component goes</param>
    public void Setup(QualityManager manager, QualityAdaptContentModel settings, Action onStable)
    {
        (this.manager, this.settings) = (manager, settings);
        adapter = new(
            this,
            settings.RequiredStabilityLevel,
            () =>
            {
                onStable();
                Node.Remove(this);
            },
            Bound(Lowest),
            Bound(QualityLevel.FANTASTIC)
        );
    }

    protected override void EachFrame()
    {
        if (Screen.IsMinimized)
            numberOfDataPoints = 0;
        else
            numberOfDataPoints++;
        if (adapter is null || numberOfDataPoints < NumberOfSamplesToAdopt)
            return;
        numberOfDataPoints = 0;
        var average = manager.FPSCounter.GetAverage;
        Log.Info($"real average fps: {average:0}", TAG);
        if (average < LowerFPSThreshold)
        {
            tooSlow[(int)Level]++;
            adapter.DecreaseLevel();
        }
        else if (average >= UpperFPSThreshold && (Level == QualityLevel.FANTASTIC || tooSlow[(int)Level + 1] < Tries))
            adapter.IncreaseLevel();
        else
            adapter.KeepLevel();
    }

    /// <summary>
    /// The first level on the way to the last one that has pictures of its own: they would all be loaded anew, so
    /// nobody goes further than that at once.
    /// </summary>
    QualityLevel Bound(QualityLevel last)
    {
        var pictures = LiveContent.GetQualityLevel(Level).AssetBundleVariant;
        var step = Math.Sign(last - Level);
        var level = Level;
        while (level != last && LiveContent.GetQualityLevel(level).AssetBundleVariant == pictures)
            level += step;
        return level;
    }
}
