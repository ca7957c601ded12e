using static Tarnhook.Framework.Root.IOverlay;

namespace Tarnhook.Ui.Shared;

/// <summary>The layer above a window: tooltips, blockers of input, and the locks of features.</summary>
public sealed class OverlayView : Component, IOverlay
{
    /// <summary>Used in turn, so that one can fade while the next one shows.</summary>
    public required TooltipControl[] tooltipControls;
    public required OverlayControlComponent overlayControl;
    public required LockFeatureControl lockFeatureControl;
    public required FtueElementsControl ftueElementsControl;
    public OverlaySettings overlaySettings = new();

    int currentTooltipIndex;
    MoveToOverlayLayerComponent? currentMoved;
    INode? closedByPress;
    INode? explained;
    bool isLeft;

    public IWindow? WindowOwner { get; private set; }

    /// <summary>Something runs that nobody may leave: neither pointer nor keys reach the window.</summary>
    public bool IsHeld => Works > 0;
    internal int Works { get; set; }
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
        (closedByPress, explained) = (null, model.TargetRect);
        if (nonBlocking)
            Pointer.NextPress += () => CloseByPress(control, model.TargetRect);
    }

    /// <summary>The press on its button has closed the tooltip already: the click that follows does not open it again.</summary>
    public void ToggleTooltip(ITooltipModel tooltipModel, bool nonBlocking)
    {
        var button = ((TooltipModel)tooltipModel).TargetRect;
        var wasOpen = closedByPress is { } target && ReferenceEquals(target, button);
        closedByPress = null;
        button?.Get<TkButton>()?.BeginAnew();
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

    /// <summary>What a press on the blocker of a tooltip does.</summary>
    public void CloseTooltip()
    {
        HideTooltip(false);
        HideCurrentBlocker(false);
    }

    public void SwitchTooltip() => currentTooltipIndex = (currentTooltipIndex + 1) % tooltipControls.Length;

    public void ShowFtueTooltip(ITooltipModel tooltipModel) => ftueElementsControl.ShowTooltip(tooltipModel);

    public void HideFtueTooltip() => ftueElementsControl.HideTooltip();

    public void ShowBlocker(OverlayDisplayType blockerType)
    {
        overlayControl.ShowOverlay(blockerType);
        KeepHeld();
    }

    public void HideCurrentBlocker(bool instant)
    {
        overlayControl.HideCurrentOverlay(instant);
        KeepHeld();
    }

    public void ForceHideBlocker(OverlayDisplayType blockerType)
    {
        overlayControl.HideOverlay(blockerType, true);
        KeepHeld();
    }

    /// <summary>Another window that closes over this one, or a tooltip, frees nobody before the work is done.</summary>
    void KeepHeld()
    {
        if (IsHeld && overlayControl.CurrentOverlayType == OverlayDisplayType.None)
            overlayControl.ShowOverlay(OverlayDisplayType.InputBlocker, instant: true);
    }

    public void ListenForOverlayHiddenOnce(Action listener, OverlayDisplayType overlayType) =>
        overlayControl.SetListenerForOverlayHiddenOnce(overlayType, listener);

    public void ShowDynamicBlocker(DynamicBlockerSettings withSettings) =>
        overlayControl.ShowDynamicOverlay(withSettings);

    public void HideDynamicBlocker(bool instantly) => overlayControl.HideDynamicOverlay(instantly);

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
    ) =>
        lockFeatureControl.InitLock(
            LockFeature.GetLockModel(featureType),
            elementToLock,
            buttonToLock,
            tooltipPosition
        );

    public void InitOrResetupFeatureLock(
        ref ISetupableElement<ILockFeatureModel>? lockFeatureElement,
        ILockFeatureModel lockFeatureModel,
        INode elementToLock,
        IInteractable? buttonToLock,
        TooltipPosition tooltipPosition
    ) =>
        lockFeatureControl.InitOrResetupLock(
            ref lockFeatureElement,
            lockFeatureModel,
            elementToLock,
            buttonToLock,
            tooltipPosition
        );

    protected override void WhenCreated() => overlayControl.SetSettings(overlaySettings);

    /// <summary>A window can go with its tooltip, such as by a key, and is used again for other things.</summary>
    protected override void WhenDisabled() => isLeft = explained is not null;

    protected override void WhenEnabled()
    {
        if (isLeft)
            StopExplaining(true);
        isLeft = false;
    }

    /// <summary>What it explains may go without a press: then there is nothing to explain.</summary>
    protected override void EachFrame()
    {
        if (explained is not (null or { IsGone: false, Node.ActiveInTree: true }))
            StopExplaining(false);
    }

    void StopExplaining(bool instant)
    {
        explained = null;
        if (!TooltipControl.IsTooltipVisible)
            return;
        HideTooltip(instant);
        // A window that is at work by now stays blocked.
        if (overlayControl.CurrentOverlayType == OverlayDisplayType.Tooltip)
            HideCurrentBlocker(instant);
    }

    void CloseByPress(TooltipControl control, INode target)
    {
        if (IsDestroyed || !ReferenceEquals(control, TooltipControl) || !control.IsTooltipVisible)
            return;
        HideTooltip(false);
        closedByPress = target;
        // It holds for the click of this press alone.
        Pointer.NextPress += () => closedByPress = null;
    }
}

/// <summary>Blocks that cannot be forgotten.</summary>
public static class OverlayBlocks
{
    /// <summary>Keeps the player in the window, and his hands off it, until the work ends, however it ends.</summary>
    public static async Task BlockWhile(this IOverlay overlay, Func<Task> work)
    {
        var view = overlay as OverlayView;
        view?.Works += 1;
        overlay.ShowBlocker(OverlayDisplayType.InputBlocker);
        try
        {
            await work();
        }
        finally
        {
            view?.Works -= 1;
            // The last one gives the window back.
            if (view is not { IsHeld: true })
                overlay.ForceHideBlocker(OverlayDisplayType.InputBlocker);
        }
    }

    /// <summary>The same for a view, which may stand alone.</summary>
    public static Task BlockWhile(this IControlAccess? window, Func<Task> work) =>
        window?.Overlay is { } overlay ? overlay.BlockWhile(work) : work();
}
