namespace Tarnhook.Fishing.Fight;

/// <summary>How well the line is held, in bands.</summary>
public enum ComboState
{
    TooLow = 0,
    Normal = 1,
    Perfect = 2,
    TooHigh = 3,
}

/// <summary>Both ends belong to it.</summary>
public readonly record struct MinMax(float min, float max)
{
    public bool InRange(float value) => min <= value && value <= max;
}

/// <summary>The meter of fights that know a perfect band within a normal one.</summary>
public sealed class SimpleComboModel(
    float perfectMin,
    float perfectMax,
    float normalMin,
    float normalMax,
    float initialPercent
) : UpdatableModel
{
    public float Percent { get; private set; } = initialPercent;
    public MinMax PerfectRange { get; } = new(perfectMin, perfectMax);
    public MinMax NormalRange { get; } = new(normalMin, normalMax);
    public UpdatableModel<ComboState> State { get; } = new(ComboState.Normal);

    // Seconds in each band.
    public float TimeInTooLow { get; private set; }
    public float TimeInNormal { get; private set; }
    public float TimeInPerfect { get; private set; }
    public float TimeInTooHigh { get; private set; }

    /// <summary>Also for what is no number.</summary>
    public bool OutsideNormalComboRange => !NormalRange.InRange(Percent);

    public void Update(float percent, float timeDelta)
    {
        Percent = percent;
        switch (State.Value = GetComboState())
        {
            case ComboState.TooLow:
                TimeInTooLow += timeDelta;
                break;
            case ComboState.Normal:
                TimeInNormal += timeDelta;
                break;
            case ComboState.Perfect:
                TimeInPerfect += timeDelta;
                break;
            default:
                TimeInTooHigh += timeDelta;
                break;
        }
        NotifyChanged();
    }

    /// <summary>The perfect band counts first, even where it leaves the normal one.</summary>
    public ComboState GetComboState() =>
        PerfectRange.InRange(Percent) ? ComboState.Perfect
        : NormalRange.InRange(Percent) ? ComboState.Normal
        : Percent > NormalRange.max ? ComboState.TooHigh
        : ComboState.TooLow;

    public void SetNormal()
    {
        Percent = NormalRange.min;
        State.Value = GetComboState();
    }
}
