using Tarnhook.Loading;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Net;

/// <summary>How the end of a session looks.</summary>
static class SessionSupersededLayout
{
    [Window(typeof(SessionSupersededWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<SessionSupersededMainView> Window = new("net/superseded", Build)
    {
        Example = view => view.Setup(new()),
    };

    static SessionSupersededMainView Build(Node ui)
    {
        Node above;
        // While the game starts, nothing else is behind it.
        if (SceneTree.Top.Below<LoadingScreenView>() is not null)
            above = LoadingScreenLayout.Ground(ui);
        else
            (above = ui).Add(new Box { Tint = Skin.Shade });
        var popup = above.Popup(Centre(860, 420), "session.superseded.title");
        popup.Close.Node.Active = false;
        popup.Phrase(Fill.Inset(70, 90, 70, 150), Skin.Text.Body.Sized(36), "session.superseded.description");
        var restart = popup.FootButton(Skin.Blue, "session.superseded.restart").AsMain();
        return ui.Add(new SessionSupersededMainView { restartButton = restart });
    }
}
