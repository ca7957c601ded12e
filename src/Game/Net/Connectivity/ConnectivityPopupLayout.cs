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
        // Seen also while the game starts, when there is nothing else to tell why it does not go on.
        var sign = content.Panel(Centre(1080, 140).Up(-210), Skin.Panel).Node;
        sign.Phrase(Fill.Inset(40, 0, 350, 0), Skin.Text.Body.Sized(32).ToLeft, "connection.lost");
        var restart = sign.Button(Right(290).High(84).Along(-26), Skin.Blue, "crash_popup_restart");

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
                Restart = restart,
            }
        );
    }
}
