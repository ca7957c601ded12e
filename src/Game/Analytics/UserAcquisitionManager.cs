using Tarnhook.Analytics;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public UserAcquisitionManager UserAcquisitionManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Analytics
{
    /// <summary>Starts the services outside as soon as it is known who plays, and follows the links that they bring.</summary>
    public sealed class UserAcquisitionManager : AbstractGameManager
    {
        public override void OnCreated()
        {
            base.OnCreated();
            DeeplinkService.Listen();
            UserAcquisitionService.SetupFirebase(DoNothing);
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.PlayerManager.login += OnLogin;
        }

        public override void OnGameStopped()
        {
            Game.PlayerManager.login -= OnLogin;
            base.OnGameStopped();
        }

        void OnLogin(string playerId, LoginReply reply)
        {
            DeeplinkService.OpenQueue(link => Game.DeeplinkManager.Follow(link));
            UserAcquisitionService.Initialize($"{reply.playerNumber}");
            Game.SplashScreenManager.RegisterOnLoadingComplete(static () => new StopwatchLoadingEvent().Send());
        }
    }
}
