using Tarnhook.Features.MainScreen;

namespace Tarnhook.Ui.Shared;

/// <summary>The view of a window with the player's status along its upper edge.</summary>
public abstract class MainViewWithStatusBar<TModel> : BaseMainView<TModel>
{
    public StatusBarView? StatusBarView { get; init; }

    public override void InitView(IControlAccess? controlAccess)
    {
        base.InitView(controlAccess);
        StatusBarView?.InitView(controlAccess);
    }
}

/// <summary>A part of a window that is shown and hidden as a whole, and filled when it is first seen with new data.</summary>
public abstract class SimpleTabbedWindowPanel<D> : Component
{
    D? data;
    bool filledWithData;

    /// <summary>Not with the component: a panel of a closed tab is inactive.</summary>
    public bool IsActive { get; private set; }

    public virtual void Activate()
    {
        if (IsActive)
            return;
        IsActive = Node.Active = true;
        Fill();
    }

    public virtual void Deactivate()
    {
        if (IsActive)
            IsActive = Node.Active = false;
    }

    public virtual void Setup(D newData)
    {
        (data, filledWithData) = (newData, false);
        if (IsActive)
            Fill();
    }

    protected abstract void SetupPanel(D data);

    void Fill()
    {
        if (filledWithData || data is null)
            return;
        filledWithData = true;
        SetupPanel(data);
    }
}

/// <summary>A part of a window that tells when it is there.</summary>
public abstract class Panel : Component
{
    Node? rootTransform;

    public OrderedDelegate started { get; } = new();

    /// <summary>The highest part above it that is not the window itself.</summary>
    public virtual Node RootTransform => rootTransform.Live ?? (rootTransform = FindRoot());

    /// <summary>The window is seen again.</summary>
    public virtual void RestoreState() { }

    protected override void WhenStarted() => started.Invoke();

    Node FindRoot()
    {
        var root = Node;
        while (root.Parent is { } parent && parent.Get<BaseWindow>() is null)
            root = parent;
        return root;
    }
}
