namespace Tarnhook.Ui.Shared;

/// <summary>Something that keeps the pointer away from the window below.</summary>
public interface IOverlayElement
{
    void Show(bool instant);
    void Hide(bool instant);
    void Setup(OverlayBlockerSettings settings);
    void SetDynamicBlockerSettings(IOverlay.DynamicBlockerSettings settings);
}

/// <summary>A blocker that fades in and out. It catches the pointer only while it is meant to be there.</summary>
public sealed class SingleImageOverlay : Component, IOverlayElement
{
    public required Box targetImage;
    public required TkButton closeButton;
    public CanvasChild? canvasChildControl;
    public Colour offColor = Colour.White with { A = 0 };
    public Colour onColor = Colour.White with { A = 0 };
    public float fadeDuration = 0.2f;
    public bool allowOverrideWithDynamicSettings;

    /// <summary>Over the colour, where the settings name one.</summary>
    Picture? picture;
    Sequence? fade;

    public bool IsShown { get; private set; }

    public void Show(bool instant) => Turn(true, instant);

    public void Hide(bool instant) => Turn(false, instant);

    public void Setup(OverlayBlockerSettings settings)
    {
        (offColor, onColor, fadeDuration) = (settings.OffColor, settings.OnColor, settings.FadeDuration);
        Settle();
    }

    public void SetDynamicBlockerSettings(IOverlay.DynamicBlockerSettings settings)
    {
        if (!allowOverrideWithDynamicSettings)
            return;
        if (settings.useCustomColors)
        {
            (offColor, onColor, fadeDuration) = (settings.offColor, settings.onColor, settings.fadeDuration);
            targetImage.Tint = onColor;
        }
        if (settings.useCustomSprite)
        {
            picture.Live?.Node.Destroy();
            picture = targetImage.Picture(At.Fill, settings.sprite ?? "");
            (picture.Mode, picture.CatchesPointer) = (PictureMode.Cover, false);
        }
        if (canvasChildControl.Live is not { } child)
            return;
        child.SetSortingOrder(settings.useCustomCanvasOffset ? settings.customCanvasOffset : 0);
        child.OverrideSortingOrder = settings.useCustomCanvasOffset;
    }

    protected override void WhenDisabled() => Settle();

    void Turn(bool on, bool instant)
    {
        IsShown = on;
        targetImage.CatchesPointer = on;
        fade.Live?.Kill();
        if (on)
            Node.Active = true;
        var colour = on ? onColor : offColor;
        if (instant || fadeDuration <= 0 || !this.Running || colour == targetImage.Tint)
            Settle();
        else
        {
            fade = Sequence.Run(targetImage, Step.Tint(targetImage, colour, fadeDuration), Step.Call(Settle));
            fade.RealTime = true;
        }
    }

    void Settle()
    {
        targetImage.Tint = IsShown ? onColor : offColor;
        if (!IsShown && Node.Active)
            Node.Active = false;
    }
}
