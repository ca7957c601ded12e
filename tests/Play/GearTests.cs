using Tarnhook.Engine;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

public sealed class GearTests : IDisposable
{
    readonly PlayedGame played = new(new(Level: 3));

    public void Dispose() => played.Dispose();

    /// <summary>The window is there and can be used.</summary>
    void Reach<T>()
        where T : IState
    {
        played.Until(() =>
            played is { Window: T, Game.GameStateMachine.IsChanging: false, Game.LegacyWindowManager.IsBlocking: false }
        );
        played.Engine.Run();
    }

    [Fact]
    public void A_player_looks_at_lures_and_rods_and_goes_on_fishing()
    {
        played.ReachMainScreen();
        played.Engine.Tap(played.Find<LuresAlbumButtonView>().LureCardMainView);
        Reach<LuresAlbumWindowState>();
        played.Engine.Tap(played.Find<LuresAlbumMainView>().controlPanelView.equipButton);
        Reach<MainScreenWindowState>();
        played.Engine.Tap(played.Find<EquipmentButtonView>().equipmentButton);
        Reach<GearWindowState>();
        played.Engine.Tap(KeyCode.Escape);
        Reach<MainScreenWindowState>();
    }

    [Fact]
    public void An_arrow_promises_an_upgrade_that_can_be_paid()
    {
        played.ReachMainScreen();
        var lures = played.Game.PlayerManager.Player.Backpack.Lures;
        var dear = lures.OrderByDescending(each => each.NextUpgrade?.UpgradePrice.DefaultPrice?.Price).First();
        var cheap = lures.First(each => each != dear && each.Level == 1);
        played.Game.Command("LureBox.BringTo", ("lure", dear.Id), ("level", 8));
        foreach (var lure in new[] { dear, cheap })
            played.Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 500));
        played.Until(() => dear is { Level: 8, Amount: > 500 } && cheap.Amount > 500);

        Assert.Equal(("Basic", "ReadyToFuse"), (StateOf(dear), StateOf(cheap)));

        // Whoever is to improve any lure is led to such a one.
        played.Game.ShortcutManager.Open(new(ShortcutType.CARD_ALBUM));
        Reach<LuresAlbumWindowState>();
        Assert.Equal("ReadyToFuse", StateOf(played.Find<LuresAlbumMainView>().Model.LureModel!));
    }

    [Fact]
    public void A_lure_that_was_changed_during_a_fight_is_on_the_line_after_it()
    {
        var angler = new Angler(played);
        played.ReachMainScreen();
        var equipment = played.Game.EquipmentManager;
        played.Until(() => equipment.IsEquipmentLoaded);
        var (lure, before) = (equipment.EquipmentModel.LureModel!, equipment.Lure);
        var other = played.Game.PlayerManager.Player.Backpack.Lures.First(each =>
            each != lure && each.IsAvailable && each.Fishery == lure.Fishery
        );
        angler.Cast();
        angler.WaitForBite();
        played.Game.LureManager.EquipLure(other.Id, waitForResponse: false);
        played.Until(() => !played.Game.LureManager.WaitingForLureChangeReply);
        Assert.Same(before, equipment.Lure);

        angler.Land();
        angler.WaitFor<MinigameOutcomeState>();
        played.Game.GameStateMachine.BackToMainscreen();
        angler.Until(() => angler.Fight is null);
        played.Engine.Run(60);
        played.Until(() => equipment.IsEquipmentLoaded);
        Assert.NotSame(before, equipment.Lure);
    }

    /// <summary>While that can get no better, the card beside the catch is of the one for this fish.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(100, true)]
    public void A_catch_that_offers_another_lure_than_the_one_on_the_line_says_so(int level, bool isOther)
    {
        played.ReachMainScreen();
        var lures = played.Game.FisheryManager.CurrentFisheryModel!.PlayerLures;
        var any = lures.First(lure => lure.Fish is null);
        played.Game.Command("Wallet.Add", ("resource", "SOFT_CURRENCY"), ("amount", 900_000));
        foreach (var lure in lures)
            played.Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", 500));
        played.Game.Command("LureBox.BringTo", ("lure", any.Id), ("level", level));
        played.Game.LureManager.EquipLure(any.Id, waitForResponse: false);
        played.Until(() => any.IsEquipped && any.HasNextUpgrade != isOther && lures.All(lure => lure.Amount > 400));
        var angler = new Angler(played);
        angler.Catch();
        var view = played.Find<MinigameOutcomeWindow>();
        played.Until(() => view.IsRevealed);
        played.Shoot($"catch-lure-{level}");
        Assert.Equal(isOther, view.isOtherLure.ActiveInTree);
        Assert.Equal(isOther ? view.Model.MainFish.Fish : null, view.lureCard.Model.Fish);
    }

    string? StateOf(LureModel lure)
    {
        var card = SceneTree.Top.Child("Card").Put(LureCards.Card, At.Centre(260, 372));
        var controller = new LureCardController();
        controller.Initialize(new());
        controller.Setup(card, lure);
        controller.ResumeState();
        played.Engine.Run();
        return card.cardStatusStateSwitch.CurrentState;
    }
}
