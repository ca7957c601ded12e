namespace Tarnhook.Ui.Shared;

/// <summary>The same for a tab that has a controller.</summary>
public abstract class BaseTabButtonView<T> : BaseTabButtonElement<T>, IView<T>
    where T : TabButtonModel
{
    public bool IsVisible { get; private set; }

    public void SetVisible(bool visible) => IsVisible = visible;

    public void InitView(IControlAccess? controlAccess) => ControlAccess = controlAccess;

    public virtual void SetupFtue(IFtueControl ftueControl) { }
}

/// <inheritdoc/>
public sealed class SimpleTabButtonElement : SimpleTabButtonElement<TabButtonModel>;
