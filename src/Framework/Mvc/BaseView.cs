using Tarnhook.Framework.Root;

namespace Tarnhook.Framework.Mvc;

/// <summary>An element that a controller drives.</summary>
public abstract class BaseView<T> : BaseElement<T>, IView<T>
{
    /// <summary>The parts that take part in tutorials.</summary>
    public BaseFtueElement[] ftueElements = [];

    public bool IsVisible { get; protected set; }

    protected virtual bool IsFtueView => false;

    /// <summary>Only notes it: showing and hiding is up to the window.</summary>
    public void SetVisible(bool visible) => IsVisible = visible;

    public virtual void InitView(IControlAccess? controlAccess) => ControlAccess = controlAccess;

    public virtual void SetupFtue(IFtueControl ftueControl)
    {
        foreach (var element in ftueElements)
            element.SetupFtue(ftueControl);
    }
}

/// <summary>The view on the root of a window, with its close button.</summary>
public abstract class BaseMainView<T> : BaseView<T>, IMainView<T>
{
    public OrderedDelegate CloseButtonClicked { get; } = new();

    protected override bool IsFtueView => true;
}

/// <summary>A view that is drawn anew whenever its model has changed, also while it is disabled.</summary>
public abstract class BaseUpdatableView<T> : BaseView<T>
    where T : IUpdatableModel
{
    public bool callUpdateOnModelChange = true;

    bool registerOnAwake;

    /// <summary>Show the model as it is now.</summary>
    public virtual void OnModelUpdated() { }

    protected override void WhenCreated()
    {
        if (registerOnAwake)
        {
            registerOnAwake = false;
            Model?.Register(OnModelUpdated);
            UpdateOnChange();
        }
        base.WhenCreated();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Model?.Unregister(OnModelUpdated);
    }

    protected override void OnModelChanged(T? oldModel, T newModel)
    {
        oldModel?.Unregister(OnModelUpdated);
        if (AwakeCalled)
            newModel?.Register(OnModelUpdated);
        else
            registerOnAwake = true;
        UpdateOnChange();
    }

    void UpdateOnChange()
    {
        if (callUpdateOnModelChange)
            Faults.Run(this, static v => v.OnModelUpdated());
    }
}

/// <inheritdoc cref="BaseUpdatableView{T}"/>
public abstract class BaseUpdatableMainView<T> : BaseUpdatableView<T>, IMainView<T>
    where T : IUpdatableModel
{
    public OrderedDelegate CloseButtonClicked { get; } = new();
}

/// <summary>An element that tutorials use.</summary>
public abstract class BaseFtueElement : BaseElement<IFtueModel>, IFtueElement
{
    protected IFtueControl? FtueControl { get; private set; }

    public virtual void SetupFtue(IFtueControl ftueControl) => FtueControl = ftueControl;
}
