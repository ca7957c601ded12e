namespace Tarnhook.Ui.Shared;

/// <summary>Makes a part as wide as the share, or as high, between two fractions of its parent.</summary>
public sealed class AnchorProgressBar(Node part, float anchorMin = 0, float anchorMax = 1, bool isUpright = false)
    : ProgressBar
{
    public float AnchorMin { get; private set; } = anchorMin;
    public float AnchorMax => anchorMax;

    /// <summary>As it is drawn now.</summary>
    public float GetCurrentProgress =>
        ((isUpright ? part.AnchorMax.Y : part.AnchorMax.X) - AnchorMin) / (anchorMax - AnchorMin);

    /// <summary>From the next value on.</summary>
    public void SetMinimumAnchor(float value) => AnchorMin = value;

    protected override void SetValue(float progress)
    {
        var end = AnchorMin + (anchorMax - AnchorMin) * progress;
        (part.AnchorMin, part.AnchorMax) = isUpright
            ? (part.AnchorMin with { Y = AnchorMin }, part.AnchorMax with { Y = end })
            : (part.AnchorMin with { X = AnchorMin }, part.AnchorMax with { X = end });
    }
}

/// <summary>Changes a look at each threshold, which are in rising order.</summary>
public sealed class StateSwitchProgressBar(
    TarnhookStateSwitch stateSwitch,
    string defaultState,
    params (float Above, string State)[] thresholds
) : ProgressBar
{
    protected override void SetValue(float progress)
    {
        var at = Array.FindLastIndex(thresholds, t => t.Above < progress);
        stateSwitch.ChangeState(at < 0 ? defaultState : thresholds[at].State);
    }
}

/// <summary>Shows as many parts as the share comes to.</summary>
public sealed class ActivateProgressBar(params Node[] elements) : ProgressBar
{
    protected override void SetValue(float progress)
    {
        var shown = (int)MathF.Round(progress * elements.Length);
        for (int i = 0; i < elements.Length; i++)
            elements[i].Active = i < shown;
    }
}

/// <summary>Hands the share on to the first element on a node that takes one.</summary>
public sealed class SetupableProgressBar(Node targetObject) : ProgressBar
{
    protected override void SetValue(float progress) => targetObject.Get<ISetupable<float>>()?.Setup(progress);
}

/// <summary>Several bars that fill together.</summary>
public sealed class ProgressBarComposite(params ProgressBar[] bars) : ProgressBar
{
    protected override void SetValue(float progress)
    {
        foreach (var bar in bars)
            bar.Setup(progress);
    }
}
