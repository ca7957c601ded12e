using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;

namespace Tarnhook.Tests.Play;

/// <summary>Somebody who presses whatever is there.</summary>
[Trait("Speed", "Slow")]
public sealed class RandomPlayTest
{
    public static IEnumerable<TheoryDataRow<int>> Seeds =>
        (Environment.GetEnvironmentVariable("SEEDS") ?? "1 44")
            .Split(' ')
            .Select(i => new TheoryDataRow<int>(int.Parse(i)));

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Whatever_is_pressed_the_game_goes_on(int seed)
    {
        using var played = new PlayedGame();
        played.ReachMainScreen();
        var dice = new Dice(seed);
        var log = new List<string>();
        for (var i = 0; i < 300; i++)
        {
            switch (dice.Range(0, 14))
            {
                case 0:
                    log.Add("escape");
                    played.Engine.Tap(KeyCode.Escape);
                    break;
                case 1:
                    log.Add("space");
                    played.Engine.Tap(KeyCode.Space);
                    break;
                case 2:
                    var at = new Vector2(dice.Range(0, 1920), dice.Range(0, 1080));
                    played.Engine.Tap(at);
                    break;
                case 3:
                    played.Engine.Drag(
                        new(dice.Range(0, 1920), dice.Range(0, 1080)),
                        new(dice.Range(0, 1920), dice.Range(0, 1080)),
                        0.2f
                    );
                    break;
                case 4 or 5 or 6:
                    for (var n = dice.Range(1, 60); n > 0; n--)
                    {
                        played.Engine.Run();
                        if (n % 4 == 0)
                            Thread.Sleep(1);
                    }
                    break;
                default:
                    var buttons = new List<IPointerClick>();
                    SceneTree.Top.All(buttons);
                    if (buttons.Count == 0)
                        break;
                    var button = (Component)buttons[dice.Range(0, buttons.Count)];
                    log.Add($"{played.Window?.Name}: {button.Node.Parent?.Name}/{button.Node.Name}");
                    played.Engine.Tap(button);
                    break;
            }
            if (played.Engine.Faults.Count > 0)
                Assert.Fail(string.Join("\n", log.TakeLast(8)) + "\n" + played.Engine.Faults[0]);
        }
        for (var i = 0; i < 60 && played.Window is not MainScreenWindowState { IsActive: true }; i++)
        {
            var answers = new List<IPointerClick>();
            ((Component?)played.Game.LegacyWindowManager.TopWindow)?.All(answers);
            if (i % 2 == 1 && answers.Count > 0)
                played.Engine.Tap((Component)answers[i / 2 % answers.Count]);
            else
                played.Engine.Tap(KeyCode.Escape);
            for (var n = 0; n < 60; n++)
            {
                played.Engine.Run();
                Thread.Sleep(1);
            }
        }
        Assert.True(
            played.Window is MainScreenWindowState { IsActive: true },
            string.Join("\n", log.TakeLast(8)) + "\n" + played.Window?.Name
        );
    }
}
