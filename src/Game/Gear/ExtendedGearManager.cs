using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public ExtendedGearManager ExtendedGearManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Gear
{
    /// <summary>The licences. The server says when there will be something new about them, and is asked then.</summary>
    public partial class ExtendedGearManager : AbstractRequestGameManager
    {
        TimerTask refreshTask = null!;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            refreshTask = TimerTask.Create(RequestRefresh, "ExtendedGearManager.RefreshTask", this);
            Game.TapAnswers.Add<IReadOnlyList<BasePerkModel>>(
                "Event_PerkPreviewTaped",
                perks => Game.GameStateMachine.ChangeState<PerkListPopupState, PerkListPopupModel>(new(perks))
            );
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            refreshTask.Dispose();
        }

        protected override void OnPlayerInfo(PlayerInfo playerInfo)
        {
            base.OnPlayerInfo(playerInfo);
            if (playerInfo.extendedGears is { } gears)
                refreshTask.Schedule(gears.refreshTime);
        }

        /// <summary>What it brings comes as news of the player. Nobody waits for it.</summary>
        void RequestRefresh() => MainThread.Forget(AskUntilAnswered<RefreshReply>(new RefreshRequest()));
    }
}
