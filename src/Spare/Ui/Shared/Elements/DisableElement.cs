using Tarnhook.Content;

namespace Tarnhook.Ui.Shared;

/// <summary>A part that new players do not see yet: the design says from when on they do.</summary>
public sealed class UI_DisableElement(string id) : Component, IWindowPart
{
    public void Refresh()
    {
        if (
            LiveContent.GetUIDisableElement(id) is not { } needs
            || Game.Instance?.PlayerManager.Player is not { } player
        )
            return;
        Node.Active = needs.IsReachedBy(player.Profile);
    }

    void IWindowPart.Setup(IController window) => Refresh();
}
