using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;

namespace Tarnhook.Tests.Play;

public sealed class GearTests : IDisposable
{
    readonly PlayedGame played = new(new(Level: 3));

    public void Dispose() => played.Dispose();

    /// <summary>The window is there and can be used.</summary>
    void Reach<T>()
        where T : IState
    {
        played.Until(() =>
            played is { Window: T, Game.GameStateMachine.IsChanging: false, Game.LegacyWindowManager.IsBlocking: false }
        );
        played.Engine.Run();
    }

    [Fact]
    public void A_player_looks_at_lures_and_rods_and_goes_on_fishing()
    {
        played.ReachMainScreen();
        played.Engine.Tap(played.Find<LuresAlbumButtonView>().LureCardMainView);
        Reach<LuresAlbumWindowState>();
        played.Engine.Tap(played.Find<LuresAlbumMainView>().controlPanelView.equipButton);
        Reach<MainScreenWindowState>();
        played.Engine.Tap(played.Find<EquipmentButtonView>().equipmentButton);
        Reach<GearWindowState>();
        played.Engine.Tap(KeyCode.Escape);
        Reach<MainScreenWindowState>();
    }
}
