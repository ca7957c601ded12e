using System.Numerics;
using Tarnhook.Rendering;

namespace Tarnhook.Ui.Shared;

/// <summary>Turns what is shown slowly by itself while nobody holds it, and tells when somebody does.</summary>
public sealed class UserRotationElement : Component, IPointerDown, IPointerUp, IDrag
{
    public required ModelDisplay display;

    /// <summary>Degrees in a second.</summary>
    public float autoAngleXRotation = 12;

    /// <summary>It goes on in the way in which it was turned.</summary>
    public bool allowAutoDirectionChange = true;

    float initialRotation;
    float xDirection = 1;
    bool pressed;

    public OrderedDelegate<bool> OnInteraction { get; } = new();

    public void Reset() => display.Yaw = initialRotation;

    void IPointerDown.PointerDown(PointerEvent e) => Hold(true);

    void IPointerUp.PointerUp(PointerEvent e) => Hold(false);

    void IDrag.Drag(PointerEvent e)
    {
        if (allowAutoDirectionChange && e.Delta.X != 0)
            xDirection = MathF.Sign(e.Delta.X);
    }

    protected override void WhenCreated() => initialRotation = display.Yaw;

    /// <summary>Out of sight it does not hear that it was let go.</summary>
    protected override void WhenDisabled()
    {
        if (pressed)
            Hold(false);
    }

    protected override void EachFrame()
    {
        if (!pressed && autoAngleXRotation != 0)
            display.Yaw += autoAngleXRotation * xDirection * Clock.Delta;
    }

    void Hold(bool isHeld)
    {
        pressed = isHeld;
        OnInteraction.Invoke(isHeld);
    }
}

/// <summary>A panel that slides in from an edge, and is gone while it is out.</summary>
public sealed class SoundSlider : Component
{
    const float Seconds = .22f;

    public required Node panel;

    /// <summary>Where it waits, seen from its place.</summary>
    public required Vector2 away;
    public SoundName? slideIn = SoundName.SLIDE_IN_GEAR;
    public SoundName? slideOut = SoundName.SLIDE_OUT_GEAR;

    Vector2 place;
    Sequence? moving;

    public bool IsVisible { get; private set; } = true;

    public void Switch()
    {
        SetVisible(!IsVisible);
        if ((IsVisible ? slideIn : slideOut) is { } sound)
            Sound.PlaySoundEffect(sound);
    }

    public void SetVisible(bool visible)
    {
        if (visible == IsVisible)
            return;
        IsVisible = visible;
        moving.Live?.Kill();
        panel.Active = true;
        moving = Sequence.Run(
            this,
            Step.Anchored(panel, visible ? place : place + away, Seconds, visible ? Curve.EaseOut : Curve.EaseIn),
            Step.Call(() => panel.Active = IsVisible)
        );
    }

    protected override void WhenBuilt() => place = panel.AnchoredPosition;
}
