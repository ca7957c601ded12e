using Tarnhook.Features.MainScreen;
using Tarnhook.Framework.Common;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;

namespace Tarnhook.Tests.Play;

/// <summary>Whoever follows what the main screen says knows why, comes somewhere, and always has something ahead of him.</summary>
[Trait("Speed", "Slow")]
public sealed class TipsTest
{
    [Theory]
    [InlineData(3, DayOfWeek.Monday)]
    [InlineData(12, DayOfWeek.Wednesday)]
    [InlineData(28, DayOfWeek.Friday)]
    [InlineData(77, DayOfWeek.Sunday)]
    public void Each_tip_has_a_reason_and_leads_somewhere(int level, DayOfWeek day)
    {
        using var played = new PlayedGame(new Trial(level, day));
        played.ReachMainScreen();
        var screen = played.Game.MainScreenWindowManager;
        played.Until(() => screen.AllTips.Any());
        played.Engine.Run(120);
        var tips = screen.AllTips.ToList();
        Assert.Contains(tips, tip => tip.Pull is Pull.Near or Pull.Someday);
        Assert.All(tips, tip => Assert.True(tip.What != "" && (tip.Why != "" || tip.Goal != null), tip.ToString()));
        foreach (var tip in tips)
        {
            tip.Open();
            played.Engine.Run(60);
            // Some ask the server first, and open only then.
            int frame = 0;
            played.Until(() =>
            {
                if (played.Game.GameStateMachine.IsChanging || played.Game.WindowManager.IsBlocking)
                    return false;
                if (played.Window is MainScreenWindowState { IsActive: true })
                    return true;
                if (frame++ % 60 == 0)
                    played.Game.GameStateMachine.BackToMainscreen(allowContestMainscreen: false);
                return false;
            });
        }
        Assert.Empty(played.Refusals);
    }

    /// <summary>What could get better belongs to other waters, and is too dear.</summary>
    [Fact]
    public void Who_comes_to_a_new_water_without_a_coin_gets_advice_all_the_same()
    {
        using var played = new PlayedGame(new Trial(7));
        played.ReachMainScreen();
        var (waters, coins) = (played.Game.FisheryManager, played.Game.PlayerManager.Player.Resources.SoftCurrency);
        played.Game.Command("Wallet.Take", ("resource", "SOFT_CURRENCY"), ("amount", coins.Amount));
        var hasArrived = false;
        waters.ChangeFisheryAndDownloadAssets(
            waters.AllFisheries.Last(water => water.IsUnlocked).Id,
            () => hasArrived = true
        );
        played.Until(() => hasArrived && coins.Amount == 0);
        played.Engine.Run(120);
        Assert.DoesNotContain(
            waters.CurrentFisheryModel!.PlayerLures,
            lure => lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE
        );
        Assert.NotEmpty(played.Game.MainScreenWindowManager.AllTips);
        Assert.Empty(played.Engine.Faults);
    }

    /// <summary>Nobody sees what its button is in the moment before the strike.</summary>
    [Fact]
    public void A_catch_without_a_fight_is_told_of_until_one_has_been_used()
    {
        using var played = new PlayedGame(new Trial(4));
        played.ReachMainScreen();
        var (screen, waters) = (played.Game.MainScreenWindowManager, played.Game.FisheryManager);
        var word = Phrasel.GetPhrasel("waters.tipSaved");
        played.Game.Command("SavedCatches.Give", ("water", waters.CurrentFisheryModel!.Id), ("catches", 2));
        played.Until(IsTold);
        var angler = new Angler(played);
        angler.Cast();
        angler.WaitForBite();
        played.Game.FishingManager.UseInstantCatch();
        played.Until(() => !IsTold());
        Assert.True(waters.CurrentInstantCatchModel!.IsActive);

        bool IsTold()
        {
            screen.GetTip();
            return screen.AllTips.Any(tip => tip.What == word);
        }
    }

    [Fact]
    public void A_goal_that_is_reached_is_a_prize_and_hides_none_that_is_near()
    {
        using var played = new PlayedGame(new Trial(4));
        played.ReachMainScreen();
        var screen = played.Game.MainScreenWindowManager;
        foreach (var points in (int[])[50, 20])
            screen.AddPlank(() =>
                new(Door.Events, "pass.title", "ticket", () => { })
                {
                    Name = $"{points}",
                    Badge = points / 50,
                    Until = TimeModel.FromSecondsFromNow(60),
                    Goal = new(points, 50),
                }
            );
        played.Engine.Run(120);
        Assert.Equal(
            [(Pull.Ending, "20"), (Pull.Ready, "50")],
            screen.AllTips.Where(tip => tip.Goal?.Of == 50).Select(tip => (tip.Pull, tip.What))
        );
    }

    [Fact]
    public void Another_water_is_there_with_the_lure_that_one_fishes_with()
    {
        using var played = new PlayedGame(new Trial(7));
        played.ReachMainScreen();
        var fishing = played.Game.PlayerManager.Player.Equipment;
        var card = played.Find<LuresAlbumButtonView>().LureCardMainView;
        var before = fishing.LureModel;
        Assert.Equal(before, card.Model.LureModel);

        // As a tip does, without another window in between.
        var hasArrived = false;
        played.Game.FisheryManager.ChangeFisheryAndDownloadAssets(
            played.Game.FisheryManager.AllFisheries.First(water => water.Id != before!.Fishery!.Id).Id,
            () => hasArrived = true
        );
        played.Until(() => hasArrived);
        Assert.NotEqual(before, fishing.LureModel);
        Assert.Equal(fishing.LureModel, card.Model.LureModel);
        // Baits go by it, too.
        Assert.Equal(fishing.LureModel!.Fish is not null, played.Game.BaitManager.Model.HasActiveBait);
    }
}
