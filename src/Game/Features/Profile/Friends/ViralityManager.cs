using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Status = Tarnhook.Protocol.ReferralCodeClaimedNotification.OperationStatus;

namespace Tarnhook
{
    public partial class Game
    {
        public ViralityManager ViralityManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Profile
{
    /// <summary>The player's own code, and that of whoever has brought him here.</summary>
    public sealed class ViralityModel : UpdatableModel
    {
        /// <summary>Empty until the server has given one.</summary>
        public string ReferralCode { get; private set; } = "";
        public bool HasReferralCode => ReferralCode.Length > 0;

        /// <summary>Out of a link or a letter: the player only has to press.</summary>
        public string InvitingReferralCode { get; set; } = "";

        /// <summary>The player has named who has brought him.</summary>
        public bool IsReferralClaimed { get; private set; }

        public void Update(ViralityInfo info)
        {
            if (info.referralCodeSpecified)
                ReferralCode = info.referralCode;
            IsReferralClaimed = info.invitingPlayerIdSpecified;
            NotifyChanged();
        }

        public void SetReferralClaimed()
        {
            IsReferralClaimed = true;
            NotifyChanged();
        }
    }

    /// <summary>Brings players to each other by codes, and pays whoever has come by one.</summary>
    public sealed class ViralityManager : AbstractRequestGameManager
    {
        const string TAG = "Friends";

        /// <summary>Always the same one; it changes.</summary>
        public ViralityModel ViralityModel { get; } = new();

        /// <summary>The server has looked at the code that was sent last.</summary>
        public OrderedDelegate<Status> ReferralCodeClaimed { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<ReferralCodeNotification>(_ => SendNotification(new SaveReferralCodeNotifiation()));
            Register<ReferralCodeClaimedNotification>(OnReferralCodeClaimed);
            Register<InvitationAcceptedNotification>(_ => OnInvitationAccepted());
            Register<ViralityFriendProgressNotification>(_ =>
                SendNotification(new ViralityRefreshFriendsProgressNotification())
            );
            Game.DeeplinkManager.ReferralCodeRead.Add(OnReferralCodeRead);
            Game.ShortcutManager.AddOpener(ShortcutType.VIRALITY, _ => OpenViralityPopup());
            Game.MainScreenWindowManager.AddPlank(() =>
                LiveContent.ViralitySettings is { Enabled: true, ShowHamburgerButton: true }
                    ? new(Door.Menu, "friends.bring", "friends", () => OpenViralityPopup())
                    {
                        Lock = LockFeatureType.OFFER_PACK,
                    }
                    : null
            );
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (playerInfo.viralityInfo is { } info)
                ViralityModel.Update(info);
        }

        /// <returns>False where nobody can be invited.</returns>
        public bool OpenViralityPopup(ChangeStateFlag flag = ChangeStateFlag.Add)
        {
            if (LiveContent.ViralitySettings.Enabled)
                Game.GameStateMachine.ChangeState<ViralityPopupState, ViralityModel>(ViralityModel, flag);
            return LiveContent.ViralitySettings.Enabled;
        }

        /// <summary>The player only has to press.</summary>
        public void OpenWith(string code)
        {
            ViralityModel.InvitingReferralCode = code;
            OpenViralityPopup();
        }

        /// <summary>The answer comes as <see cref="ReferralCodeClaimed"/>.</summary>
        public void AcceptInvitation(string code)
        {
            if (string.IsNullOrWhiteSpace(code))
                return;
            Log.Info("[Virality] Sending code: " + code, TAG);
            SendNotification(new ClaimReferralCodeNotification { referralCode = code.Trim() });
        }

        /// <summary>A few words with the player's code and a link that brings it along.</summary>
        public void Share()
        {
            var code = ViralityModel.ReferralCode;
            Game.NativeManager.ShareText(
                Phrasel.GetPhrasel("virality_share_topic"),
                Phrasel
                    .GetPhrasel("virality_share_text")
                    .Replace("{referralCode}", code)
                    .Replace("{link}", DeeplinkManager.LinkWithCode(code))
            );
            SendNotification(new ViralInviteButtonClickedMessage());
        }

        void OnReferralCodeRead(string code)
        {
            if (code == ViralityModel.ReferralCode)
            {
                Game.ToastManager.ShowTextToast("friends.ownLink");
                return;
            }
            ViralityModel.InvitingReferralCode = code;
            Game.MessagesManager.AddMessage(new OpenViralityWindowMessage(code));
        }

        void OnInvitationAccepted()
        {
            Game.ToastManager.ShowNews("friends.guest");
            SendNotification(new RefreshViralityProgressNotification());
        }

        void OnReferralCodeClaimed(ReferralCodeClaimedNotification message)
        {
            ReferralCodeClaimed.Invoke(message.status);
            if (message.status == Status.FRIEND_ADDED_SUCCESSFULLY)
                MainThread.Forget(Claim());
        }

        async Task Claim()
        {
            var reply = await AskUntilAnswered<ClaimReferralCodeReply>(new ClaimReferralCodeRequest());
            ViralityModel.SetReferralClaimed();
            if (ClaimableRewardModel.Create(reply.reward) is not { } reward)
            {
                Log.Info("Referral claimed without reward. Showing popup message.", TAG);
                Game.PopupsManager.OpenOkPopup("referral_code_claimed", "referral_code_claimed_description");
                return;
            }
            reward.OverrideTitle(
                Phrasel.GetPhrasel("virality_reward_window_title"),
                Phrasel.GetPhrasel("virality_reward_window_description")
            );
            Game.ClaimableRewardManager.ClaimReward(reward);
        }
    }

    /// <summary>A link has brought a code: the player sees it, and what it is worth.</summary>
    public sealed class OpenViralityWindowMessage(string referralCode) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.OPEN_VIRALITY_WINDOW;
        public override bool RemoveAllPreviousMessages => true;
        public string ReferralCode => referralCode;

        public override void ShowMessage(Game game)
        {
            if (!game.ViralityManager.OpenViralityPopup(ChangeStateFlag.Replace))
                game.PopupsManager.OpenOkPopup(
                    "virality_feature_disabled_title",
                    "virality_feature_disabled_description",
                    ChangeStateFlag.Replace
                );
        }
    }
}
