using Tarnhook.Engine;
using Tarnhook.Features.Consent;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Profile;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Gear.Packs;
using Tarnhook.Options;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

public sealed class MainScreenTests : IDisposable
{
    readonly PlayedGame played = new();

    public MainScreenTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Every_button_leads_somewhere_and_the_way_back_is_the_escape_key()
    {
        var (tackle, profile) = (played.Find<LuresAlbumButtonView>(), played.Find<PlayerProfileMsView>());
        Visit<PlayerSettingsWindowState>(() => played.Choose("settings.title"));
        Visit<StarMeterWindowState>(() =>
        {
            // The first time they are explained.
            played.Choose("starmeter_tab");
            played.UntilOpen<StarMeterTutorialWindowState>();
            played.Engine.Tap(KeyCode.Escape);
        });
        // Rods come with the second level; until then there is no way to them.
        Assert.Null(SceneTree.Top.Below<EquipmentButtonView>());
        Visit<LuresAlbumWindowState>(tackle.LureCardMainView.button);
        Visit<ProfileWindowState>(profile.playerAvatarView.button);
        Visit<NavigationPopupState>(profile.experienceButton);
        Assert.Null(SceneTree.Top.Below<StatusBarView>());
        // Money comes with the first catch.
        played.Game.PlayerManager.OnPlayerInfoReply(new() { caughtFishAmount = 1 });
        played.Engine.Run(5);
        var money = played.Find<StatusBarView>();
        Assert.Equal(
            played.Game.PlayerManager.Player.Resources.SoftCurrency.Amount.ToString(),
            money.ScView!.resourceAmountText.Text
        );
        foreach (var resource in new[] { money.ScView, money.HcView! })
            Explains(resource.button);
        // Who has only just come back is not asked whether he wants to leave.
        played.Until(() =>
        {
            if (played.Window is MainScreenWindowState { IsActive: true } && !played.Game.GameStateMachine.IsChanging)
                played.Engine.Tap(KeyCode.Escape);
            return played.Window is SimplePopupState;
        });
    }

    /// <summary>Fish bring no experience, so he may wonder why the bar stands still.</summary>
    [Fact]
    public void Who_presses_his_experience_is_led_to_a_lure_that_brings_some()
    {
        var player = new Newcomer(played);
        player.Fish();
        played.Engine.Tap(played.Find<PlayerProfileMsView>().experienceButton);
        played.UntilOpen<NavigationPopupState>();
        Assert.Equal("60 XP to level 2", played.Find<NavigationPopupView>().titleText.Text);
        played.Press(
            () => played.Find<NavigationPopupSectionView>().button,
            () => played.Window is LuresAlbumWindowState
        );
        played.UntilOpen<LuresAlbumWindowState>();
        Assert.Equal(
            UpgradeableStatus.UPGRADEABLE,
            played.Find<LuresAlbumMainView>().luresListView.Chosen!.UpgradeableStatus
        );

        player.Upgrade();
        played.Engine.Tap(KeyCode.Escape);
        // Nobody tells him once more.
        played.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void A_new_level_is_seen_also_where_as_much_experience_is_left_as_before()
    {
        played.Game.PlayerManager.OnPlayerInfoReply(
            new()
            {
                generalInfo = new() { id = PlayerManager.PlayerId, level = 2 },
            }
        );
        played.Engine.Run(5);
        Assert.Equal("2", played.Find<XpStatusView>().levelText!.Text);
    }

    void Explains(TkButton button)
    {
        played.Engine.Tap(button);
        played.UntilOpen<SimplePopupState>();
        played.Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<MainScreenWindowState>();
    }

    void Visit<T>(TkButton button)
        where T : IState => Visit<T>(() => played.Engine.Tap(button));

    void Visit<T>(Action open)
        where T : IState
    {
        open();
        played.UntilOpen<T>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MainScreenWindowState>();
    }

    [Fact]
    public void Whoever_agrees_to_new_terms_in_the_midst_of_the_game_goes_on_where_he_was()
    {
        played.Game.GameStateMachine.ChangeState<GDPRState, GDPRModel>(new());
        played.UntilOpen<GDPRState>();
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<GDPRView>().playButton);
        played.UntilOpen<MainScreenWindowState>();
        Assert.Single(played.Game.GameStateMachine.States);
    }

    [Fact]
    public void The_keyboard_alone_reaches_everything()
    {
        var buttons = new List<TkButton>();
        played.Find<MainScreenElementsContainer>().All(buttons);
        var missed = buttons.Where(b => b.IsInteractable()).Select(b => b.Node).ToHashSet();
        for (var presses = 0; presses < 40 && missed.Count > 0; presses++)
        {
            played.Engine.Tap(KeyCode.Tab);
            played.Engine.Run(2);
            if (Keyboard.Focus is { } focus)
                missed.Remove(focus);
        }
        Assert.Empty(missed.Select(node => node.Name + " in " + node.Parent?.Name));
    }

    [Fact]
    public void What_happened_meanwhile_is_shown_one_after_another()
    {
        var messages = played.Game.MessagesManager;
        var level = new LevelUpMessage { currentLevel = 2 };
        messages.AddMessage(new LevelUpAsynchronousMessage(new(level, null)));
        messages.AddMessage(new OpensNothing());
        messages.AddMessage(new LevelUpAsynchronousMessage(new(level, null)));
        for (var i = 0; i < 2; i++)
        {
            played.UntilOpen<LevelUpWindowState>();
            played.Game.GameStateMachine.RemoveLastState();
            played.Until(() => played.Window is not LevelUpWindowState);
        }
        played.UntilOpen<MainScreenWindowState>();
        Assert.False(messages.HasMessage(predicate: null));
    }

    [Fact]
    public void Whoever_wants_to_try_what_a_level_opens_is_led_there_when_he_has_his_reward()
    {
        played.Game.MessagesManager.AddMessage(
            new LevelUpAsynchronousMessage(new(new LevelUpMessage { currentLevel = 15 }, null))
        );
        played.UntilOpen<LevelUpWindowState>();
        played.Press(
            () => SceneTree.Top.Below<LevelUpWindowView>()?.tryButton,
            () => played.Window is not LevelUpWindowState
        );
        played.UntilOpen<GearWindowState>();
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
    }

    /// <summary>He has one rod, and no clan.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(22)]
    [InlineData(27)]
    public void What_cannot_be_tried_yet_is_told_but_not_offered(int level)
    {
        played.Game.MessagesManager.AddMessage(
            new LevelUpAsynchronousMessage(new(new LevelUpMessage { currentLevel = level }, null))
        );
        played.UntilOpen<LevelUpWindowState>();
        var window = played.Find<LevelUpWindowView>();
        Assert.NotEmpty(window.word.Text);
        Assert.Equal((false, true), (window.tryButton.Node.Active, window.claimButton.Node.Active));
    }

    [Fact]
    public void What_fails_to_open_does_not_keep_the_next_thing_away()
    {
        var (mainScreen, opened, calm) = (played.Game.MainScreenWindowManager, 0, 0);
        mainScreen.AddAction(() => calm++);
        mainScreen.AddCheck(
            MainScreenCheck.BattleRoyale,
            () => opened++ == 0 ? Task.FromException(new TimeoutException("planned")) : null
        );
        mainScreen.AddCheck(
            MainScreenCheck.CouponExpiration,
            () =>
            {
                if (opened != 2)
                    return false;
                played.Game.PopupsManager.OpenOkPopup("ok", "ok");
                return true;
            }
        );
        Assert.True(mainScreen.OpenWhatWaits());
        played.Engine.Run(5);
        Assert.Contains("planned", Assert.Single(played.Engine.Faults));
        played.Engine.Faults.Clear();
        played.UntilOpen<SimplePopupState>();
        Assert.Equal(0, calm);
        played.Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<MainScreenWindowState>();
        Assert.Equal(1, calm);
    }

    [Fact]
    public void News_wait_for_the_window_that_is_on_its_way()
    {
        var hasNews = false;
        played.Game.MainScreenWindowManager.AddCheck(
            MainScreenCheck.CouponObtainment,
            () =>
            {
                if (!hasNews)
                    return false;
                hasNews = false;
                played.Game.PopupsManager.OpenOkPopup("ok", "ok");
                return true;
            }
        );
        played.Game.PlayerManager.OpenPlayerSettingsWindow();
        played.Until(() => played.Window is not MainScreenWindowState && !played.Game.GameStateMachine.IsChanging);
        hasNews = true;
        // As a gift is taken: its window makes room for what it holds.
        played.Game.GameStateMachine.RemoveLastState();
        played.Game.GameStateMachine.ChangeState<LevelUpWindowState, LevelUpModel>(
            new(new LevelUpMessage { currentLevel = 2 }, null)
        );
        played.UntilOpen<LevelUpWindowState>();
        Assert.True(hasNews);
        played.Game.GameStateMachine.RemoveLastState();
        played.UntilOpen<SimplePopupState>();
    }

    [Fact]
    public void Nothing_comes_between_the_choice_of_a_lure_and_the_cast_and_all_of_it_afterwards()
    {
        var states = played.Game.GameStateMachine;
        states.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(startFromTop: false));
        played.UntilOpen<LuresAlbumWindowState>();
        Earn();
        played.Game.LureManager.GoFishing(played.Game.PlayerManager.Player.Equipment.LureModel!);
        played.UntilOpen<MainScreenWindowState>();
        // Nor does what is won only now.
        Earn();
        played.Engine.Run(120);
        Assert.IsType<MainScreenWindowState>(played.Window);
        played.Game.PlayerManager.OpenPlayerSettingsWindow();
        played.UntilOpen<PlayerSettingsWindowState>();
        for (int i = 0; i < 2; i++)
        {
            states.RemoveLastState();
            played.UntilOpen<LevelUpWindowState>();
        }
        states.RemoveLastState();
        played.UntilOpen<MainScreenWindowState>();

        void Earn() =>
            played.Game.MessagesManager.AddMessage(
                new LevelUpAsynchronousMessage(new(new LevelUpMessage { currentLevel = 2 }, null))
            );
    }

    [Fact]
    public void The_settings_show_what_a_key_has_changed()
    {
        played.Game.PlayerManager.OpenPlayerSettingsWindow();
        played.UntilOpen<PlayerSettingsWindowState>();
        var button = played.Find<PlayerSettingsView>().fullScreenButton;
        var before = button.IsToggled;
        played.Engine.Tap(KeyCode.F11);
        played.Engine.Run(2);
        Assert.Equal(!before, button.IsToggled);
    }

    [Fact]
    public void Who_has_no_name_yet_is_asked_now_and_then()
    {
        var players = played.Game.PlayerManager;
        players.OnPlayerInfoReply(new() { nameChangeAvailability = new() { showPopup = true } });
        played.Choose("settings.title");
        played.UntilOpen<PlayerSettingsWindowState>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<SetPlayerNameState>();
        var asked = played.Find<SetPlayerNameWindowMainView>();
        played.Press(() => asked.rewardElement.button, () => played.Window is SetPlayerNameRewardState);
        played.UntilOpen<SetPlayerNameRewardState>();
        played.Engine.Tap(played.Find<SetPlayerNameRewardWindowMainView>().closeButton);
        played.UntilOpen<SetPlayerNameState>();
        // What is typed stands in place of the old name, not behind it.
        played.Engine.Type("Willa");
        played.Until(() => asked.inputField.Text == "Willa");
        played.Engine.Tap(asked.closeButton);
        played.UntilOpen<MainScreenWindowState>();
        Assert.False(players.TryShowPendingSetPlayerNamePopup());
    }

    sealed class OpensNothing : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.DEEPLINK_SHORTCUT;
    }

    [Fact]
    public void The_free_pack_is_taken_and_the_next_one_awaited()
    {
        var free = played.Game.FreeRewardManager;
        Assert.Equal(1, free.FreeBooster!.Amount);
        played.Choose("wonPacks.title");
        played.UntilOpen<BoosterCardsState>();
        Assert.Equal(0, free.FreeBooster.Amount);
        Assert.True(free.IsFreeBoosterWaitingForDelivery);
    }

    /// <summary>The server is back by then, or the connection gone.</summary>
    [Fact]
    public void A_restart_of_the_server_is_announced_until_it_comes()
    {
        played.Game.ServerRestartManager.Announce(seconds: 3);
        played.Until(() => SceneTree.Top.Below<ServerRestartPanelView>() is not null);
        played.Engine.Run(5 * 60);
        Assert.Null(SceneTree.Top.Below<ServerRestartPanelView>());
    }
}
