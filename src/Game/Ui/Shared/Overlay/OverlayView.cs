using static Tarnhook.Framework.Root.IOverlay;

namespace Tarnhook.Ui.Shared;

/// <summary>The layer above a window: tooltips, blockers of input, and the locks of features.</summary>
public sealed class OverlayView : Component, IOverlay
{
    /// <summary>Used in turn, so that one can fade while the next one shows.</summary>
    public required TooltipControl[] tooltipControls;
    public required IReadOnlyDictionary<OverlayDisplayType, SingleImageOverlay> overlayTypes;

    /// <summary>It can stand beside one of the others.</summary>
    public required SingleImageOverlay dynamicBlocker;
    public required TooltipControl ftueTooltip;
    public required SingleImageOverlay ftueBlocker;

    readonly OrderedDelegate onOverlayHidden = new();
    OverlayDisplayType overlayHiddenListenerType;
    OverlayDisplayType currentOverlayType;
    int currentTooltipIndex;
    MoveToOverlayLayerComponent? currentMoved;
    INode? closedByPress;

    public IWindow? WindowOwner { get; private set; }
    public TooltipControl TooltipControl => tooltipControls[currentTooltipIndex];

    public void SetWindowOwner(IWindow window) => WindowOwner = window;

    public void ShowTooltip(ITooltipModel tooltipModel, bool nonBlocking)
    {
        var model = (TooltipModel)tooltipModel;
        if (model.TargetRect is not { IsGone: false })
        {
            Log.Error("[OverlayView] Target rect for tooltip is null!");
            return;
        }
        if (TooltipControl.IsTooltipVisible)
            HideTooltip(true);
        var control = TooltipControl.Setup(model);
        ShowBlocker(nonBlocking ? OverlayDisplayType.NonBlockingTooltip : OverlayDisplayType.Tooltip);
        control.ShowTooltip();
        currentMoved.Live?.SetMovedComponentRaycastBlockingAndInteractableAsDisabled();
        closedByPress = null;
        if (nonBlocking)
            Pointer.NextPress += () => CloseByPress(control, model.TargetRect);
    }

    /// <summary>The press on its button has closed the tooltip already: the click that follows does not open it again.</summary>
    public void ToggleTooltip(ITooltipModel tooltipModel, bool nonBlocking)
    {
        var wasOpen = closedByPress is { } target && ReferenceEquals(target, ((TooltipModel)tooltipModel).TargetRect);
        closedByPress = null;
        if (TooltipControl.IsTooltipVisible)
            HideTooltip(true);
        else if (!wasOpen)
            ShowTooltip(tooltipModel, nonBlocking);
    }

    public void HideTooltip(bool instant)
    {
        TooltipControl.HideTooltip(instant);
        SwitchTooltip();
        currentMoved.Live?.SetMovedComponentRaycastBlockingAndInteractableAsEnabled(false);
    }

    public void SwitchTooltip() => currentTooltipIndex = (currentTooltipIndex + 1) % tooltipControls.Length;

    public void ShowFtueTooltip(ITooltipModel tooltipModel)
    {
        ftueBlocker.Show(false);
        ftueTooltip.Setup((TooltipModel)tooltipModel).ShowTooltip(true);
    }

    public void HideFtueTooltip()
    {
        ftueBlocker.Hide(false);
        ftueTooltip.HideTooltip(true);
    }

    public void ShowBlocker(OverlayDisplayType blockerType)
    {
        HideOverlay(currentOverlayType, false);
        if (!overlayTypes.TryGetValue(blockerType, out var blocker))
            return;
        blocker.Show(false);
        currentOverlayType = blockerType;
    }

    public void HideCurrentBlocker(bool instant)
    {
        var hidden = currentOverlayType;
        HideOverlay(hidden, instant);
        if (hidden != OverlayDisplayType.None && hidden == overlayHiddenListenerType)
            onOverlayHidden.InvokeAndClear();
    }

    public void ForceHideBlocker(OverlayDisplayType blockerType) => HideOverlay(blockerType, true);

    public void ListenForOverlayHiddenOnce(Action listener, OverlayDisplayType overlayType)
    {
        overlayHiddenListenerType = overlayType;
        onOverlayHidden.Add(listener);
    }

    public void ShowDynamicBlocker(DynamicBlockerSettings withSettings)
    {
        dynamicBlocker.SetDynamicBlockerSettings(withSettings);
        dynamicBlocker.Show(false);
    }

    public void HideDynamicBlocker(bool instantly)
    {
        dynamicBlocker.Hide(instantly);
        if (overlayHiddenListenerType == OverlayDisplayType.DynamicCustomBlocker)
            onOverlayHidden.InvokeAndClear();
    }

    public void MoveObjectOverOverlay(INode objectToMove, bool interactable, bool blockRaycasts)
    {
        if (objectToMove.Get<MoveToOverlayLayerComponent>() is { } lifted)
        {
            if (interactable)
                lifted.SetMovedComponentRaycastBlockingAndInteractableAsEnabled(true);
            return;
        }
        currentMoved = objectToMove.Add(new MoveToOverlayLayerComponent());
        if (this.Above<Canvas>() is { } own)
            currentMoved.EnableMove(own.SortingLayer, own.Order + 1, interactable, blockRaycasts);
    }

    public void MoveObjectBackToOriginalLayer(INode objectToMove)
    {
        if (objectToMove.Get<MoveToOverlayLayerComponent>() is not { } lifted)
            return;
        lifted.DisableMove();
        currentMoved = null;
        objectToMove.Node.Remove(lifted);
    }

    public void InitFeatureLock(
        LockFeatureType featureType,
        INode elementToLock,
        IInteractable? buttonToLock,
        TooltipPosition tooltipPosition
    ) => InitLock(LockFeature.GetLockModel(featureType), elementToLock, buttonToLock, tooltipPosition);

    public void InitOrResetupFeatureLock(
        ref ISetupableElement<ILockFeatureModel>? lockFeatureElement,
        ILockFeatureModel lockFeatureModel,
        INode elementToLock,
        IInteractable? buttonToLock,
        TooltipPosition tooltipPosition
    )
    {
        if (lockFeatureElement is null)
            lockFeatureElement = InitLock(lockFeatureModel, elementToLock, buttonToLock, tooltipPosition);
        else
            lockFeatureElement.Setup(lockFeatureModel ?? LockFeature.GetLockModel(LockFeatureType.NONE));
    }

    /// <summary>Taps on a blocker close what it stands for.</summary>
    protected override void WhenCreated()
    {
        void Close()
        {
            HideTooltip(false);
            HideCurrentBlocker(false);
        }

        if (overlayTypes.TryGetValue(OverlayDisplayType.Tooltip, out var tooltipBlocker))
            tooltipBlocker.closeButton.OnClick.AddListener(Close);
        dynamicBlocker.closeButton.OnClick.AddListener(() => HideDynamicBlocker(false));
        foreach (var blocker in overlayTypes.Values.Append(dynamicBlocker).Append(ftueBlocker))
            blocker.Hide(true);
    }

    static LockFeatureCanvas? InitLock(
        ILockFeatureModel? model,
        INode elementToLock,
        IInteractable? buttonToLock,
        TooltipPosition tooltipPosition
    )
    {
        if (model is not { Locked: true, Type: not LockFeatureType.NONE })
            return null;
        var mark = Tooltips.FeatureLock.Make(elementToLock, m => m.Init(elementToLock, buttonToLock, tooltipPosition));
        mark.Setup(model);
        return mark;
    }

    void CloseByPress(TooltipControl control, INode target)
    {
        if (IsDestroyed || !ReferenceEquals(control, TooltipControl) || !control.IsTooltipVisible)
            return;
        HideTooltip(false);
        if (currentOverlayType == OverlayDisplayType.NonBlockingTooltip)
            HideCurrentBlocker(false);
        closedByPress = target;
    }

    /// <summary>Only what is hidden is forgotten: another blocker that still stands can be hidden later.</summary>
    void HideOverlay(OverlayDisplayType overlayType, bool instant)
    {
        if (overlayTypes.TryGetValue(overlayType, out var blocker))
            blocker.Hide(instant);
        if (currentOverlayType == overlayType)
            currentOverlayType = OverlayDisplayType.None;
    }
}

/// <summary>Blocks that cannot be forgotten.</summary>
public static class OverlayBlocks
{
    /// <summary>Keeps the pointer out of the window until the work ends, however it ends.</summary>
    public static async Task BlockWhile(this IOverlay overlay, Func<Task> work)
    {
        overlay.ShowBlocker(OverlayDisplayType.InputBlocker);
        try
        {
            await work();
        }
        finally
        {
            overlay.ForceHideBlocker(OverlayDisplayType.InputBlocker);
        }
    }
}
