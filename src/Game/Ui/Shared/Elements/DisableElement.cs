using Tarnhook.Content;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Content
{
    /// <summary>From where on a part of a window is there.</summary>
    public sealed class UI_DisableElementContentModel(UI_DisableProto proto)
    {
        public int MinLevel => proto.minLevel;
        public int MinFishCaught => proto.minFishCaught;
    }

    public static partial class LiveContent
    {
        static readonly ContentTable<string, UI_DisableProto, UI_DisableElementContentModel> uiDisableElements = new(
            42,
            "uiDisableElements",
            c => c.disable,
            r => r.id,
            r => new(r)
        );

        /// <summary>None for what is always there.</summary>
        public static UI_DisableElementContentModel? GetUIDisableElement(string id) =>
            uiDisableElements.Get(id, canBeNull: true);
    }
}

namespace Tarnhook.Ui.Shared
{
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
            Node.Active =
                player.Profile.Level >= needs.MinLevel && player.Profile.CaughtFishAmount >= needs.MinFishCaught;
        }

        void IWindowPart.Setup(IController window) => Refresh();
    }
}
