using System.Numerics;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>Somebody who presses whatever is there.</summary>
public sealed class RandomPlayTests
{
    public static IEnumerable<TheoryDataRow<int>> Seeds =>
        Enumerable
            .Range(1, int.Parse(Environment.GetEnvironmentVariable("SEEDS") ?? "2"))
            .Select(i => new TheoryDataRow<int>(i));

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Whatever_is_pressed_the_game_goes_on(int seed)
    {
        using var played = new PlayedGame();
        var dice = new Dice(seed);
        var log = new List<string>();
        var states = played.Game.GameStateMachine;
        for (var i = 0; i < 150; i++)
        {
            if (states is { IsChanging: false, CurrentState: PlayedGame.ShoreState })
            {
                log.Add("open");
                if (dice.Range(0, 2) == 0)
                    states.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new());
                else
                    states.ChangeState<GearWindowState, GearStateModel>(new());
            }
            switch (dice.Range(0, 12))
            {
                case 0:
                    log.Add("escape");
                    played.Engine.Tap(KeyCode.Escape);
                    break;
                case 1:
                    played.Engine.Tap(new Vector2(dice.Range(0, 1920), dice.Range(0, 1080)));
                    break;
                case 2:
                    played.Engine.Drag(
                        new(dice.Range(0, 1920), dice.Range(0, 1080)),
                        new(dice.Range(0, 1920), dice.Range(0, 1080)),
                        0.2f
                    );
                    break;
                case 3 or 4:
                    played.Engine.Run(dice.Range(1, 30));
                    Thread.Sleep(2);
                    break;
                default:
                    var buttons = new List<IPointerClick>();
                    SceneTree.Top.All(buttons);
                    if (buttons.Count == 0)
                        break;
                    var button = (Component)buttons[dice.Range(0, buttons.Count)];
                    log.Add($"{states.CurrentState?.Name}: {button.Node.Parent?.Name}/{button.Node.Name}");
                    played.Engine.Tap(button);
                    break;
            }
            if (played.Engine.Faults.Count > 0)
                Assert.Fail(string.Join("\n", log.TakeLast(8)) + "\n" + played.Engine.Faults[0]);
        }
        played.UntilCalm();
        for (var i = 0; i < 40 && states.CurrentState is not PlayedGame.ShoreState; i++)
        {
            // Some popups want an answer.
            var answers = new List<TkButton>();
            ((BaseWindow)played.Game.LegacyWindowManager.TopWindow!).All(answers);
            if (states.CurrentState is IPopup && answers.Count > 0)
                played.Engine.Tap(answers[i % answers.Count]);
            else
                played.Engine.Tap(KeyCode.Escape);
            played.Engine.Run(30);
            played.UntilCalm();
        }
        Assert.True(played.Shore.IsActive, string.Join("\n", log.TakeLast(8)) + "\n" + states.CurrentState?.Name);
        Assert.Empty(played.ServerLog);
    }
}
