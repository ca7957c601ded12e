/*
 * Turns each reward that support gives into a message for the player. OnTolvaneGiftClaimed builds
 * the rewards from the server's message, gives them their title and passes them through
 * onRewardReceived, on which MessagesManager takes them in and TolvaneSurveyManager checks whether
 * they are the thanks for an answer.
 */
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Support;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public TolvaneManager TolvaneManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Support
{
    /// <summary>Hands over what support gives, with a word beside it.</summary>
    public sealed class TolvaneManager : AbstractRequestGameManager
    {
        const string TOLVANE_GIFT_REWARD_TITLE = "tolvaneGiftRewardTitle";
        const string TOLVANE_GIFT_REWARD_SUBTITLE = "tolvaneGiftRewardSubtitle";

        public OrderedDelegate<TolvaneGiftMessage> onRewardReceived { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            onRewardReceived.Add(Game.MessagesManager.AddMessage);
            Register<TolvaneGivenRewardMessage>(OnTolvaneGiftClaimed);
        }

        /// <summary>Each has a window of its own.</summary>
        void OnTolvaneGiftClaimed(TolvaneGivenRewardMessage message)
        {
            // Two rewards in one message make two gifts, both titled with the same words from
            // support; a missing word becomes an empty one.
            foreach (var reward in message.rewards)
            {
                var gift = Game.RewardManager.Create(reward);
                gift.OverrideTitle(
                    GiftCodeManager.ProcessMessage(TOLVANE_GIFT_REWARD_TITLE, message.message ?? ""),
                    Phrasel.GetPhrasel(TOLVANE_GIFT_REWARD_SUBTITLE)
                );
                // Invoked after the title is set, so that listeners get the finished gift.
                onRewardReceived.Invoke(new(gift));
            }
        }
    }

    /// <summary>Something from support.</summary>
    public sealed class TolvaneGiftMessage(ClaimableRewardModel? reward) : AsynchronousClaimableMessage(reward)
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.TOLVANE_GIFT;
    }
}
