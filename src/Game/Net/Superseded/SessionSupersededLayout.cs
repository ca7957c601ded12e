using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Net;

/// <summary>How the end of a session looks.</summary>
static class SessionSupersededLayout
{
    [Window(typeof(SessionSupersededWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<SessionSupersededMainView> Window = new("net/superseded", Build);

    static SessionSupersededMainView Build(Node ui)
    {
        ui.Add(new Box { Tint = Skin.Shade });
        var popup = ui.Popup(Centre(860, 420), "");
        popup.Close.Node.Active = false;
        popup.Title.Node.Add(new PhraselText { TranslationId = "session.superseded.title" });
        popup
            .Text(Fill.Inset(70, 90, 70, 150), Skin.Text.Body.Sized(36))
            .Node.Add(new PhraselText { TranslationId = "session.superseded.description" });
        var restart = popup.Button(Bottom(92).Wide(380).Up(44), Skin.Red);
        restart
            .Text(Fill.Inset(20, 0, 20, 8), Skin.Text.Button.Edged(Skin.Red.Deep))
            .Node.Add(new PhraselText { TranslationId = "session.superseded.restart" });
        return ui.Add(new SessionSupersededMainView { restartButton = restart });
    }
}
