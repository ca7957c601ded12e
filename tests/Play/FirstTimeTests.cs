using Tarnhook.Engine;
using Tarnhook.Features.Achievements;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Ranks;
using Tarnhook.Features.Shop;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>What a new level has opened is told of until the player has been there, whichever way he went.</summary>
public sealed class FirstTimeTests : IDisposable
{
    PlayedGame played = null!;

    public void Dispose() => played.Dispose();

    [Fact]
    public void Who_has_found_the_shop_by_himself_is_no_longer_told_that_it_is_new()
    {
        Rise(from: 4);
        played.Until(() => IsNew("unlocked.shop"));
        played.Choose("shop.title");
        played.UntilOpen<ShopWindowState>();
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        Assert.False(IsNew("unlocked.shop"));
    }

    [Fact]
    public void Where_a_feature_asks_him_in_itself_nobody_else_does()
    {
        Rise(from: 9);
        var invitation = Phrasel.GetPhrasel("clan.tip.join");
        played.Until(() => played.Game.MainScreenWindowManager.AllTips.Any(tip => tip.What == invitation));
        Assert.False(IsNew("unlocked.clan"));
    }

    /// <summary>The window of a level names one thing alone.</summary>
    [Fact]
    public void All_that_levels_have_opened_is_told_of_once_and_a_press_leads_there()
    {
        Rise(from: 1, to: 23);
        Dictionary<string, string> led = [];
        while (played.Game.LevelManager.FirstTimes.GetTip() is { } tip)
        {
            Assert.False(led.ContainsKey(tip.What), tip.What);
            tip.Open();
            played.Until(() =>
                played.Window is not MainScreenWindowState || SceneTree.Top.Below<Tray>() is { Node.ActiveInTree: true }
            );
            led[tip.What] = played.Window!.Name;
            // Some explain themselves in a window of their own.
            played.Until(() =>
            {
                if (played.Window is { IsActive: true } and not MainScreenWindowState)
                    played.Game.GameStateMachine.BackToMainscreen();
                return played.Window is MainScreenWindowState { IsActive: true };
            });
        }
        (string Name, string Window)[] later =
        [
            ("unlocked.achievements", nameof(AchievementsWindowState)),
            ("unlocked.ranking", nameof(RankWindowState)),
            ("unlocked.vip_points", nameof(ProfileWindowState)),
            ("unlocked.power_score", nameof(PowerScoreWindowState)),
            ("unlocked.multifishing", nameof(MainScreenWindowState)),
        ];
        foreach (var (name, window) in later)
            Assert.Equal(window, led.GetValueOrDefault(New(name)));
    }

    /// <summary>Not every water has a rod for that, and one of another water would be charged for nothing.</summary>
    [Fact]
    public void Whoever_is_sent_to_charge_a_rod_can_charge_one_that_he_fishes_with()
    {
        var charge = Player.FirstTimes.Of(26)!;
        played = new(new Trial(25));
        played.ReachMainScreen();
        var first = played.Game.LevelManager.FirstTimes;
        var (here, rods) = (played.Game.FisheryManager.CurrentFisheryModel!, played.Game.PlayerManager.Player.Backpack);
        Assert.NotEqual("lake", here.Id);
        Give("lake");
        Keep(here.ExtendedGearModel!.Id);
        Assert.False(first.IsOpen(charge));
        Give(here.Id);
        Assert.True(first.IsOpen(charge));
        first.Try(charge);
        played.UntilOpen<RodSuperchargeState>();
        var window = played.Find<RodSuperchargeWindowView>();
        Assert.Equal(here.ExtendedGearModel.Id, window.Model.RodToSupercharge.ExtendedGearId);
        // What is used up is his choice, and he reads that.
        Assert.True(window.choice.ActiveInTree);
        played.Press(
            () => window.rodScrollView.rodsContainer.Below<RodThumbnailElement>()?.thumbnailButton,
            () => window.confirmButton.Interactable
        );
        Assert.False(window.choice.ActiveInTree);
        played.Engine.Run(30);
        played.Engine.Tap(window.confirmButton);
        played.Engine.Run(80);
        played.Shoot("rod-charged");

        Keep(here.ExtendedGearModel.Id);
        Assert.False(first.IsOpen(charge));

        // None of them can be used up.
        void Keep(string gear)
        {
            foreach (var rod in rods.GetRodsForExtendedGearId(gear))
                rod.SetAsFavourite(true);
        }

        // A good one, and one to charge it with.
        void Give(string water)
        {
            int had = rods.Rods.Count();
            foreach (int level in (int[])[5, 2])
                played.Game.Command("RodRack.Give", ("water", water), ("level", level), ("amount", 1));
            played.Until(() => rods.Rods.Count() == had + 2);
        }
    }

    /// <summary>To the next level, by one who knows what there was before.</summary>
    void Rise(int from, int? to = null)
    {
        played = new(new Trial(from));
        played.ReachMainScreen();
        played.Until(() => played.Game.MainScreenWindowManager.AllTips.Any());
        played.Game.Command("Maker.Become", ("level", to ?? from + 1));
        played.Until(() => played.Game.PlayerManager.Player.Profile.Level > from);
    }

    bool IsNew(string name) => played.Game.LevelManager.FirstTimes.GetTip()?.What == New(name);

    static string New(string name) => Phrasel.GetPhrasel("first.new", Phrasel.GetPhrasel(name));
}
