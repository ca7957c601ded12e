using Tarnhook.Engine;

namespace Tarnhook.Framework.Lists;

/// <summary>Adds behaviour to a list: hears of every element that comes and goes.</summary>
public interface IViewContainerExtension
{
    /// <summary>Wants <see cref="OnElementUpdate"/> in each frame.</summary>
    bool SupportElementUpdate { get; }
    void OnAttach(ViewContainer container);
    void OnDetach(ViewContainer container);
    void OnAdapterApplied(Adapter? adapter);
    void OnElementEnabled(int position, Node element);
    void OnElementDisabled(int position, Node element);
    void OnElementUpdate(int position, Node element);
    void BeforeElementSetup(int position, Node element);
    void BeforeElementRelease(int position, Node element);
}

/// <summary>An extension that belongs to a list while it is enabled.</summary>
public abstract class ViewContainerExtension : Component, IViewContainerExtension
{
    ViewContainer? container;

    protected bool IsAttached { get; private set; }

    public ViewContainer? Container
    {
        get => container;
        set
        {
            if (ReferenceEquals(container, value))
                return;
            container?.RemoveExtension(this);
            container = value;
            container?.AddExtension(this);
        }
    }

    public virtual bool SupportElementUpdate => false;

    public virtual void OnAttach(ViewContainer container)
    {
        this.container = container;
        IsAttached = true;
    }

    public virtual void OnDetach(ViewContainer container) => IsAttached = false;

    public virtual void OnAdapterApplied(Adapter? adapter) { }

    public virtual void OnElementEnabled(int position, Node element) { }

    public virtual void OnElementDisabled(int position, Node element) { }

    public virtual void OnElementUpdate(int position, Node element) { }

    public virtual void BeforeElementSetup(int position, Node element) { }

    public virtual void BeforeElementRelease(int position, Node element) { }

    public void MarkForRebuild() => container?.MarkForRebuild();

    protected override void WhenEnabled()
    {
        if (!IsAttached)
            container?.AddExtension(this);
    }

    protected override void WhenDisabled()
    {
        if (IsAttached)
            container?.RemoveExtension(this);
    }
}
