using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Gear;

/// <summary>The album as it is played: every press goes through the real windows to the real server.</summary>
public sealed class LuresAlbumTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose()
    {
        played.Dispose();
        Layouts.RightToLeft = false;
    }

    LuresAlbumMainView Open(LuresAlbumWindowModel? model = null)
    {
        var album = played.Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
            model ?? new()
        );
        played.Until(() => album.IsActive);
        played.UntilCalm();
        return played.View<LuresAlbumMainView>();
    }

    LureCardMainView Card(LuresAlbumMainView album, string lureId)
    {
        var cards = new List<LureCardMainView>();
        album.All(cards);
        return cards.Find(card => card.Model?.LureModel?.Id == lureId)!;
    }

    void OpenUpgrade(LureModel lure)
    {
        var window = played.Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
            new(lure)
        );
        played.Until(() => window.IsActive);
        played.UntilCalm();
    }

    void PressTwice(TkButton button)
    {
        // A window that has just opened takes no presses that were meant for the one before.
        played.Engine.Run(30);
        played.Engine.Tap(button);
        played.Engine.Tap(button);
    }

    /// <summary>Hints stand there: at the other end of the row they would be out of sight.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Of_several_cards_the_first_is_where_one_begins_to_read(bool isRightToLeft)
    {
        Layouts.RightToLeft = isRightToLeft;
        var first = Open().luresListView.CardWhere(_ => true)!.Get<LureCardMainView>()!;
        Assert.Equal("lake.lure", first.Model.LureModel!.Id);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Until_when_a_chosen_water_is_closed_stands_on_its_tile(bool isRightToLeft)
    {
        Layouts.RightToLeft = isRightToLeft;
        var tiles = new List<FisheryThumbnailView>();
        Open().All(tiles);
        var tile = tiles.Find(each => each.Model.Selected)!;
        tile.lockStateSwitch.ChangeState("TimeLock");
        played.Engine.Run(30);
        var (room, time) = (tile.Node.Rect, tile.timer!.Node.RectIn(tile));
        Assert.True(time.X >= room.X && time.XMax <= room.XMax, $"{time} in {room}");
    }

    /// <summary>Else a hint at the edge of the window points at another card, and one on the way there is chosen.</summary>
    [Fact]
    public void Who_comes_without_a_choice_is_led_to_the_card_that_a_hint_is_for()
    {
        var album = Open();
        var row = album.luresListView;
        var wanted = row.Model.Lures[2];
        played.Until(() => row.LeadTo(row.CardWhere(lure => lure == wanted)) is not null && row.Chosen == wanted);
        played.Engine.Run(60);
        Assert.Equal(wanted.Fish!.NameText, album.fishInfoView.fishName.Get<Label>()!.Text);
    }

    /// <summary>Else he goes fishing with another lure than the one that he has asked for.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_is_led_away_from_a_lure_that_he_came_for_or_chose(bool cameForIt)
    {
        var own = played.Lure("roach.lure");
        var album = Open(cameForIt ? new(own, startFromTop: false) : null);
        if (!cameForIt)
            played.Engine.Tap(Card(album, own.Id));
        var row = album.luresListView;
        played.Until(() => row.Chosen == own);
        var far = row.CardWhere(lure => lure == row.Model.Lures[0]);
        for (var frame = 0; frame < 120; frame++)
        {
            Assert.Null(row.LeadTo(far));
            played.Engine.Run(1);
        }
        Assert.Equal((own, own.Fish!.NameText), (row.Chosen, album.fishInfoView.fishName.Get<Label>()!.Text));
    }

    [Fact]
    public void A_lure_is_chosen_made_better_and_taken_fishing()
    {
        var album = Open();
        Assert.True(played.Lure("lake.lure").IsEquipped);
        played.Engine.Tap(Card(album, "roach.lure"));
        played.Until(() => !played.Lure("roach.lure").IsNew);
        Assert.Equal("Roach", album.fishInfoView.fishName.Get<Label>()!.Text);

        // The very first price is paid where it is pressed, as all others will be.
        var coins = played.Coins;
        PressTwice(album.controlPanelView.upgradeLureButton);
        played.Until(() => played.Lure("roach.lure").Level == 1);
        played.UntilCalm();
        var upgrade = played.View<CardUpgradeWindowMainView>();
        played.Until(() => upgrade.closeButton.Node.Active);
        var next = played.Lure("roach.lure");
        Assert.Equal((coins - 80, 10, 1), (played.Coins, next.Amount, next.Level));
        Assert.Equal("Next: level 3", upgrade.upgradeText.Text);

        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.View<LuresAlbumMainView>() == album);
        played.UntilCalm();
        Assert.Equal("2", Card(album, "roach.lure").Card.Level.Text);
        PressTwice(album.controlPanelView.equipButton);
        played.Until(() => played.Shore.IsActive);
        Assert.True(played.Lure("roach.lure").IsEquipped);
        Assert.Empty(played.ServerLog);
    }

    [Fact]
    public void The_rod_of_a_lure_is_one_press_away()
    {
        var album = Open();
        var rod = played.Player.Backpack.GetEquippedRod(played.Lure("lake.lure"));
        played.Engine.Tap(album.controlPanelView.rodThumbnail.thumbnailButton!);
        played.Until(() => played.Game.GameStateMachine.CurrentState is GearWindowState { IsActive: true });
        played.UntilCalm();
        Assert.Equal(rod, played.View<GearMainView>().Model.SelectedRod.Value);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.View<LuresAlbumMainView>() == album);
    }

    [Fact]
    public void Any_water_is_two_presses_away()
    {
        var album = Open();
        played.Engine.Tap(album.collectionButton);
        played.Until(() =>
            played.Game.GameStateMachine.CurrentState is FisheryCollectionWindowState { IsActive: true }
        );
        played.UntilCalm();
        Assert.Equal("1 of 7 open", played.View<FisheryCollectionWindow>().fisheryAmountLabel.Text);
        PressWater("reef");
        played.Until(() => played.View<LuresAlbumMainView>() == album);
        played.Until(() => album.fishInfoView.fishName.Get<Label>()!.Text == "Coral Bay");

        // Where there is no album yet, one is opened.
        played.Game.GameStateMachine.RemoveLastState();
        played.Until(() => played.Shore.IsActive);
        played.Game.GameStateMachine.ChangeState<FisheryCollectionWindowState, FisheryCollectionModel>(
            new([.. played.Game.FisheryManager.ActiveFisheries], null)
        );
        played.Until(() =>
            played.Game.GameStateMachine.CurrentState is FisheryCollectionWindowState { IsActive: true }
        );
        played.UntilCalm();
        PressWater("fjord");
        played.Until(() => played.Game.GameStateMachine.CurrentState is LuresAlbumWindowState { IsActive: true });
        Assert.Equal("Ember Fjord", played.View<LuresAlbumMainView>().fishInfoView.fishName.Get<Label>()!.Text);

        void PressWater(string id)
        {
            var waters = new List<FisheryThumbnailView>();
            played.View<FisheryCollectionWindow>().All(waters);
            played.Engine.Tap(waters.Find(water => water.Model.Fishery.Id == id)!.button);
        }
    }

    [Fact]
    public void Who_lacks_copies_learns_where_to_find_them()
    {
        var lure = played.Lure("roach.lure");
        var panel = Open(new(lure, startFromTop: false)).controlPanelView;
        // By now the server has told how many there are.
        played.Engine.Run(30);
        lure.Update(1, 0);
        played.Engine.Run(2);
        Assert.False(panel.upgradeLureButton.Node.Active);
        Assert.Equal("2 more cards to the next level", panel.findHintText.Text);
        // The first press may come while something of the window still moves.
        int frame = 0;
        played.Until(() =>
        {
            if (played.Game.GameStateMachine.CurrentState is NavigationPopupState { IsActive: true })
                return true;
            if (frame++ % 60 == 0 && !played.Game.LegacyWindowManager.IsBlocking)
            {
                // The server may have told meanwhile how many there really are.
                lure.Update(1, 0);
                played.Engine.Tap(panel.findButton);
            }
            return false;
        });
        played.UntilCalm();
        // Duels, shop and clan are still closed to him; the stars are not.
        Assert.Equal(1, played.View<NavigationPopupView>().Model.SectionsAdapter!.Count);
    }

    [Fact]
    public void The_fish_leaves_while_the_cards_fly_past_and_comes_back_when_they_rest()
    {
        var album = Open();
        var fish = new List<FishModelRenderer>();
        album.All(fish);
        played.Until(() => fish[0].Current == FishModelRenderer.State.Shown);
        // To the end and beyond, and so back to the card that it began with.
        var row = album.luresListView.scrollRect;
        row.Velocity = new(9000, 0);
        played.Until(() => fish[0].Current is FishModelRenderer.State.Hiding or FishModelRenderer.State.Hidden);
        played.Until(() => fish[0].Current == FishModelRenderer.State.Shown);
    }

    [Theory]
    // The card in the middle: nothing moves. And one that is still on its way there.
    [InlineData(0, -4)]
    [InlineData(2, 4)]
    public void The_wheel_chooses_also_after_a_press(int cardsAway, int notches)
    {
        var album = Open();
        var row = album.luresListView;
        var lures = row.Model.Lures;
        played.Engine.Tap(Card(album, lures[lures.IndexOf(row.Chosen!) - cardsAway].Id));
        played.Engine.Scroll(row.Node.ToScreen(new(row.Node.Rect.At(.5f, .5f), 0)), notches);
        played.Engine.Run(60);
        var about = album.fishInfoView.Model;
        Assert.Equal(row.Chosen!.Fish?.TranslationId, about.IsFish ? about.TitlePhrasel : null);
    }

    [Fact]
    public void A_journey_that_is_refused_leaves_the_album_as_it_was()
    {
        // The server does not know that this water is open.
        played.Game.FisheryManager.GetFishery("reef")!.IsUnlocked = true;
        var far = played.Player.Backpack.Lures.First(lure => lure is { IsAvailable: true, Fishery.Id: "reef" });
        var album = Open(new(far, startFromTop: false));
        for (var attempt = 1; attempt <= 2; attempt++)
        {
            PressTwice(album.controlPanelView.equipButton);
            played.Until(() => played.ServerLog.Count == attempt);
            played.UntilRefused();
            Assert.Equal("lake", played.Player.CurrentFisheryId);
        }
        var waters = new List<FisheryThumbnailView>();
        album.All(waters);
        played.Engine.Tap(waters.Find(water => water.Model.Fishery.Id == "lake")!.button);
        played.UntilCalm();
        played.Engine.Tap(album.controlPanelView.equipButton);
        played.Until(() => played.Shore.IsActive);
        Assert.True(played.Lure("lake.lure").IsEquipped);
    }

    [Fact]
    public void An_upgrade_that_is_refused_costs_nothing_and_can_be_tried_again()
    {
        // The server knows nothing of these copies.
        var lure = played.Player.Backpack.Lures.First(each => each is { IsAvailable: false, Fishery.Id: "fjord" });
        lure.Update(99, 0);
        OpenUpgrade(lure);
        var upgrade = played.View<CardUpgradeWindowMainView>();
        var coins = played.Coins;
        for (var attempt = 1; attempt <= 2; attempt++)
        {
            PressTwice(upgrade.upgradeButton);
            played.Until(() => played.ServerLog.Count == attempt);
            played.UntilRefused();
            played.Until(() => upgrade.upgradeButton.Interactable && upgrade.closeButton.Node.Active);
        }
        Assert.Equal((coins, 0), (played.Coins, lure.Level));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Who_cannot_pay_is_told_so_and_goes_on(int answer)
    {
        var lure = played.Lure("roach.lure");
        played.Player.Resources.SoftCurrency.Amount = 1;
        OpenUpgrade(lure);
        var upgrade = played.View<CardUpgradeWindowMainView>();
        PressTwice(upgrade.upgradeButton);
        played.Until(() => played.Game.GameStateMachine.CurrentState is SimplePopupState { IsActive: true });
        var buttons = new List<TkButton>();
        played.View<SimpleMainPopupView>().All(buttons);
        played.Engine.Tap(buttons.FindAll(button => button.Interactable)[answer]);
        played.Until(() => upgrade.upgradeButton.Interactable && upgrade.closeButton.Node.Active);
        played.Player.Resources.SoftCurrency.Amount = 80;
        // So soon after the first press it would be a double one.
        played.Engine.Run(30);
        played.Engine.Tap(upgrade.upgradeButton);
        played.Until(() => lure.Level == 1);
    }

    [Fact]
    public void Upgrades_that_cost_nothing_say_so_wherever_the_player_comes_from()
    {
        using var generous = new PlayedGame(change: design =>
            design.lureUpgradeSettings = new()
            {
                upgradeForFreeEnabled = true,
                upgradesForFree = 2,
                upgradeForFreeTillLevel = 9,
            }
        );
        var lure = generous.Lure("roach.lure");
        generous.Player.Resources.SoftCurrency.Amount = 0;
        var window = generous.Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
            new(lure)
        );
        generous.Until(() => window.IsActive);
        foreach (var level in (int[])[1, 2])
        {
            generous.UntilCalm();
            generous.Engine.Run(60);
            generous.Until(() => generous.View<CardUpgradeWindowMainView>().upgradeButton.Interactable);
            generous.Engine.Tap(generous.View<CardUpgradeWindowMainView>().upgradeButton);
            generous.Until(() => lure.Level == level, 10);
            generous.Player.Resources.SoftCurrency.Amount = 0;
        }
    }

    /// <param name="byItself">As after a magic lure: there he only presses on.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_space_bar_buys_only_for_who_has_come_to_buy(bool byItself)
    {
        var lure = played.Lure("roach.lure");
        var states = played.Game.GameStateMachine;
        states.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure, ComesByItself: byItself));
        played.Until(() => states.CurrentState is CardUpgradeWindowState { IsActive: true });
        played.Engine.Run(40);
        played.Engine.Tap(KeyCode.Space);
        played.Until(() => byItself ? played.Shore.IsActive : lure.Level == 1);
        played.Engine.Run(30);
        Assert.Equal(byItself ? 0 : 1, lure.Level);
    }

    /// <summary>Its window leads away to what the level has opened.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_level_waits_for_the_end_of_a_match(bool isInMatch)
    {
        var states = played.Game.GameStateMachine;
        if (isInMatch)
            states.ChangeState<PlayedGame.MatchState, PlayedGame.ShoreModel>(new());
        var lure = played.Lure("roach.lure");
        OpenUpgrade(lure);
        played.Engine.Run(30);
        var window = played.View<CardUpgradeWindowMainView>();
        played.Engine.Tap(window.upgradeButton);
        played.Until(() => lure.Level == 1);
        played.Hear(new LevelUpMessage { currentLevel = 2 });
        played.Until(() => window.doneButton.Node.ActiveInTree);
        played.Engine.Run(30);
        played.Engine.Tap(window.doneButton);
        played.Until(() => states.CurrentState is not CardUpgradeWindowState);
        played.Engine.Run(60);
        Assert.Equal(
            (isInMatch, !isInMatch),
            (states.CurrentState is PlayedGame.MatchState, states.CurrentState is LevelUpWindowState)
        );
    }

    /// <summary>"Go fishing", says a sign about something that he lacks. He is at it.</summary>
    [Fact]
    public void No_sign_leads_out_of_a_match()
    {
        var states = played.Game.GameStateMachine;
        var match = states.ChangeState<PlayedGame.MatchState, PlayedGame.ShoreModel>(new());
        states.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(played.Lure("roach.lure")));
        played.Until(() => states.CurrentState is CardUpgradeWindowState { IsActive: true });
        played.Game.ShortcutManager.Open(new(ShortcutType.MAINSCREEN));
        played.Until(() => states.CurrentState is not CardUpgradeWindowState && states.CurrentState!.IsActive);
        Assert.Same(match, states.CurrentState);
    }

    [Fact]
    public void A_window_that_goes_while_the_server_thinks_leaves_nothing_behind()
    {
        var lure = played.Lure("roach.lure");
        var coins = played.Coins;
        OpenUpgrade(lure);
        played.Engine.Run(30);
        played.Engine.Tap(played.View<CardUpgradeWindowMainView>().upgradeButton);
        played.Game.GameStateMachine.RemoveLastState();
        played.Until(() => lure.Level == 1 && played.Shore.IsActive);
        played.UntilCalm();
        Assert.Equal(coins - 80, played.Coins);

        var album = Open(new(lure, startFromTop: false));
        Assert.True(album.controlPanelView.upgradeLureButton.Interactable);
        played.Engine.Tap(album.controlPanelView.equipButton);
        played.Game.GameStateMachine.RemoveLastState();
        played.Until(() => lure.IsEquipped);
        played.UntilCalm();
        Assert.True(played.Shore.IsActive);
    }

    [Fact]
    public void An_arrow_points_at_the_next_upgrade_as_long_as_the_player_is_new()
    {
        var lure = played.Lure("roach.lure");
        var arrow = Open(new(lure, startFromTop: false)).controlPanelView.upgradeHints.Get<ArrowView>()!;
        Assert.False(arrow.IsShown);
        played.Game.GameStateMachine.RemoveLastState();
        played.UntilCalm();
        arrow = OpenAfterUpgrade(lure).controlPanelView.upgradeHints.Get<ArrowView>()!;
        // Of two things that point, nobody knows which one to follow.
        var lesson = played.Game.FtueStateMachine;
        Assert.Equal((true, false), (lesson.IsPointing, arrow.IsShown));
        played.Game.FtueManager.Skip(lesson.CurrentBlockId);
        played.Until(() => arrow.IsShown);
        Arrows.SetValue(ArrowVariables.PLAYER_LEVEL, 6);
        played.Until(() => !arrow.IsShown);
    }

    /// <summary>It needn't be put there any more, so nothing is said: that must not keep the arrow away.</summary>
    [Fact]
    public void Who_has_improved_the_lure_on_his_line_is_led_to_the_next_one()
    {
        var lure = played.Lure("lake.lure");
        var album = OpenAfterUpgrade(lure);
        var (lesson, arrow) = (played.Game.FtueStateMachine, album.controlPanelView.upgradeHints.Get<ArrowView>()!);
        played.Until(() => lesson.IsPointing);
        Assert.True(lure.IsEquipped);
        Assert.False(arrow.IsShown);
        played.Engine.Tap(Card(album, "roach.lure"));
        played.Until(() => !lesson.IsPointing && arrow.IsShown);
    }

    LuresAlbumMainView OpenAfterUpgrade(LureModel lure)
    {
        OpenUpgrade(lure);
        played.Engine.Run(30);
        played.Engine.Tap(played.View<CardUpgradeWindowMainView>().upgradeButton);
        played.Until(() => lure.Level == 1);
        played.Game.GameStateMachine.PopManyStates(static state => state is PlayedGame.ShoreState);
        played.UntilCalm();
        return Open(new(lure, startFromTop: false));
    }
}

public sealed class MysteriousLureTests
{
    [Fact]
    public void A_lure_comes_out_of_the_dark_and_shows_what_its_fish_brings()
    {
        using var played = new PlayedGame(change: design =>
        {
            design.lureTable.Find(lure => lure.id == "perch.lure")!.rank = "MYSTERIOUS";
            design.fishTable.Find(fish => fish.id == "perch")!.mysteriousFishDisplayRewardId = "perch";
            design.mysteriousFishDisplayRewardTable.Add(
                new()
                {
                    id = "perch",
                    entries =
                    {
                        new()
                        {
                            translationId = "album.record",
                            packElements =
                            {
                                new() { id = "HARD_CURRENCY", amount = 5 },
                            },
                        },
                    },
                }
            );
        });
        var lure = played.Lure("perch.lure");
        played.Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
            new(lure, startFromTop: false)
        );
        played.Until(() => played.Game.GameStateMachine.CurrentState is LuresAlbumWindowState { IsActive: true });
        played.UntilCalm();
        var album = played.View<LuresAlbumMainView>();
        // By now the server has heard that he has seen it, and told how many he has.
        played.Engine.Run(30);
        int enough = lure.Amount;
        lure.Update(1);
        played.Engine.Run(2);
        Assert.Equal("Still in the dark", album.fishInfoView.fishName.Get<Label>()!.Text);
        Assert.False(album.controlPanelView.mysteriousFishUncoverButton.Node.Active);
        // The cards that lack come while one looks at it.
        lure.Update(enough);
        played.Engine.Run(2);
        Assert.True(album.controlPanelView.mysteriousFishUncoverButton.Node.Active);
        played.Engine.Tap(album.controlPanelView.mysteriousFishUncoverButton);
        played.Until(() =>
            played.Game.GameStateMachine.CurrentState is MysteriousFishUncoverWindowState { IsActive: true }
        );
        played.UntilCalm();
        var button = played.View<MysteriousFishUncoverWindowMainView>().tapToContinueButton;
        played.Engine.Tap(button);
        played.Engine.Tap(button);
        played.Until(() => lure.IsUncovered);
        played.UntilCalm();
        played.Engine.Run(90);
        played.Engine.Tap(button);
        played.Until(() =>
            played.Game.GameStateMachine.CurrentState is MysteriousFishRewardsPreviewWindowState { IsActive: true }
        );
        played.UntilCalm();
        Assert.Equal(1, played.View<MysteriousFishRewardsPreviewWindow>().slots.ElementsCount);
        Assert.Empty(played.ServerLog);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.View<LuresAlbumMainView>() == album);
        Assert.True(album.controlPanelView.mysteriousFishRewardsButton.Node.Active);
    }
}

public sealed class DebugPanelTests : IDisposable
{
    readonly ConfigFile before = Config.File;

    public void Dispose()
    {
        Config.File = before;
        Config.DebugButtonsShown = false;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_developers_are_given_lures(bool isDeveloper)
    {
        Config.File = new(
            $"""
            production = false
            variant = desktop
            serverName = local
            versionCode = 100
            debugControlsEnabled = {(isDeveloper ? "true" : "false")}
            """
        );
        Config.DebugButtonsShown = true;
        using var played = new PlayedGame();
        var album = played.Game.GameStateMachine.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new());
        played.Until(() => album.IsActive);
        var panel = played.View<LuresAlbumMainView>().debugPanelView;
        Assert.Equal(isDeveloper, panel.Node.Active);
        var lure = played.Lure("roach.lure");
        var owned = lure.Amount;

        panel.OnAddAllLuresButtonClicked.Invoke(100);
        played.UntilCalm();
        Assert.Equal(isDeveloper ? owned + 100 : owned, lure.Amount);
        panel.OnDebugUpgradeAllLuresButtonClicked.Invoke();
        played.UntilCalm();
        panel.DebugOnMaxAllLuresClicked.Invoke();
        played.UntilCalm();
        Assert.Equal(isDeveloper, lure.NextUpgrade is null);
        Assert.Equal(played.TellServerRecord(), played.TellPlayer());
    }
}

/// <summary>A design may have rarities that only one species has.</summary>
public sealed class OwnRarityTests : IDisposable
{
    const string Violet = "#8010FF";

    readonly PlayedGame played = new(change: design =>
    {
        design.fishRarityColorsTable.Add(new() { id = "ghost", lureColor = Violet });
        design.fishRarityColorsTable.Find(colours => colours.id == "RARE")!.rarityBackgroundColor = Violet;
        design.fishTable.Find(fish => fish.id == "perch")!.customRarity = new()
        {
            rarityColorsId = "ghost",
            rarityNamePhraselId = "rarity.EPIC",
        };
        foreach (var rod in design.rodTable)
            rod.customRarity = new() { rarityColorsId = "ghost" };
    });

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_rarity_has_the_colours_of_the_design_and_its_own_scales()
    {
        var look = Skin.Rarity("Rare");
        Assert.Equal((Colour.Hex(Violet), 3), (look.Tone.Deep, look.Scales));
        Assert.True(AssetFiles.Exists($"cards/{look.Name.ToLowerInvariant()}"));
    }

    [Fact]
    public void A_rod_can_have_colours_of_its_own_too() =>
        Assert.Equal(Colour.Hex(Violet), Skin.Rarity(played.Game.PlayerManager.Player.Backpack.Rods.First()).Tone.Body);

    [Fact]
    public void Its_card_has_its_own_colour_and_names_water_and_rarity()
    {
        var lure = played.Lure("perch.lure");
        var popup = played.Game.GameStateMachine.ChangeState<LureCardPopupState, LureCardPopupWindowModel>(new(lure));
        played.Until(() => popup.IsActive);
        var view = played.View<LureCardPopupMainView>();
        Assert.NotEqual(Colour.White, view.LureCardMainView.Card.Ground.Tint);
        Assert.Equal(Colour.Hex(Violet), Skin.Rarity(lure.Content).Tone.Body);
        Assert.Equal($"{lure.Fishery!.Name} · Epic", view.about.Text);
        Assert.Equal(Skin.Rarity("Epic"), Skin.Rarity(played.Lure("zander.lure").Content));
    }
}
