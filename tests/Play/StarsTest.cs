using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

public sealed class StarsTest
{
    [Fact]
    public void When_the_server_has_the_stars_explained_they_come_right_after()
    {
        using var played = new PlayedGame(new Trial(Level: 30));
        played.ReachMainScreen();
        played.Game.Command("StarBook.Explain");
        played.UntilOpen<StarMeterTutorialWindowState>();
        played.Engine.Run(30);
        played.Engine.Tap(KeyCode.Space);
        played.UntilOpen<StarMeterWindowState>();
        played.Engine.Run(30);
        played.Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<MainScreenWindowState>();
    }
}
