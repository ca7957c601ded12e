using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Achievements;
using Tarnhook.Features.Badges;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Features.Village;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Tests.Play.Fishing;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

public sealed class PeopleTests : IDisposable
{
    /// <summary>One of the crowd.</summary>
    const string Somebody = "100777";

    readonly PlayedGame played = new(new Trial(Level: 24));

    public PeopleTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Who_looks_at_others_stays_who_he_is()
    {
        var game = played.Game;
        var me = game.PlayerManager.Player;
        (string, long, int, int) State() =>
            (me.Profile.Name, me.Resources.SoftCurrency.Amount, me.Profile.Level, me.Backpack.Lures.Count());
        var before = State();

        game.PlayerManager.OpenPlayerCard(new PlayerProfileModel(new PlayerGeneralInfo { id = Somebody }));
        played.UntilOpen<PlayerCardWindowState>();
        played.Engine.Run(60);
        played.Shoot("other-card");
        played.Engine.Tap(played.Find<PlayerCardWindowMainView>().openPlayerProfileButton);
        played.UntilOpen<ProfileWindowState>();
        var window = (ProfileWindowState)played.Window!;
        var other = played.Find<ProfileMainView>().Model.Profile;
        Assert.Equal((Somebody, false), (other.Id, other.IsCurrentPlayer));
        foreach (var tab in new[] { ProfileTabs.Profile, ProfileTabs.Progress, ProfileTabs.VanityItems })
        {
            window.GoTo(tab);
            played.Engine.Run(90);
            played.Shoot($"other-{tab}");
        }
        Assert.Equal(before, State());
    }

    [Fact]
    public void A_badge_shows_one_level_large_whatever_was_looked_at_before()
    {
        var badge = played.Game.PlayerManager.Player.Profile.CardProgressiveBadgeElementModels[0];
        var levels = badge.LevelElementAndButtonModels;
        Look().Select(levels.First(level => level != badge.StartLevelElementAndButtonModel));
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<Features.MainScreen.MainScreenWindowState>();
        Look();
        Assert.Same(badge.StartLevelElementAndButtonModel, levels.Single(level => level.IsSelected));

        ProgressiveBadgeLevelsWindow Look()
        {
            played.Game.ProgressiveBadgesManager.OpenProgressiveBadgeLevelsWindow(badge);
            played.UntilOpen<ProgressiveBadgeLevelsWindowState>();
            return played.Find<ProgressiveBadgeLevelsWindow>();
        }
    }

    [Fact]
    public void Who_changes_his_clan_wears_the_sign_of_the_new_one()
    {
        var me = played.Game.PlayerManager.Player.Profile;
        played.Game.PlayerManager.OpenMyProfile();
        played.UntilOpen<ProfileWindowState>();
        var shown = played.Find<ProfileDetailsView>().playerView.clan!.avatar!;
        foreach (var sign in LiveContent.AllClanAvatars.Take(2))
        {
            me.Clan.Update(7, "Otters", sign, null);
            me.NotifyChanged();
            played.Engine.Run(2);
            Assert.Equal(sign.Icon.ToDefaultEntry(), shown.Model.Avatar!.IconEntry);
        }
    }

    [Fact]
    public void Every_page_can_be_reached_past_the_leaping_fish()
    {
        played.Game.PlayerManager.OpenMyProfile();
        played.UntilOpen<ProfileWindowState>();
        var pages = played.Find<ProfileMainView>().pages;
        foreach (var (_, tab) in pages.Tabs.CreatedElements.Skip(1).ToList())
        {
            pages.Selected.Value = nameof(ProfileTabs.Profile);
            played.Engine.Run(60);
            played.Engine.Tap(tab.Below<TkButton>()!);
            played.Engine.Run(10);
            Assert.NotEqual(nameof(ProfileTabs.Profile), pages.Selected.Value);
        }
    }

    [Fact]
    public void One_press_takes_what_all_badges_bring()
    {
        var badges = played.Game.ProgressiveBadgesManager;
        Assert.True(badges.Waiting.Count > 1);
        played.Game.PlayerManager.OpenMyProfile();
        played.UntilOpen<ProfileWindowState>();
        played.Engine.Run(60);
        var all = played.Find<ProgressiveBadgesView>().claimAllButton;
        played.Engine.Tap(all);
        played.UntilOpen<BoosterSummaryState>();
        Assert.Empty(badges.Waiting);
        played.Until(() => !all.Node.Active);
    }

    [Fact]
    public void A_water_shows_which_species_are_missing()
    {
        played.Game.StarMeterManager.NotifyWindowSeen();
        played.Game.PlayerManager.OpenMyProfile(ProfileTabs.Progress);
        played.UntilOpen<ProfileWindowState>();
        played.Engine.Run(60);
        List<FisheryProgressView> waters = [];
        played.Find<ProgressTabView>().All(waters);
        var other = waters.First(water =>
            water.Model.IsUnlocked && water.Model != played.Game.FisheryManager.CurrentFisheryModel
        );
        played.Engine.Tap(other.fisheryProgressBar);
        played.UntilOpen<StarMeterWindowState>();
        Assert.Equal(other.Model, played.Find<StarMeterWindow>().Model.First?.Fishery);
    }

    /// <summary>Else its gift opens over the cast, and the fish bites unseen.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_a_badge_brings_to_who_has_gone_on_waits_for_the_main_screen(bool casts)
    {
        var profile = played.Game.PlayerManager.Player.Profile;
        var badge = profile.CardProgressiveBadgeElementModels.First(each => each.GetAmountNotification() > 0);
        played.Game.ProgressiveBadgesManager.OpenProgressiveBadgeLevelsWindow(badge);
        played.UntilOpen<ProgressiveBadgeLevelsWindowState>();
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<ProgressiveBadgeLevelsWindow>().claimButton);
        // Before the server has answered.
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        if (!casts)
        {
            played.UntilOpen<SingleRewardWindowState>();
            return;
        }
        new Angler(played).Cast();
        played.Until(() => played.Game.MessagesManager.HasMessage(AsynchronousMessageType.FISH_REWARD));
        played.Engine.Run(30);
        Assert.IsNotType<SingleRewardWindowState>(played.Window);
    }

    /// <summary>Else it is laid over itself, with the other window between the two.</summary>
    [Fact]
    public void Who_is_led_to_the_profile_that_he_has_come_from_is_back_in_it()
    {
        played.Game.PlayerManager.OpenMyProfile();
        played.UntilOpen<ProfileWindowState>();
        var profile = played.Window;
        played.Game.AchievementManager.OpenAchievementsWindow();
        played.UntilOpen<AchievementsWindowState>();
        played.Game.InboxManager.Open(InboxTabs.Messages);
        played.UntilOpen<ProfileWindowState>();
        Assert.Equal(profile, played.Window);
        played.Until(() => played.Find<ProfileMainView>().pages.Selected.Value == nameof(ProfileTabs.Inbox));
    }

    /// <summary>Also for who has not left his profile first.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Badges_stay_on_the_card_when_the_game_is_closed_just_then(bool areWon)
    {
        played.Game.Command("Looks.AddBadges", ("count", 6));
        played.Game.PlayerManager.OpenMyProfile(areWon ? ProfileTabs.VanityItems : ProfileTabs.Profile);
        played.UntilOpen<ProfileWindowState>();
        if (areWon)
        {
            List<VanityCategoryElement> kinds = [];
            played.Until(() =>
            {
                SceneTree.Top.All(kinds);
                return kinds.Count > 0;
            });
            played.Engine.Tap(
                kinds.Find(kind => kind.Model.ContentModel.Type == Features.Vanity.VanityItemType.Badge)!.button
            );
            played.Until(() => SceneTree.Top.Below<VanityBadgesView>() is { Other.Count: > 0, Selected.Count: 3 });
            var badges = played.Find<VanityBadgesView>();
            Carry(badges.otherBadgesContainer.Node, badges.selectedBadgesContainer.Node);
            var chosen = badges.Selected.Select(badge => badge.Id).ToList();
            Restart();
            Assert.Equal(chosen, played.Game.VanityItemManager.PlayerCard.VanityItemBadges.Select(badge => badge.Id));
        }
        else
        {
            var badges = played.Find<ProgressiveBadgesView>();
            var before = badges.Selected[0];
            Carry(badges.otherBadgesContainer.Node, badges.selectedBadgesContainer.Node);
            Assert.DoesNotContain(before, badges.Selected);
            var chosen = badges.Selected.Select(badge => badge.StatType).ToList();
            Restart();
            played.Until(() =>
                played.Game.PlayerManager.Player.Profile.CardProgressiveBadgeElementModels.Count == chosen.Count
            );
            Assert.Equal(
                chosen,
                played.Game.PlayerManager.Player.Profile.CardProgressiveBadgeElementModels.Select(badge =>
                    badge.StatType
                )
            );
        }
    }

    void Restart()
    {
        // The server hears of it while the program ends.
        Thread.Sleep(300);
        played.Engine.Run(10);
        played.Restart();
        played.ReachMainScreen();
    }

    /// <summary>The first of each list changes places with that of the other.</summary>
    void Carry(Node list, Node card)
    {
        played.Until(() => !played.Game.WindowManager.IsBlocking);
        played.Engine.Run(60);
        played.Engine.Drag(Middle(list), Middle(card), .5f);
        played.Engine.Run(40);

        static Vector2 Middle(Node from)
        {
            var first = from.Below<DragAndDropElement>()!.Node;
            return first.ToScreen(new Vector3(first.Rect.At(.5f, .5f), 0));
        }
    }

    /// <summary>Else it goes on lying among those that are still to be won.</summary>
    [Fact]
    public void A_look_that_is_won_in_a_window_above_lies_among_the_own_ones()
    {
        played.Game.PlayerManager.OpenMyProfile(ProfileTabs.VanityItems);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => SceneTree.Top.Below<VanityItemsView>() is { Model.Others.Count: > 0 });
        var looks = played.Find<VanityItemsView>().Model;
        var won = looks.Others[0];
        played.Game.AchievementManager.OpenAchievementsWindow();
        played.UntilOpen<AchievementsWindowState>();
        won.MarkAsWon();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ProfileWindowState>();
        Assert.Contains(won, looks.Owned);
    }

    [Fact]
    public void What_is_in_a_letter_is_in_the_purse_and_seen_there()
    {
        var coins = played.Game.PlayerManager.Player.Resources.SoftCurrency;
        long before = coins.Amount;
        played.Game.PlayerManager.OpenMyProfile(ProfileTabs.Inbox);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => SceneTree.Top.Below<InboxMessageView>() is not null);
        played.Engine.Run(30);
        played.Engine.Tap(played.Find<InboxMessageView>().claimButton);
        played.Until(() => coins.Amount > before);
        played.Engine.Run(200);
        Assert.IsType<ProfileWindowState>(played.Window);
        var shown = played.Find<ProfileMainView>().Below<WalletElementView>()!;
        Assert.Equal(shown.Model.AmountText.Value, shown.amount.Text);
    }
}
