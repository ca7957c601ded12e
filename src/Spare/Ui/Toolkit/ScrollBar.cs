namespace Tarnhook.Ui.Toolkit;

/// <summary>A panel that slides in and out by the value "panelVisible" of its animator.</summary>
public class Slider : Component
{
    public OrderedDelegate<bool> onSliderChange { get; } = new();
    public bool Visible { get; private set; }

    public void Switch() => SetVisible(!Visible);

    public void Hide() => SetVisible(false);

    public virtual void SetVisible(bool visibility)
    {
        Visible = visibility;
        this.Get<Animator>()?.Set("panelVisible", visibility);
        onSliderChange.Invoke(visibility);
    }
}
