using Tarnhook.Engine;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Duels;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Framework.Looks;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>The passes in their window: steps that are taken, and a pass that ends while one looks at it.</summary>
public sealed class PassTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public PassTests()
    {
        played.ReachMainScreen();
        foreach (var pass in Passes.BattlePassModels)
            Passes.NotifyInfoWindowShown(pass);
    }

    public void Dispose() => played.Dispose();

    BattlePassManager Passes => played.Game.BattlePassManager;

    BattlePassWindowView Open(string pass)
    {
        Passes.Open(pass);
        played.UntilOpen<BattlePassWindowState>();
        played.Engine.Run(60);
        return played.Find<BattlePassWindowView>();
    }

    [Fact]
    public void A_press_on_a_present_takes_it_and_the_next_one_waits()
    {
        played.Game.Command("SeasonPasses.AddEnergy", ("energy", 80));
        played.Until(() => Passes.CurrentBattlePass is { UnclaimedThresholdsCount: 2 });
        var bar = Open("season").progressbarView;
        var pearls = played.Game.PlayerManager.Player.Resources.HardCurrency.Amount;
        foreach (var left in new[] { 1, 0 })
        {
            // "0 / 40" beside what he has reached would look like a loss.
            Assert.False(bar.pointsText.Node.ActiveInTree);
            var presents = new List<BattlePassRewardControl>();
            bar.All(presents, inactive: false);
            played.Press(
                () => presents.Find(each => each.claimButton.Node.ActiveInTree)?.claimButton,
                () => Passes.CurrentBattlePass!.UnclaimedThresholdsCount == left
            );
            played.UntilOpen<BattlePassWindowState>();
        }
        played.Until(() => bar.pointsText is { Node.ActiveInTree: true, Text: "Step 3: 0 / 40" });
        // The second step is ten of them.
        played.Until(() => played.Game.PlayerManager.Player.Resources.HardCurrency.Amount == pearls + 10);
    }

    /// <summary>Each catch tells of the second one, and a list behind the first is no way there.</summary>
    [Fact]
    public void Each_pass_that_runs_has_a_plank_of_its_own()
    {
        Assert.Equal(2, Passes.BattlePassModels.Count);
        foreach (var pass in Passes.BattlePassModels)
        {
            var name = Localization.Phrasel.GetPhrasel(pass.TitleId);
            played.Game.MainScreenWindowManager.GetPlanks().Single(plank => plank.Name == name).Open();
            played.UntilOpen<BattlePassWindowState>();
            Assert.Equal(pass, played.Find<BattlePassWindowView>().Model);
            played.Game.GameStateMachine.BackToMainscreen();
            played.UntilOpen<MainScreenWindowState>();
        }
    }

    /// <summary>Else it closes the window, and he is still where he was.</summary>
    [Fact]
    public void A_mission_for_another_water_leads_to_the_lures_for_it()
    {
        Open("season");
        Go("reef");
        played.UntilOpen<LuresAlbumWindowState>();
        Assert.Equal("reef", played.Find<LuresAlbumMainView>().Model.LureModel?.Fishery?.Id);
        Go(played.Game.FisheryManager.CurrentFisheryModel!.Id);
        played.UntilOpen<MainScreenWindowState>();

        void Go(string water) =>
            played.Game.ShortcutManager.Open(
                ShortcutContentModel.ToMainscreen().SetParameter(ShortcutParameterType.FISHERY_ID, water)
            );
    }

    [Fact]
    public void A_look_from_an_earlier_season_is_shown_as_the_chest_that_takes_its_place()
    {
        var last = Passes.BattlePassModels.First(pass => pass.Id == "season").ThresholdGroups[^1].PremiumThreshold!;
        Assert.Equal("frame-crown", last.Reward.FirstPackElement!.PackId);
        played.Game.Command("Looks.AddAll");
        played.Engine.Run(60);
        played.Restart();
        played.ReachMainScreen();
        last = Passes.BattlePassModels.First(pass => pass.Id == "season").ThresholdGroups[^1].PremiumThreshold!;
        played.Until(() => last.Reward.FirstPackElement!.PackId == "pack.chest");
        Open("season");
    }

    /// <summary>The one that is shown first sells none.</summary>
    [Fact]
    public void The_gold_pass_has_its_price_also_for_who_comes_from_the_other_pass()
    {
        var view = Open("stars");
        Assert.False(view.buyGoldPassButton.Node.Active);
        var picker = view.pickerView;
        played.Press(
            () => picker.selected.tabButton.button,
            () => picker.Model.ExpandedState.Value == TarnhookStateSwitch.On
        );
        played.Engine.Run(40);
        played.Press(
            () => picker.elements.Node.Below<PickerElement>()?.tabButton.button,
            () => view.missionListView.Node.Active
        );
        Assert.Equal("200", view.goldPassPriceView.amountText.Text);
    }

    [Fact]
    public void Who_looks_at_a_pass_that_ends_sees_the_other()
    {
        var view = Open("stars");
        Assert.True(view.fishingPassView.Node.Active);
        Passes
            .BattlePassModels.Find(pass => pass.Id == "stars")!
            .Update(new BattlePassBasicInfo { id = "stars", timeToEnd = 1 });
        played.Until(() => view.missionListView.Node.Active && !view.fishingPassView.Node.Active);
        Assert.False(view.pickerView.Node.Active);
        // Now nothing else names it.
        Assert.True(view.titleText.Node.Active);
        // Nor is its gold pass sold any longer.
        Assert.Equal(["season"], Passes.AvailableGoldPassModels.Select(pass => pass.Id));
        Assert.IsType<BattlePassWindowState>(played.Window);
    }

    /// <summary>Else it stays there, and none of its buttons does anything.</summary>
    [Fact]
    public void A_pass_that_ends_below_another_window_is_gone_when_that_closes()
    {
        var view = Open("stars");
        played.Game.GameStateMachine.ChangeState<FishingPassInfoWindowState, BattlePassModel>(
            Passes.BattlePassModels.Find(pass => pass.Id == "stars")!
        );
        played.UntilOpen<FishingPassInfoWindowState>();
        Passes
            .BattlePassModels.Find(pass => pass.Id == "stars")!
            .Update(new BattlePassBasicInfo { id = "stars", timeToEnd = 1 });
        played.Until(() => Passes.BattlePassModels.Count == 1);
        // The other one has something to say for itself.
        Passes
            .BattlePassModels[0]
            .Update(
                new BattlePassBasicInfo
                {
                    id = "season",
                    timeToEnd = 10_000,
                    autoShowInfoWindow = true,
                }
            );
        var states = played.Game.GameStateMachine;
        states.RemoveLastState();
        played.UntilOpen<BattlePassInfoWindowState>();
        Assert.Single(states.States.OfType<BattlePassInfoWindowState>());
        states.RemoveLastState();
        played.UntilOpen<BattlePassWindowState>();
        Assert.True(view.missionListView.Node.Active);
        Assert.False(view.pickerView.Node.Active);
    }

    /// <summary>Its missions lead there, and the end of the season must not close the choice of his fish.</summary>
    [Fact]
    public void Whoever_has_gone_from_a_pass_to_a_duel_stays_in_it_when_the_season_ends()
    {
        Open("season");
        played.Game.DuelsManager.StartMatching();
        played.UntilOpen<DuelChooseFishState>();
        foreach (var pass in Passes.BattlePassModels)
            pass.Update(new BattlePassBasicInfo { id = pass.Id, timeToEnd = 1 });
        played.Until(() => Passes.BattlePassModels.Count == 0);
        played.UntilOpen<DuelMainscreenState>();
    }

    /// <summary>Else it stays there, and its button does nothing.</summary>
    [Fact]
    public void A_gold_pass_that_is_looked_at_in_the_shop_goes_with_its_season()
    {
        played.Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        Passes.ShowBuyGoldPassPopup("season");
        played.UntilOpen<BattlePassBuyPremiumWindowState>();
        foreach (var pass in Passes.BattlePassModels)
            pass.Update(new BattlePassBasicInfo { id = pass.Id, timeToEnd = 1 });
        played.Until(() => Passes.BattlePassModels.Count == 0);
        played.UntilOpen<ShopWindowState>();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_buys_the_gold_pass_is_thanked_once_also_in_the_shop(bool isInShop)
    {
        if (isInShop)
            played.Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        else
            Passes.Open("season");
        played.Until(() => played.Window is not MainScreenWindowState);
        var below = played.Window;
        Passes.ShowBuyGoldPassPopup("season");
        played.UntilOpen<BattlePassBuyPremiumWindowState>();
        played.Press(
            () => played.Find<BattlePassBuyPremiumWindowView>().buyButton,
            () => played.Window is BattlePassPremiumBoughtWindowState
        );
        played.UntilOpen<BattlePassPremiumBoughtWindowState>();
        played.Press(
            () => SceneTree.Top.Below<BattlePassPremiumBoughtWindowView>()?.okButton,
            () => played.Window == below
        );
        played.Engine.Run(120);
        Assert.Equal(below, played.Window);
    }
}
