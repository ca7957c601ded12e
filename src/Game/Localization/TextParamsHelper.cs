using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Localization;

/// <summary>Gives labels the text, the colour and the size that the design data has for them.</summary>
public static class TextParamsHelper
{
    /// <param name="translate">The text is a key.</param>
    public static void SetupWithTextParams(this Label label, TextParamsContentModel shown, bool translate = false)
    {
        if (shown.HasText)
            label.Text = translate ? Phrasel.GetPhrasel(shown.Text) : shown.Text;
        SetupColourAndSize(label, shown);
    }

    /// <summary>A countdown writes its own text.</summary>
    public static void SetupWithTextParams(this TimerTextCanvas timer, TextParamsContentModel shown)
    {
        if (timer.TextComponent is { } label)
            SetupColourAndSize(label, shown);
    }

    public static void SetupWithTextParams(this Label label, TextParams shown)
    {
        label.Text = shown.Text;
        label.Tint = shown.Color;
        label.Node.Active = shown.Enabled;
    }

    static void SetupColourAndSize(Label label, TextParamsContentModel shown)
    {
        // A colour that cannot be read changes nothing.
        if (uint.TryParse(shown.FontColor.TrimStart('#'), NumberStyles.AllowHexSpecifier, null, out _))
            label.Tint = Colour.Hex(shown.FontColor);
        if (shown.HasFontSize)
            label.Style = label.Style with { Size = shown.FontSize };
    }
}
