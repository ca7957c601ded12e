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
