using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Player;
using Tarnhook.Rules.Content;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Gear;

/// <summary>A design that gives the first upgrades away.</summary>
[Trait("Speed", "Slow")]
public sealed class FreeUpgradeTest : IDisposable
{
    readonly PlayedGame played;

    public FreeUpgradeTest()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.lureUpgradeSettings = new()
        {
            upgradeForFreeEnabled = true,
            upgradesForFree = 1000,
            upgradeForFreeTillLevel = 99,
        };
        ContentManager.PrepareAhead(Task.FromResult(design));
        played = new(new Trial(Level: 7), design: design);
    }

    public void Dispose() => played.Dispose();

    [Fact]
    public void Who_has_no_coins_is_not_kept_from_it()
    {
        played.ReachMainScreen();
        var (game, player) = (played.Game, played.Game.PlayerManager.Player);
        var coins = player.Resources.SoftCurrency;
        game.Command("Wallet.Take", ("resource", "SOFT_CURRENCY"), ("amount", coins.Amount));
        var lure = player.Backpack.Lures.First(each => each is { IsEquipped: true, HasNextUpgrade: true });
        game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 500));
        played.Until(() => coins.Amount == 0 && lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE);
        played.Until(() =>
            game.MainScreenWindowManager.AllTips.Any(tip => tip is { Icon: "lure", Pull: Pull.Stronger })
        );

        Assert.True(player.Backpack.LureFusionCountModel.Amount > 0);
        Assert.Equal(1, player.CountUpgrades([lure]));

        var (level, isDone) = (lure.Level, false);
        game.LureManager.UpgradeLure(lure, () => isDone = true);
        played.Until(() => isDone);
        Assert.Equal(level + 1, lure.Level);
    }
}
