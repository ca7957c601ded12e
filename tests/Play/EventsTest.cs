using Tarnhook.Engine;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;

namespace Tarnhook.Tests.Play;

/// <summary>A derby, from its first goal to its first reward, in the windows that players have.</summary>
public sealed class EventsTest
{
    [Fact]
    public void Fish_bring_points_and_points_a_reward()
    {
        using var played = new PlayedGame(new(Level: 30, Day: DayOfWeek.Saturday));
        played.ReachMainScreen();
        played.Until(() => played.Game.EventManager.EventsOnMainscreen.Count > 0);
        var derby = (ShortEventModel)played.Game.EventManager.EventsOnMainscreen[0];
        var first = derby.Thresholds[0];
        var met = new List<string>();
        var angler = new Newcomer(played)
        {
            Meets = window =>
            {
                met.Add(window.GetType().Name);
                played.Shoot($"derby-{met.Count}-{met[^1]}");
            },
        };
        angler.Fish();
        Assert.Equal(5, derby.Progress);
        played.Shoot("derby-after-a-fish");
        for (int fish = 0; fish < 15 && !first.IsAchieved; fish++)
            angler.Fish();
        Assert.True(first.IsAchieved, $"{derby.Progress} points after 16 fish");
        Assert.InRange(derby.MyPlace, 1, 50);

        // After ten fish the hour of the swarms has the panel on the main screen.
        played.Game.EventManager.OpenEventWindow(derby);
        played.UntilOpen<EventsWindowState>();
        played.Shoot("derby-window");
        played.Engine.Tap(played.Find<EventsWindowMainView>().closeButton);
        played.UntilOpen<MainScreenWindowState>();

        Assert.True(played.Game.EventManager.OpenHub());
        played.UntilOpen<ShortEventHubState>();
        List<EventElement> cards = [];
        SceneTree.Top.All(cards);
        played.Engine.Tap(cards.Single(card => card.Model == derby).button);
        played.UntilOpen<EventsWindowState>();
    }
}
