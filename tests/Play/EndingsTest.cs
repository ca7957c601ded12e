using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Play;

/// <summary>What ends while the player stands at the main screen goes from there, too.</summary>
public sealed class EndingsTest : IDisposable
{
    PlayedGame played = null!;

    public void Dispose() => played.Dispose();

    [Fact]
    public void No_signpost_stays_without_a_plank()
    {
        played = new();
        played.ReachMainScreen();
        var isOn = true;
        played.Game.MainScreenWindowManager.AddPlanks(() =>
            isOn
                ? [new(Door.Clan, "shop.title", "timer", () => { }), new(Door.Clan, "ranks.title", "timer", () => { })]
                : []
        );
        var doors = played.Find<DoorsView>();
        played.Until(() => doors.doors[(int)Door.Clan].Node.ActiveInTree);
        played.Engine.Tap(doors.doors[(int)Door.Clan].button);
        played.Engine.Run(60);
        Assert.NotNull(SceneTree.Top.Below<Signpost>());
        isOn = false;
        played.Engine.Run(120);
        Assert.Null(SceneTree.Top.Below<Signpost>());
    }

    [Fact]
    public void A_rod_whose_charge_is_over_has_no_countdown()
    {
        played = new(new(Level: 30));
        played.ReachMainScreen();
        var (game, button) = (played.Game, played.Find<EquipmentButtonView>());
        var player = game.PlayerManager.Player;
        var lure = player.Equipment.LureModel!;
        // Not each one can be charged.
        game.Command("RodRack.Give", ("water", lure.Fishery!.Id), ("level", 4), ("amount", 1));
        RodModel? rod = null;
        played.Until(() =>
            (rod = player.Backpack.Rods.FirstOrDefault(each => each.Fishery == lure.Fishery && each.CanBeSupercharged))
                is not null
        );
        game.GearManager.ForceAssignLure(rod!.ExtendedGearId, rod, lure, onOk: null);
        played.Until(() => player.Equipment.EquippedRod == rod);
        game.Command("Chargers.Give", ("voucher", "charge.evening"), ("amount", "1"));
        played.Until(() => game.SuperchargeVouchersManager.GetVouchersFor(rod).Count > 0);
        var voucher = game.SuperchargeVouchersManager.GetVouchersFor(rod)[0];
        MainThread.Forget(game.GearManager.SuperchargeRodByVoucherAsync(rod, voucher.ContentModel));
        played.Until(() => button.charge.Active);
        game.Command("Maker.Wait", ("hours", 48));
        // As it does when the time is over.
        game.ConnectionManager.SendData(new RefreshSuperchargedRodsNotification());
        played.Until(() => !button.charge.Active);
    }
}
