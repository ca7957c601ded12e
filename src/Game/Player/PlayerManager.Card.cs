using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Player;

// Who somebody is, for everybody who shows players.
public partial class PlayerManager
{
    public void OpenPlayerCard(PlayerProfileModel profile) =>
        Game.PopupsManager.OpenPopup(
            BasePopupModel.CreateOkPopupModel(
                profile.Name,
                Phrasel.GetPhrasel("playerCard.level", profile.Level),
                PopupType.Info,
                "ok"
            )
        );
}
