using Tarnhook.Engine;
using Tarnhook.Features.Boats;
using Tarnhook.Framework.Looks;
using Tarnhook.Options;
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

    [Fact]
    public void It_closes_a_menu_over_the_window_first_as_well()
    {
        using var played = new PlayedGame();
        played.ReachMainScreen();
        played.Game.PlayerManager.OpenPlayerSettingsWindow();
        played.UntilOpen<PlayerSettingsWindowState>();
        var settings = played.Find<PlayerSettingsView>();
        played.Press(() => settings.helpButton, () => settings.help.CurrentState == TooltipElement.State.Shown);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => settings.help.CurrentState == TooltipElement.State.Hidden);
        played.Engine.Run(30);
        Assert.IsType<PlayerSettingsWindowState>(played.Window);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Window is not PlayerSettingsWindowState);
    }
}
