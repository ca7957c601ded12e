namespace Tarnhook.Ui.Shared;

/// <summary>Sets a text on a circle, its middle at the top: for seals and badges.</summary>
public sealed class CircularTextMeshModifier : Component
{
    Label? label;

    /// <summary>From the middle of its node to the feet of the letters.</summary>
    public float radius = 180;
    public TextStyle style = Skin.Text.Value;

    public string Text
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Arrange();
        }
    } = "";

    protected override void WhenBuilt()
    {
        label = Node.Text(At.Centre(0, 0), style with { Wrap = false });
        Arrange();
    }

    void Arrange()
    {
        if (label is null)
            return;
        label.Text = Text;
        var size = label.Measure();
        // The letters stand a quarter above the foot of their line.
        label.Style = label.Style with
        {
            Bend = size.X / (radius + size.Y / 4) * 180 / MathF.PI,
        };
        label.Node.SetSize(size.X, size.Y);
        label.Node.AnchoredPosition = new(0, radius + size.Y / 2);
    }
}

/// <summary>Scales the four edges of the text beside it: for signs that lean back, and titles that come towards us.</summary>
public sealed class ScaleBorderTextMeshModifier : Component
{
    public float top = 1;
    public float bottom = 1;
    public float left = 1;
    public float right = 1;

    protected override void WhenEnabled() => this.Get<Label>()?.Keystone = new(top, bottom, left, right);

    protected override void WhenDisabled() => this.Get<Label>()?.Keystone = null;
}
