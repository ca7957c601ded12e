using Tarnhook.Features.Account;
using Tarnhook.Features.Messages;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public AccountManager AccountManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Account
{
    /// <summary>
    /// The player's account. The server may know it by a name of some other service too; when that name belongs to two
    /// accounts, the player says which one he goes on with.
    /// </summary>
    public sealed partial class AccountManager : AbstractRequestGameManager
    {
        LinkedAccountInfoReply? lastAccountInfoReply;
        AccountController? controller;

        /// <summary>The account can be found again from another machine.</summary>
        public OrderedDelegate<bool> accountLinkedChanged { get; } = new();

        public OrderedDelegate<bool> socialLoginChanged { get; } = new();

        /// <summary>Name, level, trophies and number of the player, for services that ask who has a problem.</summary>
        public OrderedDelegate<IReadOnlyDictionary<string, string>> tagsAvailable { get; } = new();

        /// <summary>Two accounts claim the same name.</summary>
        public OrderedDelegate<AccountLinkMessage> LinkAccount { get; } = new();

        public bool IsAccountLinked
        {
            get;
            private set
            {
                if (field == value)
                    return;
                field = value;
                accountLinkedChanged.Invoke(value);
            }
        }

        /// <summary>The other service has told who the player is there.</summary>
        public bool IsSocialLogged
        {
            get;
            private set
            {
                if (field == value)
                    return;
                field = value;
                socialLoginChanged.Invoke(value);
            }
        }

        public bool Authenticated => controller is { Authenticated: true };

        /// <inheritdoc cref="AccountController.Platform"/>
        public LoginPlatform? Platform => controller?.Platform;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            LinkAccount.Add(Game.MessagesManager.AddMessage);
            Register<LinkedAccountInfoReply>(OnLinkedAccountInfo);
            Register<AccountLinkReply>(_ => IsAccountLinked = true);
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            if (controller is not null)
                return;
            controller = AccountsControllersFactory.Create(Game);
            controller.Init();
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            controller?.Destroy();
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (playerInfo.generalInfo is { } general)
                tagsAvailable.Invoke(
                    new Dictionary<string, string>
                    {
                        ["name"] = general.name ?? "",
                        ["level"] = $"{general.level}",
                        ["trophies"] = $"{Game.PlayerManager.Player.Profile.Trophies}",
                        ["playerId"] = PlayerManager.PlayerId ?? "",
                    }
                );
        }

        /// <inheritdoc cref="AccountController.AuthenticateSocial"/>
        public void AuthenticateSocial(bool silent, bool force)
        {
            if (force || !Authenticated)
                controller?.AuthenticateSocial(silent, force);
            else
                controller?.OnSocialAuthenticated(true);
        }

        /// <summary>The player leaves the other service; his account here stays as it is.</summary>
        public void LogOut(Action<bool>? onFinish = null)
        {
            lastAccountInfoReply = null;
            // He wants to be asked for it, not to be signed in by himself.
            Game.PlayerPreferencesManager.Preferences.CancelledSocialLogin = true;
            if (Authenticated)
                controller!.Logout(onFinish);
            else
                onFinish?.Invoke(true);
        }

        public void OnLogoutSuccess()
        {
            (IsAccountLinked, IsSocialLogged) = (false, false);
            lastAccountInfoReply = null;
        }

        /// <summary>Keeps the progress of this account under the other name, also when that had one before.</summary>
        public void ConnectSocial()
        {
            if (lastAccountInfoReply is not { } known)
                return;
            if (known.authIdSpecified && known.authId != NativeManager.GetAuthId())
                Game.PopupsManager.OpenAccountAlertPopupFromManager(
                    AccountAlertModel.Create(known.playerLevel, known.playerName, true),
                    DoConnectSocial
                );
            else
                DoConnectSocial();
        }

        /// <summary>Asks the player twice whether he means it.</summary>
        public void AskToDelete() => Game.PopupsManager.OpenDeleteAccountPopup(DeleteAccount);

        /// <summary>The key goes last: while the server has the account, nobody else can open it.</summary>
        public void DeleteAccount()
        {
            Game.ConnectionManager.SendData(new DeleteAccountNotification());
            // A maker who plays as somebody else keeps his own.
            if (Game.ConfigManager.ForcedAuth is null)
                NativeManager.ForgetAuthId();
            Game.PlayerManager.ForgetPlayer();
            Prefs.Flush();
        }

        /// <summary>Ties the name of the other service to the account that is played now.</summary>
        public void DoConnectSocial()
        {
            if (lastAccountInfoReply is { } known)
                Game.ConnectionManager.SendData(
                    new AccountLinkRequest
                    {
                        socialId = known.socialId,
                        socialPlatform = known.socialPlatform,
                        signature = known.signature,
                        authId = NativeManager.GetAuthId(),
                    }
                );
        }

        /// <param name="isNewPlayer">The player goes on with the other account.</param>
        public void DoConnectSocial(bool isNewPlayer)
        {
            if (!isNewPlayer)
            {
                DoConnectSocial();
                LogOut();
            }
            else if (lastAccountInfoReply is { authId.Length: > 0 } known)
            {
                NativeManager.SetAuthId(known.authId);
                Game.Restart("social_login");
            }
        }

        void OnLinkedAccountInfo(LinkedAccountInfoReply reply)
        {
            if (
                lastAccountInfoReply is { } before
                && (before.authId, before.socialId, before.socialPlatform)
                    == (reply.authId, reply.socialId, reply.socialPlatform)
            )
                return;
            lastAccountInfoReply = reply;
            IsSocialLogged = true;
            if (!reply.socialIdSpecified)
                return;
            IsAccountLinked = reply.authIdSpecified && reply.authId == NativeManager.GetAuthId();
            if (!reply.authIdSpecified)
                DoConnectSocial();
            else if (!IsAccountLinked)
                LinkAccount.Invoke(new(AccountAlertModel.Create(reply.playerLevel, reply.playerName, false)));
        }
    }

    /// <summary>Asks which of two accounts the player goes on with.</summary>
    public sealed class AccountLinkMessage(AccountAlertModel model) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.ACCOUNT_LINK;
        public override bool RemoveAllPreviousMessages => true;

        public override void ShowMessage(Game game) =>
            game.PopupsManager.OpenAccountAlertPopupFromMessages(model, game.AccountManager.DoConnectSocial);

        /// <summary>At once, above the settings; so it need not wait for the main screen any more.</summary>
        public void ShowMessageFromPlayerSettings(Game game)
        {
            game.PopupsManager.OpenAccountAlertPopupFromMessages(
                model,
                game.AccountManager.DoConnectSocial,
                ChangeStateFlag.Add
            );
            game.MessagesManager.DequeueMessage(message => message.Type == Type);
        }
    }
}
