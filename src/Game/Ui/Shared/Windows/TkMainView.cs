namespace Tarnhook.Ui.Shared;

/// <summary>The view of a window with a button that leads back.</summary>
public abstract class TkMainView<TModel> : BaseMainView<TModel>
{
    public required TkButton closeButton;

    public bool CanClose
    {
        set => closeButton.Node.Active = value;
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        Listen(closeButton.OnClick, CloseButtonClicked.Invoke);
    }
}

/// <summary>The same for a view that is drawn anew whenever its model has changed.</summary>
public abstract class TkMainUpdatableView<TModel> : BaseUpdatableMainView<TModel>
    where TModel : IUpdatableModel
{
    public required TkButton closeButton;

    public bool CanClose
    {
        set => closeButton.Node.Active = value;
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        Listen(closeButton.OnClick, CloseButtonClicked.Invoke);
    }
}
