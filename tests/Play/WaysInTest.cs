using System.Reflection;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Play;

/// <summary>
/// Monsters have their plank. Nobody sees it before the feature is there, and has something to show.
/// </summary>
public sealed class WaysInTest : IDisposable
{
    static readonly string[] ways = ["monsters.title"];

    readonly PlayedGame played = new(new(Level: 30));

    public void Dispose() => played.Dispose();

    IEnumerable<string> Seen =>
        ways.Intersect(played.Game.MainScreenWindowManager.GetPlanks().Select(plank => plank.Key));

    [Fact]
    public void A_place_is_taken_once_there_is_a_feature_with_something_to_show()
    {
        played.ReachMainScreen();
        var (game, water) = (played.Game, played.Game.FisheryManager.CurrentFisheryModel!.Id);
        Hear(
            new MonstersNotification
            {
                spots =
                {
                    new MonsterSpotBrief { id = water, secondsEnd = 5000 },
                },
            }
        );
        played.Engine.Run(3);
        Assert.Empty(Seen);

        var opened = new List<ShortcutType>();
        game.ShortcutManager.AddOpener(
            ShortcutType.MONSTERS_HUB,
            shortcut =>
            {
                opened.Add(shortcut.Type);
                return true;
            }
        );
        game.GameStateMachine.BackToMainscreen();
        Hear(
            new MonstersNotification
            {
                spots =
                {
                    new MonsterSpotBrief { id = water, secondsEnd = 5000 },
                },
            }
        );
        game.FisheryManager.FisherySceneChangedEvent.Invoke();
        played.Engine.Run(60);
        played.Shoot("main-screen/ways-in");
        Assert.Equal(ways, Seen);
        played.Choose("monsters.title");
        Assert.Equal([ShortcutType.MONSTERS_HUB], opened);

        Hear(new MonstersNotification());
        played.Engine.Run(3);
        Assert.DoesNotContain("monsters.title", Seen);
    }

    /// <summary>As if the server had said it, which it never does.</summary>
    void Hear(ProtoMessage message) =>
        (
            (ConnectionResponseListener)
                typeof(ConnectionManager)
                    .GetField("responses", BindingFlags.Instance | BindingFlags.NonPublic)!
                    .GetValue(played.Game.ConnectionManager)!
        ).NotifyReply(ConnectionManager.ASYNCHRONOUS_MESSAGE_SERIAL_NUMBER, message);
}
