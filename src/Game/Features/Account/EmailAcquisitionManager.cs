using Tarnhook.Content;
using Tarnhook.Features.Account;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public EmailAcquisitionManager EmailAcquisitionManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Account
{
    /// <summary>
    /// A server that can write letters may ask for the player's address, and then whether they arrive. It alone judges both.
    /// </summary>
    public sealed partial class EmailAcquisitionManager : AbstractRequestGameManager
    {
        /// <summary>There is nothing to ask.</summary>
        public UpdatableModel<bool> IsEmailVerified { get; } = new(false);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<ShowGetEmailWindowMessage>(_ => Game.MessagesManager.AddMessage(new GetEmailWindowMessage()));
            Register<ShowVerifyWindowRequest>(_ => Game.MessagesManager.AddMessage(new GetEmailVerifyWindowMessage()));
            Game.MainScreenWindowManager.AddPlank(() =>
                LiveContent.Settings.EmailAcquisitionSettings.ShowEmailCollectionButton && !IsEmailVerified.Value
                    ? new(Door.Menu, "email.menu", "inbox", () => SendRequestForEmailWindow())
                    : null
            );
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (playerInfo.emailVerifiedSpecified)
                IsEmailVerified.Value = playerInfo.emailVerified;
        }

        public async Task<bool> SendEmail(string email) =>
            (await SendRequest<AddPlayersEmailReply>(new AddPlayersEmailRequest { email = email })).isValid;

        /// <summary>Done when the player has taken what it brings.</summary>
        public async Task<bool> SendVerifyCode(string code)
        {
            var reply = await SendRequest<VerifyEmailReply>(new VerifyEmailRequest { verificationCode = code });
            if (reply is { isValid: true, reward: { } reward })
                await Game.ClaimableRewardManager.ClaimRewardAsync(Game.RewardManager.Create(reward), autoClaim: false);
            return reply.isValid;
        }

        /// <summary>The server may take this as a good moment to ask.</summary>
        public void SendPlayerProfileEntryNotification()
        {
            if (!IsEmailVerified.Value)
                SendNotification(new PlayerProfiledOpenedRequest());
        }

        public void SendRequestForEmailWindow() => SendNotification(new ShowEmailCollectionWindowRequest());
    }

    /// <summary>Asks for the address.</summary>
    public sealed class GetEmailWindowMessage()
        : AsynchronousPopupMessage<AcquireEmailPopupState, AcquireEmailPopupModel>(new(AcquisitionState.ACQUIRE))
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.GET_PLAYER_EMAIL;
        public override bool RemoveAllPreviousMessages => true;
    }

    /// <summary>Asks for the word that was sent there.</summary>
    public sealed class GetEmailVerifyWindowMessage()
        : AsynchronousPopupMessage<AcquireEmailPopupState, AcquireEmailPopupModel>(new(AcquisitionState.CONFIRM))
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.GET_PLAYER_EMAIL_VERIFY_CODE;
        public override bool RemoveAllPreviousMessages => true;
    }
}
