using Tarnhook.Player;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Core;

public sealed class LockFeatureTests : IDisposable
{
    readonly PlayedGame played = new(change: design =>
    {
        design.levelTable.Find(level => level.order == 2)!.expNeeded = 1;
        design.levelTable.Find(level => level.order == 3)!.expNeeded = 10_000;
        design.lockFeatureTable.Clear();
        design.lockFeatureTable.Add(
            new()
            {
                id = "PVP",
                lockStrategy = new() { unlockValue = 2 },
            }
        );
        design.lockFeatureTable.Add(
            new()
            {
                id = "SHOP",
                lockStrategy = new() { unlockValue = 3 },
                showLockStrategy = new() { unlockValue = 2 },
            }
        );
    });

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_level_opens_one_feature_and_shows_the_lock_of_the_next()
    {
        var duels = LockFeature.GetLockModel(LockFeatureType.PVP);
        var shop = LockFeature.GetLockModel(LockFeatureType.SHOP);
        Assert.Equal((true, true), (duels.Locked, duels.HideWhenLocked));
        Assert.Equal((true, true, 3), (shop.Locked, shop.HideWhenLocked, shop.UnlockValue));
        Assert.False(LockFeature.GetLockModel(LockFeatureType.CLAN).Locked);

        var told = 0;
        duels.Register(() => told++);
        played.Game.LureManager.UpgradeLure(
            played.Player.Backpack.Lures.First(lure => lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE)
        );
        played.Until(() => played.Player.Profile.Level == 2 && !duels.Locked);
        played.UntilCalm();
        Assert.Equal(1, told);
        Assert.Equal((true, false), (shop.Locked, shop.HideWhenLocked));
    }
}
