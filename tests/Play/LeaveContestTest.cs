using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Whoever casts with the space bar and has pressed Escape once too often.</summary>
public sealed class LeaveContestTest
{
    [Theory]
    [InlineData("duel", DayOfWeek.Monday)]
    [InlineData("royale", DayOfWeek.Monday)]
    [InlineData("survival", DayOfWeek.Tuesday)]
    [InlineData("bonanza", DayOfWeek.Tuesday)]
    public void The_space_bar_gives_nothing_up(string contest, DayOfWeek day)
    {
        using var played = new PlayedGame(new Trial(Level: 20, day));
        played.ReachMainScreen();
        var game = played.Game;
        switch (contest)
        {
            case "duel":
                game.DuelsManager.StartMatching();
                played.UntilOpen<DuelMainscreenState>();
                break;
            case "royale":
                played.Until(() => game.BattleRoyaleManager.Availability.IsAvailable);
                game.ShortcutManager.Open(ShortcutContentModel.ToBattleRoyaleWindow());
                played.UntilOpen<BattleRoyaleMainscreenWindowState>();
                break;
            case "survival":
                played.Until(() => game.SurvivalManager.Availability.IsAvailable);
                game.ShortcutManager.Open(ShortcutContentModel.ToSurvivalHub());
                played.UntilOpen<SurvivalWindowState>();
                played.Engine.Tap(KeyCode.Space);
                played.UntilOpen<SkirmishMainscreenWindowState>();
                break;
            case "bonanza":
                game.Command("Welcome.Call", ("guest", "bonanza"));
                played.Until(() => game.BonanzaManager.Visit.IsOn);
                game.BonanzaManager.OnBonanzaClicked();
                played.UntilOpen<ConfirmBuyPopupState>();
                played.Press(
                    () => played.Find<ConfirmBuyPopup>().priceButton,
                    () => game.BonanzaManager.CurrentRound is not null
                );
                played.UntilOpen<BonanzaRoundWindowState>();
                break;
        }
        var here = played.Window;
        int frame = 0;
        played.Until(() =>
        {
            // Nobody can give up in the first seconds.
            if (++frame % 60 == 0 && played.Window == here)
                Leave();
            return played.Window is SimplePopupState { IsActive: true };
        });
        played.Engine.Run(60);
        played.Shoot($"leave-{contest}");
        played.Engine.Tap(KeyCode.Space);
        played.Engine.Run(120);
        played.Until(() => !game.GameStateMachine.IsChanging);
        Assert.Same(here, played.Window);

        void Leave()
        {
            if (contest == "bonanza")
                played.Engine.Tap(played.Find<BonanzaRoundWindow>().giveUpButton);
            else
                played.Engine.Tap(KeyCode.Escape);
        }
    }
}
