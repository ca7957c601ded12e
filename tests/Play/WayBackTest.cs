using Tarnhook.Engine;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Boats;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Events;
using Tarnhook.Features.Guests;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Shop;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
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
        GoTwice<ClanWindowState>(ShortcutType.CLAN_WINDOW);
        GoTwice<ShortEventHubState>(ShortcutType.EVENT_HUB);
        GoTwice<ProfileWindowState>(() => played.Game.PlayerManager.OpenMyProfile());
        GoTwice<LuresAlbumWindowState>(ShortcutType.CARD_ALBUM);
        GoTwice<GearWindowState>(ShortcutType.GEAR_WINDOW);
        GoTwice<StarMeterWindowState>(ShortcutType.STARMETER);
        // The lure on the line may have no colours.
        var colours = new ShortcutContentModel(ShortcutType.FISH_VARIANT);
        colours.SetParameter(ShortcutParameterType.FISH_ID, "perch");
        GoTwice<FishVariantsState>(() => played.Game.ShortcutManager.Open(colours));
        GoTwice<BattlePassWindowState>(ShortcutType.BATTLE_PASS);
        GoTwice<ShopWindowState>(ShortcutType.SHOP);
    }

    void GoTwice<T>(ShortcutType way)
        where T : IState => GoTwice<T>(() => played.Game.ShortcutManager.Open(new(way)));

    void GoTwice<T>(Action go)
        where T : IState
    {
        Go<T>(go);
        played.Game.EventManager.OpenHub();
        played.UntilOpen<ShortEventHubState>();
        played.Game.RanksManager.Open();
        played.UntilOpen<RankWindowState>();
        Go<T>(go);
        Assert.Single(played.Game.GameStateMachine.States, state => state is T);
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
    }

    /// <summary>Past whatever explains it first.</summary>
    void Go<T>(Action go)
        where T : IState
    {
        const int BetweenPresses = 60;
        int frame = 0;
        go();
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
