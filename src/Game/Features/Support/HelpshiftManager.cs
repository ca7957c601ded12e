using Tarnhook.Content;
using Tarnhook.Features.Support;
using Tarnhook.Features.Tutorials;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public HelpshiftManager HelpshiftManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Support
{
    /// <summary>Where the player finds help. A server may have shut him out from support: then he reads a page of its own.</summary>
    public sealed class HelpshiftManager : AbstractRequestGameManager
    {
        bool isUserBanned;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.PlayerManager.login += OnLogin;
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Game.PlayerManager.login -= OnLogin;
        }

        void OnLogin(string playerId, LoginReply reply) => MainThread.Forget(AskForBan());

        async Task AskForBan() =>
            isUserBanned |= (
                await AskUntilAnswered<PlayerBanOnHelpshiftInfoReply>(new PlayerBanOnHelpshiftInfoRequest())
            ).isBanned;

        public void ShowFAQs()
        {
            if (!OpenPageOfBanned() && LiveContent.GetFeatureTutorialWindowContentModel("how_to_play") is { } help)
                Game.GameStateMachine.ChangeState<FeatureTutorialWindowState, FeatureTutorialWindowContentModel>(help);
        }

        /// <returns>False for a player who may talk to support.</returns>
        public bool OpenPageOfBanned()
        {
            if (isUserBanned)
                Helper.OpenURL(Config.HelpshiftFaqUrl);
            return isUserBanned;
        }
    }
}
