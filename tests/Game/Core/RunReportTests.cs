using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Core;

public sealed class RunReportTests
{
    [Theory]
    [InlineData(0, false)]
    [InlineData(2, true)]
    public void Only_a_server_that_asks_for_it_hears_how_the_game_runs(int delay, bool hears)
    {
        using var played = new PlayedGame(change: design => design.settings!.resourcesUsageReporterDelay = delay);
        Assert.Equal((hears, hears), (Hears<ResourcesUsageReport>(), Hears<TimingMessage>()));

        bool Hears<T>()
        {
            var asked = played.Refuse<T>();
            played.Game.PlayerManager.OpenPlayerSettingsWindow();
            played.UntilCalm();
            played.Engine.Run(11 * 60);
            played.UntilCalm();
            played.Game.GameStateMachine.RemoveLastState();
            played.UntilCalm();
            return asked() > 0;
        }
    }
}
