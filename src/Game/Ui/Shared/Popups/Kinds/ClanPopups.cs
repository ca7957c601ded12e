using Tarnhook.Features.Clans;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>A clan that did not take the player, and why.</summary>
public sealed record ClanRequestFailedModel(string ClanName, string Error) : IModel;

public partial class BasePopupModel
{
    /// <param name="isChestReady">What is in it for the player he gets as he leaves.</param>
    /// <param name="isOwn">He has founded it: it is gone without him, whoever else is there.</param>
    public static BasePopupModel CreateLeaveClanPopupModel(
        string clanName,
        Action onLeaveConfirm,
        bool isChestReady = false,
        bool isOwn = false
    ) =>
        CreateLossPopupModel(
            Text("quitClan"),
            $"{Name(clanName, 30)}\n<size=30>{Text(isOwn ? "clan.closes" : "confirmQuittingClan")}</size>\n\n"
                + $"<size=30>{Text(isChestReady ? "Clan_leave_chest_ready" : "Clan_leave_warning_2")}</size>",
            onLeaveConfirm,
            "leave"
        );

    public static BasePopupModel CreateRemovedFromClanPopupModel(string clanName, Action? onConfirmed) =>
        Notice(
            "clanMessage",
            $"{Text("removedFromClan")}: {Name(clanName)}\n",
            PopupType.Critical,
            Ok("ok", onConfirmed)
        );

    public static BasePopupModel CreateClanRequestConfirmedPopupModel(string clanName) =>
        Notice(
            "sendRequestAccept",
            $"{Name(clanName)}\n{Text("yourRequestConfirmed")}",
            PopupType.Dialog,
            Ok("ok", null)
        );

    public static BasePopupModel CreateClanRequestFailedPopupModel(ClanRequestFailedModel requestFail) =>
        Notice(
            "sendRequestFail",
            $"{Name(requestFail.ClanName)}\n{requestFail.Error}",
            PopupType.Critical,
            Ok("ok", null)
        );

    /// <summary>Whoever chose the name may have typed what looks like a tag.</summary>
    static string Name(string clanName, int size = 36) =>
        $"<color=#86DDEA><size={size}>{Label.Escape(clanName)}</size></color>";

    static string Text(string key) => Phrasel.GetPhrasel(key);

    static ButtonModel Ok(string key, Action? action) =>
        ButtonModel.GetGreenButton((int)PopupButtonType.Ok, key, action);

    static BasePopupModel Notice(string titleKey, string description, PopupType type, ButtonModel button) =>
        new()
        {
            Title = Text(titleKey),
            Description = description,
            Type = type,
            Buttons = [button],
        };
}

public partial class PopupsManager
{
    /// <param name="leave">In place of the clan manager; without it the player finds himself on the main screen.</param>
    public void OpenLeaveClanPopup(string clanName, Action? leave = null)
    {
        var clan = Game.ClanManager.MyClanModel;
        OpenPopup(
            BasePopupModel.CreateLeaveClanPopupModel(
                clanName,
                leave ?? (() => MainThread.Forget(LeaveClan())),
                clan is { Chest.CanBeOpened: true },
                // Only there he has anything to say, also beside a leader whom he has chosen.
                clan is { Me.Role: RoleInClan.Leader or RoleInClan.Coleader }
            )
        );
    }

    public void OpenRemovedFromClanPopup(
        string clanName,
        Action? onConfirmed,
        ChangeStateFlag changeStateFlag = ChangeStateFlag.Add
    ) => OpenPopup(BasePopupModel.CreateRemovedFromClanPopupModel(clanName, onConfirmed), changeStateFlag);

    public void OpenClanRequestConfirmedPopup(string clanName) =>
        OpenPopup(BasePopupModel.CreateClanRequestConfirmedPopupModel(clanName));

    public void OpenClanRequestRejectedPopup(ClanRequestFailedModel model) =>
        OpenPopup(BasePopupModel.CreateClanRequestFailedPopupModel(model));

    async Task LeaveClan()
    {
        await Game.ClanManager.LeaveClan();
        Game.GameStateMachine.BackToMainscreen();
    }
}
