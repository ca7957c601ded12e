using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Player;

namespace Tarnhook.Tests.Play;

/// <summary>Things that only say that they were tapped, wherever they are shown.</summary>
public sealed class TapTest : IDisposable
{
    readonly PlayedGame played = new(new(Level: 16));

    public void Dispose() => played.Dispose();

    [Fact]
    public void The_perks_beside_a_rod_tell_what_they_do()
    {
        played.ReachMainScreen();
        var perks = played.Game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!.AvailablePerks.Take(2);
        played.Game.GearManager.OpenRodInfo(
            played.Game.PlayerManager.Player.Backpack.Rods.First(),
            [.. perks.Select(BasePerkModel.Random)]
        );
        played.UntilOpen<RodInfoWindowState>();
        played.Engine.Tap(played.Find<ExtendedGearPerksPreviewElement>().button);
        played.UntilOpen<PerkListPopupState>();
    }
}
