using Tarnhook.Engine;
using Tarnhook.Features.Boats;
using Tarnhook.Framework.Looks;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

[Trait("Speed", "Slow")]
public sealed class UnfoldedListTest
{
    [Fact]
    public void The_back_key_folds_a_list_first_and_leaves_the_window_then()
    {
        using var played = new PlayedGame(new(Level: 20));
        played.ReachMainScreen();
        played.Game.BoatManager.OpenHub("lake");
        played.UntilOpen<BoatHubState>();
        var list = played.Find<BoatHubView>().waters;
        played.Press(
            () => list.selected.tabButton.button,
            () => list.Model.ExpandedState.Value == TarnhookStateSwitch.On
        );
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => list.Model.ExpandedState.Value == TarnhookStateSwitch.Off);
        played.Engine.Run(30);
        Assert.IsType<BoatHubState>(played.Window);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Window is not BoatHubState);
    }
}
