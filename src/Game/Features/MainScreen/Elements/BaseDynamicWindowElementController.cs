using System.Numerics;

namespace Tarnhook.Features.MainScreen;

/// <summary>The controller of an element that comes, goes and changes its size.</summary>
public interface IBaseDynamicWindowElementController
{
    void RegisterForActiveSizeAndEnabledStatusChange(Action<bool> active, Action<bool> enabled, Action<Vector2> size);
    void SetActiveState(bool active);
    void SetEnabledState(bool enabled);
    void Resize(Vector2 size);
}

/// <summary>What an element shows.</summary>
public class BaseDynamicWindowElementViewModel : UpdatableModel;

/// <inheritdoc cref="IBaseDynamicWindowElementController"/>
public abstract class BaseDynamicWindowElementController<TView, TModel, TViewModel, TContext>
    : BaseViewModelController<TView, TModel, TViewModel, TContext>,
        IBaseDynamicWindowElementController
    where TView : class, IView<TViewModel>
    where TViewModel : BaseDynamicWindowElementViewModel, new()
    where TContext : BaseContext
{
    readonly OrderedDelegate<bool> activeStatusChanged = new();
    readonly OrderedDelegate<bool> enabledStatusChanged = new();
    readonly OrderedDelegate<Vector2> sizeChanged = new();

    public virtual void RegisterForActiveSizeAndEnabledStatusChange(
        Action<bool> active,
        Action<bool> enabled,
        Action<Vector2> size
    )
    {
        activeStatusChanged.Add(active);
        enabledStatusChanged.Add(enabled);
        sizeChanged.Add(size);
    }

    /// <summary>By its own rule the element is to be seen, or not.</summary>
    public virtual void SetActiveState(bool active) => activeStatusChanged.Invoke(active);

    /// <summary>Switched off from outside it stays hidden, whatever its own rule says.</summary>
    public virtual void SetEnabledState(bool enabled) => enabledStatusChanged.Invoke(enabled);

    public virtual void Resize(Vector2 size) => sizeChanged.Invoke(size);
}

/// <summary>The view of an element; a feature that can be locked names itself.</summary>
public abstract class BaseDynamicWindowElementView<TViewModel> : BaseUpdatableView<TViewModel>
    where TViewModel : BaseDynamicWindowElementViewModel
{
    protected virtual LockFeatureType LockFeatureType => LockFeatureType.NONE;
    protected virtual IInteractable? InteractableToLock => null;

    protected override void InitFeatureLock()
    {
        if (LockFeatureType != LockFeatureType.NONE && InteractableToLock is { } control)
            ControlAccess?.Overlay?.InitFeatureLock(LockFeatureType, Node, control, TooltipPosition.BelowMiddle);
    }
}
