using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public BackendPopupsManager BackendPopupsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Messages
{
    /// <summary>What the server has to say waits for the main screen, and comes there one at a time.</summary>
    public sealed class BackendPopupsManager : AbstractRequestGameManager
    {
        readonly OrderedDictionary<string, BackendPopupModel> waitingPopups = [];

        public bool HasWaitingPopup => waitingPopups.Count > 0;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<BackendPopupsNotification>(OnPopups);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.Announcement, OpenFirstPopup);
        }

        /// <summary>The one that has waited longest.</summary>
        public bool OpenFirstPopup()
        {
            if (!HasWaitingPopup)
                return false;
            OpenPopup(waitingPopups.GetAt(0).Value);
            return true;
        }

        public void OpenPopup(BackendPopupModel popup)
        {
            Game.PopupsManager.OpenInGamePopup(popup);
            MarkPopupAsSeen(popup.Id);
        }

        public void MarkPopupAsSeen(string id)
        {
            waitingPopups.Remove(id);
            SendNotification(new BackendPopupSeenNotification { id = id });
        }

        /// <summary>One that still waits is replaced by a later version of it.</summary>
        void OnPopups(BackendPopupsNotification message)
        {
            foreach (var popup in message.popups)
                waitingPopups[popup.id ?? ""] = new(popup);
        }
    }
}
