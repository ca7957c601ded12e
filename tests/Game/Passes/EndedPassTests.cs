using Tarnhook.Features.BattlePass;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Passes;

public sealed class EndedPassTests
{
    /// <summary>Else it stays there, with buttons that do nothing.</summary>
    [Fact]
    public void What_is_sold_for_a_pass_goes_with_it()
    {
        using var played = new PlayedGame();
        var passes = played.Game.BattlePassManager;
        Tell("stars", 3600);
        Check<BattlePassBuyPremiumWindowState>();
        Check<BattlePassBuyEnergyWindowState>();

        void Check<T>()
            where T : class, IWindowState<T, BattlePassModel>, new()
        {
            Tell("season", 3600);
            var season = passes.BattlePassModels.Find(pass => pass.Id == "season")!;
            var window = played.Game.GameStateMachine.ChangeState<T, BattlePassModel>(season, ChangeStateFlag.Add);
            played.Until(() => window.IsActive);
            Tell("season", 0);
            Assert.DoesNotContain(season, passes.BattlePassModels);
            played.Until(() => played.Game.GameStateMachine.CurrentState == played.Shore, 10);
        }

        void Tell(string id, int timeToEnd) =>
            played.Hear(
                new BattlePassInfoNotification
                {
                    basicInfos =
                    {
                        new() { id = id, timeToEnd = timeToEnd },
                    },
                }
            );
    }
}
