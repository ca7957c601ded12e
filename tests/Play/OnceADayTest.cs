using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Calendar;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Vip;
using Tarnhook.Framework.Root;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

public sealed class OnceADayTest
{
    [Fact]
    public void What_has_opened_by_itself_stays_closed_for_the_rest_of_the_day()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        new Newcomer(played).TakeAll();
        played.Game.BattlePassManager.Open();
        // It explains itself the first time.
        played.UntilOpen<BattlePassInfoWindowState>();
        played.Game.GameStateMachine.BackToMainscreen();
        new Newcomer(played).TakeAll();
        played.Restart();
        List<IState> met = [];
        new Newcomer(played) { Meets = met.Add }.TakeAll();
        Assert.DoesNotContain(met, window => window is RetentionCalendarState or VipTierAchievedWindowState);
        played.Game.BattlePassManager.Open();
        played.UntilOpen<BattlePassWindowState>();
        played.Engine.Run(60);
        Assert.IsType<BattlePassWindowState>(played.Window);
    }
}
