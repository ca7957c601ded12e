using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.PowerScore;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Rendering;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Gear;

/// <summary>What a player finds who was elsewhere for a moment, or has pressed twice.</summary>
public sealed class GearCoveredTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public GearCoveredTest() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    Game Game => played.Game;
    PlayerModel Player => Game.PlayerManager.Player;

    static List<T> All<T>()
        where T : Component
    {
        List<T> all = [];
        SceneTree.Top.All(all);
        return all.FindAll(each => each.Node.ActiveInTree);
    }

    void Cover()
    {
        Game.LureManager.OpenInAlbum(null);
        played.UntilOpen<LuresAlbumWindowState>();
    }

    [Fact]
    public void An_upgrade_goes_on_from_the_level_that_the_lure_has_when_its_window_is_back()
    {
        var lure = Player.Backpack.Lures.First(each =>
            each is { Fish: not null, IsUncovered: true, IsAvailable: true, Level: 0 or 1 }
        );
        Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 900000));
        Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 500));
        played.Until(() => lure.Amount > 500);
        Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        played.UntilOpen<CardUpgradeWindowState>();
        var window = played.Find<CardUpgradeWindowMainView>();
        var price = window.singleUpgradePriceView.Model.Amount.Value;
        Cover();
        var (level, isDone) = (lure.Level, false);
        Game.LureManager.UpgradeLure(lure, () => isDone = true);
        played.Until(() => isDone);
        Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<CardUpgradeWindowState>();
        played.Engine.Run(60);
        Assert.Equal((level + 1, level + 1), (lure.Level, window.Model.CardUpgradeElement.Level));
        Assert.NotEqual(price, window.singleUpgradePriceView.Model.Amount.Value);
    }

    /// <returns>A lure with the cards and the coins for its next level. With more it would be full again afterwards.</returns>
    LureModel FillOne()
    {
        var lure = Player.Backpack.Lures.First(each =>
            each is { Fish: not null, IsUncovered: true, IsAvailable: true, HasNextUpgrade: true }
            && !each.HasEnoughAmountForUpgrade
        );
        Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 900000));
        int missing = lure.NextUpgrade!.FusionQuantity + 1 - lure.Amount;
        Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", missing));
        played.Until(() => lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE);
        return lure;
    }

    /// <summary>By one level, from the album.</summary>
    CardUpgradeWindowMainView Upgrade(LureModel lure)
    {
        Cover();
        Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        played.UntilOpen<CardUpgradeWindowState>();
        var window = played.Find<CardUpgradeWindowMainView>();
        int level = lure.Level;
        played.Press(() => window.upgradeButton, () => lure.Level > level);
        return window;
    }

    /// <summary>Were it hidden until the window goes by itself, who presses for it would press the next one.</summary>
    [Fact]
    public void The_way_back_is_there_as_soon_as_nothing_more_can_be_upgraded()
    {
        var window = Upgrade(FillOne());
        played.Until(() => window.closeButton.Node.ActiveInTree);
        Assert.True(window.doneButton.Node.ActiveInTree);
        played.Engine.Run(90);
        played.Engine.Tap(window.closeButton);
        played.UntilOpen<LuresAlbumWindowState>();
        played.Engine.Run(200);
        Assert.IsType<LuresAlbumWindowState>(played.Window);
    }

    /// <summary>The question about pearls closes while the server is at it.</summary>
    [Fact]
    public void Who_pays_with_pearls_reads_what_he_was_promised()
    {
        var lure = FillOne();
        Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 500));
        var purse = Player.Resources.SoftCurrency;
        Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 1 - purse.Amount));
        Game.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", 900));
        played.Until(() => purse.Amount == 1 && lure.Amount > 500 && Player.Resources.HardCurrency.Amount >= 900);
        Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        played.UntilOpen<CardUpgradeWindowState>();
        var window = played.Find<CardUpgradeWindowMainView>();
        var panel = window.fishScorePanel;
        played.Until(() => panel.Node.ActiveInTree);
        played.Engine.Run(60);
        var promised = (panel.currentValue.Text, panel.nextValue.Text);
        int level = lure.Level;
        played.Engine.Tap(window.upgradeButton);
        played.UntilOpen<SimplePopupState>();
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<PriceButtonElement>());
        played.Until(() => lure.Level > level);
        played.Engine.Run(90);
        Assert.Equal(promised, (panel.currentValue.Text, panel.nextValue.Text));
    }

    /// <summary>Else another level is bought, without a price on the button.</summary>
    [Fact]
    public void Who_is_done_pays_for_nothing_though_coins_have_come_meanwhile()
    {
        var lure = Player.Backpack.Lures.First(each =>
            each is { Fish: not null, IsUncovered: true, IsAvailable: true, Level: < 5 }
        );
        Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 500));
        played.Until(() => lure.Amount > 500);
        var purse = Player.Resources.SoftCurrency;
        int price = lure.NextUpgrade!.UpgradePrice.DefaultPrice!.Price;
        Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", price - purse.Amount));
        played.Until(() => purse.Amount == price);
        int level = lure.Level;
        var window = Upgrade(lure);
        played.Engine.Run();
        Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 900000));
        played.Until(() => purse.Amount >= 900000 && window.doneButton.Node.ActiveInTree);
        played.Engine.Run(20);
        played.Engine.Tap(window.doneButton);
        played.UntilOpen<LuresAlbumWindowState>();
        Assert.Equal(level + 1, lure.Level);
    }

    /// <summary>He has the cards for a second level, and no coins.</summary>
    [Fact]
    public void After_an_upgrade_the_album_promises_the_power_of_the_next_one()
    {
        var lure = Player.Backpack.Lures.First(each =>
            each is { Fish: not null, IsUncovered: true, IsAvailable: true, Level: < 5 }
        );
        Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 500));
        played.Until(() => lure.Amount > 500);
        var purse = Player.Resources.SoftCurrency;
        int price = lure.NextUpgrade!.UpgradePrice.DefaultPrice!.Price;
        Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", price - purse.Amount));
        played.Until(() => purse.Amount == price);
        Game.LureManager.OpenInAlbum(lure);
        played.UntilOpen<LuresAlbumWindowState>();
        var power = played.Find<LuresAlbumMainView>().controlPanelView.powerScoreText;
        played.Until(() => power.Node.ActiveInTree);
        int level = lure.Level;
        Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        played.UntilOpen<CardUpgradeWindowState>();
        played.Press(() => played.Find<CardUpgradeWindowMainView>().upgradeButton, () => lure.Level > level);
        Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<LuresAlbumWindowState>();
        played.Engine.Run(60);
        var promised = power.Text;
        played.Engine.Await(Game.PowerScoreManager.RefreshLureUpgradePowerScoresForFishery(lure.Fishery!.Id));
        Assert.Equal(PowerScoreUtils.More(Game.PowerScoreManager.GetPowerScoreForLureUpgrade(lure)), promised);
    }

    /// <summary>He knows the place from lures that had no further level to offer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_presses_on_where_he_has_paid_goes_back_and_pays_no_more(bool byKey)
    {
        var lure = FillOne();
        Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 500));
        played.Until(() => lure.Amount > 500);
        Cover();
        Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        played.UntilOpen<CardUpgradeWindowState>();
        played.Engine.Run(60);
        var window = played.Find<CardUpgradeWindowMainView>();
        var price = window.upgradeButton.Node;
        var at = price.ToScreen(new(price.Rect.At(.95f, .5f), 0));
        int level = lure.Level;
        Press();
        played.Until(() => lure.Level > level && window.upgradeButton.Interactable);
        played.Engine.Run(60);
        Press();
        played.UntilOpen<LuresAlbumWindowState>();
        Assert.Equal(level + 1, lure.Level);

        void Press()
        {
            if (byKey)
                played.Engine.Tap(KeyCode.Space);
            else
                played.Engine.Tap(at);
        }
    }

    /// <summary>A magic pack fills a lure up to its next level: full ones would get nothing of it.</summary>
    [Fact]
    public void A_magic_pack_waits_until_a_full_lure_has_been_upgraded()
    {
        var lure = FillOne();
        Game.GameStateMachine.ChangeState<MagicItemExchangeWindowState, MagicItemWindowModel>(
            new(Content.LiveContent.GetMagicItem("magic.pack")!, new([lure], 1))
        );
        played.UntilOpen<MagicItemExchangeWindowState>();
        var window = played.Find<MagicItemExchangeWindow>();
        Assert.False(window.exchangeButton.Interactable);
        Assert.NotEmpty(All<MagicItemLureElement>().Single().Model.ReasonAgainst);
        played.Engine.Tap(All<MagicItemLureElement>().Single().upgradeButton);
        played.Until(() => All<MagicItemLureElement>() is [{ Model.ReasonAgainst: "" }]);
        played.Engine.Tap(All<MagicItemLureElement>().Single().button);
        played.Until(() => window.exchangeButton.Interactable);
    }

    [Fact]
    public void Drawn_values_are_seen_when_the_window_is_back()
    {
        Game.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", 900));
        var rod = Player.Backpack.Rods.MaxBy(each => each.Level)!;
        Game.GameStateMachine.ChangeState<RodPropertiesRedrawWindowState, RodModel>(rod);
        played.UntilOpen<RodPropertiesRedrawWindowState>();
        played.Engine.Run(30);
        // The one with most room for better values.
        var row = All<RodPropertyRedrawView>()
            .Where(each => each.multiDrawButton.Node.ActiveInTree)
            .MinBy(each => each.progressBar.Value)!;
        var property = row.Model.Property;
        float before = property.RawValue;
        for (int i = 0; i < 6 && property.RawValue == before; i++)
        {
            played.Engine.Tap(row.multiDrawButton);
            played.Until(() => row.drawnText.Node.ActiveInTree);
            if (property.RawValue == before)
                played.Until(() => row.multiDrawButton.Interactable);
        }
        Assert.NotEqual(before, property.RawValue);
        Cover();
        played.Engine.Run(400);
        Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<RodPropertiesRedrawWindowState>();
        played.Engine.Run(400);
        Assert.StartsWith(property.ToValueText(property.RawValue) + " ", row.valueText.Text);
    }

    [Fact]
    public void A_lure_that_has_come_meanwhile_is_in_the_album()
    {
        var lure = Player.Backpack.Lures.First(each =>
            !each.IsVisibleInCardAlbum
            && each.IsMysteriousLure
            && Player.Backpack.Lures.Any(other => other.Fishery == each.Fishery && other.IsAvailable)
        );
        Game.LureManager.OpenInAlbum(
            Player.Backpack.Lures.First(each => each.Fishery == lure.Fishery && each.IsAvailable)
        );
        played.UntilOpen<LuresAlbumWindowState>();
        var album = played.Find<LuresAlbumMainView>();
        Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new(GearPanelType.RODS));
        played.UntilOpen<GearWindowState>();
        Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", "1"));
        played.Until(() => lure.IsVisibleInCardAlbum);
        Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<LuresAlbumWindowState>();
        played.Engine.Run(60);
        Assert.Contains(lure, album.luresListView.Model.Lures);
    }

    [Fact]
    public void Nobody_fishes_with_a_new_rod_without_having_heard_of_it()
    {
        var equipment = Player.Equipment;
        var before = equipment.EquippedRod;
        Game.Command("RodRack.Give", ("water", equipment.LureModel!.Fishery!.Id), ("level", 7), ("amount", 4));
        played.Until(() => equipment.EquippedRod != before);
        var name = Phrasel.GetPhrasel(equipment.EquippedRod!.TranslationId);
        played.Until(() =>
            SceneTree.Top.Below<ToastElement>() is { } toast && toast.messageText.Get<Label>()!.Text.Contains(name)
        );
    }

    /// <summary>A heart has kept the lure where it was: it moves only when the next rod comes, whatever that is.</summary>
    [Fact]
    public void Of_a_better_rod_that_had_to_wait_one_hears_as_it_comes_onto_the_line()
    {
        var equipment = Player.Equipment;
        var (before, water) = (equipment.EquippedRod!, equipment.LureModel!.Fishery!.Id);
        Like(true);
        Give(level: 7);
        Assert.Equal(before, equipment.EquippedRod);
        Like(false);
        Give(level: 1);
        Assert.Equal(7, equipment.EquippedRod!.Level);
        played.Until(() => SceneTree.Top.Below<ToastElement>() is not null);

        void Like(bool isFavourite)
        {
            var isDone = false;
            Game.GearManager.SetRodAsFavourite(before, isFavourite, () => isDone = true);
            played.Until(() => isDone);
        }
        void Give(int level)
        {
            var rods = Player.Backpack.Rods.Count;
            Game.Command("RodRack.Give", ("water", water), ("level", level), ("amount", 4));
            played.Until(() => Player.Backpack.Rods.Count == rods + 4);
            played.Engine.Run(60);
        }
    }

    /// <summary>He was in another window when it came, and has chosen since.</summary>
    [Fact]
    public void Who_has_taken_another_rod_hears_nothing_of_the_new_one()
    {
        var equipment = Player.Equipment;
        var (before, lure) = (equipment.EquippedRod!, equipment.LureModel!);
        Cover();
        Game.Command("RodRack.Give", ("water", lure.Fishery!.Id), ("level", 7), ("amount", 4));
        played.Until(() => equipment.EquippedRod != before);
        var isDone = false;
        Game.GearManager.ForceAssignLure(equipment.ExtendedGearModel!.Id, before, lure, () => isDone = true);
        played.Until(() => isDone && equipment.EquippedRod == before);
        Game.GameStateMachine.BackToMainscreen();
        played.ReachMainScreen();
        for (int i = 0; i < 60; i++)
        {
            played.Engine.Run(10);
            Assert.Null(SceneTree.Top.Below<ToastElement>());
        }
    }

    [Fact]
    public void The_rod_that_the_lure_is_on_now_is_in_the_hand()
    {
        var (lure, gear) = (Player.Equipment.LureModel!, Player.Equipment.ExtendedGearModel!);
        RodModel Used() => Player.Equipment.EquippedRod!;
        List<RodModel> Others() =>
            [
                .. Player
                    .Backpack.GetRodsForExtendedGearId(gear.Id)
                    .Where(rod => rod.Level == Used().Level && rod.ContentItem != Used().ContentItem),
            ];
        void HoldsUsed()
        {
            var level = Used().CurrentLevel!;
            Assert.Same(AssetFiles.Load<Art>(Used().Picture!.DefaultModel.Path), Game.EquipmentManager.Rod);
            Assert.Same(
                AssetFiles.Load<Art>(level.LineAssetModel.DefaultModel.Path),
                Game.FisheryManager.Tackle!.Line.Strand
            );
        }
        Game.Command("RodRack.Give", ("water", lure.Fishery!.Id), ("level", Used().Level), ("amount", "12"));
        played.Until(() => Others().Count > 3 && Game.EquipmentManager.IsEquipmentLoaded);

        var isDone = false;
        Game.GearManager.ForceAssignLure(gear.Id, Others()[0], lure, () => isDone = true);
        played.Until(() => isDone);
        played.Engine.Run(60);
        played.Until(() => Game.EquipmentManager.IsEquipmentLoaded);
        HoldsUsed();

        var (used, main) = (Used(), Others()[0]);
        isDone = false;
        Game.GearManager.EvolveRod(
            main,
            [used, .. Others().Skip(1).Take((main.CurrentLevel?.RodsRequiredToEvolve ?? 1) - 1)],
            () => isDone = true
        );
        played.Until(() => isDone);
        played.Engine.Run(60);
        played.Until(() => Game.EquipmentManager.IsEquipmentLoaded);
        Assert.NotEqual(used, Used());
        HoldsUsed();
    }

    [Fact]
    public void A_double_press_learns_one_level()
    {
        var tree = Game.SkillTreeManager.GetSkillTreeForFishery("lake")!;
        Game.Command("SkillBook.Give", ("water", "lake"), ("amount", "20"));
        played.Until(() => tree.SkillToken!.Amount == 20);
        Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(
            new(GearPanelType.SKILL_TREE) { InitialFishery = Game.FisheryManager.GetFishery("lake") }
        );
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(60);
        var details = played.Find<SkillDetailsView>();
        played.Engine.Tap(details.buyButton);
        played.Until(() => tree.RootSkill.CurrentLevel == 1);
        played.Engine.Run(3);
        played.Engine.Tap(details.buyButton);
        played.Engine.Run(60);
        Assert.Equal(1, tree.RootSkill.CurrentLevel);
    }

    [Fact]
    public void A_double_press_sells_once()
    {
        var lure = Player.Backpack.Lures.First(each =>
            each is { Fish: not null, IsAvailable: true, Fishery.Id: "lake" }
        );
        MainThread.Forget(Game.LureManager.DebugMaxLure("lake", lure.Id));
        MainThread.Forget(Game.LureManager.DebugAddLure(lure.Id, 40));
        played.Until(() => lure is { IsSellable: true, SellableAmount: >= 40 });
        int copies = lure.Amount;
        Game.GameStateMachine.ChangeState<SellPopupState, BasePackElementModel>(new LurePackElementModel(lure));
        played.UntilOpen<SellPopupState>();
        played.Engine.Run(40);
        var popup = played.Find<SellPopupView>();
        for (int i = 0; i < 4; i++)
        {
            played.Engine.Tap(popup.moreButton);
            played.Engine.Run(4);
        }
        played.Engine.Tap(popup.sellButton);
        played.Until(() => lure.Amount < copies);
        played.Engine.Run(3);
        played.Engine.Tap(popup.sellButton);
        played.Engine.Run(60);
        Assert.Equal(copies - 5, lure.Amount);
    }
}
