using System.Globalization;
using System.Numerics;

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

/// <summary>Each Word Begins Like This.</summary>
public static class CamelCase
{
    public static string PreprocessText(string text) =>
        string.Create(
            text.Length,
            text,
            static (written, text) =>
            {
                for (var i = 0; i < text.Length; i++)
                    written[i] =
                        i == 0 || text[i - 1] is ' ' or '0'
                            ? char.ToUpper(text[i], CultureInfo.CurrentCulture)
                            : char.ToLower(text[i], CultureInfo.CurrentCulture);
            }
        );
}

/// <summary>Keeps the border of a picture in proportion to its size.</summary>
public sealed class ImagePerPixelScaler : Component
{
    public enum ResizeType
    {
        ByHeight = 0,
        ByWidth = 1,
    }

    public ResizeType resizeType;

    /// <summary>The side at which the border is as drawn, times the multiplier.</summary>
    public float relativeSize = 1;
    public float perPixelMultiplier = 1;

    public float GetScale(float width, float height) =>
        (resizeType == ResizeType.ByHeight ? height : width) is var side && side == 0
            ? 1
            : perPixelMultiplier * MathF.Abs(relativeSize / side);

    protected override void WhenBuilt() => UpdateMultiplier();

    protected override void WhenResized() => UpdateMultiplier();

    // Our pictures are told how large a border is drawn, not how many of its pixels make a unit.
    void UpdateMultiplier() => this.Get<Picture>()?.NineScale = 1 / GetScale(Node.Size.X, Node.Size.Y);
}
