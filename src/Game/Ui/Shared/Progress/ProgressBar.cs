using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>Shows a share between 0 and 1, and may run forwards to a new one. Each kind shows it in its own way.</summary>
public abstract class ProgressBar : Component, ISetupable<float>
{
    Sequence? fillTween;
    Action? onEnd;
    bool wasInit;

    public event Action<float>? valueChanged;

    public bool animated;
    public float fillDuration = 3;
    public float delay;
    public Curve ease = Curve.Line;

    public float Value { get; private set; }
    public bool IsDuringAnimation => fillTween.Live is { IsPlaying: true };

    /// <summary>The first value, and every smaller one, is there at once.</summary>
    public virtual void Setup(float value)
    {
        fillTween.Live?.Kill();
        bool isInstant =
            !animated || (!wasInit && delay == 0) || MathF.Abs(value - Value) / Math.Max(fillDuration, 0.001f) < 0.01f;
        wasInit |= isInstant;
        if (isInstant || value <= Value || !this.Running)
        {
            Apply(value);
            End();
            return;
        }
        fillTween = Sequence.Run(
            this,
            Step.Wait(delay),
            Step.Value(Value, value, fillDuration, Apply, ease),
            Step.Call(End)
        );
    }

    /// <summary>The action runs once: when the value is reached, however it gets there, or another one takes its place.</summary>
    public void SetupWithEndAction(float value, Action onEnd)
    {
        End();
        this.onEnd = onEnd;
        Setup(value);
    }

    public void SetupImmediately(float value)
    {
        fillTween.Live?.Kill();
        Apply(value);
        End();
    }

    protected abstract void SetValue(float progress);

    protected override void WhenDisabled() => fillTween.Live?.Complete();

    protected override void WhenDestroyed() => fillTween.Live?.Kill();

    void Apply(float value)
    {
        Value = Math.Clamp(value, 0, 1);
        SetValue(Value);
        valueChanged?.Invoke(value);
    }

    void End()
    {
        var action = onEnd;
        onEnd = null;
        action?.Invoke();
    }
}

/// <summary>Takes a colour, whatever that does to it.</summary>
public interface IColorReceiver
{
    void SetupColor(Colour colour);
}

/// <summary>Fills a bar of the skin.</summary>
public sealed class SkinProgressBar(Bar bar) : ProgressBar, IColorReceiver
{
    public void SetupColor(Colour colour) =>
        bar.Tone = new(Colour.Mix(colour, Colour.White, .45f), colour, Colour.Mix(colour, Skin.Ink, .5f));

    protected override void SetValue(float progress) => bar.Value = progress;
}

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

/// <summary>Uncovers a picture.</summary>
public sealed class ImageProgressBar(Picture image, float min = 0, float max = 1) : ProgressBar
{
    protected override void SetValue(float progress) => image.Fill = min + progress * (max - min);
}

/// <summary>Turns a hand, in degrees.</summary>
public sealed class RotationProgressBar(Node target, float min = -90, float max = 90) : ProgressBar
{
    protected override void SetValue(float progress) => target.Euler = new Vector3(0, 0, min + progress * (max - min));
}

/// <summary>Goes through the colours of a ramp.</summary>
public sealed class GradientProgressBar(Visual image, Ramp gradient) : ProgressBar
{
    protected override void SetValue(float progress) => image.Tint = gradient.At(progress);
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
