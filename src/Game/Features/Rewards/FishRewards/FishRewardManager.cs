using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public FishRewardManager FishRewardManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Rewards
{
    /// <summary>Hears of rewards that come in the midst of fishing, so that they are shown on the main screen.</summary>
    public sealed class FishRewardManager : AbstractRequestGameManager
    {
        /// <summary>A reward that is ready to be shown.</summary>
        public OrderedDelegate<AsynchronousMessage> RewardGiven { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<GivenFishRewardMessage>(OnGivenFishRewardMessage);
        }

        public void OnGivenFishRewardMessage(GivenFishRewardMessage message)
        {
            if (message.rewards is { } record)
                RewardGiven.Invoke(new FishRewardMessage(Game.RewardManager.Create(record), message.fishId));
        }
    }
}
