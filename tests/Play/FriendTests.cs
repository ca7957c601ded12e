using Tarnhook.Engine;
using Tarnhook.Features.Inbox;
using Tarnhook.Features.Profile;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

public sealed class FriendTests : IDisposable
{
    /// <summary>One of the crowd.</summary>
    const string Somebody = "100777";

    readonly PlayedGame played = new(new Trial(Level: 24));

    public FriendTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    [Fact]
    public void Who_asks_and_is_accepted_is_among_the_friends_at_once()
    {
        played.Game.Command("Friends.BeAsked", ("number", Somebody));
        var profile = played.Game.PlayerManager.OpenMyProfile(ProfileTabs.Inbox);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => played.Game.FriendsManager.Asking.Value > 0);
        played.Find<InboxTabView>().pages.Selected.Value = nameof(InboxTabs.Friends);
        played.Engine.Run(60);
        played.Shoot("friend-asks");
        played.Press(
            () => SceneTree.Top.Below<FriendAskView>()?.acceptButton,
            () => played.Game.FriendsManager.IsFriend(Somebody)
        );
        // The page of friends has come while he looks.
        profile.GoTo(ProfileTabs.Friends);
        played.Engine.Run(60);
        played.Shoot("friend-accepted");
        Assert.NotEmpty(played.Find<FriendsTabView>().Model.FriendsRanking!);
    }

    [Fact]
    public void Who_asks_somebody_that_has_asked_himself_has_a_friend_at_once()
    {
        var friends = played.Game.FriendsManager;
        played.Game.Command("Friends.BeAsked", ("number", Somebody));
        played.Until(() => friends.Asking.Value == 1);
        played.Game.PlayerManager.OpenPlayerCard(new PlayerProfileModel(new PlayerGeneralInfo { id = Somebody }));
        played.UntilOpen<PlayerCardWindowState>();
        played.Engine.Run(60);
        var ask = played.Find<PlayerCardWindowMainView>().buttonsOfFeatures.Below<TkButton>()!;
        played.Engine.Tap(ask);
        played.Until(() => !ask.Node.Active);
        played.Engine.Run(120);
        Assert.Equal((true, 0), (friends.IsFriend(Somebody), friends.Asking.Value));
    }

    [Fact]
    public void Whoever_looks_at_a_friend_far_down_the_list_comes_back_to_him()
    {
        for (var number = 100700; number < 100716; number++)
            played.Game.Command("Friends.Add", ("number", number));
        played.Game.PlayerManager.OpenMyProfile(ProfileTabs.Friends);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => played.Game.FriendsManager.FriendsRankingModel.FriendsRanking?.Count > 12);
        played.Engine.Run(60);
        var list = played.Find<FriendsTabView>().friends.Lines.Above<ScrollArea>()!;
        list.Normalized = new(0, list.Normalized.Y < .5f ? 1 : 0);
        played.Engine.Run(10);
        var place = list.Normalized.Y;
        played.Game.PlayerManager.OpenPlayerCard(new PlayerProfileModel(new PlayerGeneralInfo { id = Somebody }));
        played.UntilOpen<PlayerCardWindowState>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ProfileWindowState>();
        played.Engine.Run(60);
        Assert.Equal(place, list.Normalized.Y, .05f);
    }

    [Fact]
    public void A_notice_of_a_letter_opens_that_letter_among_all_others()
    {
        var inbox = played.Game.InboxManager;
        InboxMessageModel? wanted = null;
        MainThread.Forget(Choose());
        played.Until(() => wanted is not null);
        inbox.Open(InboxTabs.Messages, wanted);
        played.UntilOpen<ProfileWindowState>();
        played.Until(() => SceneTree.Top.Below<InboxMessagesView>()?.Model?.Open.Value is not null);
        Assert.True(wanted!.IsSameAs(played.Find<InboxMessagesView>().Model.Open.Value));

        // The last one lies below all others.
        async Task Choose() => wanted = (await inbox.GetInboxMessages())[^1];
    }

    [Fact]
    public void Who_is_asked_on_his_card_says_yes_after_a_while()
    {
        var friends = played.Game.FriendsManager;
        played.Game.PlayerManager.OpenPlayerCard(new PlayerProfileModel(new PlayerGeneralInfo { id = Somebody }));
        played.UntilOpen<PlayerCardWindowState>();
        played.Engine.Run(60);
        played.Shoot("friend-ask");
        var ask = played.Find<PlayerCardWindowMainView>().buttonsOfFeatures.Below<TkButton>()!;
        played.Engine.Tap(ask);
        played.Until(() => !ask.Node.Active);
        played.Until(() => friends.IsFriend(Somebody));
    }
}
