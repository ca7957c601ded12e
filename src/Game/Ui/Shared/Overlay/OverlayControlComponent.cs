using static Tarnhook.Framework.Root.IOverlay;

namespace Tarnhook.Ui.Shared;

/// <summary>How the blocker of one type looks.</summary>
public sealed record OverlayBlockerSettings(OverlayDisplayType OverlayDisplayType)
{
    public Colour OffColor { get; init; } = Colour.White with { A = 0 };
    public Colour OnColor { get; init; } = Colour.White with { A = 0 };
    public float FadeDuration { get; init; } = .2f;
}

/// <summary>How the blockers of a window look. A type without settings keeps what its element has.</summary>
public sealed record OverlaySettings(params IReadOnlyList<OverlayBlockerSettings> BlockerSettings)
{
    public OverlayBlockerSettings? GetBlockerSettings(OverlayDisplayType type) =>
        BlockerSettings.FirstOrDefault(settings => settings.OverlayDisplayType == type);
}

/// <summary>Keeps the pointer out of a window: one blocker of a type at a time, and a dynamic one beside it.</summary>
public sealed class OverlayControlComponent : Component
{
    public required IReadOnlyDictionary<OverlayDisplayType, IOverlayElement> overlayTypes;
    public required IOverlayElement dynamicBlocker;

    readonly OrderedDelegate onOverlayHidden = new();
    OverlayDisplayType overlayHiddenListenerType;

    public OverlayDisplayType CurrentOverlayType { get; private set; }

    public void SetSettings(OverlaySettings settings)
    {
        foreach (var (type, blocker) in overlayTypes)
            if (settings.GetBlockerSettings(type) is { } own)
                blocker.Setup(own);
    }

    public void ShowOverlay(OverlayDisplayType overlayDisplayType, bool hideCurrent = true, bool instant = false)
    {
        if (hideCurrent)
            HideOverlay(CurrentOverlayType, instant);
        if (!overlayTypes.TryGetValue(overlayDisplayType, out var blocker))
            return;
        blocker.Show(instant);
        CurrentOverlayType = overlayDisplayType;
    }

    /// <summary>Only what is hidden is forgotten: another blocker that still stands can be hidden later.</summary>
    public void HideOverlay(OverlayDisplayType overlayType, bool instant)
    {
        if (overlayTypes.TryGetValue(overlayType, out var blocker))
            blocker.Hide(instant);
        if (CurrentOverlayType == overlayType)
            CurrentOverlayType = OverlayDisplayType.None;
    }

    public void HideCurrentOverlay(bool instant)
    {
        var hidden = CurrentOverlayType;
        HideOverlay(hidden, instant);
        if (hidden != OverlayDisplayType.None)
            Tell(hidden);
    }

    public void ShowDynamicOverlay(DynamicBlockerSettings settings)
    {
        dynamicBlocker.SetDynamicBlockerSettings(settings);
        dynamicBlocker.Show(false);
    }

    public void HideDynamicOverlay(bool instantly)
    {
        dynamicBlocker.Hide(instantly);
        Tell(OverlayDisplayType.DynamicCustomBlocker);
    }

    public void SetListenerForOverlayHiddenOnce(OverlayDisplayType overlayType, Action listener)
    {
        overlayHiddenListenerType = overlayType;
        onOverlayHidden.Add(listener);
    }

    protected override void WhenCreated()
    {
        foreach (var blocker in overlayTypes.Values)
            blocker.Hide(true);
        dynamicBlocker.Hide(true);
    }

    void Tell(OverlayDisplayType hidden)
    {
        if (hidden == overlayHiddenListenerType)
            onOverlayHidden.InvokeAndClear();
    }
}
