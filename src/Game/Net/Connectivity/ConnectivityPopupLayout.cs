using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Net;

/// <summary>How the wait for the server looks.</summary>
static class ConnectivityPopupLayout
{
    const float ThrobberSize = 220;

    public static readonly Template<ConnectivityPopup> Popup = new("net/connectivity", Build);

    static ConnectivityPopup Build(Node ui)
    {
        ui.Add(
            new Canvas
            {
                Own = true,
                SortingLayer = nameof(WindowLayer.CRITICAL_OVERLAY),
                Order = 1000,
            }
        );
        var content = ui.Child(Fill, "Content");
        content.Add(new HitBox());
        var part = content.Child(Fill, "Throbber part");
        var throbber = part.Child(Fill, "Throbber");
        throbber.Box(Fill, Skin.Shade with { A = 0.35f });
        var sign = part.Panel(Centre(760, 130).Up(-210), Skin.Panel).Node;
        sign.Child(Fill.Inset(36, 0, 36, 0), "Text")
            .Add(new Label { Style = Skin.Text.Value.Sized(34) })
            .Node.Add(new PhraselText { TranslationId = "connection.lost" });

        content.Active = throbber.Active = sign.Active = false;
        return ui.Add(
            new ConnectivityPopup
            {
                Content = content,
                ThrobberPartRoot = part,
                Throbber = throbber,
                ThrobberAnimatedView = ThrobberCanvasView.Build(
                    throbber.Child(Centre(ThrobberSize, ThrobberSize), "Float"),
                    ThrobberSize
                ),
                WifiContainer = sign,
            }
        );
    }
}
