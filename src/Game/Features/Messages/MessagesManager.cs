using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public MessagesManager MessagesManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Messages
{
    /// <summary>
    /// What must reach the player at a calm moment waits here: a new level, an open water, a reward. The main screen
    /// shows it, one after another. A feature hands over its own with <see cref="AddMessage"/>.
    /// </summary>
    public class MessagesManager : AbstractGameManager
    {
        /// <summary>One of each is enough.</summary>
        static readonly AsynchronousMessageType[] oneTimeMessages =
        [
            AsynchronousMessageType.RATE_US,
            AsynchronousMessageType.CHANGE_NAME,
        ];

        /// <summary>All that wait are shown as one.</summary>
        static readonly AsynchronousMessageType[] messagesToCombine = [AsynchronousMessageType.FISH_REWARD];

        /// <summary>What an event has brought that is over.</summary>
        static readonly AsynchronousMessageType[] prizes =
        [
            AsynchronousMessageType.CHAMPIONSHIP,
            AsynchronousMessageType.CHALLENGE_REWARD,
            AsynchronousMessageType.SHORT_EVENT_CLAIM_REWARD,
            AsynchronousMessageType.CLAN_EVENT_CLAIM_REWARD,
        ];

        /// <summary>They tell of something that the main screen shows as well.</summary>
        static readonly AsynchronousMessageType[] news =
        [
            AsynchronousMessageType.END_DUEL_SEASON,
            AsynchronousMessageType.VIP_TIER_PROMOTION,
            AsynchronousMessageType.VIP_TIER_DEMOTION,
            AsynchronousMessageType.HAPPY_HOURS_POPUP,
            AsynchronousMessageType.MAINSCREEN_POPUP,
        ];

        /// <summary>Questions stop nobody: they lie in the player's post until he has time.</summary>
        static readonly AsynchronousMessageType[] questions =
        [
            AsynchronousMessageType.TOLVANE_SURVEY,
            AsynchronousMessageType.RATE_US,
        ];

        readonly List<AsynchronousMessage> messages = [];

        /// <summary>There is something new to show.</summary>
        public OrderedDelegate NewMessage { get; } = new();

        /// <summary>Comes before all others for as long as it answers with one, and is not kept in the queue.</summary>
        public Func<AsynchronousMessage?>? FirstOfAll { get; set; }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.LevelManager.LevelUp.Add(AddMessage);
            Game.FishRewardManager.RewardGiven.Add(AddMessage);
            Game.StarMeterManager.showTutorial.Add(AddMessage);
            Register<UnlockedFisheryMessage>(OnFisheryUnlocked);
            Game.MainScreenWindowManager.AddCheck(
                MainScreenCheck.Message,
                () => ShowIfAny(message => !news.Contains(message.Type) && !questions.Contains(message.Type))
            );
            Game.MainScreenWindowManager.AddCheck(
                MainScreenCheck.News,
                () => Peek(OfTypes(news)) is { } first && ShowIfAny(message => message == first)
            );
        }

        bool ShowIfAny(Predicate<AsynchronousMessage> predicate)
        {
            if (!HasMessage(predicate))
                return false;
            ShowMessages(predicate);
            return true;
        }

        /// <summary>A single one has a window of its own, which says more.</summary>
        public bool HasSeveralPrizes => messages.Count(OfTypes(prizes).Invoke) > 1;

        /// <summary>Takes them out, for a window that lists all rewards together.</summary>
        public IEnumerable<ClaimableRewardModel?> TakePrizes(Predicate<AsynchronousMessage>? predicate = null)
        {
            bool IsPrize(AsynchronousMessage each) => prizes.Contains(each.Type) && predicate?.Invoke(each) != false;
            while (DequeueMessage(IsPrize) is AsynchronousClaimableMessage prize)
                foreach (var reward in prize.Rewards)
                    yield return reward;
        }

        /// <summary>What the player is asked, for whoever shows his post.</summary>
        public IEnumerable<AsynchronousMessage> Questions =>
            messages.Where(message => questions.Contains(message.Type));

        public void AddMessage(AsynchronousMessage msg)
        {
            if (oneTimeMessages.Contains(msg.Type) && HasMessage(msg.Type))
                return;
            if (msg.RemoveAllPreviousMessages)
                messages.RemoveAll(each => each.Type == msg.Type);
            if (!messagesToCombine.Contains(msg.Type))
                messages.Insert(msg.ComesFirst ? 0 : messages.Count, msg);
            else if (messages.Find(each => each.Type == msg.Type) is CombinedAsynchronousMessage together)
                together.Add(msg);
            else
                messages.Add(new CombinedAsynchronousMessage(msg));
            // News of the server come after everything that the player has earned.
            if (messages.Find(each => each.Type == AsynchronousMessageType.MAINSCREEN_POPUP) is { } letter)
            {
                messages.Remove(letter);
                messages.Add(letter);
            }
            NewMessage.Invoke();
        }

        public bool HasMessage(params AsynchronousMessageType[] types) => HasMessage(OfTypes(types));

        /// <param name="predicate">None accepts every message.</param>
        public bool HasMessage(Predicate<AsynchronousMessage>? predicate) => Peek(predicate) is not null;

        /// <summary>Shows the messages, one after another, and returns to the window that is on top now.</summary>
        public void ShowMessages(Predicate<AsynchronousMessage>? predicate) =>
            Game.GameStateMachine.AddState<CheckForMessagesState>().Setup(predicate);

        public virtual void ShowMessagesOfTypes(params AsynchronousMessageType[] types) => ShowMessages(OfTypes(types));

        public void ShowMessagesOfTypeIfQueued(AsynchronousMessageType type)
        {
            if (HasMessage(type))
                ShowMessagesOfTypes(type);
        }

        /// <summary>
        /// What a fish has brought and nobody has told of yet. Whoever asks for it does: then it needs no window of its own.
        /// </summary>
        /// <param name="sources">What may have granted it.</param>
        public ClaimableRewardModel? TellFishReward(IEnumerable<string> sources)
        {
            var waiting = messages.OfType<CombinedAsynchronousMessage>().SelectMany(each => each.Messages);
            var next = waiting
                .OfType<FishRewardMessage>()
                .FirstOrDefault(each =>
                    each is { WasSeen: false, Reward: { } reward } && sources.Contains(reward.Source)
                );
            next?.WasSeen = true;
            return next?.Reward;
        }

        /// <summary>Takes what the window of the catch is showing. All else waits for the main screen.</summary>
        public void ClaimShown(Action onFinish)
        {
            if (
                DequeueMessage(OfTypes([AsynchronousMessageType.FISH_REWARD]))
                is not CombinedAsynchronousMessage { Messages: var waiting }
            )
                return;
            var rewards = waiting.OfType<FishRewardMessage>().ToLookup(each => each.IsTaken);
            foreach (var other in rewards[false])
                AddMessage(other);
            if (rewards.Contains(true))
                Game.ClaimableRewardManager.SilentClaim(rewards[true].Select(each => each.Reward), onFinish);
        }

        /// <summary>Takes out the next one to show.</summary>
        public AsynchronousMessage? DequeueMessage(Predicate<AsynchronousMessage>? predicate)
        {
            var next = Peek(predicate);
            if (next is not null)
                messages.Remove(next);
            return next;
        }

        /// <summary>The same, with all prizes that wait in one.</summary>
        public AsynchronousMessage? DequeueWithOtherPrizes(Predicate<AsynchronousMessage>? predicate)
        {
            var next = DequeueMessage(predicate);
            if (next is not AsynchronousClaimableMessage prize || !prizes.Contains(next.Type))
                return next;
            var others = TakePrizes(predicate).ToList();
            return others.Count == 0 ? prize : new PrizesMessage(prize.Type, [.. prize.Rewards, .. others]);
        }

        AsynchronousMessage? Peek(Predicate<AsynchronousMessage>? predicate) =>
            FirstOfAll?.Invoke() is { } first && predicate?.Invoke(first) != false
                ? first
                : messages.Find(each => predicate?.Invoke(each) != false);

        static Predicate<AsynchronousMessage> OfTypes(AsynchronousMessageType[] types) =>
            message => types.Contains(message.Type);

        void OnFisheryUnlocked(UnlockedFisheryMessage message)
        {
            var reward = message.reward is { } record ? Game.RewardManager.Create(record) : null;
            if (Game.RewardManager.SilentAutoClaimMode)
                Game.RewardManager.SilentAutoClaim([reward], null);
            else
            {
                AddMessage(new FisheryUnlockedMessage(new(message, reward)));
                if (reward is not null)
                    Game.RewardManager.DeleteRewardToClaimAfterLogin(reward);
            }
        }
    }
}
