using System.Numerics;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>Somebody who presses whatever is there, and waits for nothing.</summary>
public sealed class RandomPlayTests
{
    const int Deeds = 150;
    const string Imagined = "imagined: ";

    public static IEnumerable<TheoryDataRow<int, bool>> Seeds =>
        Enumerable
            .Range(1, int.Parse(Environment.GetEnvironmentVariable("SEEDS") ?? "2"))
            .SelectMany(i => (TheoryDataRow<int, bool>[])[new(i, false), new(i, true)]);

    /// <param name="isMistaken">Now and then the game believes that the player has what he has not: the server refuses.</param>
    [Theory]
    [MemberData(nameof(Seeds))]
    public void Whatever_is_pressed_the_game_goes_on_and_agrees_with_the_server(int seed, bool isMistaken)
    {
        using var played = new PlayedGame();
        var dice = new Dice(seed);
        var log = new List<string>();
        var states = played.Game.GameStateMachine;
        for (var i = 0; i < Deeds; i++)
        {
            if (states is { IsChanging: false, CurrentState: PlayedGame.ShoreState })
                log.Add(Open(played, dice));
            if (isMistaken && dice.Range(0, 6) == 0)
                log.Add(Mistake(played, dice));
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
                    log.Add(Press(played, dice));
                    break;
            }
            if (played.Engine.Faults.Count > 0)
                Assert.Fail(string.Join("\n", log.TakeLast(8)) + "\n" + played.Engine.Faults[0]);
        }
        GoHome(played, dice, log);
        if (!isMistaken)
            Assert.Empty(played.ServerLog);
        // What was only imagined stays so until the server tells of it.
        var imagined = log.Where(deed => deed.StartsWith(Imagined)).Select(deed => deed[Imagined.Length..]).ToHashSet();
        Assert.Equal(
            played.TellServerRecord().Where(line => !imagined.Contains(line.Split(' ')[0])),
            played.TellPlayer().Where(line => !imagined.Contains(line.Split(' ')[0]))
        );
    }

    static string Open(PlayedGame played, Dice dice)
    {
        var states = played.Game.GameStateMachine;
        switch (dice.Range(0, 5))
        {
            case 0:
                states.ChangeState<GearWindowState, GearStateModel>(new());
                return "open gear";
            case 1:
                states.ChangeState<SetPlayerNameState, SetPlayerNameModel>(new(NameChangeRequest.Source.SETTINGS));
                return "open name";
            case 2:
                // The next pack has come.
                played.ServerClock.Pass(TimeSpan.FromHours(5));
                for (var twice = 0; twice < 2; twice++)
                    played.Game.FreeRewardManager.ClaimFreeBooster(reward =>
                        played.Game.ClaimableRewardManager.ShowRewards([reward], autoClaim: false, groupUp: false)
                    );
                return "open pack";
            default:
                states.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new());
                return "open album";
        }
    }

    /// <summary>Copies, or a water, that only the game knows of.</summary>
    static string Mistake(PlayedGame played, Dice dice)
    {
        if (dice.Range(0, 3) == 0)
        {
            played.Game.FisheryManager.GetFishery("fjord")!.IsUnlocked = true;
            return "a water that is closed";
        }
        var lures = played.Player.Backpack.Lures.ToList();
        var lure = lures[dice.Range(0, lures.Count)];
        lure.Update(99, lure.Level);
        return Imagined + lure.Id;
    }

    /// <param name="window">Only buttons of this one; otherwise of all.</param>
    static string Press(PlayedGame played, Dice dice, BaseWindow? window = null)
    {
        var buttons = new List<IPointerClick>();
        (window?.Node ?? SceneTree.Top).All(buttons);
        if (buttons.Count == 0)
            return "nothing to press";
        var button = (Component)buttons[dice.Range(0, buttons.Count)];
        var name = $"{played.Game.GameStateMachine.CurrentState?.Name}: {button.Node.Parent?.Name}/{button.Node.Name}";
        for (var twice = dice.Range(0, 3); twice >= 0 && !button.IsDestroyed; twice -= 2)
            played.Engine.Tap(button);
        return name;
    }

    /// <summary>Every window can be left.</summary>
    static void GoHome(PlayedGame played, Dice dice, List<string> log)
    {
        played.UntilCalm();
        for (var i = 0; i < 200 && !played.Shore.IsActive; i++)
        {
            if (i % 2 == 0)
                played.Engine.Tap(KeyCode.Escape);
            else
                log.Add(Press(played, dice, (BaseWindow?)played.Game.LegacyWindowManager.TopWindow));
            played.Engine.Run(30);
            played.UntilCalm();
        }
        Assert.True(
            played.Shore.IsActive,
            string.Join("\n", log.TakeLast(8)) + "\n" + played.Game.GameStateMachine.CurrentState?.Name
        );
    }
}
