using Tarnhook.Features.Messages;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public LevelManager LevelManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Player
{
    /// <summary>Hears of new levels, so that each is celebrated when there is time.</summary>
    public class LevelManager : AbstractRequestGameManager
    {
        /// <summary>A new level with its reward, ready to be shown.</summary>
        public OrderedDelegate<AsynchronousMessage> LevelUp { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<LevelUpMessage>(OnLevelUp);
        }

        public void OnLevelUp(LevelUpMessage message)
        {
            if (Game.RewardManager.SilentAutoClaimMode)
                Game.RewardManager.SilentAutoClaim(message.reward);
            else
                LevelUp.Invoke(
                    new LevelUpAsynchronousMessage(
                        new(message, message.reward is { } reward ? Game.RewardManager.Create(reward) : null)
                    )
                );
        }
    }
}
