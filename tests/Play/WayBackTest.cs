using Tarnhook.Engine;
using Tarnhook.Features.Boats;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Framework.Root;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play;

/// <summary>A prize can say that it is had in the very window in which it was pressed.</summary>
[Trait("Speed", "Slow")]
public sealed class WayBackTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(30, DayOfWeek.Tuesday));

    public void Dispose() => played.Dispose();

    [Fact]
    public void Whoever_is_led_to_where_he_comes_from_finds_one_window_there()
    {
        played.ReachMainScreen();
        played.Game.Command("Welcome.Call", ("guest", "bingo"));
        played.Until(() => played.Game.BingoManager.Visit.IsOn && played.Game.SurvivalManager.Availability.IsAvailable);
        GoTwice<BingoWindowState>(ShortcutType.BINGO);
        GoTwice<SurvivalWindowState>(ShortcutType.SURVIVAL_HUB);
        GoTwice<BoatHubState>(ShortcutType.BOAT_HUB);
        GoTwice<BossHuntWindowState>(ShortcutType.BOSS_HUNT);
    }

    void GoTwice<T>(ShortcutType way)
        where T : IState
    {
        Go<T>(way);
        played.Game.ShopManager.OpenShop(ShopEnterModel.FromSC());
        played.UntilOpen<ShopWindowState>();
        Go<T>(way);
        Assert.Single(played.Game.GameStateMachine.States, state => state is T);
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
    }

    /// <summary>Past whatever explains it first.</summary>
    void Go<T>(ShortcutType way)
        where T : IState
    {
        const int BetweenPresses = 60;
        int frame = 0;
        played.Game.ShortcutManager.Open(new(way));
        played.Until(() =>
        {
            if (played.Window is T { IsActive: true } && !played.Game.GameStateMachine.IsChanging)
                return true;
            if (++frame % BetweenPresses == 0)
                played.Engine.Tap(frame / BetweenPresses % 2 == 0 ? KeyCode.Return : KeyCode.Escape);
            return false;
        });
    }
}
