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
    public sealed class AccountManager : AbstractRequestGameManager
    {
        LinkedAccountInfoReply? lastAccountInfoReply;

        /// <summary>The account can be found again from another machine.</summary>
        public OrderedDelegate<bool> accountLinkedChanged { get; } = new();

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

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            if (Game is null)
                return;
            LinkAccount.Add(Game.MessagesManager.AddMessage);
            Register<LinkedAccountInfoReply>(OnLinkedAccountInfo);
            Register<AccountLinkReply>(_ => IsAccountLinked = true);
        }

        /// <summary>Asks the player twice whether he means it.</summary>
        public void AskToDelete() => Game.PopupsManager.OpenDeleteAccountPopup(DeleteAccount);

        /// <summary>The key goes last: while the server has the account, nobody else can open it.</summary>
        public void DeleteAccount()
        {
            Game.ConnectionManager.SendData(new DeleteAccountNotification());
            NativeManager.ForgetAuthId();
            PlayerManager.ForgetCachedPlayerNumber();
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
                DoConnectSocial();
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
    }
}
