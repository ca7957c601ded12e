using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>Two players of whom one will be gone.</summary>
public sealed class AccountAlertModel : IModel
{
    AccountAlertModel() { }

    public int OtherPlayerLevel { get; private init; }
    public string OtherPlayerName { get; private init; } = "";
    public int ThisPlayerLevel { get; private set; }
    public string ThisPlayerName { get; private set; } = "";
    public bool OnlySaveStateToSocial { get; private init; }

    public static AccountAlertModel Create(
        int otherPlayerLevel,
        string otherPlayerName,
        int thisPlayerLevel,
        string thisPlayerName,
        bool onlySaveStateToSocial
    ) =>
        new()
        {
            OtherPlayerLevel = otherPlayerLevel,
            OtherPlayerName = otherPlayerName,
            ThisPlayerLevel = thisPlayerLevel,
            ThisPlayerName = thisPlayerName,
            OnlySaveStateToSocial = onlySaveStateToSocial,
        };

    public static AccountAlertModel Create(int otherPlayerLevel, string otherPlayerName, bool onlySaveStateToSocial) =>
        Create(otherPlayerLevel, otherPlayerName, 0, "", onlySaveStateToSocial);

    /// <exception cref="ArgumentException">There is no such player.</exception>
    public void SetThisPlayer(string profileName, int profileLevel)
    {
        if (string.IsNullOrEmpty(profileName))
            throw new ArgumentException("Profile name cannot be null or empty", nameof(profileName));
        if (profileLevel < 0)
            throw new ArgumentOutOfRangeException(nameof(profileLevel), "Profile level cannot be negative");
        (ThisPlayerName, ThisPlayerLevel) = (profileName, profileLevel);
    }
}

public enum StandaloneAccountPlatform
{
    Mobile = 0,
    Standalone = 1,
}

/// <summary>An account that the player may go on with.</summary>
public sealed record StandaloneAccountLinkAccountModel(
    int Index,
    long PlayerId,
    StandaloneAccountPlatform Platform,
    string Name,
    int Level,
    long PowerScore
);

public sealed record StandaloneAccountLinkModel(IReadOnlyList<StandaloneAccountLinkAccountModel> Accounts) : IModel;

public partial class BasePopupModel
{
    public static BasePopupModel CreateDeleteAccountPopupModel(Action onDeleteAccountClicked)
    {
        var proceed = ButtonModel.GetRedButton(
            (int)PopupButtonType.Ok,
            "delete_account_proceed_button",
            onDeleteAccountClicked
        );
        proceed.BackToPreviousStateOnClick = false;
        return With(DynamicContentType.DeleteAccount, "deleteAccount", PopupType.Critical, LossButtons(proceed));
    }

    public static BasePopupModel CreateDeleteAccountConfirmationPopupModel(
        Action<IDynamicSimplePopupElement, int> onDeleteConfirm
    )
    {
        var isMeant = new UpdatableModel<bool>(false);
        var confirm = ButtonModel.GetRedButton((int)PopupButtonType.Ok, "delete_account_proceed_button");
        (confirm.ClickActionWithDynamicElement, confirm.IsReady) = (onDeleteConfirm, isMeant);
        return With(
            DynamicContentType.DeleteAccountConfirm,
            "deleteAccount",
            PopupType.Critical,
            LossButtons(confirm),
            isMeant
        );
    }

    public static BasePopupModel CreateAccountAlertPopupModel(AccountAlertModel accountAlertModel) =>
        With(
            DynamicContentType.AccountAlert,
            accountAlertModel.OnlySaveStateToSocial ? "syncWindow_title" : "gameCenterLoginPopupTitle",
            PopupType.Info,
            Choices(),
            accountAlertModel
        );

    public static BasePopupModel CreateStandaloneAccountLinkPopupModel(
        StandaloneAccountLinkModel standaloneAccountModel
    ) =>
        With(
            DynamicContentType.StandaloneAccountLink,
            "standalone_account_link_header",
            PopupType.Critical,
            Choices(),
            // The first button goes on with that of the phone, the second with the other one.
            new StandaloneAccountLinkModel([.. standaloneAccountModel.Accounts.OrderBy(account => account.Platform)])
        );

    public static BasePopupModel CreateGoogleAccountLoginRefuseConfirmPopupModel(Action onConfirm) =>
        With(
            DynamicContentType.GoogleAccountLoginRefuseConfirm,
            "",
            PopupType.Critical,
            [Ok("googleAccountLoginConfirm", onConfirm)],
            canClose: true
        );

    public static BasePopupModel CreateExternalLinkAccountPopupModel(Action onClick) =>
        With(
            DynamicContentType.ExternalLinkAccount,
            "external_account_link_header",
            PopupType.Info,
            [Ok("external_account_link_button", onClick)]
        );

    public static BasePopupModel CreateInAppPurchaseRestoreTransactionPopupModel() =>
        With(
            DynamicContentType.InAppPurchaseRestoreTransaction,
            "in_app_purchase_restore_transactions_header",
            PopupType.Dialog,
            [Ok("external_account_link_button", null)]
        );

    static List<ButtonModel> Choices() =>
        [
            ButtonModel.GetGreenButton((int)PopupButtonType.FirstOption, "choose"),
            ButtonModel.GetGreenButton((int)PopupButtonType.SecondOption, "choose"),
        ];

    static BasePopupModel With(
        DynamicContentType content,
        string titleKey,
        PopupType type,
        List<ButtonModel>? buttons,
        IModel? model = null,
        bool canClose = false
    ) =>
        new()
        {
            Title = titleKey.Length > 0 ? Text(titleKey) : "",
            Description = "",
            Type = type,
            Buttons = buttons,
            ShowCloseButton = canClose,
            DynamicContent = new(content, model),
        };
}

public partial class PopupsManager
{
    /// <summary>Warns, has the player type a word, deletes, and begins anew.</summary>
    /// <param name="delete">In place of the account manager.</param>
    public void OpenDeleteAccountPopup(Action? delete = null) =>
        OpenPopup(
            BasePopupModel.CreateDeleteAccountPopupModel(() =>
                OpenPopup(
                    BasePopupModel.CreateDeleteAccountConfirmationPopupModel(
                        (element, id) =>
                            OnDeleteAccountConfirmed(element, id, delete ?? Game.AccountManager.DeleteAccount)
                    ),
                    ChangeStateFlag.Replace
                )
            )
        );

    /// <summary>The result is the player's choice: the first or the second option.</summary>
    public SimpleCriticalPopupState SimplePopupStateForAlertAccount(
        AccountAlertModel accountAlertModel,
        ChangeStateFlag changeStateFlag
    )
    {
        var profile = Game.PlayerManager.Player.Profile;
        accountAlertModel.SetThisPlayer(profile.Name, profile.Level);
        return OpenCritical(BasePopupModel.CreateAccountAlertPopupModel(accountAlertModel), changeStateFlag);
    }

    /// <param name="connect">In place of the account manager: told whether the player goes on as the second one.</param>
    public void OpenAccountAlertPopupFromMessages(
        AccountAlertModel accountAlertModel,
        Action<bool>? connect = null,
        ChangeStateFlag changeStateFlag = ChangeStateFlag.Replace
    ) =>
        SimplePopupStateForAlertAccount(accountAlertModel, changeStateFlag)
            .WaitForResultAsync(result =>
                (connect ?? Game.AccountManager.DoConnectSocial)(result == PopupButtonType.SecondOption)
            );

    /// <param name="connect">In place of the account manager: only when the player chooses the second one.</param>
    public void OpenAccountAlertPopupFromManager(AccountAlertModel accountAlertModel, Action? connect = null) =>
        SimplePopupStateForAlertAccount(accountAlertModel, ChangeStateFlag.Replace)
            .WaitForResultAsync(result =>
            {
                if (result == PopupButtonType.SecondOption)
                    (connect ?? Game.AccountManager.DoConnectSocial)();
            });

    /// <param name="choose">Not called when the player chooses none.</param>
    public void OpenStandaloneAccountLinkPopup(
        StandaloneAccountLinkModel standaloneAccountModel,
        Action<StandaloneAccountPlatform> choose,
        ChangeStateFlag changeStateFlag = ChangeStateFlag.Add
    ) =>
        OpenPopup(BasePopupModel.CreateStandaloneAccountLinkPopupModel(standaloneAccountModel), changeStateFlag)
            .WaitForResultAsync(result =>
            {
                if (result == PopupButtonType.FirstOption)
                    choose(StandaloneAccountPlatform.Mobile);
                else if (result == PopupButtonType.SecondOption)
                    choose(StandaloneAccountPlatform.Standalone);
            });

    /// <param name="reload">The game begins anew with the account that is linked now.</param>
    public void OpenExternalLinkAccountPopup(bool reload) =>
        OpenPopup(
            BasePopupModel.CreateExternalLinkAccountPopupModel(() =>
            {
                if (reload)
                    Game.Restart("Accounts Linked");
            }),
            ChangeStateFlag.Replace
        );

    /// <param name="openSettings">Where the player can try again; without it that is his settings.</param>
    public void OpenGoogleAccountLoginRefusePopup(Action? openSettings = null) =>
        OpenPopup(
            BasePopupModel.CreateGoogleAccountLoginRefuseConfirmPopupModel(
                openSettings ?? Game.PlayerManager.OpenPlayerSettingsWindow
            ),
            ChangeStateFlag.Replace
        );

    public void OpenInAppPurchaseRestoreTransaction() =>
        OpenPopup(BasePopupModel.CreateInAppPurchaseRestoreTransactionPopupModel(), ChangeStateFlag.Replace);

    void OnDeleteAccountConfirmed(IDynamicSimplePopupElement? element, int id, Action delete)
    {
        if (element is not DeleteAccountConfirmationElement typed)
        {
            Log.Error("DeleteAccountElement is null.");
            return;
        }
        if (id != (int)PopupButtonType.Ok || !typed.IsMeant)
            return;
        delete();
        OpenPopup(
                BasePopupModel.CreateOkPopupModel(
                    Text("deleteAccount"),
                    Text("delete_account_popup_result"),
                    PopupType.Critical,
                    "delete_account_reload_button"
                ),
                ChangeStateFlag.Replace
            )
            .WaitForResultAsync(_ => MainThread.Forget(BeginAnew()));
    }

    async Task BeginAnew()
    {
        // Nobody has the key any more: what does not reach the server now never will.
        await Game.ConnectionManager.Settle();
        Game.Restart("Account deleted");
    }
}
