using System.Globalization;

namespace Tarnhook.Ui.Shared;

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
