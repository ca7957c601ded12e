using Tarnhook.Engine;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Village;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Mvc;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Gear.Packs;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;
using Wallet = Tarnhook.Server.Account.Wallet;

namespace Tarnhook.Tests.Play;

/// <summary>Levels come from better lures, so what they bring is opened above the window that makes them better.</summary>
public sealed class NewLevelTest : IDisposable
{
    PlayedGame played = null!;

    Game Game => played.Game;

    public void Dispose() => played.Dispose();

    /// <param name="packs">All are opened, though a lure is made better out of the first one.</param>
    [Theory]
    [InlineData(8, 1, typeof(BattlePassWindowState))]
    [InlineData(7, 1, typeof(FisheryUnlockedPopupState))]
    [InlineData(13, 2, typeof(VillageHubState))]
    [InlineData(25, 3, null)]
    public void A_lure_made_better_out_of_a_pack_closes_nothing_that_was_won(int level, int packs, Type? promised)
    {
        MakeLureBetterFor(level);
        played.Press(
            () =>
            {
                var window = played.Find<LevelUpWindowView>();
                return promised is null ? window.claimButton : window.tryButton;
            },
            () => played.Window is not LevelUpWindowState
        );

        HashSet<IState> opened = [];
        for (int i = 0; i < packs; i++)
        {
            OpenPack();
            var pack = played.Window!;
            Assert.True(opened.Add(pack));
            if (i == 0)
            {
                var card = FindUpgradable();
                int before = card.Model.Item.Lure!.Level;
                played.Press(() => card.upgradeButton, () => card.Model.Item.Lure.Level > before);
                Assert.Same(pack, played.Window);
            }
            played.Press(() => played.Find<BoosterCardsWindow>().closeButton, () => played.Window != pack);
        }

        if (promised is not null)
        {
            played.Until(() => played.Window?.GetType() == promised);
            if (played.Window is FisheryUnlockedPopupState)
            {
                // He has said already that he wants to go there.
                played.UntilOpen<FisheryUnlockedPopupState>();
                Assert.False(played.Find<FisheryUnlockedPopupView>().closeAndClaimButton.Node.ActiveInTree);
            }
            return;
        }
        // A magic lure is the player's choice.
        played.UntilOpen<MagicItemExchangeWindowState>();
        played.Engine.Run(120);
        Assert.IsType<MagicItemExchangeWindowState>(played.Window);
    }

    [Fact]
    public void A_level_says_what_each_of_its_helpers_does()
    {
        MakeLureBetterFor(5);
        string told = played.Find<LevelUpWindowView>().gifts.Text;
        Assert.Equal(["Sonar", "Scent"], told.Split('\n').Select(line => line.Split(':')[0]));
    }

    /// <summary>He has no rod that can be charged, and nothing to do it with.</summary>
    [Fact]
    public void What_cannot_be_tried_yet_is_not_announced()
    {
        MakeLureBetterFor(26);
        Assert.False(Game.LevelManager.FirstTimes.IsOpen(Player.FirstTimes.Of(26)!));
        var window = played.Find<LevelUpWindowView>();
        Assert.Equal((false, false), (window.bubble.Active, window.tryButton.Node.Active));
        Assert.DoesNotContain(Phrasel.GetPhrasel("supercharge.title"), window.newsText.Text);
    }

    /// <param name="after">Frames in which the lure is still becoming better, or its window is about to go.</param>
    [Theory]
    [InlineData(6)]
    [InlineData(60)]
    [InlineData(90)]
    public void Whoever_goes_to_his_stars_out_of_the_last_pack_comes_back_to_it(int after)
    {
        MakeLureBetterFor(7);
        played.Engine.Tap(played.Find<LevelUpWindowView>().laterButton);
        OpenPack();
        var pack = played.Window;
        Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(
            new(FindUpgradable().Model.Item.Lure!, UpgradeAtOnce: true)
        );
        played.Until(() => played.Window is CardUpgradeWindowState);
        played.Engine.Run(after);

        List<WalletElementView> wallet = [];
        SceneTree.Top.All(wallet);
        var pearls = wallet.FindLast(each => each.Model.ResourceId.Value == Wallet.Pearls)!;
        played.Press(() => pearls.actionButton, () => played.Window is SimplePopupState);
        // Past what explains them.
        played.Press(FindMainButton, () => played.Window is StarMeterWindowState);
        played.UntilOpen<StarMeterWindowState>();

        played.Press(() => SceneTree.Top.Below<StarMeterWindow>()?.closeButton, () => played.Window == pack);
        played.Press(() => SceneTree.Top.Below<BoosterCardsWindow>()?.closeButton, () => played.Window != pack);
        played.UntilOpen<LuresAlbumWindowState>();
    }

    /// <param name="packs">Open by themselves where he is.</param>
    /// <param name="last">A choice is still his, and a pack that he had just begun to open is listed.</param>
    [Theory]
    [InlineData(25, false, 3, typeof(MagicItemExchangeWindowState))]
    [InlineData(13, true, 1, typeof(BoosterSummaryState))]
    public void Whoever_goes_fishing_out_of_a_new_level_still_sees_what_it_has_brought(
        int level,
        bool isOpening,
        int packs,
        Type last
    )
    {
        MakeLureBetterFor(level);
        if (isOpening)
        {
            played.Press(() => played.Find<LevelUpWindowView>().laterButton, () => played.Window is BoosterCardsState);
            played.UntilOpen<BoosterCardsState>();
        }
        Game.StarMeterManager.OpenStarMeterWindow();
        played.Until(() => played.Window is StarMeterTutorialWindowState);
        played.Press(FindMainButton, () => played.Window is StarMeterWindowState);
        played.UntilOpen<StarMeterWindowState>();
        // To fish there.
        played.Press(FindMainButton, () => played.Window is not StarMeterWindowState);

        for (int i = 0; i < packs; i++)
        {
            OpenPack();
            var pack = played.Window;
            played.Press(() => played.Find<BoosterCardsWindow>().closeButton, () => played.Window != pack);
        }
        played.Until(() => played.Window?.GetType() == last);
    }

    [Fact]
    public void Lures_out_of_a_pack_are_made_better_in_peace_and_a_new_level_is_told_on_the_main_screen()
    {
        MakeLureBetterFor(7);
        played.Press(() => played.Find<LevelUpWindowView>().laterButton, () => played.Window is BoosterCardsState);
        OpenPack();
        var pack = played.Window;
        var (first, second) = (FindUpgradable(), FindUpgradable(but: 1));
        var (one, other) = (first.Model.Item.Lure!, second.Model.Item.Lure!);
        Game.Command("LureBox.Give", ("lure", one.Id), ("cards", 200));
        played.Until(() => one.Amount > 200);
        var wallet = Game.PlayerManager.Player.Resources;
        Game.Command(
            "Wallet.Add",
            ("resource", Wallet.Experience),
            ("amount", played.Design.ExperienceFor(8)!.Value - wallet.Experience.Amount - 1)
        );
        var (levels, coins) = ((one.Level, other.Level), wallet.SoftCurrency.Amount);
        var prices =
            one.NextUpgrade!.UpgradePrice.DefaultPrice!.Price + other.NextUpgrade!.UpgradePrice.DefaultPrice!.Price;

        // The second press on the first card is one too many.
        foreach (var card in new[] { first, first, second })
        {
            played.Engine.Tap(card.upgradeButton);
            played.Engine.Run(20);
        }
        played.Until(() => other.Level > levels.Item2);
        played.Engine.Run(180);

        Assert.Equal((levels.Item1 + 1, levels.Item2 + 1), (one.Level, other.Level));
        Assert.Equal(coins - prices, wallet.SoftCurrency.Amount);
        Assert.Same(pack, played.Window);

        // Nor does it come over them while he looks at what he can't pay.
        Game.Command("Wallet.Add", ("resource", Wallet.Coins), ("amount", -wallet.SoftCurrency.Amount));
        played.Until(() => wallet.SoftCurrency.Amount == 0);
        played.Press(() => first.upgradeButton, () => played.Window is CardUpgradeWindowState);
        played.Engine.Run(120);
        Assert.IsType<CardUpgradeWindowState>(played.Window);
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(120);
        Assert.Same(pack, played.Window);
        Game.GameStateMachine.BackToMainscreen();
        // The water that the level before has opened.
        played.UntilOpen<FisheryUnlockedPopupState>();
        Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<LevelUpWindowState>();
    }

    [Fact]
    public void Who_pays_by_keys_and_presses_on_stays_in_the_pack()
    {
        MakeLureBetterFor(25);
        played.Press(() => played.Find<LevelUpWindowView>().claimButton, () => played.Window is BoosterCardsState);
        OpenPack();
        var pack = played.Window;
        var card = FindUpgradable();
        int level = card.Model.Item.Lure!.Level;
        played.Engine.Run(60);
        Keyboard.LeadFocus(card.upgradeButton.Button.Node);
        for (int i = 0; i < 2; i++)
        {
            played.Engine.Tap(KeyCode.Return);
            played.Engine.Run(30);
        }
        played.Until(() => card.Model.Item.Lure.Level == level + 1);
        played.Engine.Run(60);
        Assert.Contains(pack, Game.GameStateMachine.States);
    }

    /// <summary>The price of the next one lies where he has pressed "All mine".</summary>
    [Fact]
    public void Who_presses_his_packs_away_can_read_what_the_next_level_of_the_lure_costs()
    {
        const int Between = 21,
            Reading = 60;
        MakeLureBetterFor(8, spare: 200);
        played.Press(() => played.Find<LevelUpWindowView>().laterButton, () => played.Window is BoosterCardsState);
        OpenPack();
        var mine = played.Find<BoosterCardsWindow>().closeButton!.Node;
        var at = mine.ToScreen(new(mine.Rect.At(.5f, .5f), 0));
        int coins = Game.PlayerManager.Player.Resources.SoftCurrency.Amount;
        int seen = 0;
        played.Until(() =>
        {
            played.Engine.Tap(at);
            played.Engine.Run(Between);
            return (seen += played.Window is CardUpgradeWindowState ? Between : 0) >= Reading;
        });
        Assert.InRange(Game.PlayerManager.Player.Resources.SoftCurrency.Amount, coins, int.MaxValue);
        // Meanwhile he sees that it does not react; then it is his.
        Assert.Equal("disabled", played.Find<CardUpgradeWindowMainView>().upgradeButton.stateSwitch!.CurrentState);
        played.Press(
            () => played.Find<CardUpgradeWindowMainView>().upgradeButton,
            () => Game.PlayerManager.Player.Resources.SoftCurrency.Amount < coins
        );
    }

    /// <summary>Else it is kept for the main screen, and what it brings with it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_closes_the_window_that_brought_a_new_level_sees_it_on_his_way_out(bool byKey)
    {
        MakeLureBetterFor(8, spare: 200, isTold: false);
        var close = played.Find<CardUpgradeWindowMainView>().closeButton!;
        played.Until(() => close is { Node.ActiveInTree: true, Interactable: true });
        if (byKey)
            played.Engine.Tap(KeyCode.Escape);
        else
            played.Engine.Tap(close);
        played.Engine.Run(10);
        Assert.IsType<LevelUpWindowState>(played.Window);
        played.UntilOpen<LevelUpWindowState>();
        played.Press(() => played.Find<LevelUpWindowView>().laterButton, () => played.Window is BoosterCardsState);
        OpenPack();
        played.Press(() => played.Find<BoosterCardsWindow>().closeButton, () => played.Window is not BoosterCardsState);
        played.UntilOpen<LuresAlbumWindowState>();
    }

    [Fact]
    public void Whoever_closes_the_window_that_brought_a_new_water_is_led_there_as_well()
    {
        MakeLureBetterFor(7, spare: 200, isTold: false);
        var close = played.Find<CardUpgradeWindowMainView>().closeButton!;
        played.Until(() => close is { Node.ActiveInTree: true, Interactable: true });
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<LevelUpWindowState>();
        Assert.True(played.Find<LevelUpWindowView>().tryButton.Node.ActiveInTree);
    }

    /// <summary>In its window, which lies above the album.</summary>
    /// <param name="spare">Cards for further levels.</param>
    /// <param name="isTold">The window of the new level has come.</param>
    void MakeLureBetterFor(int level, int spare = 0, bool isTold = true)
    {
        played = new(new Trial(level - 1));
        played.ReachMainScreen();
        var player = Game.PlayerManager.Player;
        var lure = player.Backpack.Lures.First(lure => lure is { IsMysteriousLure: false, HasNextUpgrade: true });
        Game.Command("Wallet.Add", ("resource", Wallet.Coins), ("amount", 1_000_000));
        Game.Command(
            "Wallet.Add",
            ("resource", Wallet.Experience),
            ("amount", played.Design.ExperienceFor(level)!.Value - 1)
        );
        GiveCards(lure);
        if (spare > 0)
            Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", spare));
        Game.ShortcutManager.Open(new(ShortcutType.CARD_ALBUM));
        played.UntilOpen<LuresAlbumWindowState>();
        Game.GameStateMachine.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
        played.UntilOpen<CardUpgradeWindowState>();
        played.Press(() => played.Find<CardUpgradeWindowMainView>().upgradeButton, () => player.Profile.Level == level);
        if (isTold)
            played.UntilOpen<LevelUpWindowState>();
    }

    /// <summary>As many as the next level takes, beside the lure itself.</summary>
    void GiveCards(LureModel lure)
    {
        var missing = lure.NextUpgrade!.FusionQuantity + 1 - lure.Amount;
        if (missing > 0)
            Game.Command("LureBox.Give", ("lure", lure.Id), ("cards", missing));
        played.Until(() => lure.UpgradeableStatus == UpgradeableStatus.UPGRADEABLE);
    }

    void OpenPack()
    {
        played.UntilOpen<BoosterCardsState>();
        played.Until(() =>
        {
            if (played.Find<BoosterCardsWindow>().summary.Node.Active)
                return true;
            played.Engine.Tap(KeyCode.Space);
            return false;
        });
        played.UntilOpen<BoosterCardsState>();
    }

    static TkButton? FindMainButton()
    {
        List<TkButton> buttons = [];
        BaseWindow.ActiveWindow?.GetGameObject().All(buttons);
        return buttons.Find(button => button.IsMain);
    }

    /// <summary>A lure for which the pack has brought the last card that it took.</summary>
    BoosterSummaryCardElement FindUpgradable(int but = 0)
    {
        List<BoosterSummaryCardElement> cards = [];
        played.Find<BoosterCardsWindow>().All(cards);
        var card = cards
            .Where(card => card.Model.Item.Lure is { IsMysteriousLure: false, HasNextUpgrade: true })
            .ElementAt(but);
        GiveCards(card.Model.Item.Lure!);
        played.Until(() => card.upgradeButton.Node.ActiveInTree);
        return card;
    }
}
