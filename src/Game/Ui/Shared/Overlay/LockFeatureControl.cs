namespace Tarnhook.Ui.Shared;

/// <summary>Puts the marks of locked features on the parts of a window.</summary>
public sealed class LockFeatureControl : Component
{
    public required Template<LockFeatureCanvas> lockFeature;

    /// <returns>Nothing for a feature that is open.</returns>
    public LockFeatureCanvas? InitLock(
        ILockFeatureModel? featureModel,
        INode elementToLock,
        IInteractable? buttonToLock,
        TooltipPosition tooltipPosition
    )
    {
        if (featureModel is not { Locked: true, Type: not LockFeatureType.NONE })
            return null;
        var mark = lockFeature.Make(elementToLock, m => m.Init(elementToLock, buttonToLock, tooltipPosition));
        mark.Setup(featureModel);
        return mark;
    }

    public void InitOrResetupLock(
        ref ISetupableElement<ILockFeatureModel>? lockFeatureElement,
        ILockFeatureModel? lockFeatureModel,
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
}
