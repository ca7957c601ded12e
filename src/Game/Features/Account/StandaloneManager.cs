using Tarnhook.Features.Account;
using Tarnhook.Features.Messages;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public StandaloneManager StandaloneManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Account
{
    /// <summary>A server may know the player from a phone as well: then he says which of both accounts he goes on with.</summary>
    public sealed class StandaloneManager : AbstractRequestGameManager
    {
        const string TAG = "StandaloneManager";

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<StandaloneRegistrationRequestNotification>(_ =>
                Log.Info("Requesting Standalone Registration...", TAG)
            );
            Register<StandaloneRegistrationInfoNotification>(_ =>
                Log.Info("Requesting Standalone Registration info...", TAG)
            );
            Register<StandaloneAccountLinkingNotification>(OnAccountLinking);
            Register<StandaloneAccountLinkedNotification>(_ =>
                Game.PopupsManager.OpenExternalLinkAccountPopup(reload: true)
            );
        }

        /// <summary>For whoever has a form to fill in: the player has done so.</summary>
        public void MarkRegistered()
        {
            Log.Info("Marking Standalone registration...", TAG);
            SendNotification(new StandaloneMarkRegisteredRequest());
        }

        void OnAccountLinking(StandaloneAccountLinkingNotification message) =>
            Game.MessagesManager.AddMessage(
                new StandaloneAccountLinkWindowMessage(
                    new([
                        .. message.accounts.Select(
                            (account, index) =>
                                new StandaloneAccountLinkAccountModel(
                                    index,
                                    account.playerId,
                                    account.platform.Named<StandaloneAccountPlatform>(),
                                    account.name,
                                    account.level,
                                    account.powerScore
                                )
                        ),
                    ])
                )
            );

        /// <summary>He goes on with that of the phone, or with this one, on both.</summary>
        public void ChooseAccount(StandaloneAccountPlatform platform)
        {
            var choice = platform.Named<StandaloneAccountChoice.StandaloneAccountChoicePlatform>();
            SendNotification(
                new StandaloneAccountChooseRequest
                {
                    choices =
                    {
                        new() { accountIndex = 0, platform = choice },
                        new() { accountIndex = 1, platform = choice },
                    },
                }
            );
        }
    }

    /// <summary>Asks which account the player goes on with.</summary>
    public sealed class StandaloneAccountLinkWindowMessage(StandaloneAccountLinkModel model) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.STANDALONE_ACCOUNT_LINK_WINDOW;

        public override void ShowMessage(Game game) =>
            game.PopupsManager.OpenStandaloneAccountLinkPopup(
                model,
                game.StandaloneManager.ChooseAccount,
                ChangeStateFlag.Replace
            );
    }
}
