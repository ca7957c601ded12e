using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>Covers the screen while a window loads.</summary>
public sealed class WindowLoadingPopup : ThrobberPopup
{
    public required ThrobberCanvasView Throbber { get; init; }
    public PhraselText? text;

    public static readonly Template<WindowLoadingPopup> Popup = new(
        "shared/window-loading",
        ui =>
        {
            ui.Place(At.Fill);
            var content = ui.Child(At.Fill, "Content");
            content.Box(At.Fill, Skin.Shade);
            var throbber = ThrobberCanvasView.Build(content.Child(At.Centre(200, 200), "Throbber"), 200);
            content.Active = false;
            return new() { Content = content, Throbber = throbber };
        }
    );

    protected override void OnThrobberOpen()
    {
        text.Live?.Refresh();
        Throbber.Show();
    }

    protected override void OnCloseThrobber() => Throbber.Hide();
}
