namespace Tarnhook.Rendering.Quality;

/// <summary>Something that has levels and remembers how steady the present one is.</summary>
public interface IAdaptable<T>
{
    /// <summary>Changes of direction in a row.</summary>
    int Flickering { get; set; }

    /// <summary>How often in a row the level was kept.</summary>
    int Stability { get; set; }
    bool LastMoveWasDown { get; set; }
    T Level { get; set; }
}

/// <summary>Moves something up and down its levels, until one has held often enough or it only goes to and fro.</summary>
public abstract class Adapter<T>(IAdaptable<T> adaptable, int requiredStabilityLevel, Action? onStable)
{
    public const string TAG = "Adapter";

    /// <summary>Up and down more often than this is no search any more.</summary>
    const int MostFlickering = 2;

    public bool Stable => adaptable.Stability >= requiredStabilityLevel;

    public void IncreaseLevel() => ChangeLevel(1);

    public void DecreaseLevel() => ChangeLevel(-1);

    public void ChangeLevel(int change) => SetLevel(Change(change));

    public void KeepLevel()
    {
        adaptable.Stability++;
        Log.Info($"keep level.  Stability {adaptable.Stability}", TAG);
        if (Stable)
            SignalStable();
    }

    public void MarkStable()
    {
        adaptable.Stability = requiredStabilityLevel;
        SignalStable();
    }

    public void SignalStable() => onStable?.Invoke();

    /// <summary>Below 0 when the new level is lower than the present one.</summary>
    protected abstract int CompareWithCurrent(T newLevel);

    /// <summary>The level so many steps away, or the last one on the way there.</summary>
    protected abstract T Change(int change);

    protected internal void SetLevel(T newLevel)
    {
        var difference = CompareWithCurrent(newLevel);
        if (difference == 0)
        {
            KeepLevel();
            return;
        }
        var down = difference < 0;
        adaptable.Stability = 0;
        adaptable.Flickering = down != adaptable.LastMoveWasDown ? adaptable.Flickering + 1 : 0;
        adaptable.LastMoveWasDown = down;
        adaptable.Level = newLevel;
        Log.Info("change level to " + (down ? "lower" : "bigger"), TAG);
        if (down && adaptable.Flickering > MostFlickering)
            MarkStable();
    }
}

/// <summary>Moves between two levels of quality.</summary>
public sealed class QualityAdapter(
    IAdaptable<QualityLevel> adaptable,
    int requiredStabilityLevel,
    Action? onStable = null,
    QualityLevel min = QualityLevel.FASTEST,
    QualityLevel max = QualityLevel.FANTASTIC
) : Adapter<QualityLevel>(adaptable, requiredStabilityLevel, onStable)
{
    readonly IAdaptable<QualityLevel> adaptable = adaptable;

    protected override int CompareWithCurrent(QualityLevel newLevel) => newLevel.CompareTo(adaptable.Level);

    protected override QualityLevel Change(int change) =>
        (QualityLevel)Math.Clamp((int)adaptable.Level + change, (int)min, (int)max);
}
