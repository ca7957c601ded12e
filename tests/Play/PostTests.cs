using Tarnhook.Engine;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Profile;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Support;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>What comes with the post: letters, talk with the harbour, questions.</summary>
public sealed class PostTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 24));

    public PostTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_letter_in_disorder_can_be_read_all_the_same()
    {
        var letter = new InboxMessageModel(
            new InboxMessageProto
            {
                text = "Hello {name}, this is {what}",
                packId = "a pack of next year",
                tutor = new() { bundleName = "players", assetName = "nobody" },
                newInfoPopupImage = new(),
                descriptionParams =
                {
                    new() { key = "name", value = "Ada" },
                    new() { key = "name", value = "Bo" },
                    new() { value = "without a name" },
                },
            }
        );
        var view = InboxMessageView.Letter.Make(SceneTree.Top);
        view.Setup(letter);
        played.Engine.Run(10);
        Assert.Equal("Hello Ada, this is {what}", view.messageText.Text);
        Assert.Equal("A gift for you", view.titleText.Text);
        view.Node.Destroy();
        var popup = MainscreenMessagePopup.Window.Make(SceneTree.Top);
        popup.Setup(new MainscreenPopupModel(new() { packId = "a pack of next year" }));
        Assert.Null(popup.messageRewards.Node.Below<CompositeRewardElement>());
        popup.Node.Destroy();
    }

    /// <summary>Another server may have sold it; the game needs no store for that.</summary>
    [Theory]
    [InlineData(nameof(OldPaymentRewards))]
    [InlineData(nameof(ExpiredInAppMessage))]
    [InlineData(nameof(InAppPurchaseCompletedMessage))]
    public void What_was_paid_elsewhere_comes_with_the_post(string how)
    {
        var reward = played.Game.Reward();
        played.Server.Tell(
            how switch
            {
                nameof(OldPaymentRewards) => new OldPaymentRewards { rewards = { reward } },
                nameof(ExpiredInAppMessage) => new ExpiredInAppMessage { reward = reward },
                _ => new InAppPurchaseCompletedMessage
                {
                    itemId = "pearls.web",
                    result = InAppPurchaseCompletedMessage.Result.OK_PURCHASED_IN_EXTERNAL,
                    reward = reward,
                },
            }
        );
        played.UntilOpen<RewardsWindowState>();
    }

    [Fact]
    public void The_keeper_answers_and_his_gift_waits_on_the_main_screen()
    {
        played.Until(() => played.Game.LiveChatManager.LiveChatModel.AllMessages.Count > 0);
        played.Until(() =>
            played.Game.LiveChatManager.LiveChatModel.PermissionState == TolvaneChatPermissionState.PENDING
        );
        played.Game.InboxManager.Open(InboxTabs.LiveChat);
        played.UntilOpen<ProfileWindowState>();
        played.Press(
            () => SceneTree.Top.Below<InboxChatView>()?.acceptButton,
            () => played.Game.LiveChatManager.LiveChatModel.IsChatAccepted
        );
        played.Engine.Run(30);
        var chat = played.Find<InboxChatView>();
        chat.inputField.Text = "My lure is gone!";
        chat.inputField.Select();
        played.Engine.Tap(KeyCode.Return);
        played.Engine.Tap(KeyCode.Return);
        var talk = played.Game.LiveChatManager.LiveChatModel.AllMessages;
        played.Until(() => talk.Exists(message => message.FromPlayer));
        played.Until(() => talk[0] is { FromPlayer: false });
        Assert.Empty(played.Refusals);
        played.Shoot("support-answer");
        Assert.Equal(0, played.Game.LiveChatManager.VipMessagesNotification.Value);
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<Features.Rewards.RewardsWindowState>();
    }

    [Fact]
    public void What_is_being_written_to_the_keeper_stays_when_somebody_asks_to_be_a_friend()
    {
        var talk = played.Game.LiveChatManager.LiveChatModel;
        played.Until(() => talk.PermissionState == TolvaneChatPermissionState.PENDING);
        talk.PermissionState = TolvaneChatPermissionState.ACCEPTED;
        played.Game.InboxManager.Open(InboxTabs.LiveChat);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => SceneTree.Top.Below<InboxChatView>() is not null);
        played.Find<InboxChatView>().inputField.Text = "My lure is";
        played.Game.Command("Friends.BeAsked", ("number", "100777"));
        played.Until(() => played.Game.FriendsManager.Asking.Value > 0);
        played.Engine.Run(30);
        Assert.Equal("My lure is", played.Find<InboxChatView>().inputField.Text);
        // He looks up how it is called.
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Game.InboxManager.Open(InboxTabs.LiveChat);
        played.UntilOpen<ProfileWindowState>();
        Assert.Equal("My lure is", played.Find<InboxChatView>().inputField.Text);
    }

    [Fact]
    public void The_code_of_a_new_friend_is_typed_in_by_his_letter()
    {
        var friends = played.Game.FriendsManager;
        played.Game.Command("Friends.BeAsked", ("number", "100777"));
        played.Until(() => friends.Asking.Value > 0);
        var friend = friends.Asking.Letters[0].Sender.Id;
        MainThread.Forget(friends.Accept(friend));
        played.Until(() => friends.IsFriend(friend));
        InboxMessageModel? letter = null;
        played.Until(() => (letter = friends.Letters.FirstOrDefault(each => each.Opens is not null)) is not null);
        played.Game.InboxManager.Open(InboxTabs.Messages, letter);
        played.UntilOpen<ProfileWindowState>();
        played.Engine.Run(60);
        played.Shoot("friend-code");
        played.Engine.Tap(played.Find<InboxMessagesView>().openLetter.linkButton);
        played.UntilOpen<ViralityPopupState>();
        var code = played.Find<ViralityPopup>().input.Text;
        Assert.NotEmpty(code);
        Assert.Contains(code, letter!.Text, StringComparison.Ordinal);
    }

    [Fact]
    public void Whoever_leaves_the_question_for_stars_finds_what_he_has_written_there_again()
    {
        played.Game.Command("Ratings.Ask");
        Open();
        played.Press(
            () => SceneTree.Top.Below<RateUsPopupMainView>()?.fourOrLessStarButton,
            () => played.Find<RateUsPopupMainView>().sendCommentButton.Node.ActiveInTree
        );
        played.Find<RateUsPopupMainView>().commentInput.Text = "More lures";
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        Open();
        var popup = played.Find<RateUsPopupMainView>();
        Assert.Equal(("More lures", true), (popup.commentInput.Text, popup.sendCommentButton.Node.ActiveInTree));

        void Open()
        {
            played.Until(() => played.Game.MessagesManager.HasMessage(AsynchronousMessageType.RATE_US));
            played.Game.MessagesManager.ShowMessagesOfTypes(AsynchronousMessageType.RATE_US);
            played.UntilOpen<RateUsPopupState>();
        }
    }

    [Fact]
    public void An_invitation_that_comes_while_one_reads_his_post_can_be_read_at_once()
    {
        played.Game.InboxManager.Open(InboxTabs.Messages);
        played.UntilOpen<ProfileWindowState>();
        played.Game.Command("Invitations.Ask");
        played.Until(() => played.Game.ClanManager.Invitations.Value == 1);
        played.Engine.Run(10);
        played.Find<InboxTabView>().pages.Selected.Value = nameof(InboxTabs.Invite);
        played.Until(() => SceneTree.Top.Below<InboxInviteMessageView>() is not null);
        played.Press(
            () => SceneTree.Top.Below<InboxInviteMessageView>()?.ignoreButton,
            () => played.Game.ClanManager.Invitations.Value == 0
        );
        played.Engine.Run(10);
        Assert.Equal(nameof(InboxTabs.Messages), played.Find<InboxTabView>().pages.Selected.Value);
    }

    [Fact]
    public void Whoever_follows_an_invitation_too_late_reads_so()
    {
        var clans = played.Game.ClanManager;
        played.Game.Command("Invitations.Ask");
        played.Until(() => clans.Invitations.Value == 1);
        MainThread.Forget(clans.GetClanInvitationsAsync());
        played.Until(() => clans.Invitations.Invitations is { Count: 1 });
        var invitation = clans.Invitations.Invitations!.Single();
        MainThread.Forget(clans.ConsiderClanInvitation(invitation, isAccepted: false));
        played.Until(() => clans.Invitations.Value == 0);
        MainThread.Forget(clans.ConsiderClanInvitation(invitation, isAccepted: true));
        played.Until(() => SceneTree.Top.Below<SimpleMainPopupView>() is not null);
    }

    [Fact]
    public void A_gift_that_was_taken_calls_no_more_and_is_the_players_also_when_he_goes_before_it_has_arrived()
    {
        var coins = played.Game.PlayerManager.Player.Resources.SoftCurrency;
        int purse = coins.Amount;
        var gifts = played.Game.PlayerManager.UnreadInboxMessagesNotification;
        played.Game.InboxManager.Open(InboxTabs.Messages);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => SceneTree.Top.Below<InboxMessagesView>() is { Model.Open.Value: not null });
        var before = gifts.Value;
        // The main screen would remind him of it.
        var letter = played.Find<InboxMessagesView>().Model.Open.Value!.MessageId;
        played.Game.MainscreenMessagesManager.MainscreenPopupArrived.Invoke(new(new(new() { id = letter })));
        played.Press(
            () => SceneTree.Top.Below<InboxMessagesView>()?.openLetter.claimButton,
            () => gifts.Value < before
        );
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        played.Engine.Run(60);
        Assert.Equal(before - 1, gifts.Value);
        Assert.False(played.Game.MessagesManager.HasMessage(AsynchronousMessageType.MAINSCREEN_POPUP));
        played.Until(() => coins.Amount > purse);
    }

    [Fact]
    public void A_question_lies_in_the_post_and_stops_nobody()
    {
        played.Game.Command("Questions.Ask");
        played.Until(() => played.Game.MessagesManager.Questions.Any());
        played.Engine.Run(120);
        Assert.IsType<MainScreenWindowState>(played.Window);
        played.Game.InboxManager.Open(InboxTabs.Messages);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => SceneTree.Top.Below<InboxMessagesView>() is { Model.Letters: not null });
        OpenQuestion();
        // Whoever only looks at it can answer later.
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => played.Game.MessagesManager.Questions.Any());
        played.Engine.Run(60);
        Assert.IsType<ProfileWindowState>(played.Window);
        OpenQuestion();
        var survey = played.Find<TolvaneSurveyView>();
        Assert.False(survey.sendButton.Interactable);
        played.Press(
            () => survey.Below<TolvaneSurveyOptionView>()?.answerChosenButton,
            () => survey.sendButton.Interactable
        );
        played.Press(() => survey.sendButton, () => played.Window is not TolvaneSurveyState);
        played.UntilOpen<ProfileWindowState>();
        played.Engine.Run(60);
        Assert.Empty(played.Game.MessagesManager.Questions);

        void OpenQuestion()
        {
            // It lies below what can be taken.
            var letters = played.Find<InboxMessagesView>().Model;
            played.Until(() => letters.Letters!.Any(letter => letter.Opens is not null));
            letters.Open.Value = letters.Letters!.Single(letter => letter.Opens is not null);
            played.Press(
                () => SceneTree.Top.Below<InboxMessagesView>()?.openLetter.linkButton,
                () => played.Window is TolvaneSurveyState
            );
            played.UntilOpen<TolvaneSurveyState>();
        }
    }

    [Fact]
    public void A_code_is_sent_once_however_often_one_presses_and_can_be_mended()
    {
        var virality = played.Game.ViralityManager;
        virality.OpenViralityPopup();
        played.UntilOpen<ViralityPopupState>();
        played.Engine.Run(30);
        var popup = played.Find<ViralityPopup>();
        popup.input.Text = "NOBODY";
        var answers = 0;
        virality.ReferralCodeClaimed.Add(_ => answers++);
        popup.claimButton.Press();
        popup.claimButton.Press();
        played.Until(() => answers > 0);
        played.Engine.Run(60);
        Assert.Equal((1, true), (answers, popup.claimButton.Interactable));
    }

    /// <summary>As who copies it and tries it at once.</summary>
    [Fact]
    public void Who_types_in_his_own_code_hears_whose_it_is()
    {
        var virality = played.Game.ViralityManager;
        virality.OpenViralityPopup();
        played.UntilOpen<ViralityPopupState>();
        played.Engine.Run(30);
        var popup = played.Find<ViralityPopup>();
        popup.input.Text = virality.ViralityModel.ReferralCode;
        popup.claimButton.Press();
        played.Until(() => SceneTree.Top.Below<ToastElement>() is not null);
        Assert.Equal("friends.ownCode", SceneTree.Top.Below<ToastElement>()!.messageText.TranslationId);
    }
}
