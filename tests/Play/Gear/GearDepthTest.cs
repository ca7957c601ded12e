using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Gear.Packs;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play.Gear;

/// <summary>What keeps a player busy after the tenth hour, done once by hand. Pictures lie in "out/film/gear".</summary>
[Trait("Speed", "Slow")]
public sealed class GearDepthTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public GearDepthTest() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    Game Game => played.Game;

    static List<T> All<T>()
        where T : Component
    {
        List<T> all = [];
        SceneTree.Top.All(all);
        return all.FindAll(each => each.Node.ActiveInTree);
    }

    void Shoot(string name) => played.Shoot($"gear/{name}");

    void Open(GearPanelType page)
    {
        Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(
            new(page) { InitialFishery = Game.FisheryManager.GetFishery("lake") },
            ChangeStateFlag.Add
        );
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(60);
    }

    [Fact]
    public void Skills_are_learnt_for_tokens_and_for_pearls()
    {
        var tree = Game.SkillTreeManager.GetSkillTreeForFishery("lake")!;
        Game.Command("SkillBook.Give", ("water", "lake"), ("amount", "4"));
        played.Until(() => tree.SkillToken!.Amount == 4);
        Open(GearPanelType.SKILL_TREE);
        Shoot("skills");
        var details = played.Find<SkillDetailsView>();
        played.Engine.Tap(details.buyButton);
        played.Until(() => tree.RootSkill.CurrentLevel == 1);
        played.Engine.Run(30);
        played.Engine.Tap(details.buyButton);
        played.Until(() => tree.RootSkill.CurrentLevel == 2);
        Assert.Equal(1, tree.SkillToken!.Amount);

        // The third level takes three tokens, and only one is left.
        played.Engine.Run(60);
        Shoot("skills-learnt");
        int pearls = Game.PlayerManager.Player.Resources.HardCurrency.Amount;
        played.Engine.Tap(details.supplyOfferBuyButton);
        played.UntilOpen<Ui.Shared.ConfirmBuyPopupState>();
        played.Engine.Run(40);
        Shoot("skills-pearls");
        played.Engine.Tap(played.Find<Ui.Shared.ConfirmBuyPopup>().priceButton);
        played.Until(() => tree.RootSkill.CurrentLevel == 3);
        Assert.Equal(
            (0, pearls - 24),
            (tree.SkillToken.Amount, Game.PlayerManager.Player.Resources.HardCurrency.Amount)
        );

        // The page of rods leads to a skill, which is the one to be learnt then.
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(40);
        void Turn(GearPanelType page) =>
            played.Engine.Tap(All<HappyHourTabElement>().First(each => each.Model.Value == page).button);
        Turn(GearPanelType.RODS);
        played.Engine.Run(40);
        var next = tree.RootSkill.Children.First();
        tree.Select(next);
        Turn(GearPanelType.SKILL_TREE);
        played.Until(() => details.Node.ActiveInTree);
        played.Engine.Run(20);
        Assert.Equal(next, details.Model.SkillModel);

        // The stones of one water are taken for the next, where other skills lie in their places.
        played.Engine.Tap(All<FisheryThumbnailView>().First(each => each.Model.Fishery.Id == "reef").button);
        played.Until(() => All<SkillElement>() is [var first, ..] && first.Model.Fishery?.Id == "reef");
        played.Engine.Run(30);
        Shoot("skills-reef");
        Assert.All(All<SkillElement>(), each => Assert.Equal(each.Model.Rarity, each.levels.Rarity));
    }

    GearWindowPerkSlotView PlaceOf(Player.ExtendedGearPerkSlotModel slot) =>
        All<GearWindowPerkSlotView>().Single(place => place.Model.SlotModel == slot);

    static System.Numerics.Vector2 MiddleOf(Node node) => node.ToScreen(new(node.Rect.At(.5f, .5f), 0));

    /// <summary>The drawn perks lie face up and wait.</summary>
    bool AreTurned() =>
        All<ShuffledExtendedGearPerkSlotElement>() is [.., var last]
        && last.button is { Interactable: true, Node.ActiveInTree: true };

    [Fact]
    public void Who_looks_for_pearls_and_goes_elsewhere_is_not_asked_for_them_again()
    {
        var pearls = Game.PlayerManager.Player.Resources.HardCurrency;
        Game.Command("Wallet.Add", ("resource", "HARD_CURRENCY"), ("amount", -pearls.Amount));
        played.Until(() => pearls.Amount == 0);
        Open(GearPanelType.SKILL_TREE);
        played.Engine.Tap(played.Find<SkillDetailsView>().supplyOfferBuyButton);
        played.UntilOpen<Ui.Shared.ConfirmBuyPopupState>();
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<Ui.Shared.ConfirmBuyPopup>().priceButton);
        played.Until(() => played.Window is not Ui.Shared.ConfirmBuyPopupState);
        played.Engine.Run(40);
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<Features.MainScreen.MainScreenWindowState>();
        played.Engine.Run(60);
        Assert.IsType<Features.MainScreen.MainScreenWindowState>(played.Window);
    }

    /// <summary>The journey takes a moment, and he is quicker.</summary>
    [Fact]
    public void Who_opens_the_shop_on_the_way_to_another_water_is_not_called_away_from_it()
    {
        var waters = Game.FisheryManager;
        var other = waters.AllFisheries.First(each => each.IsUnlocked && each != waters.CurrentFisheryModel);
        Game.ShortcutManager.Open(
            Features.MainScreen.ShortcutContentModel.ToCardAlbum(null, other.BasicLure!.Id, null)
        );
        played.UntilOpen<Features.LuresAlbum.LuresAlbumWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<Features.LuresAlbum.LuresAlbumControlPanelView>().equipButton);
        played.Engine.Tap(KeyCode.Escape);
        Game.ShopManager.OpenShop(Features.Shop.ShopEnterModel.FromMainscreenButton());
        played.Until(() => waters.CurrentFisheryModel == other && played.Window is Features.Shop.ShopWindowState);
        played.Engine.Run(120);
        Assert.IsType<Features.Shop.ShopWindowState>(played.Window);
    }

    [Fact]
    public void Perks_are_drawn_and_the_better_one_stays()
    {
        Game.Command("Licences.Practise", ("water", "lake"), ("points", "9000"));
        Open(GearPanelType.PERKS);
        Shoot("licence");
        var gear = Game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!;
        var slot = gear.PerkSlots[0];
        var old = slot.PerkModel.PerkModel;
        played.Engine.Tap(PlaceOf(slot).rollButton);
        played.UntilOpen<ExtendedGearWindowConfirmPopupState>();
        played.Engine.Run(40);
        Shoot("perk-draw");
        int coins = Game.PlayerManager.Player.Resources.SoftCurrency.Amount;
        played.Engine.Tap(played.Find<PerkShufflePanel>().shuffleButton);
        played.Engine.Run(30);
        Shoot("perk-rolls");
        ShuffledExtendedGearPerkSlotElement Drawn() => All<ShuffledExtendedGearPerkSlotElement>()[^1];
        played.Until(AreTurned);
        played.Engine.Run(30);
        Shoot("perk-drawn");
        played.Engine.Tap(Drawn().button);
        bool IsStruck() => PlaceOf(slot).perkSlotElement.seal!.Below<InkDrops>() is not null;
        played.Until(IsStruck);
        played.Engine.Run(14);
        Shoot("licence-struck");
        Assert.True(slot.PerkModel.HasPerk);
        played.Until(() => !IsStruck());
        // The first one of an empty place is a present.
        Assert.Equal(old is null, coins == Game.PlayerManager.Player.Resources.SoftCurrency.Amount);

        // Three to choose from, for pearls.
        played.Engine.Run(30);
        played.Engine.Tap(PlaceOf(slot).rollButton);
        played.UntilOpen<ExtendedGearWindowConfirmPopupState>();
        played.Engine.Run(40);
        played.Engine.Tap(All<PerkShufflePanel>()[^1].shuffleButton);
        played.Until(AreTurned);
        Assert.Equal(3, All<ShuffledExtendedGearPerkSlotElement>().Count);
        played.Engine.Run(40);
        Shoot("perk-choice");
        var best = Drawn().Model.PerkModel;
        played.Engine.Tap(Drawn().button);
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(30);
        Shoot("licence-stamped");
        Assert.Equal(best, slot.PerkModel.PerkModel);

        // Or dragged to another place.
        played.Engine.Tap(PlaceOf(slot).rollButton);
        played.UntilOpen<ExtendedGearWindowConfirmPopupState>();
        played.Engine.Run(40);
        played.Engine.Tap(All<PerkShufflePanel>()[^1].shuffleButton);
        played.Until(AreTurned);
        played.Engine.Run(30);
        var (dragged, other) = (Drawn().Model.PerkModel, gear.PerkSlots[1]);
        var place = All<GearWindowPerkSlotElement>().Single(each => each.Model == other);
        played.Engine.Drag(MiddleOf(Drawn().slotElement.icon.Node), MiddleOf(place.Node), .5f);
        played.UntilOpen<GearWindowState>();
        Assert.Equal((best, dragged), (slot.PerkModel.PerkModel, other.PerkModel.PerkModel));

        Game.GameStateMachine.BackToMainscreen();
        played.ReachMainScreen();
        Game.GameStateMachine.ChangeState<FishingLicensePopupState, Player.ExtendedGearModel>(
            gear,
            ChangeStateFlag.Add
        );
        played.UntilOpen<FishingLicensePopupState>();
        played.Engine.Run(60);
        Shoot("licence-golden");
        played.Engine.Tap(played.Find<FishingLicensePopup>().buyButton);
        played.Until(() => gear.IsPremium);
    }

    /// <summary>Else the next draw takes the place of what he has paid for.</summary>
    [Fact]
    public void Who_is_led_away_from_what_was_drawn_for_an_empty_place_has_the_best_of_it()
    {
        Game.Command("Licences.Practise", ("water", "lake"), ("points", "9000"));
        var gear = Game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!;
        ExtendedGearPerkSlotModel? Empty() =>
            gear.PerkSlots.Find(place => place is { Unlocked: true, PerkModel.HasPerk: false });
        played.Until(() => Empty() is not null);
        var slot = Empty()!;
        Open(GearPanelType.PERKS);
        played.Engine.Tap(PlaceOf(slot).rollButton);
        played.UntilOpen<ExtendedGearWindowConfirmPopupState>();
        played.Engine.Run(40);
        played.Engine.Tap(All<PerkShufflePanel>()[^1].shuffleButton);
        played.Until(AreTurned);
        Assert.False(slot.PerkModel.HasPerk);
        Game.GameStateMachine.BackToMainscreen();
        played.Until(() => slot.PerkModel.HasPerk);
    }

    [Fact]
    public void A_refused_draw_shows_no_perk()
    {
        // The server has closed this place, and the client does not know it yet.
        var slot = Game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!.PerkSlots[^1];
        Game.GameStateMachine.ChangeState<ExtendedGearWindowConfirmPopupState, ExtendedGearPerkSlotModel>(slot);
        played.UntilOpen<ExtendedGearWindowConfirmPopupState>();
        played.Engine.Run(40);
        var lottery = played.Find<ExtendedGearPerkLotteryElement>();
        played.Engine.Tap(played.Find<PerkShufflePanel>().shuffleButton);
        played.UntilOpen<SimplePopupState>();
        Assert.True(lottery.Node.ActiveInTree);
        Assert.Empty(All<ShuffledExtendedGearPerkSlotElement>());
        // It is said once.
        Assert.Null(SceneTree.Top.Below<ToastElement>());
    }

    [Fact]
    public void Who_closes_the_cards_has_the_best_one_or_keeps_his_own()
    {
        Game.Command("Licences.Practise", ("water", "lake"), ("points", "9000"));
        var gear = Game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!;
        played.Until(() => gear.PerkSlots[1].Unlocked);
        var slot = gear.PerkSlots[1];
        Assert.False(slot.PerkModel.HasPerk);
        Draw(three: true);
        var best = All<ShuffledExtendedGearPerkSlotElement>()[^1].Model.PerkModel;
        // They are paid for: no free draw takes their place, and a slip of the finger does not either.
        Assert.Empty(All<PerkShufflePanel>());
        played.Engine.Tap(KeyCode.Escape);
        ReturnFromPopup();
        Assert.Equal(3, All<ShuffledExtendedGearPerkSlotElement>().Count);
        Leave();
        played.Until(() => slot.PerkModel.HasPerk);
        Assert.Equal(best, slot.PerkModel.PerkModel);

        // A draw that the server refuses takes nothing from the table.
        played.ReachMainScreen();
        Draw(three: false);
        played.RefuseOnce<Protocol.ShuffleExtendedGearPerkRequest>();
        played.Engine.Tap(All<PerkShufflePanel>()[^1].shuffleButton);
        ReturnFromPopup();
        Assert.Single(All<ShuffledExtendedGearPerkSlotElement>());
        played.Engine.Tap(played.Find<ExtendedGearWindowConfirmPopup>().closeButton);

        played.ReachMainScreen();
        Draw(three: true);
        int pearls = Game.PlayerManager.Player.Resources.HardCurrency.Amount;
        Leave();
        played.ReachMainScreen();
        played.Until(() => !Game.WindowManager.IsBlocking);
        // Nor is it paid back.
        played.Restart();
        played.ReachMainScreen();
        Assert.Equal(pearls, Game.PlayerManager.Player.Resources.HardCurrency.Amount);

        void ReturnFromPopup()
        {
            played.UntilOpen<SimplePopupState>();
            played.Engine.Run(40);
            played.Engine.Tap(KeyCode.Escape);
            played.UntilOpen<ExtendedGearWindowConfirmPopupState>();
            played.Engine.Run(40);
        }

        void Leave()
        {
            played.Engine.Tap(played.Find<ExtendedGearWindowConfirmPopup>().closeButton);
            played.AcceptLoss();
        }

        void Draw(bool three)
        {
            Game.GameStateMachine.ChangeState<ExtendedGearWindowConfirmPopupState, ExtendedGearPerkSlotModel>(slot);
            played.UntilOpen<ExtendedGearWindowConfirmPopupState>();
            played.Engine.Run(40);
            played.Engine.Tap(All<PerkShufflePanel>()[three ? ^1 : 0].shuffleButton);
            played.Until(AreTurned);
            played.Engine.Run(30);
        }
    }

    /// <summary>Those that are seen: others hang below the edge of the list.</summary>
    static List<RodThumbnailElement> RodsInSight() =>
        All<RodThumbnailElement>()
            .FindAll(rod =>
                rod.Above<ScrollArea>() is { Viewport: var list }
                && list.Rect.Contains(rod.Node.RectIn(list).At(.5f, .5f))
            );

    void ChooseBestRod()
    {
        played.Engine.Tap(RodsInSight().MaxBy(each => each.Model.Level)!.thumbnailButton!);
        played.Engine.Run(30);
    }

    /// <summary>Its picture takes a while to load.</summary>
    [Fact]
    public void Who_goes_elsewhere_on_the_way_to_another_water_is_not_called_back()
    {
        var water = Game.FisheryManager.FisheryModels.First(each =>
            each.IsUnlocked && each != Game.FisheryManager.CurrentFisheryModel
        );
        Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
            new(water.BasicLure, startFromTop: false)
        );
        played.UntilOpen<LuresAlbumWindowState>();
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<LuresAlbumControlPanelView>().equipButton);
        Game.GameStateMachine.BackToMainscreen();
        Game.RanksManager.Open();
        played.Until(() => Game.FisheryManager.CurrentFisheryModel == water);
        played.UntilOpen<Features.Ranks.RankWindowState>();
        played.Engine.Run(120);
        Assert.IsType<Features.Ranks.RankWindowState>(played.Window);
    }

    [Fact]
    public void Rods_that_a_player_keeps_are_not_chosen_again_after_others_have_merged()
    {
        Game.Command("RodRack.Give", ("water", "lake"), ("level", "2"), ("amount", "6"));
        Game.Command("RodRack.Give", ("water", "lake"), ("level", "1"), ("amount", "9"));
        played.Until(() => Game.PlayerManager.Player.Backpack.Rods.Count(rod => rod.Level == 1) >= 9);
        Open(GearPanelType.RODS);
        played.Engine.Tap(played.Find<DisplayRodsView>().massAutoUpgradeButton);
        played.UntilOpen<RodsAutoUpgradeState>();
        played.Engine.Run(40);
        var merge = played.Find<RodsAutoUpgradeWindowView>();
        played.Engine.Tap(All<RodsAutoUpgradeLevelButton>().Single(row => row.Model.LevelFrom == 2).button!);
        played.Engine.Tap(merge.confirmButton);
        played.UntilOpen<MergedRodsState>();
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<MergedRodsView>().doneButton);
        played.UntilOpen<RodsAutoUpgradeState>();
        played.Engine.Run(40);
        Assert.DoesNotContain(merge.Model.ChosenLevels, level => level.LevelFrom == 2);
    }

    [Fact]
    public void The_line_shows_at_once_that_the_rod_in_use_has_another_star()
    {
        var player = Game.PlayerManager.Player;
        var line = Game.FisheryManager.Tackle!.Line;
        played.Until(() => line.Strand is not null);
        var before = line.Strand;
        player.Equipment.EquippedRod!.Level++;
        player.Backpack.RodModelsUpdated.Invoke();
        played.Until(() => line.Strand != before);
    }

    [Fact]
    public void Rods_merge_draw_new_values_and_are_charged()
    {
        Game.Command("RodRack.Give", ("water", "lake"), ("level", "5"), ("amount", "1"));
        Game.Command("RodRack.Give", ("water", "lake"), ("level", "3"), ("amount", "4"));
        Game.Command("RodRack.Give", ("water", "lake"), ("level", "1"), ("amount", "9"));
        Game.Command("Chargers.Give", ("voucher", "charge.evening"), ("amount", "2"));
        played.Until(() =>
            Game.PlayerManager.Player.Backpack.Rods.Any(rod => rod.Level == 5)
            && Game.SuperchargeVouchersManager.HasAnyVouchers
        );
        Open(GearPanelType.RODS);
        Shoot("rods");
        var page = played.Find<DisplayRodsView>();
        var water = All<FisheryThumbnailView>().Single(each => each.Model.Fishery.Id == "lake");
        int Waiting() => int.Parse(water.notification!.Text);
        int before = Waiting();
        // One that comes while another window is open hangs there afterwards.
        Game.GearManager.OpenRodInfo(page.Model.SelectedRod!);
        played.UntilOpen<RodInfoWindowState>();
        Game.Command("RodRack.Give", ("water", "lake"), ("level", "2"), ("amount", "1"));
        played.Until(() => Game.PlayerManager.Player.Backpack.Rods.Any(rod => rod.Level == 2));
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<RodInfoMainView>().closeButton!);
        played.UntilOpen<GearWindowState>();
        played.Until(() => page.Model.Rods.Exists(rod => rod.Level == 2));
        Assert.Equal(before + 1, Waiting());
        played.Engine.Tap(page.sortByLevelButton);
        played.Engine.Run(20);
        Shoot("rods-by-stars");
        played.Engine.Tap(page.maximizeButton);
        played.Engine.Run(60);
        Shoot("rods-large");
        Assert.False(page.rodDetailsView.Node.Active);
        // Whoever presses a rod there wants to know more of it.
        ChooseBestRod();
        Assert.True(page.rodDetailsView.Node.Active);
        var whatIsThat = page.rodDetailsView.dreamFishHint.Get<TkButton>()!;
        played.Engine.Tap(whatIsThat);
        played.Until(() =>
            page.rodDetailsView.ControlAccess!.Overlay is OverlayView { TooltipControl.IsTooltipVisible: true }
        );
        played.Engine.Run(20);
        Shoot("rod-value");
        played.Engine.Tap(whatIsThat);
        played.Engine.Run(20);
        played.Engine.Tap(page.massAutoUpgradeButton);
        played.UntilOpen<RodsAutoUpgradeState>();
        played.Engine.Run(40);
        Shoot("merge");
        var merge = played.Find<RodsAutoUpgradeWindowView>();
        int rods = Game.PlayerManager.Player.Backpack.Rods.Count;
        played.Engine.Tap(merge.confirmButton);
        played.UntilOpen<RodsAutoUpgradeConfirmState>();
        played.Engine.Run(40);
        Shoot("merge-confirm");
        played.Engine.Tap(played.Find<RodsAutoUpgradeConfirmView>().closeButton!);
        played.UntilOpen<RodsAutoUpgradeState>();
        Assert.Equal(rods, Game.PlayerManager.Player.Backpack.Rods.Count);
        played.Engine.Tap(merge.confirmButton);
        played.UntilOpen<RodsAutoUpgradeConfirmState>();
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<RodsAutoUpgradeConfirmView>().confirmButton);
        // What has come of them is seen before anything else.
        played.UntilOpen<MergedRodsState>();
        played.Engine.Run(60);
        Shoot("merged");
        Assert.True(Game.PlayerManager.Player.Backpack.Rods.Count < rods);
        played.Engine.Tap(played.Find<MergedRodsView>().doneButton);
        // With nothing left to merge it closes by itself.
        played.Engine.Run(60);
        if (Game.GameStateMachine.CurrentState is RodsAutoUpgradeState)
            played.Engine.Tap(merge.closeButton!);
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(40);

        // What has been used up waits no longer.
        Assert.True(Waiting() < before);

        // Its tag swings, and comes to rest.
        var details = played.Find<RodDetailsView>();
        played.Engine.Tap(RodsInSight().MinBy(each => each.Model.Level)!.thumbnailButton!);
        played.Until(() => details.tag.Euler.Z != 0);
        played.Until(() => details.tag.Euler.Z == 0);

        // Only a good one can be charged.
        ChooseBestRod();
        played.Engine.Tap(details.redrawButton);
        played.UntilOpen<RodPropertiesRedrawWindowState>();
        played.Engine.Run(40);
        Shoot("redraw");
        int pearls = Game.PlayerManager.Player.Resources.HardCurrency.Amount;
        var row = All<RodPropertyRedrawView>().First(each => each.multiDrawButton.Node.ActiveInTree);
        played.Engine.Tap(row.multiDrawButton);
        played.Until(() => row.drawnText.Node.ActiveInTree);
        played.Engine.Run(20);
        Shoot("redraw-rolls");
        played.Until(() => row.multiDrawButton.Interactable);
        // What has come of it can still be read.
        Assert.True(row.drawnText.Node.ActiveInTree);
        Shoot("redrawn");
        Assert.Equal(pearls - 25, Game.PlayerManager.Player.Resources.HardCurrency.Amount);
        played.Engine.Tap(played.Find<RodPropertiesRedrawMainView>().closeButton!);
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(40);

        played.Engine.Tap(details.superchargeButton);
        played.UntilOpen<RodSuperchargeState>();
        played.Engine.Run(40);
        var charge = played.Find<RodSuperchargeWindowView>();
        var thumbnail = All<Ui.Shared.RodThumbnailElement>()
            .First(each => each.Above<RodScrollView>() == charge.rodScrollView);
        played.Engine.Tap(thumbnail.thumbnailButton!);
        played.Engine.Run(20);
        Shoot("charge");
        played.Engine.Tap(All<SuperchargeTabElement>().Last().button);
        played.Engine.Run(30);
        Shoot("charge-vouchers");
        played.Engine.Tap(
            All<SuperchargeTabElement>()
                .First(each => each.Model.Value == charge.Model.CurrentTab.Value || !each.Model.Value.IsLockedTab)
                .button
        );
        played.Engine.Run(30);
        played.Engine.Tap(
            All<Ui.Shared.RodThumbnailElement>()
                .First(each => each.Above<RodScrollView>() == charge.rodScrollView)
                .thumbnailButton!
        );
        played.Engine.Run(20);
        played.Engine.Tap(charge.confirmButton);
        played.Until(() => Game.PlayerManager.Player.Backpack.Rods.Any(rod => rod.IsSupercharged));
        played.Engine.Run(30);
        Shoot("charged");
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(40);
        Shoot("rods-after");

        // A water that comes and goes waits for its season, not only for a level.
        var closed = All<FisheryThumbnailView>()
            .First(each => each.Model is { IsPartOfSeason: true, Fishery.IsUnlocked: false });
        played.Engine.Tap(closed.button);
        played.Engine.Run(40);
        Shoot("rods-locked");
        Assert.Equal(
            Phrasel
                .GetPhrasel("seasons_locked_fishery_card")
                .Replace("{level}", $"{closed.Model.Fishery.MinimalLevel}"),
            played.Find<RodPanelView>().lockedText.Text
        );
        foreach (var other in (GearPanelType[])[GearPanelType.PERKS, GearPanelType.SKILL_TREE])
        {
            played.Engine.Tap(All<HappyHourTabElement>().First(each => each.Model.Value == other).button);
            played.Engine.Run(40);
            Shoot($"locked-{other}");
        }
    }

    [Fact]
    public void A_magic_item_is_for_the_lure_that_is_chosen()
    {
        Game.Command("RewardBook.Grant", ("pack", "level.25"), ("source", "Test"));
        played.Until(() =>
        {
            if (played.Window is SingleRewardWindowState { IsActive: true } && !Game.WindowManager.IsBlocking)
                played.Engine.Tap(played.Find<MainSingleRewardsView>().claimButton);
            if (played.Window is BoosterCardsState or BoosterSummaryState && !Game.WindowManager.IsBlocking)
                played.Engine.Tap(KeyCode.Space);
            return played.Window is MagicItemExchangeWindowState { IsActive: true };
        });
        played.Engine.Run(60);
        Shoot("magic");
        // Whoever wants to leave sees first on which lure it would go, however often he presses.
        var window = played.Find<MagicItemExchangeWindow>();
        var water = window.Model.SelectedFishery.Value;
        Assert.Equal(Game.FisheryManager.CurrentFisheryModel!.Id, water!.Id);
        for (int i = 0; i < 6; i++)
        {
            played.Engine.Tap(i % 3 < 2 ? KeyCode.Escape : KeyCode.Space);
            played.Engine.Run(24);
        }
        Shoot("magic-left");
        Assert.IsType<MagicItemExchangeWindowState>(played.Window);
        Assert.Same(water, window.Model.SelectedLure.Value?.Fishery);
        Assert.Equal(
            window.Model.Choice.Lures.Where(each => each.Fishery == water).Max(each => each.Rarity),
            window.Model.SelectedLure.Value?.Rarity
        );
        var lure = played.Find<MagicItemLureElement>();
        var chosen = lure.Model.Lure;
        int before = chosen.Amount;
        played.Engine.Tap(lure.button);
        played.Engine.Run(20);
        Shoot("magic-chosen");
        played.Engine.Tap(window.exchangeButton);
        played.UntilOpen<MagicItemClaimedSummaryWindowState>();
        Assert.Equal(before + 5, chosen.Amount);
        played.Engine.Run(60);
        Shoot("magic-used");
        played.Engine.Tap(KeyCode.Escape);
        // It may be all that the next level took.
        played.Until(() => played.Window is not MagicItemClaimedSummaryWindowState);
    }

    [Fact]
    public void A_mysterious_lure_comes_out_of_the_dark()
    {
        const string koi = "koi.lure";
        LureModel Lure() => Game.PlayerManager.Player.Backpack.TryGetLure(koi)!;
        void Look(string name)
        {
            played.Engine.Run(90);
            Shoot(name);
        }
        // Before the first card it is not in the album.
        Game.Command("LureBox.Give", ("lure", koi), ("cards", "1"));
        played.Until(() => Lure().IsVisibleInCardAlbum);
        Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
            new(Lure(), startFromTop: false)
        );
        played.UntilOpen<LuresAlbumWindowState>();
        Look("mystery-unknown");
        Game.Command("LureBox.Give", ("lure", koi), ("cards", "3"));
        played.Until(() => Lure().IsReadyToUncover);
        Look("mystery-given");
        played.Engine.Tap(played.Find<LuresAlbumControlPanelView>().mysteriousFishUncoverButton);
        played.UntilOpen<MysteriousFishUncoverWindowState>();
        Look("mystery-dark");
        var press = played.Find<MysteriousFishUncoverWindowMainView>().tapToContinueButton;
        played.Engine.Tap(press);
        played.Until(() => Lure().IsUncovered);
        Look("mystery-uncovered");
        played.Engine.Tap(press);
        played.UntilOpen<MysteriousFishRewardsPreviewWindowState>();
        Look("mystery-gifts");
        Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<LuresAlbumWindowState>();
        Look("mystery-own");
    }

    [Fact]
    public void The_album_says_what_makes_a_fish_heavier()
    {
        Game.Command("SkillBook.Complete", ("water", "lake"));
        var lure = Game.PlayerManager.Player.Backpack.Lures.Last(each =>
            each is { Fish: not null, IsAvailable: true, Fishery.Id: "lake" }
        );
        Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(lure, startFromTop: false));
        played.UntilOpen<LuresAlbumWindowState>();
        var panel = played.Find<LuresAlbumControlPanelView>();
        played.Until(() => panel.skillTreeGauge.Node.ActiveInTree);
        played.Engine.Run(60);
        Shoot("album");
        Assert.True(panel.gaugesTitle.ActiveInTree && panel.skillTreeGauge.EnableOnOverflow.ActiveInTree);
        Assert.NotEmpty(panel.skillTreeGauge.gainText.Text);
        var rod = panel.Model.Rod;
        played.Engine.Tap(panel.skillTreeGauge.button);
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(40);
        Assert.True(played.Find<SkillTreePanelView>().Node.ActiveInTree);
        // On the page of the rods lies the one of that lure.
        played.Engine.Tap(All<HappyHourTabElement>().First(each => each.Model.Value == GearPanelType.RODS).button);
        played.Until(() => All<RodDetailsView>() is [var details] && details.Model.SelectedRod == rod);
    }

    [Fact]
    public void An_upgrade_shows_what_it_is_worth()
    {
        var lure = Game.PlayerManager.Player.Backpack.Lures.First(each =>
            each is { Fish: not null, IsUncovered: true, UpgradeableStatus: UpgradeableStatus.UPGRADEABLE }
            && each.Level + 2 < each.MaxLevel
        );
        int amount = lure.Amount;
        MainThread.Forget(Game.LureManager.DebugAddLure(lure.Id, lure.Upgrades[lure.Level + 2].FusionQuantity));
        played.Until(() => lure.Amount > amount);
        Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        played.UntilOpen<CardUpgradeWindowState>();
        var window = played.Find<CardUpgradeWindowMainView>();
        played.Until(() => window.fishScorePanel.Node.ActiveInTree && window.Model.PowerScore.Value > 0);
        played.Engine.Run(60);
        Shoot("upgrade");
        var panel = window.fishScorePanel;
        var (now, promised) = (panel.currentValue.Text, panel.nextValue.Text);
        // A server may let several fish follow each other; after the last of them more are asked for.
        panel.Setup(
            new(
                lure.Id,
                isSimulated: true,
                [new(1, 2), new(3, 4)],
                null,
                FishScoreTargetWindow.LureUpgrade,
                LiveContent.GearManagerSettings
            )
        );
        played.Until(() => panel.currentValue.Text == "3");
        played.Until(() => panel.currentValue.Text == now);
        // Ours stays with the usual one: what the player pays for can be compared.
        played.Engine.Run(360);
        Assert.Equal((now, promised), (panel.currentValue.Text, panel.nextValue.Text));
        int level = lure.Level;
        played.Engine.Tap(window.upgradeButton);
        played.Until(() => lure.Level == level + 1);
        played.Engine.Run(90);
        Shoot("upgraded");
        // What he has paid for stays there, beside what a further level costs; that one goes on from here.
        Assert.Equal((now, promised), (panel.currentValue.Text, panel.nextValue.Text));
        var details = window.cardDetailsView;
        string reached = details.weightInfo.valueText.Text;
        string offered = details.nextText.Text;
        played.Press(() => window.upgradeButton, () => lure.Level == level + 2);
        played.Until(() => panel.nextValue.Text != promised);
        played.Engine.Run(90);
        Assert.Equal((promised, reached), (panel.currentValue.Text, details.weightInfo.totalText.Text));
        Assert.EndsWith(details.weightInfo.valueText.Text, offered);
    }

    [Fact]
    public void After_several_levels_at_once_all_that_they_brought_stands_there()
    {
        var lure = Game.PlayerManager.Player.Backpack.Lures.First(each =>
            each is { Fish: not null, IsUncovered: true, UpgradeableStatus: UpgradeableStatus.UPGRADEABLE }
            && each.Level + 2 < each.MaxLevel
        );
        MainThread.Forget(Game.LureManager.DebugAddLure(lure.Id, lure.Upgrades[lure.Level + 2].FusionQuantity));
        int amount = lure.Amount;
        played.Until(() => lure.Amount > amount);
        Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        played.UntilOpen<CardUpgradeWindowState>();
        var window = played.Find<CardUpgradeWindowMainView>();
        var panel = window.fishScorePanel;
        played.Until(() => panel.Node.ActiveInTree && window.Model.PowerScore.Value > 0);
        played.Engine.Run(60);
        var (now, promised) = (panel.currentValue.Text, panel.nextValue.Text);
        int level = lure.Level;
        played.Engine.Tap(window.multiUpgradeButton);
        played.Until(() => lure.Level > level + 1 && panel.nextValue.Text != promised);
        played.Engine.Run(40);
        Shoot("upgraded-twice");
        FishScoreUIData? score = null;
        Game.FishScoreManager.GetFishScoreData(lure, FishScoreTargetWindow.LureUpgrade, told => score = told);
        played.Until(() => score is not null);
        Assert.Equal(
            (now, $"{score!.GetPossibleScore()!.CurrentValue:N0}"),
            (panel.currentValue.Text, panel.nextValue.Text)
        );
        float xp = Enumerable.Range(level + 1, lure.Level - level).Sum(each => lure.Upgrades[each].FusionExpReward);
        var details = window.cardDetailsView;
        Assert.Equal(CardUpgradeElement.XpFormatYEET(xp, asDelta: true), details.experienceInfo.valueText.Text);
        Assert.False(details.powerScoreInfo.Node.Active);
    }

    [Fact]
    public void Copies_that_no_lure_needs_are_sold()
    {
        var lures = Game
            .PlayerManager.Player.Backpack.Lures.Where(each =>
                each is { Fish: not null, IsAvailable: true, Fishery.Id: "lake" }
            )
            .Take(3)
            .ToList();
        foreach (var each in lures)
        {
            MainThread.Forget(Game.LureManager.DebugMaxLure("lake", each.Id));
            MainThread.Forget(Game.LureManager.DebugAddLure(each.Id, 20));
        }
        played.Until(() => lures.TrueForAll(each => each.IsSellable));
        Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
            new(lures[0], startFromTop: false)
        );
        played.UntilOpen<LuresAlbumWindowState>();
        played.Engine.Run(60);
        Shoot("album-sell");
        played.Engine.Tap(played.Find<LuresAlbumControlPanelView>().sellLureButton);
        played.UntilOpen<SellPopupState>();
        played.Engine.Run(40);
        var popup = played.Find<SellPopupView>();
        int copies = lures[0].Amount;
        played.Engine.Tap(popup.moreButton);
        played.Engine.Run(10);
        Shoot("sell");
        played.Engine.Tap(popup.sellButton);
        played.Until(() => lures[0].Amount == copies - 2);
        played.Engine.Run(120);
        played.Engine.Tap(popup.othersButton);
        played.UntilOpen<SellAllLuresPopupState>();
        played.Engine.Run(40);
        Shoot("sell-all");
        played.Engine.Tap(played.Find<SellAllPopupView>().sellButton);
        played.UntilOpen<Ui.Shared.SimplePopupState>();
        played.Engine.Run(40);
        Shoot("sell-all-asked");
        played.Engine.Tap(KeyCode.Space);
        played.Until(() => !lures.Exists(each => each.IsSellable));
        played.Until(() => played.Window is not (SellAllLuresPopupState or Ui.Shared.SimplePopupState));
    }

    [Fact]
    public void A_voucher_draws_a_strong_perk()
    {
        var slot = Game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!.PerkSlots[0];
        int Vouchers() => Game.LicenceVouchersManager.GetAvailableVouchersCountForPerkSlot(slot);
        int vouchers = Vouchers() + 2;
        Game.Command("VoucherCase.Give", ("voucher", "voucher.perk"), ("amount", "2"));
        played.Until(() => Vouchers() == vouchers);
        Open(GearPanelType.PERKS);
        played.Engine.Tap(PlaceOf(slot).rollButton);
        played.UntilOpen<ExtendedGearWindowConfirmPopupState>();
        played.Engine.Run(40);
        Shoot("perk-voucher");
        played.Engine.Tap(played.Find<PerkVoucherPanel>().useButton);
        played.UntilOpen<LicenceVouchersState>();
        played.Engine.Run(40);
        Shoot("perk-vouchers");
        // Another one comes while he looks at them.
        var list = played.Find<LicenceVouchersWindow>().vouchers;
        int listed = list.ElementsCount;
        Game.Command("VoucherCase.Give", ("voucher", "voucher.perk"), ("amount", "1"));
        played.Until(() => list.ElementsCount == listed + 1);
        vouchers++;
        played.Engine.Tap(played.Find<LicenceVoucherWindowElement>().useButton);
        played.UntilOpen<ExtendedGearWindowConfirmPopupState>();
        played.Until(AreTurned);
        Assert.Equal(vouchers - 1, Vouchers());
        played.Engine.Run(30);
        Shoot("perk-voucher-drawn");
        played.Engine.Tap(All<ShuffledExtendedGearPerkSlotElement>()[0].button);
        played.UntilOpen<GearWindowState>();
        Assert.True(slot.PerkModel.GetEffect(ExtendedGearPerkEffectType.GPE_FISH_WEIGHT)?.Value >= 5);
    }
}
