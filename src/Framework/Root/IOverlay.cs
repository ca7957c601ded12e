using Tarnhook.Engine;
using Tarnhook.Framework.Common;
using Tarnhook.Framework.Mvc;

namespace Tarnhook.Framework.Root;

/// <summary>What a tooltip shows and where.</summary>
public interface ITooltipModel : IModel;

/// <summary>Something that can be pressed, or not.</summary>
public interface IInteractable
{
    bool Interactable { get; set; }
}

/// <summary>Where a tooltip stands beside what it explains.</summary>
public enum TooltipPosition
{
    AboveMiddle = 0,
    AboveLeft = 1,
    AboveRight = 2,
    BelowMiddle = 3,
    BelowLeft = 4,
    BelowRight = 5,
    Left = 6,
    Right = 7,
}

/// <summary>What lies over a window: tooltips, locks of features, and what keeps the pointer out.</summary>
public interface IOverlay
{
    public enum OverlayDisplayType
    {
        None = 0,
        Tooltip = 1,
        NonBlockingTooltip = 2,
        InputBlocker = 3,
        DynamicCustomBlocker = 4,
    }

    public struct DynamicBlockerSettings(bool useCustomCanvasOffset = false, int customCanvasOffset = 0)
    {
        public bool useCustomCanvasOffset = useCustomCanvasOffset;
        public int customCanvasOffset = customCanvasOffset;
        public Colour offColor = Colour.White;
        public Colour onColor = Colour.White;
        public float fadeDuration;

        /// <summary>The path of a picture.</summary>
        public string? sprite;
        public bool useCustomColors;
        public bool useCustomSprite;
    }

    void SetWindowOwner(IWindow window);
    void ShowTooltip(ITooltipModel tooltipModel, bool nonBlocking);
    void ToggleTooltip(ITooltipModel tooltipModel, bool nonBlocking);
    void ShowFtueTooltip(ITooltipModel tooltipModel);
    void HideFtueTooltip();
    void ShowBlocker(OverlayDisplayType blockerType);
    void HideCurrentBlocker(bool instant);
    void ListenForOverlayHiddenOnce(Action listener, OverlayDisplayType overlayType);
    void ShowDynamicBlocker(DynamicBlockerSettings withSettings);
    void HideDynamicBlocker(bool instantly);
    void ForceHideBlocker(OverlayDisplayType blockerType);
    void MoveObjectOverOverlay(INode objectToMove, bool interactable, bool blockRaycasts);
    void MoveObjectBackToOriginalLayer(INode objectToMove);
    void InitFeatureLock(
        LockFeatureType featureType,
        INode elementToLock,
        IInteractable? buttonToLock,
        TooltipPosition tooltipPosition
    );
    void InitOrResetupFeatureLock(
        ref ISetupableElement<ILockFeatureModel>? lockFeatureElement,
        ILockFeatureModel lockFeatureModel,
        INode elementToLock,
        IInteractable? buttonToLock,
        TooltipPosition tooltipPosition
    );
}
