using Tarnhook.Gear;
using Tarnhook.Player;

namespace Tarnhook.Tests.Gear;

/// <summary>What the lures' manager makes of the server's answers.</summary>
public sealed class LureManagerTests : IDisposable
{
    readonly PlayedGame played = new();

    LureManager Lures => played.Game.LureManager;

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_lure_put_on_without_waiting_comes_off_again_when_the_server_refuses()
    {
        var before = played.Player.Equipment.LureModel;
        var unknown = played.Player.Backpack.Lures.First(lure => lure is { IsAvailable: false, Fishery.Id: "fjord" });
        var (done, answered) = (0, 0);
        Lures.onLureEquipReply.Add(() => answered++);
        Lures.EquipLure(unknown.Id, waitForResponse: false, () => done++);
        Assert.Equal((unknown, 1), (played.Player.Equipment.LureModel, done));
        Assert.True(Lures.WaitingForLureChangeReply);

        played.Until(() => answered == 1);
        Assert.Equal((before, 1), (played.Player.Equipment.LureModel, done));
        Assert.False(Lures.WaitingForLureChangeReply);
        Assert.Single(played.ServerLog);
    }

    [Fact]
    public void Lures_are_seen_while_the_player_looks_on()
    {
        var isNew = played.Player.Backpack.Lures.Where(lure => lure.IsNew).ToList();
        Assert.True(isNew.Count > 2);
        foreach (var lure in isNew)
            Lures.MarkLureAsSeen(lure.Id);
        Assert.False(played.Game.LegacyWindowManager.IsBlocking);
        played.Until(() => isNew.TrueForAll(lure => !lure.IsNew));
    }

    [Fact]
    public void Better_lures_bring_levels_and_levels_open_waters()
    {
        var done = 0;
        for (var upgrade = 1; played.Game.FisheryManager.IsFisheryLocked("reef"); upgrade++)
        {
            var lure = played.Player.Backpack.Lures.First(each =>
                each.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE
            );
            Lures.UpgradeLure(lure, () => done++, () => Assert.Fail(lure.Id));
            played.Until(() => done == upgrade);
        }
        var far = played.Player.Backpack.Lures.First(lure => lure is { IsAvailable: true, Fishery.Id: "reef" });
        Lures.EquipLureAndChangeFishery(far, () => done = -1);
        played.Until(() => done == -1);
        Assert.Equal(("reef", far), (played.Player.CurrentFisheryId, played.Player.Equipment.LureModel));
        Assert.Empty(played.ServerLog);
    }
}
