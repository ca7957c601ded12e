using Tarnhook.Engine;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Village;
using Tarnhook.Framework.Mvc;
using Tarnhook.Gear;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;
using Wallet = Tarnhook.Server.Account.Wallet;

namespace Tarnhook.Tests.Play;

/// <summary>Whoever presses twice has not seen what stands there the second time.</summary>
public sealed class DoublePressTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 24));

    public DoublePressTest() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    /// <summary>As long as a slow hand takes, and longer than any window needs to go.</summary>
    void TapTwice(TkButton button)
    {
        var at = button.Node.ToScreen(new(button.Node.Rect.At(.5f, .5f), 0));
        played.Engine.Tap(at);
        played.Engine.Run(18);
        played.Engine.Tap(at);
        played.Engine.Run(60);
    }

    [Fact]
    public void One_answer_is_not_given_to_the_question_below_as_well()
    {
        List<string> answers = [];
        foreach (var question in new[] { "first", "second" })
        {
            played.Game.PopupsManager.OpenOkCancelPopup("clan.leave", "clan.leave", () => answers.Add(question));
            played.UntilOpen<SimplePopupState>();
            played.Engine.Run(60);
        }
        List<TkButton> buttons = [];
        BaseWindow.ActiveWindow!.GetGameObject().All(buttons);
        TapTwice(buttons.Find(button => button.IsMain)!);
        Assert.Equal(["second"], answers);
    }

    [Fact]
    public void Who_accepts_a_friend_does_not_accept_the_next_one_that_asks()
    {
        var friends = played.Game.FriendsManager;
        string[] numbers = ["100777", "100778", "100779"];
        foreach (var number in numbers)
            played.Game.Command("Friends.BeAsked", ("number", number));
        played.Game.PlayerManager.OpenMyProfile(ProfileTabs.Inbox);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => friends.Asking.Value == numbers.Length);
        played.Find<InboxTabView>().pages.Selected.Value = nameof(InboxTabs.Friends);
        played.Engine.Run(60);
        TapTwice(played.Find<FriendAskView>().acceptButton);
        Assert.Single(numbers, friends.IsFriend);
    }

    [Fact]
    public void What_a_double_click_has_opened_stays_open()
    {
        TapTwice(played.Find<DoorsView>().doors[(int)Door.Harbour].button);
        Assert.NotNull(SceneTree.Top.Below<Signpost>());
        played.Engine.Tap(KeyCode.Escape);
        played.Engine.Run(60);
        TapTwice(played.Find<BucketView>().button);
        Assert.Equal(TooltipElement.State.Shown, played.Find<BucketView>().popover.CurrentState);
        played.Game.ShopManager.OpenShop(ShopEnterModel.FromMainscreenButton());
        played.UntilOpen<ShopWindowState>();
        played.Engine.Run(60);
        TapTwice(
            played.ShopCard(played.ShopGoods().Single(each => each.Id == "sonar.buff")).Get<ShopItemSlotView>()!.button
        );
        Assert.True(played.Find<ShopWindow>().preview.Node.Active);
        played.Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(new(GearPanelType.RODS));
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(60);
        TapTwice(played.Find<HintBubbleElement>().Get<TkButton>()!);
        Assert.True(((OverlayView)BaseWindow.ActiveWindow!.ControlAccess.Overlay!).TooltipControl.IsTooltipVisible);
    }

    /// <summary>The button for its next level comes up where that was.</summary>
    [Fact]
    public void Who_has_a_house_shown_to_him_does_not_pay_for_it()
    {
        foreach (var material in new[] { "timber", "rope", "iron", Wallet.Coins })
            played.Game.Command("Wallet.Add", ("resource", material), ("amount", 100_000));
        var village = played.EnterVillage();
        played.Engine.Run(60);
        var hub = played.Find<VillageHubView>();
        played.Press(() => hub.buildButton, () => hub.buildPanel.Node.ActiveInTree);
        played.Engine.Run(60);
        List<HouseBuildView> cards = [];
        hub.buildPanel.All(cards);
        TapTwice(cards.Find(card => card.Model.Id == "sawmill")!.focusOnHouseButton);
        Assert.Equal("sawmill", hub.upgradeView.Model.Id);
        Assert.True(hub.upgradeView.upgrade.IsInteractable());
        Assert.DoesNotContain(village.Model.AllHouses, house => house.DuringUpgrade);
    }

    /// <summary>Whoever presses on until it has gone has not seen yet what stands there.</summary>
    [Fact]
    public void Who_takes_a_prize_in_the_workshop_has_nothing_made_there()
    {
        const int Between = 24;
        foreach (var material in new[] { "timber", "rope", "iron", "plain_bait", Wallet.Coins })
            played.Game.Command("Wallet.Add", ("resource", material), ("amount", 100_000));
        var workshop = played.Game.WorkshopManager.WorkshopModel!;
        workshop.Items.ForEach(played.Game.WorkshopManager.NotifyNewItemSeen);
        played.Game.GameStateMachine.ChangeState<WorkshopState, WorkshopModel>(workshop);
        played.UntilOpen<WorkshopState>();
        played.Until(() => played.Find<WorkshopView>().craftButton.IsInteractable());
        var game = played.Game;
        var pearls = new ClaimableRewardPart { id = 1 };
        pearls.resources.Add(
            new()
            {
                type = new() { id = Wallet.Pearls },
                amount = 5,
            }
        );
        game.GameStateMachine.ChangeState<RewardsWindowState, ClaimableRewardModel>(
            game.RewardManager.Create(new() { id = 7, mainPart = pearls })
        );
        played.UntilOpen<RewardsWindowState>();
        played.Engine.Run(60);

        var button = played.Find<RewardsInfoView>().claimButton;
        var at = button.Node.ToScreen(new(button.Node.Rect.At(.5f, .5f), 0));
        while (played.Window is not WorkshopState)
        {
            played.Engine.Tap(at);
            played.Engine.Run(Between);
        }
        played.Engine.Tap(at);
        played.Engine.Run(60);
        Assert.Null(workshop.CurrentlyCraftedItem);
    }
}
