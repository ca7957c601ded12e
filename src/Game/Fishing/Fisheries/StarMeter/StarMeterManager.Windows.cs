using Tarnhook.Content;
using Tarnhook.Features.Messages;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>From where the player comes to the stars. The server counts them by the same numbers.</summary>
public enum StarMeterWindowEnterSource
{
    HAMBURGER_NO_BADGE = 1,
    HAMBURGER_HAS_BADGE = 2,
    MAINSCREEN_NOTIFICATION = 3,
    MAINSCREEN_STAR_FILLED_NO_BADGE = 4,
    MAINSCREEN_STAR_NOT_FILLED_NO_BADGE = 5,
    MAINSCREEN_STAR_FILLED_HAS_BADGE = 6,
    MAINSCREEN_STAR_NOT_FILLED_HAS_BADGE = 7,
    TUTORIAL_POPUP = 8,
    MINIGAME_RESULT = 9,
}

// Opens the windows of the stars.
public partial class StarMeterManager
{
    /// <summary>From a page or a question, whether something waits there or not.</summary>
    /// <param name="water">None for where the player is.</param>
    public void OpenStarMeterWindow(FisheryModel? water = null) =>
        OpenStarMeterWindow(
            UnclaimedRewardNotification.GetAmountNotification() > 0
                ? StarMeterWindowEnterSource.HAMBURGER_HAS_BADGE
                : StarMeterWindowEnterSource.HAMBURGER_NO_BADGE,
            water
        );

    /// <summary>The first time what the stars are for is explained before, if the design wants that.</summary>
    /// <param name="water">None for where the player is.</param>
    /// <param name="takesPrizes">He has pressed for what waits there. The first time he looks around before.</param>
    public void OpenStarMeterWindow(
        StarMeterWindowEnterSource source,
        FisheryModel? water = null,
        bool takesPrizes = false
    )
    {
        if (WasStarMeterWindowSeen || !LiveContent.StarMeterSettings.ShowTutorialAfterFirstVisitStarMeterWindow)
        {
            OpenMainWindow(source, water, takesPrizes: takesPrizes);
            return;
        }
        NotifyWindowSeen();
        MainThread.Forget(Explain(water));
    }

    /// <param name="water">None for where the player is.</param>
    public void OpenMainWindow(
        StarMeterWindowEnterSource source,
        FisheryModel? water = null,
        ChangeStateFlag flag = ChangeStateFlag.Add,
        bool takesPrizes = false
    )
    {
        Tell((NotifyStarMeterPlayerAction.Type)(int)source);
        Game.GameStateMachine.ChangeState<StarMeterWindowState, StarMeterStateModel>(
            new(water ?? Game.FisheryManager.CurrentFisheryModel, [.. StarMetersFiltered])
            {
                TakesPrizes = takesPrizes,
            },
            flag
        );
    }

    async Task Explain(FisheryModel? water)
    {
        await Game
            .GameStateMachine.ChangeState<StarMeterTutorialWindowState, StarMeterTutorialModel>(new(CanClose: false))
            .WaitForClose();
        if (GameStarted)
            OpenMainWindow(StarMeterWindowEnterSource.TUTORIAL_POPUP, water);
    }
}

/// <summary>What the stars are for, and then the stars themselves, when the server wants the player to see them.</summary>
public sealed class ShowStarMeterTutorialMessage : AsynchronousMessage
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.STAR_METER_TUTORIAL;
    public override bool RemoveAllPreviousMessages => true;

    public override void ShowMessage(Game game)
    {
        game.StarMeterManager.NotifyWindowSeen();
        game.GameStateMachine.ChangeState<StarMeterTutorialWindowState, StarMeterTutorialModel>(new(CanClose: false))
            .RegisterForClose(() =>
                game.StarMeterManager.OpenMainWindow(
                    StarMeterWindowEnterSource.TUTORIAL_POPUP,
                    flag: ChangeStateFlag.Replace
                )
            );
    }
}
