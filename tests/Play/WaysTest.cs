using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Framework.Common;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>Whoever is led somewhere comes to a window that he can leave again, or reads why not.</summary>
[Trait("Speed", "Slow")]
public sealed class WaysTest
{
    /// <summary>These lead to the main screen itself.</summary>
    static readonly ShortcutType[] home =
    [
        ShortcutType.NONE,
        ShortcutType.MAINSCREEN,
        ShortcutType.WATCH_MAINSCREEN_AD,
        ShortcutType.BAIT_PANEL,
    ];

    [Theory]
    [InlineData(1, DayOfWeek.Monday)]
    [InlineData(12, DayOfWeek.Thursday)]
    [InlineData(30, DayOfWeek.Saturday)]
    [InlineData(45, DayOfWeek.Sunday)]
    public void Every_way_leads_to_a_window_and_back_or_says_why_not(int level, DayOfWeek day)
    {
        using var played = new PlayedGame(level > 1 ? new Trial(level, day) : null);
        played.ReachMainScreen();
        var (game, isExplained) = (played.Game, false);

        foreach (var type in Enum.GetValues<ShortcutType>().Except(home))
            GoAndReturn(() => game.ShortcutManager.Open(new(type), () => isExplained = true));
        // What only begins later says when, and opens nothing.
        foreach (var plank in game.MainScreenWindowManager.GetPlanks())
            if (plank is { BeginsMatch: false, Begins: null } && !LockFeature.GetLockModel(plank.Lock).Locked)
                GoAndReturn(plank.Open);
        Assert.Empty(played.Refusals);

        void GoAndReturn(Action go)
        {
            (isExplained, var water) = (false, game.FisheryManager.CurrentFisheryModel);
            go();
            played.Until(() =>
                isExplained
                || played.Window is not MainScreenWindowState
                || game.FisheryManager.CurrentFisheryModel != water
            );
            int frame = 0;
            played.Until(() =>
            {
                if (game.GameStateMachine is { IsChanging: true } or { HasMoreToCome: true })
                    return false;
                if (played.Window is MainScreenWindowState { IsActive: true })
                    return true;
                if (++frame % 30 == 0)
                    played.Engine.Tap(KeyCode.Escape);
                return false;
            });
            Assert.Single(game.GameStateMachine.States);
        }
    }
}
