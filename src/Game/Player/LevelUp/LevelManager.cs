using Tarnhook.Features.MainScreen;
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

        /// <summary>What each level opens.</summary>
        public FirstTimes FirstTimes { get; private set; } = null!;

        /// <summary>The water that the player has chosen to try: nobody asks him whether to go there.</summary>
        public string? ChosenWater { get; set; }

        /// <summary>The player has chosen to see it as soon as all else has been told.</summary>
        FirstTime? next;

        /// <summary>He is on his way there.</summary>
        public bool IsLeading { get; private set; }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            FirstTimes = new(Game);
            Game.MainScreenWindowManager.AddTip(FirstTimes.GetTip);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.FirstTime, TryNext);
            Register<LevelUpMessage>(OnLevelUp);
            Game.GameStateMachine.AfterStateChanged += OnWindowSeen;
        }

        public override void OnGameStopped()
        {
            Game.GameStateMachine.AfterStateChanged -= OnWindowSeen;
            base.OnGameStopped();
        }

        void OnWindowSeen(IState? window)
        {
            if (window is not null)
                FirstTimes.Find(window.Name);
        }

        /// <summary>
        /// Better lures may have brought a new level: it is told above the window that has made them better. Only in a match,
        /// which goes on, is it kept for later.
        /// </summary>
        /// <returns>False when there is none.</returns>
        public bool CelebrateNow()
        {
            if (
                !Game.MessagesManager.HasMessage(AsynchronousMessageType.LEVEL_UP)
                || Game.GameStateMachine.States.Any(static state => state is IContestMainscreen)
            )
                return false;
            Game.MessagesManager.ShowMessagesOfTypes(AsynchronousMessageType.LEVEL_UP);
            return true;
        }

        /// <summary>Leads to the main screen, and from there to something new.</summary>
        public void TryNext(FirstTime first)
        {
            (next, IsLeading) = (first, true);
            Game.GameStateMachine.BackToMainscreen(allowContestMainscreen: false);
        }

        Task? TryNext()
        {
            if (next is not { } first)
                return null;
            next = null;
            return Open();

            async Task Open()
            {
                const float Moment = .2f,
                    Longest = 5;
                for (var waited = 0f; waited < Longest && !FirstTimes.IsOpen(first); waited += Moment)
                    await Frames.Seconds(Moment);
                // He may have cast meanwhile.
                // What is not on has not been seen either: its tip comes once it is.
                if (
                    Game?.GameStateMachine.CurrentState is MainScreenWindowState { IsActive: true }
                    && FirstTimes.IsOpen(first)
                )
                    FirstTimes.Try(first);
                IsLeading = false;
            }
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
