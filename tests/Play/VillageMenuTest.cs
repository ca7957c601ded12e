using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Features.Village;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>What the farms have brought is fetched without going there.</summary>
[Trait("Speed", "Slow")]
public sealed class VillageMenuTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public VillageMenuTest() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Farms_are_emptied_from_the_main_screen()
    {
        var game = played.Game;
        foreach (var house in new[] { "harbour_house", "sawmill", "ropewalk", "workshop" })
            game.Command("Village.SetHouse", ("house", house), ("level", 2));
        game.Command("Maker.Wait", ("hours", 20));
        MainThread.Forget(game.VillageManager.RefreshOverview());
        played.Until(() => game.FarmManager.FarmModels.Any(farm => farm.GetAmountNotification() > 0));
        int timber = game.PlayerManager.Player.Resources.GetOrCreateResource("timber").Amount;
        played.Choose("village.farms");
        played.Until(() => game.PlayerManager.Player.Resources.GetOrCreateResource("timber").Amount > timber);
        Assert.DoesNotContain(game.FarmManager.FarmModels, farm => farm.HasAnythingToClaim);
    }

    [Fact]
    public void A_house_hears_a_tap_once_after_a_guest_has_come_and_gone()
    {
        var village = played.EnterVillage();
        var here = village.Model.ActiveHouses.ToList();
        foreach (var houses in new[] { here[..^1], here })
        {
            village.Model.UpdateActiveHouses(houses);
            village.Model.UpdateParallelHouseUpgrades();
        }
        var library = played
            .Find<VillageHubView>()
            .villageScene.Houses.Find(house => house.Model == played.Game.LibraryManager.Model)!;
        library.HouseClicked.Invoke();
        Assert.True(library.buttonsPanel.Active);
    }

    /// <summary>From the water, and from a window above the village.</summary>
    [Fact]
    public void Who_is_sent_to_a_house_finds_himself_before_it_and_in_it_what_he_was_sent_for()
    {
        var village = played.Game.VillageManager;
        village.NotifyEntranceWindowShown();
        played.Game.ShortcutManager.Open(ShortcutContentModel.ToVillageWindow("library"));
        AssertOpen("library");
        played.Game.VillageQuestManager.SetupTutorialForResearchField("strong_hemp");
        played.Press(() => HouseOf("library").detailsButton, () => played.Window is LibraryState);
        played.UntilOpen<LibraryState>();
        Assert.Equal("strong_hemp", played.Find<ResearchFieldDetailsView>().Model.Id);
        Assert.True(village.Model.TryGetHouse("workshop", out var workshop));
        village.Navigator.FocusOnHouse(workshop, openUpgrade: false);
        AssertOpen("workshop");

        void AssertOpen(string house)
        {
            played.UntilOpen<VillageHubState>();
            played.Engine.Run(30);
            var open = played.Find<VillageHubView>().villageScene.Houses.Where(each => each.buttonsPanel.Active);
            Assert.Equal([house], open.Select(each => each.Model!.Id));
        }

        HouseOverviewView HouseOf(string id) =>
            played.Find<VillageHubView>().villageScene.Houses.Find(each => each.Model?.Id == id)!;
    }

    /// <summary>He lacks rope, and the ropewalk has to wait for a larger boathouse.</summary>
    [Fact]
    public void Whoever_wants_what_cannot_be_built_yet_is_led_to_the_house_that_has_to_grow_first()
    {
        var game = played.Game;
        foreach (var (house, level) in new[] { ("harbour_house", 1), ("ropewalk", 0) })
            game.Command("Village.SetHouse", ("house", house), ("level", level));
        var village = played.EnterVillage();
        Assert.True(village.Model.TryGetHouse("ropewalk", out var ropewalk));
        Assert.True(village.Model.TryGetHouse("harbour_house", out var harbour));
        played.Until(() => ropewalk.Level == 0 && harbour.Level == 1);
        MainThread.Forget(village.Navigator.OpenPricePopup(new(180, "rope")));
        played.UntilOpen<GenericPopupState>();
        played.Press(() => SceneTree.Top.Below<GenericPopupView>()?.okButton, () => played.Window is VillageHubState);
        var view = played.Find<VillageHubView>().villageScene.Houses.Find(each => each.Model == harbour)!;
        played.Until(() => view.buttonsPanel.Active);
    }

    [Fact]
    public void The_name_of_a_house_is_the_house_and_its_arrow_leads_to_the_upgrade()
    {
        var village = played.EnterVillage();
        played.Engine.Run(60);
        var hub = played.Find<VillageHubView>();
        var house = hub.villageScene.Houses.Find(each => each.readyButton.Node.ActiveInTree)!;
        played.Press(() => house.nameButton, () => house.buttonsPanel.Active);
        played.Press(() => house.readyButton, () => hub.upgradeView.Node.ActiveInTree);
        Assert.Same(house.Model, hub.upgradeView.Model);
    }

    [Fact]
    public void The_number_at_the_hammer_counts_a_house_as_soon_as_its_price_is_there()
    {
        var game = played.Game;
        int had = game.PlayerManager.Player.Resources.GetOrCreateResource("timber").Amount;
        game.Command("Village.SetHouse", ("house", "library"), ("level", 0));
        game.Command("Wallet.Take", ("resource", "timber"), ("amount", had));
        var village = played.EnterVillage();
        Assert.True(village.Model.TryGetHouse("library", out var library));
        played.Until(() => !library.IsBuilt && library.AllRequirementsExceptPriceFulfilled());
        var badge = played.Find<VillageHubView>().buildBadge;
        Assert.False(badge.Node.ActiveInTree);
        game.Command("Wallet.Add", ("resource", "timber"), ("amount", had));
        played.Until(() => badge.Node.ActiveInTree && badge.Text == "1");
    }

    [Fact]
    public void A_house_that_needs_nothing_does_not_name_the_needs_of_the_one_before()
    {
        var village = played.EnterVillage();
        Assert.True(village.Model.TryGetHouse("library", out var library));
        Assert.True(village.Model.TryGetHouse("workshop", out var workshop));
        ((List<RequirementModel>)workshop.CurrentRequirements).Clear();
        var upgrade = played.Find<VillageHubView>().upgradeView;
        foreach (var (house, needsAny) in new[] { (library, true), (workshop, false) })
        {
            village.Navigator.FocusOnHouse(house, openUpgrade: true);
            played.Until(() => upgrade.Node.ActiveInTree && upgrade.Model == house);
            Assert.Equal(needsAny, upgrade.requirements.ElementsCount > 0);
        }
    }

    [Fact]
    public void A_press_on_the_picture_of_a_field_turns_to_its_page()
    {
        var game = played.Game;
        var library = game.LibraryManager.Model!;
        played.Until(() => library.IsBuilt);
        game.VillageManager.Navigator.OpenHouseDetails(library);
        played.UntilOpen<LibraryState>();
        library.TryGetField("strong_hemp", out var hemp);
        var page = played.Find<ResearchFieldDetailsView>();
        var fields = new List<ResearchFieldView>();
        played.Find<LibraryView>().tree.Content.All(fields);
        played.Press(() => fields.Find(field => field.Model == hemp)!.icon, () => page.Model == hemp);
    }

    /// <summary>What the server says of a house need not name its end each time.</summary>
    [Fact]
    public void A_house_whose_time_is_over_goes_and_one_that_has_stayed_is_seen_again()
    {
        var village = played.Game.VillageManager;
        village.NotifyEntranceWindowShown();
        MainThread.Forget(village.Open());
        MainThread.Forget(village.Open());
        played.UntilOpen<VillageHubState>();
        Assert.Single(played.Game.GameStateMachine.States, state => state is VillageHubState);
        Assert.True(village.Model.TryGetHouse("library", out var library));
        var view = played.Find<VillageHubView>().villageScene.Houses.Find(house => house.Model == library)!;
        bool isOver = false;
        library.Deactivated.Add(() => isOver = !view.Node.Active);
        foreach (int end in new[] { 1, -1 })
            village.Model.Update(
                new HouseDetails
                {
                    id = library.Id,
                    level = (uint)library.Level,
                    timeToEnd = end,
                    libraryDetails = new() { parallelUpgrades = 1, upgradeSpeed = 1 },
                }
            );
        played.Until(() => isOver);
        played.Until(() => view.Node.Active);
    }

    [Fact]
    public void A_house_that_was_seen_to_grow_is_no_news_when_one_comes_out_of_another()
    {
        var village = played.EnterVillage();
        int grown = 0;
        village.HouseBuiltAnimation.Add(_ => grown++);
        Assert.True(village.Model.TryGetHouse("workshop", out var workshop));
        played.Game.Command("Village.SetHouse", ("house", workshop.Id), ("level", workshop.Level + 1));
        workshop.Upgraded.Invoke();
        played.Until(() => grown == 1);
        village.Navigator.OpenHouseDetails(played.Game.LibraryManager.Model!);
        played.UntilOpen<LibraryState>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<VillageHubState>();
        played.Engine.Run(60);
        Assert.Equal(1, grown);
    }

    [Fact]
    public void What_could_be_built_on_a_house_closes_when_it_has_gone_meanwhile()
    {
        var village = played.EnterVillage();
        village.Focus("workshop", openUpgrade: true);
        var panel = played.Find<VillageHubView>().upgradeView.Node;
        played.Until(() => panel.ActiveInTree);
        village.Navigator.OpenHouseDetails(played.Game.LibraryManager.Model!);
        played.UntilOpen<LibraryState>();
        village.Model.UpdateActiveHouses([.. village.Model.ActiveHouses.Where(house => house != "workshop")]);
        village.Model.UpdateParallelHouseUpgrades();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<VillageHubState>();
        played.Until(() => !panel.ActiveInTree);
    }

    [Fact]
    public void What_is_ready_at_the_bench_comes_also_when_the_server_refuses_it_once()
    {
        var game = played.Game;
        var workshop = game.WorkshopManager.WorkshopModel!;
        played.Until(() => workshop.IsBuilt);
        game.Command("Wallet.Add", ("resource", "timber"), ("amount", 5000));
        // Nobody has to tell of them.
        workshop.Items.ForEach(game.WorkshopManager.NotifyNewItemSeen);
        game.VillageManager.Navigator.OpenHouseDetails(workshop);
        played.UntilOpen<WorkshopState>();
        MainThread.Forget(game.WorkshopManager.AddItemToQueue(workshop.Items.Find(item => !item.IsItemLocked)!.Id));
        played.Until(() => workshop.QueueSlots.Count > 0);
        played.RefuseOnce<ClaimWorkshopItemsRequest>();
        game.Command("Maker.Wait", ("hours", 5));
        MainThread.Forget(game.VillageManager.RefreshHouseDetails(workshop.Id));
        played.Until(() => workshop.QueueSlots.Count == 0);
    }

    [Fact]
    public void A_bench_on_which_something_lies_ready_is_free_to_be_built_on()
    {
        var game = played.Game;
        var village = game.VillageManager;
        var workshop = game.WorkshopManager.WorkshopModel!;
        village.NotifyEntranceWindowShown();
        foreach (var goods in village.Model.Resources)
            game.Command("Wallet.Add", ("resource", goods.Id), ("amount", 900_000));
        game.Command("Village.SetHouse", ("house", "harbour_house"), ("level", 8));
        MainThread.Forget(game.WorkshopManager.AddItemToQueue(workshop.Items.Find(item => !item.IsItemLocked)!.Id));
        played.Until(() => workshop.QueueSlots.Count > 0);
        game.Command("Maker.Wait", ("hours", 5));
        MainThread.Forget(village.Open());
        played.UntilOpen<VillageHubState>();
        played.Until(() => workshop is { HasAnythingToClaim: true, AreRequirementsFulfilled.Value: true });
        village.Focus(workshop.Id, openUpgrade: true);
        var panel = played.Find<VillageHubView>().upgradeView;
        played.Press(() => panel.upgrade, () => workshop.DuringUpgrade);
        Assert.Empty(workshop.QueueSlots);
    }

    [Fact]
    public void Hints_know_that_the_panels_of_a_village_are_gone_with_it()
    {
        var game = played.Game;
        var village = played.EnterVillage();
        village.Focus("library", openUpgrade: true);
        Assert.Equal("library", village.HouseInPreview.Value);
        var hub = played.Find<VillageHubView>();
        played.Press(() => hub.closeButton, () => !game.GameStateMachine.States.Any(state => state is VillageHubState));
        played.Engine.Run(30);
        Assert.Null(village.HouseInPreview.Value);
        Assert.Equal("", game.ArrowManager.GetString(ArrowVariables.VILLAGE_HOUSE_UPGRADE_PANEL_HOUSE_ID, "?"));
        Assert.Equal(
            "false",
            game.ArrowManager.GetString(ArrowVariables.VILLAGE_HOUSE_UPGRADE_PANEL_IS_OPEN, "?"),
            ignoreCase: true
        );
    }

    /// <summary>What stands in the place of a button a moment later is something else, and may cost pearls.</summary>
    [Fact]
    public void Who_presses_twice_pays_for_one_thing()
    {
        var game = played.Game;
        var village = game.VillageManager;
        village.NotifyEntranceWindowShown();
        var wallet = game.PlayerManager.Player.Resources;
        foreach (
            var id in village.Model.Resources.Select(each => each.Id).Append("HARD_CURRENCY").Append("SOFT_CURRENCY")
        )
            game.Command("Wallet.Add", ("resource", id), ("amount", 900_000));
        played.Until(() => wallet.HardCurrency.Amount > 900_000);
        MainThread.Forget(village.Open());
        played.UntilOpen<VillageHubState>();
        int pearls = wallet.HardCurrency.Amount;

        var house = village.Model.AllHouses.First(each => each is FarmModel && each.AreRequirementsFulfilled.Value);
        village.Navigator.FocusOnHouse(house, openUpgrade: true);
        var panel = played.Find<VillageHubView>().upgradeView;
        played.Until(() => panel.Node.ActiveInTree && panel.Model == house);
        Twice(panel.upgrade, () => house.DuringUpgrade);
        Assert.Equal(pearls, wallet.HardCurrency.Amount);
        Twice(panel.speedUpUpgradeView.speedUpButton, () => !house.DuringUpgrade);
        Assert.False(house.DuringUpgrade);
        pearls = wallet.HardCurrency.Amount;

        var library = game.LibraryManager.Model!;
        village.Navigator.OpenHouseDetails(library);
        played.UntilOpen<LibraryState>();
        var page = played.Find<ResearchFieldDetailsView>();
        var field = page.Model;
        Twice(page.upgradeButton, () => field.DuringResearch);
        Assert.Equal(pearls, wallet.HardCurrency.Amount);
        Twice(page.speedUpUpgradeView.speedUpButton, () => !field.DuringResearch);
        Assert.False(field.DuringResearch);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<VillageHubState>();

        var workshop = game.WorkshopManager.WorkshopModel!;
        workshop.Items.ForEach(game.WorkshopManager.NotifyNewItemSeen);
        village.Navigator.OpenHouseDetails(workshop);
        played.UntilOpen<WorkshopState>();
        var item = workshop.Items.Find(each => !each.IsItemLocked)!.Id;
        foreach (int size in new[] { 1, 2 })
        {
            MainThread.Forget(game.WorkshopManager.AddItemToQueue(item));
            played.Until(() => workshop.CurrentQueueSize == size);
        }
        Twice(played.Find<WorkshopView>().speedUpButton, () => workshop.CurrentQueueSize < 2);
        Assert.Equal(1, workshop.CurrentQueueSize);
    }

    /// <summary>The shelf begins with what all baits are made of.</summary>
    [Fact]
    public void Who_lacks_a_bait_finds_it_chosen_at_the_bench()
    {
        var game = played.Game;
        foreach (var house in new[] { "harbour_house", "workshop" })
            game.Command("Village.SetHouse", ("house", house), ("level", 6));
        MainThread.Forget(game.VillageManager.RefreshOverview());
        played.Until(() => game.WorkshopManager.WorkshopModel is { Level: 6 });
        var fish = LiveContent.AllLures.First(each => each is { Rarity: LureRarity.EPIC, Fish.Fishery.Id: "lake" });
        MainThread.Forget(game.FishVariantManager.ShowVariantsForFish(fish.Fish!.Id));
        played.UntilOpen<FishVariantsState>();
        // What is new there is told of first.
        played.Press(
            () =>
                played.Window is NewWorkshopItemsPopupState
                    ? played.Find<NewWorkshopItemsPopupView>().closeButton
                    : SceneTree.Top.Below<BaitsPanelView>()?.makeButton,
            () => played.Window is WorkshopState { IsActive: true }
        );
        played.Engine.Run(30);
        Assert.Equal(
            game.BaitManager.GetBaitForLure(game.PlayerManager.Player.Backpack.GetLure(fish.Id))[0].Id,
            played.Find<WorkshopView>().selection.SelectedModel!.Content.Reward!.FirstPackElement!.PackId
        );
    }

    [Fact]
    public void Who_lacks_timber_is_led_to_the_house_that_makes_it()
    {
        var game = played.Game;
        var village = played.EnterVillage();
        Assert.True(game.FarmManager.TryGetFarmModelForResource(new("timber"), out var sawmill));
        game.Command("Village.SetHouse", ("house", sawmill.Id), ("level", 0));
        MainThread.Forget(village.RefreshHouseDetails(sawmill.Id));
        played.Until(() => !sawmill.IsBuilt);
        Go("Build the Sawmill");
        Assert.Equal(sawmill.Id, game.ArrowManager.GetString(ArrowVariables.VILLAGE_TUTORIAL_QUEST_TARGET, ""));
        game.Command("Wallet.Add", ("resource", "iron"), ("amount", 900));
        List<HouseBuildView> cards = [];
        played.Press(
            () => played.Find<VillageHubView>().buildButton,
            () => SceneTree.Top.Below<HouseBuildView>() is not null
        );
        SceneTree.Top.All(cards);
        played.Press(() => cards.Find(card => card.Model == sawmill)!.buildButton, () => sawmill.DuringBuild);
        Go("Sawmill");
        Assert.Contains(
            played.Find<VillageHubView>().villageScene.Houses,
            house => house.Model == sawmill && house.buttonsPanel.Active
        );

        void Go(string title)
        {
            MainThread.Forget(village.Navigator.OpenPricePopup(new(1, "timber")));
            played.UntilOpen<GenericPopupState>();
            var question = played.Find<GenericPopupView>();
            Assert.Equal(title, question.title.Text);
            played.Press(() => question.okButton, () => played.Window is VillageHubState);
            played.UntilOpen<VillageHubState>();
            played.Engine.Run(60);
        }
    }

    [Fact]
    public void A_house_in_its_scaffolding_offers_no_upgrade_until_it_is_ready()
    {
        var game = played.Game;
        foreach (var goods in game.VillageManager.Model.Resources)
            game.Command("Wallet.Add", ("resource", goods.Id), ("amount", 900_000));
        var village = played.EnterVillage();
        var hub = played.Find<VillageHubView>();
        played.Until(() => village.Model.AllHouses.Any(each => each.AreRequirementsFulfilled.Value));
        var house = village.Model.AllHouses.First(each => each is FarmModel && each.AreRequirementsFulfilled.Value);
        village.Navigator.FocusOnHouse(house, openUpgrade: true);
        played.Press(() => hub.upgradeView.upgrade, () => house.DuringUpgrade);
        village.Navigator.FocusOnHouse(house, openUpgrade: false);
        var view = hub.villageScene.Houses.Find(each => each.Model == house)!;
        played.Until(() => view.buttonsPanel.Active);
        Assert.False(view.upgradeButton.Node.Active);
        // The time that is left, and the way to shorten it.
        played.Press(() => view.aboutButton, () => hub.upgradeView.Node.ActiveInTree);
        Assert.Same(house, hub.upgradeView.Model);
        // By key, too.
        village.Navigator.FocusOnHouse(house, openUpgrade: false);
        played.Until(() => view.buttonsPanel.Active);
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Space);
        played.Until(() => hub.upgradeView.Node.ActiveInTree);
        village.Navigator.FocusOnHouse(house, openUpgrade: false);
        played.Pass(TimeSpan.FromSeconds(house.FullUpgradeTimeInSeconds + 5));
        played.Until(() => !house.DuringUpgrade && view.upgradeButton.Node.ActiveInTree);
    }

    /// <summary>Else it stands still until he comes back.</summary>
    [Fact]
    public void The_price_for_not_waiting_falls_while_one_looks_on()
    {
        var game = played.Game;
        var village = game.VillageManager;
        village.NotifyEntranceWindowShown();
        foreach (var goods in village.Model.Resources)
            game.Command("Wallet.Add", ("resource", goods.Id), ("amount", 900_000));
        MainThread.Forget(village.Open());
        played.UntilOpen<VillageHubState>();
        var house = village
            .Model.AllHouses.Where(each => each is FarmModel && each.AreRequirementsFulfilled.Value)
            .MaxBy(each => each.FullUpgradeTimeInSeconds)!;
        village.Navigator.FocusOnHouse(house, openUpgrade: true);
        played.Press(() => played.Find<VillageHubView>().upgradeView.upgrade, () => house.DuringUpgrade);
        int first = house.SpeedUpUpgradePrice.Amount;
        played.Pass(TimeSpan.FromSeconds(house.FullUpgradeTimeInSeconds / 2));
        int shown = house.SpeedUpUpgradePrice.Amount,
            told = house.UpdateCount;
        Assert.InRange(shown, 1, first * 2 / 3);
        MainThread.Forget(village.RefreshHouseDetails(house.Id));
        played.Until(() => house.UpdateCount > told);
        Assert.Equal(house.SpeedUpUpgradePrice.Amount, shown);
    }

    void Twice(TkButton button, Func<bool> hasWorked)
    {
        var at = button.Node.ToScreen(new(button.Node.Rect.At(.5f, .5f), 0));
        played.Engine.Tap(at);
        played.Until(hasWorked);
        played.Engine.Run(8);
        played.Engine.Tap(at);
        played.Engine.Run(60);
    }
}
