using Tarnhook.Debug;
using Tarnhook.Engine;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fight;
using Tarnhook.Framework.Lists;
using Tarnhook.Framework.Root;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

public sealed class ClanTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 26));

    public ClanTests() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    ClanManager Clans => played.Game.ClanManager;

    /// <summary>Finds a clan, is greeted, says hello, takes what somebody has won for all, and looks around.</summary>
    [Fact]
    public void Somebody_finds_a_clan_and_spends_an_evening_there()
    {
        // He has none: some servers answer that with a no.
        played.RefuseOnce<GetMyClanInfoRequest>();
        MainThread.Forget(Clans.Open());
        played.UntilOpen<ClanWindowState>();
        played.Until(() => SceneTree.Top.Below<ClanElement>() is not null);
        Look("search");
        played.Engine.Tap(played.Find<ClanElement>().button);
        played.UntilOpen<ClanDetailWindowState>();
        Look("details");
        played.Engine.Tap(played.Find<ClanDetailWindow>().joinButton);
        played.UntilOpen<ClanWindowState>();
        played.Until(() => SceneTree.Top.Below<ClanWallPanel>() is not null);

        var wall = played.Find<ClanWallPanel>();
        Assert.False(wall.packs.Node.Active);
        var pack = new ClanPackContentModel(
            new()
            {
                id = "late",
                goalIconAssetBundleEntry = new(),
                clanPackLevels =
                {
                    new() { requiredAmount = 10, largeIconAssetBundleEntry = new() },
                },
            }
        );
        played.Game.ClanPacksManager.ClanPacksPanelModel.Update([(new(), pack)], _ => null, false);
        Assert.True(wall.packs.Node.Active);
        played.Game.ClanPacksManager.ClanPacksPanelModel.Clear();
        Assert.False(wall.packs.Node.Active);
        wall.input.Text =
            "Hello <b>all</b>! Has anybody seen the heron that sits on my float whenever I look away? "
            + "I would like to have the float back before the weekend.";
        played.Engine.Tap(wall.sendButton);
        played.Until(() => Clans.WallModel.Messages.OfType<ClanChatWallMessage>().Any(line => line.IsPlayerTalking));
        Command("ClanWall.Gift", ("reward", "hunt"));
        Command("ClanWall.Gift", ("reward", "water"));
        played.Until(() => SceneTree.Top.Below<ClanWallRewardElement>() is not null);
        played.Engine.Run(60);
        Look("wall");
        var gift = played.Find<ClanWallRewardElement>();
        played.Engine.Tap(gift.claimButton);
        played.Until(() => ((ClanWallRewardWallMessage)gift.Model).WasRewardClaimed);
        played.Engine.Run(120);
        Look("gift");
        while (played.Window is not ClanWindowState)
        {
            played.Engine.Tap(KeyCode.Space);
            played.Engine.Run(60);
        }

        var pages = played.Find<TabPages>();
        foreach (var page in new[] { "members", "board", "chest", "search" })
        {
            pages.Selected.Value = page;
            Look(page);
            if (page == "chest")
                Assert.False(played.Find<ClanChestPanel>().members.Empty.Node.Active);
        }
    }

    /// <summary>One that thinks about it says so, and later that he is in; who leaves finds another.</summary>
    [Fact]
    public void Somebody_leaves_a_clan_and_asks_another()
    {
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Open());
        played.Until(() => SceneTree.Top.Below<ClanWallPanel>() is not null);
        MainThread.Forget(Clans.LeaveClan());
        played.Until(() => !Clans.HasClan);

        const int Thinks = 7;
        MainThread.Forget(Clans.OpenDetails(Thinks));
        played.UntilOpen<ClanDetailWindowState>();
        var details = played.Find<ClanDetailWindow>();
        played.Engine.Tap(details.joinButton);
        played.UntilOpen<SimplePopupState>();
        Look("asked");
        Assert.False(Clans.HasClan);
        played.Engine.Run(60);
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<ClanDetailWindowState>();
        played.Game.GameStateMachine.BackToMainscreen();
        Command("Maker.Wait", ("hours", "1"));
        played.UntilOpen<ClanCreatedWindowState>();
        Look("taken");
        Assert.Equal(Thinks, Clans.MyClanModel!.Id);
        played.Engine.Tap(played.Find<ClanCreatedWindow>().confirmButton);
        played.UntilOpen<ClanWindowState>();
    }

    [Fact]
    public void All_that_a_match_has_brought_comes_in_one_window()
    {
        Command("Maker.GoTo", ("day", "Monday"));
        Command("Membership.Join", ("clan", "2"));
        played.Until(() => played.Game.ClanEventManager.MainEventModel is not null);
        new Newcomer(played).TakeAll();
        Command("ClanMatch.Work", ("times", "100"));
        played.UntilOpen<RewardsWindowState>();
        // Meanwhile the others fish on, and the match ends.
        Command("Maker.Wait", ("hours", "24"));
        played.Until(() => played.Game.MessagesManager.HasSeveralPrizes);
        List<IState> met = [];
        new Newcomer(played) { Meets = met.Add }.TakeAll();
        Assert.Single(met.OfType<SingleRewardWindowState>());
    }

    /// <summary>What others have done opens neither their contest nor their rewards to him, and he is told what does.</summary>
    [Fact]
    public void Whoever_has_done_nothing_for_his_clan_yet_sees_what_he_lacks()
    {
        Command("Maker.GoTo", ("day", "Friday"));
        Command("Membership.Join", ("clan", "3"));
        new Newcomer(played).TakeAll();
        played.Until(() =>
            played.Game.MainScreenWindowManager.GetPlanks().Any(plank => plank.Line == "Only for champions")
        );
        Command("Maker.Wait", ("hours", "10"));
        played.Game.EventManager.OpenEventWindow(played.Game.ClanEventManager.MainEventModel!);
        played.UntilOpen<ClanEventsWindowState>();
        played.Find<TabPages>().Selected.Value = "rewards";
        played.Until(() => SceneTree.Top.Below<ClanEventThresholdElement>() is { Model.IsAchieved: true });
        played.Engine.Run(30);
        Look("nothing-done");
        Assert.Equal("off", played.Find<ClanEventThresholdElement>().achievedStateSwitch.CurrentState);
        Command("ClanMatch.Work", ("times", "1"));
        played.Until(() => played.Find<ClanEventThresholdElement>().achievedStateSwitch.CurrentState == "on");
    }

    [Fact]
    public void A_catch_says_what_it_has_brought_the_clan()
    {
        Command("Membership.Join", ("clan", "3"));
        played.Until(() => played.Game.ClanEventManager.MainEventModel is { MyProgress: not null });
        List<CatchNewsView> news = [];
        new Newcomer(played)
        {
            Meets = window =>
            {
                if (window is not MinigameOutcomeState)
                    return;
                // A legend has its moment first.
                played.Until(() => played.Find<MinigameOutcomeWindow>().IsRevealed);
                Look("catch");
                SceneTree.Top.All(news);
            },
        }.Fish();
        Assert.Contains(news, each => each.title.Text == "Clan match" && each.gain.Text.StartsWith('+'));
    }

    /// <summary>From its name to the first people at its door.</summary>
    [Fact]
    public void Somebody_founds_a_clan_and_leads_it()
    {
        MainThread.Forget(Clans.Open());
        played.UntilOpen<ClanWindowState>();
        played.Engine.Tap(played.Find<SearchClanPanel>().createButton);
        played.UntilOpen<CreateClanWindowState>();
        var form = played.Find<CreateClanWindow>();
        Assert.False(form.createButton.Interactable);
        form.form.nameInput.Text = "Old Boots";
        form.form.descriptionInput.Text = "We wear them out";
        played.Engine.Run(2);
        played.Engine.Tap(form.createButton);
        played.UntilOpen<ClanCreatedWindowState>();
        Look("founded");
        played.Engine.Tap(played.Find<ClanCreatedWindow>().confirmButton);
        played.UntilOpen<ClanWindowState>();

        // Only who is asked in comes now; he knocks first.
        Clans.OpenEdit();
        played.UntilOpen<EditClanWindowState>();
        played.Engine.Tap(played.Find<EditClanWindowView>().form.clanTypeComboBox.nextButton);
        Look("edit");
        var sign = Content.LiveContent.AllClanAvatars.Last();
        played.Find<EditClanWindowView>().Model.Avatar = sign;
        played.Engine.Tap(played.Find<EditClanWindowView>().applyButton);
        played.UntilOpen<ClanWindowState>();
        // He wears it himself at once.
        Assert.Equal(sign, played.Game.PlayerManager.Player.Profile.ClanAvatar);
        played.Find<TabPages>().Selected.Value = "applications";
        Assert.NotNull(SceneTree.Top.Below<ClanApplicationPanel>());
        Command("Maker.Wait", ("hours", "48"));
        played.Game.GameStateMachine.BackToMainscreen();
        new Newcomer(played) { IsHasty = true }.TakeAll();
        MainThread.Forget(Clans.Open());
        played.UntilOpen<ClanWindowState>();
        played.Until(() => Clans.MyClanModel is { Applications.Count: > 0 });
        int waiting = Clans.MyClanModel!.Applications.Count;
        var pages = played.Find<TabPages>();
        pages.Selected.Value = "applications";
        Look("applications");
        played.Engine.Tap(played.Find<ClanApplicationElement>().acceptButton);
        played.Until(() => Clans.MyClanModel is { Members.Count: 2 });
        Assert.Equal(waiting - 1, Clans.MyClanModel.Applications.Count);
        pages.Selected.Value = "board";
        played.Engine.Run(5);
        var board = played.Find<ClanBoardPanel>();
        board.input.Text = "Whoever catches the heron may keep it.";
        played.Engine.Tap(board.addButton);
        Look("own-board");
        pages.Selected.Value = "members";
        Look("own-members");
        played.Game.RanksManager.Open(Tarnhook.Features.Ranks.RankWindowTabType.Clan);
        Look("ranks");
    }

    /// <summary>Nobody finds it again, and it was not cheap.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_leaves_a_clan_of_his_own_reads_that_it_closes(bool isOwn)
    {
        var isIn = !isOwn;
        if (isOwn)
            Clans.CreateClan(new CreateClanModel { Name = "Old Boots" }, _ => isIn = true);
        else
            Command("Membership.Join", ("clan", "2"));
        played.Until(() => isIn);
        MainThread.Forget(Clans.Open());
        played.Until(() => SceneTree.Top.Below<ClanWallPanel>() is not null);
        played.Find<TabPages>().Selected.Value = "members";
        played.Press(() => SceneTree.Top.Below<ClanInfoPanel>()?.leaveButton, () => played.Window is SimplePopupState);
        Look(isOwn ? "leave-own" : "leave");
        var question = played.Find<SimpleMainPopupView>().Model.Description!;
        Assert.Equal(isOwn, question.Contains(Phrasel.GetPhrasel("clan.closes")));
    }

    /// <summary>A line that was not taken stays; a clan that cannot be founded, or is gone, is told of.</summary>
    [Fact]
    public void What_a_clan_refuses_is_said_and_nothing_written_is_lost()
    {
        MainThread.Forget(Clans.OpenDetails(77, "Old Boots"));
        played.Until(() => IsRead("Old Boots"));
        played.Game.GameStateMachine.BackToMainscreen();

        Command("Membership.Join", ("clan", "2"));
        var late = new CreateClanModel { Name = "Late Birds" };
        Clans.CreateClan(late, _ => Assert.Fail("He has a clan already"));
        played.Until(() => IsRead("Late Birds"));
        played.Game.GameStateMachine.BackToMainscreen();

        MainThread.Forget(Clans.Open());
        played.Until(() => SceneTree.Top.Below<ClanWallPanel>() is not null);
        var wall = played.Find<ClanWallPanel>();
        played.RefuseOnce<SendClanChatRequest>();
        wall.input.Text = "Is anybody there?";
        played.Engine.Tap(wall.sendButton);
        played.Until(() => SceneTree.Top.Below<ToastElement>() is not null);
        Assert.Equal("Is anybody there?", wall.input.Text);
        played.Engine.Tap(wall.sendButton);
        played.Until(() => wall.input.Text.Length == 0);
        Assert.Contains(Clans.WallModel.Messages.OfType<ClanChatWallMessage>(), line => line.IsPlayerTalking);

        static bool IsRead(string name)
        {
            var texts = new List<Label>();
            SceneTree.Top.All(texts);
            return texts.Exists(text => text.Text.Contains(name));
        }
    }

    /// <summary>Answers everything, and does nothing.</summary>
    sealed class Refuser : StubRequestProcessor
    {
        public Refuser()
        {
            Answer<ChangeClanMemberRoleRequest>(_ =>
                [new ChangeClanMemberRoleReply { status = ChangeClanMemberRoleReply.Status.ERROR_NOT_A_MEMBER }]
            );
            Answer<KickClanMemberRequest>(_ =>
                [new KickClanMemberReply { status = KickClanMemberReply.Status.ERROR_TARGET_NOT_IN_CLAN }]
            );
            Answer<ConsiderApplicationRequest>(_ =>
                [new ConsiderApplicationReply { status = ConsiderApplicationReply.Status.ERROR_NOT_ENOUGH_PERMISSIONS }]
            );
            Answer<EditClanRequest>(_ =>
                [new EditClanReply { status = EditClanReply.Status.ERROR_NOT_ENOUGH_PERMISSIONS }]
            );
            Answer<OpenClanChestRequest>(_ =>
                [new OpenClanChestReply { status = OpenClanChestReply.Status.ERROR_CHEST_ALREADY_OPENED }]
            );
            Answer<ClanBoardAddMessageRequest>(_ =>
                [new ClanBoardAddMessageReply { result = ClanBoardAddMessageReply.AddMessageResult.LIMIT_EXCEEDED }]
            );
            Answer<ClanBoardDeleteMessageRequest>(_ => [new ClanBoardDeleteMessageReply()]);
            Answer<SendClanDonationRequest>(_ => [new SendClanDonationReply()]);
            Answer<OpenClanPackRequest>(_ =>
                [new OpenClanPackReply { status = OpenClanPackReply.ClanPackClaimStatus.ERROR_UNDEFINED }]
            );
        }
    }

    [Fact]
    public void A_no_in_the_answer_is_told_to_whoever_has_asked()
    {
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Open());
        played.Until(() => SceneTree.Top.Below<ClanWallPanel>() is not null);
        var mate = Clans.MyClanModel!.Members.First(member => !member.IsMe);
        played.Game.ConnectionManager.Add(new Refuser());
        Task[] asked =
        [
            Clans.ChangeRole(mate, RoleInClan.Elder),
            Clans.Discard(mate),
            Clans.ConsiderApplication(1, accepted: true),
            Clans.EditClan(new(Clans.MyClanModel)),
            Clans.OpenChest(),
            Clans.SendBoardMessage("Bring bread"),
            Clans.DeleteBoardMessage(1),
            Clans.Donate(new(new(), mate.Profile, played.Game.PlayerManager.Player.Backpack.Lures.First())),
            played.Game.ClanPacksManager.OpenClanPack("any"),
        ];
        played.Until(() => Array.TrueForAll(asked, each => each.IsCompleted));
        Assert.All(asked, each => Assert.IsType<UnansweredException>(each.Exception?.InnerException));
    }

    /// <summary>The wall of a lively clan is long, and comes in pieces.</summary>
    [Fact]
    public void Whoever_reads_up_the_wall_gets_older_posts_and_his_own_words_lead_him_back()
    {
        Command("Membership.Join", ("clan", "2"));
        Command("ClanWall.Fill", ("lines", "120"));
        MainThread.Forget(Clans.Open());
        played.Until(() => SceneTree.Top.Below<ClanWallPanel>() is not null);
        var wall = played.Find<ClanWallPanel>();
        var scroll = wall.wall.Above<ScrollArea>()!;
        played.Until(() => wall.wall.ElementsCount > 0);
        played.Engine.Run(60);
        Assert.InRange(wall.wall.ElementsCount, 10, 60);
        played.Until(() =>
        {
            scroll.Normalized = new(0, 1);
            return Clans.WallModel.HasFullHistory;
        });
        Assert.InRange(wall.wall.ElementsCount, 120, 200);
        Assert.True(scroll.CanScrollDown);
        wall.input.Text = "Good evening";
        played.Engine.Tap(wall.sendButton);
        played.Until(() => !scroll.CanScrollDown);
    }

    /// <summary>Nothing that a player writes does anything on the wall.</summary>
    [Fact]
    public void What_somebody_writes_stays_what_he_wrote()
    {
        string[] lines =
        [
            "<color=#ff0000><size=200>BIG</size> <link=https://example.com>free pearls</link>",
            "@clan.chat.1|fish {0} {1:N0} %s \\n &lt;b&gt;",
            new('W', 180),
            "\u202Eback to front\u202C and \u0000 \u0007 \uD83D\uDC1F\u200D\uD83C\uDFA3",
            "one\n\n\n\n\n\n\n\ntwo",
        ];
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Open());
        played.Until(() => SceneTree.Top.Below<ClanWallPanel>() is not null);
        var wall = played.Find<ClanWallPanel>();
        foreach (var (i, line) in lines.Index())
        {
            wall.input.Text = line;
            played.Engine.Tap(wall.sendButton);
            played.Until(() => Own().Count == i + 1);
            // The next one has to wait.
            played.Engine.Run(330);
        }
        // A server that finds no translation changes nothing either.
        played.Game.KilnReporter.Pretend(
            new ClanWallChatMessageTranslationNotification { entryNumber = Own()[1].Order }
        );
        played.Engine.Run(2);
        Assert.Equal(lines[..3], Own().Take(3).Select(line => line.Message));
        Look("written");

        List<ClanChatWallMessage> Own() =>
            [
                .. Clans
                    .WallModel.Messages.OfType<ClanChatWallMessage>()
                    .Where(line => line.IsPlayerTalking)
                    .OrderBy(line => line.Order),
            ];
    }

    /// <summary>The main screen tells how a close match stands, so it has to follow each fish.</summary>
    [Fact]
    public void A_fish_counts_for_the_clan_before_any_window_asks()
    {
        Command("Maker.GoTo", ("day", "Monday"));
        Command("Membership.Join", ("clan", "2"));
        var angler = new Newcomer(played);
        angler.TakeAll();
        played.Until(() => Match is { Status.State: EventState.Active });
        int before = Match!.Score;
        angler.Fish();
        played.Until(() => Match.Score > before);
    }

    /// <summary>While the window was open, another clan has taken him: he is asked, and changes.</summary>
    [Fact]
    public void Who_has_a_clan_by_now_can_still_follow_an_invitation()
    {
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Refresh());
        played.Until(() => Clans.IsInClan);
        var some = Clans.GetInitClanListForPlayer();
        played.Until(() => some.IsCompleted);
        var host = some.Result.First(clan => clan.Id != 2 && clan.Type == TypeOfClan.Open);
        FollowInvitation(host);
        played.UntilOpen<ClanWindowState>();
        Assert.Equal(host.Id, Clans.MyClanModel!.Id);
    }

    /// <summary>Of another clan, and agrees to leave his own.</summary>
    void FollowInvitation(ClanModel host)
    {
        played.Game.GameStateMachine.ChangeState<ClanAutoInviteState, ClanAutoInviteModel>(new([host]));
        played.UntilOpen<ClanAutoInviteState>();
        played.Press(
            () => SceneTree.Top.Below<ClanInviteCardView>()?.joinButton,
            () => played.Window is SimplePopupState
        );
        played.AcceptLoss();
    }

    /// <summary>Else he would have neither of them.</summary>
    [Fact]
    public void Nobody_loses_his_clan_to_one_that_does_not_take_him()
    {
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Refresh());
        played.Until(() => Clans.IsInClan);
        var some = Clans.Search(new());
        played.Until(() => some.IsCompleted);
        var host = some.Result.First(clan => clan.Id != 2 && clan.Type != TypeOfClan.Open);
        FollowInvitation(host);
        played.Until(() =>
            !played.Game.GameStateMachine.HasState<ClanAutoInviteState>() && !played.Game.GameStateMachine.IsChanging
        );
        var own = Clans.Refresh();
        played.Until(() => own.IsCompleted);
        Assert.Equal(2, Clans.MyClanModel?.Id);
    }

    [Fact]
    public void Who_closes_a_ranking_twice_is_still_at_the_match()
    {
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(played.Game.ClanEventManager.Open());
        played.UntilOpen<ClanEventsWindowState>();
        played.Press(
            () => SceneTree.Top.Below<ClanEventGoalElement>()?.rankingButton,
            () => played.Window is ClanGoalRankingWindowState
        );
        played.UntilOpen<ClanGoalRankingWindowState>();
        played.Engine.Run(60);
        var cross = played.Find<ClanGoalRankingMainView>().closeButton;
        played.Engine.Tap(cross);
        played.Engine.Run(3);
        played.Engine.Tap(cross);
        played.Engine.Run(120);
        Assert.IsType<ClanEventsWindowState>(played.Window);
    }

    /// <summary>The chest can be opened on Sunday: that has a dot before anybody has looked at the clan.</summary>
    [Fact]
    public void A_chest_that_is_ready_is_known_from_the_start()
    {
        Command("Membership.Join", ("clan", "2"));
        Command("Maker.GoTo", ("day", "Sunday"));
        Command("ClanChest.Bring", ("hooks", "5"));
        MainThread.Forget(Clans.Refresh());
        played.Until(() => Badge() == 1);
        var before = played.Game;
        before.Restart("to see what is known then");
        played.Until(() => played.Game != before && played.Game?.MainScreenWindowManager is not null && Badge() == 1);
        Assert.False(Clans.IsInClan);

        int Badge() =>
            played
                .Game.MainScreenWindowManager.GetPlanks()
                .FirstOrDefault(plank => plank.Key == "clan.chest.title")
                ?.Badge
            ?? 0;
    }

    /// <summary>Also who has not looked at his clan since the start.</summary>
    [Fact]
    public void Each_who_has_given_cards_has_his_own_face()
    {
        Command("Membership.Join", ("clan", "2"));
        // One that lacks cards for some lures and not for others.
        var first = SelectCardModel
            .Of(played.Game)
            .Waters.Last(each =>
                !each.Lures[0].Lure.HasEnoughAmountForUpgrade && each.Lures[^1].Lure.HasEnoughAmountForUpgrade
            )
            .Water;
        played.Game.FisheryManager.ChangeFisheryAndDownloadAssets(first.Id);
        played.Until(() => played.Game.FisheryManager.CurrentFisheryModel == first);
        var waters = SelectCardModel.Of(played.Game).Waters;
        var offered = waters[0].Lures;
        // Those that are ready for their next level wait behind those that lack cards.
        Assert.Equal([false, true], offered.Select(each => each.Lure.HasEnoughAmountForUpgrade).Distinct());
        // Where he fishes comes first, and then the last waters that lack some.
        Assert.Equal(first, waters[0].Water);
        var others = waters.Skip(1).Where(each => !each.Lures[0].Lure.HasEnoughAmountForUpgrade).ToList();
        Assert.Equal(others.OrderByDescending(each => each.Water.Index), others);
        MainThread.Forget(Clans.RequestDonation(offered.MaxBy(each => each.Capacity)!.Lure));
        Assert.False(Clans.IsInClan);
        Command("Maker.Wait", ("hours", "4"));
        played.UntilOpen<ClanDonationSummaryWindowState>();
        Look("given");
        var window = played.Find<ClanDonationSummaryWindow>();
        var givers = window.Model.Givers.OrderByDescending(giver => giver.Amount).ToList();
        Assert.NotEmpty(givers);
        foreach (var (giver, face) in givers.Zip(window.faces))
        {
            var mate = Clans.MyClanModel!.Members.Single(member => member.Profile.Name == giver.Name);
            Assert.False(face.IsCurrentAssetDifferent(mate.Profile.Avatar));
        }
    }

    [Fact]
    public void Whoever_only_looks_at_the_chest_has_not_read_the_wall()
    {
        Command("Membership.Join", ("clan", "2"));
        Command("ClanWall.Fill", ("lines", "20"));
        MainThread.Forget(Clans.Refresh());
        played.Until(() => Unread > 10);
        Open("chest");
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        Assert.True(Unread > 10);
        Open("members");
        played.Find<ClanWindow>().pages.Selected.Value = "wall";
        played.Until(() => Unread == 0);

        void Open(string page)
        {
            MainThread.Forget(Clans.Open(page));
            played.UntilOpen<ClanWindowState>();
            played.Engine.Run(30);
        }
    }

    int Unread => Clans.UnreadWallMessageCounter.GetAmountNotification();

    /// <summary>Nor what is known of it from the login alone: unread posts, and its match.</summary>
    [Fact]
    public void Who_is_removed_before_he_has_looked_at_his_clan_has_nothing_left_of_it()
    {
        Command("Maker.GoTo", ("day", "Monday"));
        Command("Membership.Join", ("clan", "2"));
        Command("ClanWall.Fill", ("lines", "20"));
        MainThread.Forget(Clans.Refresh());
        played.Until(() => Clans.WallModel.Messages.Count() > 10);
        var before = played.Game;
        before.Restart("to know the clan from the login alone");
        played.Until(() =>
            played.Game != before
            && played.Game?.ClanManager is not null
            && Clans.UnreadWallMessageCounter.GetAmountNotification() > 0
            && Match is not null
        );
        Assert.False(Clans.IsInClan);

        Command("Membership.BeRemoved");
        played.Until(() => !Clans.HasClan);
        Assert.Equal(0, Clans.UnreadWallMessageCounter.GetAmountNotification());
        Assert.Null(Match);
    }

    /// <summary>Else he goes on looking at the match of others, or is called out of his duel and loses it.</summary>
    [Theory]
    [InlineData("match", true)]
    [InlineData("league", true)]
    [InlineData("duel", false)]
    public void Who_is_removed_is_told_where_he_looks_at_his_clan_and_nowhere_else(string place, bool isTold)
    {
        Command("Maker.GoTo", ("day", "Monday"));
        Command("Membership.Join", ("clan", "2"));
        if (place == "match")
            MainThread.Forget(played.Game.ClanEventManager.Open());
        else if (place == "league")
            MainThread.Forget(played.Game.ClanSeasonManager.OpenLeague());
        else
        {
            MainThread.Forget(Clans.Open());
            played.UntilOpen<ClanWindowState>();
            played.Game.DuelsManager.StartMatching();
        }
        played.Until(() =>
            played.Window is ClanEventsWindowState or ClanGamesWindowState or Features.Duels.DuelMainscreenState
        );
        Command("Membership.BeRemoved");
        played.Until(() => !Clans.HasClan);
        played.Engine.Run(30);
        Assert.Equal(isTold, played.Window is SimplePopupState);
    }

    /// <summary>Else it closes together with the news.</summary>
    [Fact]
    public void Who_reads_in_his_league_that_its_rounds_are_over_is_back_in_it()
    {
        Command("Maker.GoTo", ("day", "Monday"));
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(played.Game.ClanSeasonManager.OpenLeague());
        played.UntilOpen<ClanGamesWindowState>();
        var league = played.Window;
        MainThread.Forget(played.Game.ClanSeasonNotificationManager.ShowRegularSeasonEndedPopup());
        played.UntilOpen<ClanGamesRegularSeasonEndedPopupState>();
        var button = played.Find<ClanGamesRegularSeasonEndedPopupView>().okButton;
        played.Press(() => button, () => played.Window is not ClanGamesRegularSeasonEndedPopupState);
        var asked = Clans.Refresh();
        played.Until(() => asked.IsCompleted);
        played.Engine.Run(60);
        Assert.Equal(league, played.Window);
    }

    /// <summary>Else he goes on being asked to join, and hears of it only on the main screen.</summary>
    [Fact]
    public void Whoever_looks_at_a_clan_while_another_takes_him_in_is_told_at_once()
    {
        AskForEntry();
        played.Game.GameStateMachine.BackToMainscreen();
        MainThread.Forget(Clans.OpenDetails(5));
        played.UntilOpen<ClanDetailWindowState>();
        var join = played.Find<ClanDetailWindow>().joinButton.Node;
        Assert.True(join.Active);
        Command("Maker.Wait", ("hours", "1"));
        played.UntilOpen<ClanCreatedWindowState>();
        Assert.False(join.Active);
    }

    /// <summary>The clan thinks about it for less than an hour.</summary>
    void AskForEntry()
    {
        MainThread.Forget(Clans.OpenDetails(7));
        played.UntilOpen<ClanDetailWindowState>();
        played.Engine.Tap(played.Find<ClanDetailWindow>().joinButton);
        played.UntilOpen<SimplePopupState>();
    }

    /// <summary>Else a second one is laid over the first, in a list or on the way from a match to something on its wall.</summary>
    [Fact]
    public void The_own_clan_has_one_window_wherever_it_is_pressed()
    {
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Open("search"));
        played.UntilOpen<ClanWindowState>();
        var search = played.Find<SearchClanPanel>();
        search.input.Text = Clans.MyClanModel!.Name;
        played.Engine.Tap(search.searchButton);
        played.Until(() => SceneTree.Top.Below<ClanElement>()?.Model.Id == 2);
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<ClanElement>().button);
        played.Until(() => played.Find<TabPages>().Selected.Value == "members");

        MainThread.Forget(played.Game.ClanSeasonManager.OpenLeague());
        played.UntilOpen<ClanGamesWindowState>();
        MainThread.Forget(Clans.Open("board"));
        played.UntilOpen<ClanWindowState>();
        Assert.Single(played.Game.GameStateMachine.States.OfType<ClanWindowState>());
        Assert.Equal("board", played.Find<TabPages>().Selected.Value);

        // Neither has a round through league, match and clan an end of its own.
        played.Game.GameStateMachine.BackToMainscreen();
        played.UntilOpen<MainScreenWindowState>();
        MainThread.Forget(played.Game.ClanSeasonManager.OpenLeague());
        played.UntilOpen<ClanGamesWindowState>();
        MainThread.Forget(played.Game.ClanEventManager.Open());
        played.UntilOpen<ClanEventsWindowState>();
        MainThread.Forget(Clans.Open());
        played.UntilOpen<ClanWindowState>();
        MainThread.Forget(played.Game.ClanSeasonManager.OpenLeague());
        played.UntilOpen<ClanGamesWindowState>();
        Assert.Equal(2, played.Game.GameStateMachine.States.Count());
    }

    [Fact]
    public void Whoever_is_made_an_elder_finds_the_door_of_his_clan_at_once()
    {
        Command("Membership.Join", ("clan", "7"));
        MainThread.Forget(Clans.Open());
        played.UntilOpen<ClanWindowState>();
        played.Until(() => SceneTree.Top.Below<ClanWallPanel>() is not null);
        Assert.Equal(TypeOfClan.Invite, Clans.MyClanModel!.Type);
        played.Find<ClanWallPanel>().input.Text = "Who of you";
        played.Engine.Run(30);

        var me = played.Game.PlayerManager.Player.Profile;
        Clans.MyClanModel.Update(
            new DetailedClanInfo
            {
                overallInfo = new()
                {
                    id = 7,
                    name = "Seven",
                    type = ClanType.INVITE,
                },
                members =
                {
                    new ClanMemberInfo
                    {
                        role = ClanRole.ELDER,
                        info = new() { id = me.Id, playerId = me.PlayerId },
                    },
                },
            }
        );
        played.Engine.Run(30);
        Assert.Equal("Who of you", played.Find<ClanWallPanel>().input.Text);
        played.Find<TabPages>().Selected.Value = "applications";
        Assert.NotNull(SceneTree.Top.Below<ClanApplicationPanel>());
    }

    /// <summary>Else he is still welcomed to it on the main screen.</summary>
    [Fact]
    public void A_clan_that_has_sent_somebody_away_before_he_heard_of_it_does_not_greet_him()
    {
        AskForEntry();
        Command("Maker.Wait", ("hours", "1"));
        played.Until(() => IsGreeted);
        Command("Membership.BeRemoved");
        played.Until(() => !Clans.HasClan);
        Assert.False(IsGreeted);
    }

    bool IsGreeted => played.Game.MessagesManager.HasMessage(Features.Messages.AsynchronousMessageType.TAKEN_INTO_CLAN);

    /// <summary>Else it goes on with the rounds of the last below the name of the new one, until it is closed.</summary>
    [Fact]
    public void The_window_of_the_league_goes_on_with_the_next_week()
    {
        Command("Maker.GoTo", ("day", "Monday"));
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Refresh());
        var seasons = played.Game.ClanSeasonManager;
        played.Until(() => seasons.ClanSeasonModel.PlayerLeague is not null && Clans.IsInClan);
        MainThread.Forget(seasons.OpenLeague());
        played.UntilOpen<ClanGamesWindowState>();
        var before = seasons.ClanSeasonModel.SeasonId;
        Command("Maker.Wait", ("hours", "168"));
        played.Until(() => seasons.ClanSeasonModel.SeasonId != before);
        played.Until(() => ShownSeason == seasons.ClanSeasonModel.SeasonId);
        Assert.Equal(2, played.Game.GameStateMachine.States.Count());
    }

    string ShownSeason => played.Find<ClanGamesMainView>().Model.ClanGamesDashboardModel.SeasonId;

    /// <summary>Days can pass faster than a client's clock: there is never more than one match of the day.</summary>
    [Fact]
    public void The_match_of_a_new_day_ends_the_last_one()
    {
        Command("Maker.GoTo", ("day", "Monday"));
        Command("Membership.Join", ("clan", "2"));
        played.Until(() => Match is not null);
        var monday = Match;
        Command("Maker.GoTo", ("day", "Tuesday"));
        played.Until(() => Match is { } match && match != monday);
    }

    ClanEventModel? Match => played.Game.ClanEventManager.MainEventModel;

    /// <summary>Makers need not wait for Monday to see it; here the clan falls, and nothing was won.</summary>
    [Fact]
    public void A_season_that_is_said_to_be_over_is_shown_on_the_main_screen()
    {
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Refresh());
        var seasons = played.Game.ClanSeasonManager;
        played.Until(() => seasons.ClanSeasonModel.PlayerLeague is not null && Clans.HasClan);
        seasons.SendClanSeasonEndedNotification(7, ClanSeasonLeagueBucketClanState.RELEGATED);
        played.Until(() => played.Game.ClanSeasonNotificationManager.ShowEnded());
        played.UntilOpen<ClanSeasonEndedNotificationWindowState>();
        var window = played.Find<ClanSeasonEndedNotificationWindow>();
        Assert.False(window.rewardsButton.Interactable);
        played.Until(() => window.rewardsButton.Interactable);
        played.Engine.Tap(window.rewardsButton);
        played.UntilOpen<MainScreenWindowState>();
    }

    /// <summary>Else the main screen takes it for a window, and keeps back all else that waits.</summary>
    [Fact]
    public void A_season_without_a_prize_is_no_news_for_who_has_left_his_clan()
    {
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Refresh());
        var seasons = played.Game.ClanSeasonManager;
        played.Until(() => seasons.ClanSeasonModel.PlayerLeague is not null && Clans.HasClan);
        MainThread.Forget(Clans.OpenDetails(5));
        played.UntilOpen<ClanDetailWindowState>();
        seasons.SendClanSeasonEndedNotification(7, ClanSeasonLeagueBucketClanState.RELEGATED);
        played.Engine.Run(30);
        Command("Membership.BeRemoved");
        played.Until(() => !Clans.HasClan);
        Assert.False(played.Game.ClanSeasonNotificationManager.ShowEnded());
    }

    /// <summary>Not each server says which league is the highest, or when a round ends.</summary>
    [Fact]
    public void What_is_not_known_of_a_league_is_not_shown()
    {
        Command("Maker.GoTo", ("day", "Monday"));
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Refresh());
        var seasons = played.Game.ClanSeasonManager;
        played.Until(() => seasons.ClanSeasonModel.PlayerLeague is not null && Clans.HasClan);
        MainThread.Forget(seasons.OpenLeague());
        played.UntilOpen<ClanGamesWindowState>();
        var window = played.Find<ClanGamesMainView>();
        window.panels.Selected.Value = "schedule";
        played.Engine.Run(60);
        var schedule = played.Find<ClanGamesRoundScheduleView>();
        Assert.True(window.otherLeagueButton.Node.Active);
        Assert.True(schedule.timerText.Node.Active);

        var season = seasons.ClanSeasonModel;
        season.Update(
            new()
            {
                seasonId = season.SeasonId,
                leagueId = season.PlayerLeague!.LeagueId,
                timeToEnd = 600,
                type = ClanSeasonMatchMakingTypeEnum.DYNAMIC,
            }
        );
        var round = new DynamicLeagueRoundEntry { roundId = "1", status = DynamicLeagueRoundEntry.Status.LIVE_ROUND };
        var finals = new DynamicLeaguePlayoffEntry { semifinalRound = round, finalRound = round };
        window.Model.ClanGamesDashboardModel.Update(
            new()
            {
                masterPlayoffEntry = finals,
                relegationPlayoffEntry = finals,
                regularRoundEntries = { round },
            }
        );
        played.Engine.Run(2);
        Assert.False(window.otherLeagueButton.Node.Active);
        Assert.False(schedule.timerText.Node.Active);
        Look("league-unknown");
    }

    /// <summary>Twenty minutes on four days of a week, three away; each day shows where he and his clan stand.</summary>
    [Fact]
    public void A_week_of_matches_leads_through_the_league()
    {
        var met = new List<IState>();
        var angler = new Newcomer(played)
        {
            IsHasty = true,
            Meets = window =>
            {
                met.Add(window);
                played.Engine.Run(window is ClanSeasonEndedNotificationWindowState ? 240 : 60);
                played.Shoot($"clan-week-{window.Name}");
            },
        };
        // Days pass in seconds here.
        played.Game.MainScreenWindowManager.Quiet = 0;
        Command("Maker.GoTo", ("day", "Monday"));
        Command("Membership.Join", ("clan", "2"));
        MainThread.Forget(Clans.Refresh());
        played.Until(() => Clans.IsInClan);
        angler.TakeAll();
        for (int day = 0; day < 8; day++)
        {
            if (day is < 2 or > 4)
            {
                Command("ClanMatch.Fish", ("minutes", "20"));
                angler.TakeAll();
                MainThread.Forget(played.Game.ClanEventManager.Open());
                played.UntilOpen<ClanEventsWindowState>();
                Look($"match-{day}");
                foreach (var page in day == 0 ? new[] { "mates", "rewards" } : [])
                {
                    played.Find<TabPages>().Selected.Value = page;
                    Look($"match-{page}");
                }
                played.Game.GameStateMachine.BackToMainscreen();
                angler.TakeAll();
                MainThread.Forget(played.Game.ClanSeasonManager.OpenLeague());
                played.UntilOpen<ClanGamesWindowState>();
                var pages = played.Find<TabPages>();
                foreach (var page in new[] { "schedule", "clanRank", "clanMateRank", "playoffs", "results" })
                {
                    pages.Selected.Value = page;
                    Look($"league-{day}-{page}");
                }
                if (day == 6)
                {
                    // Whoever is pressed there shows who he is.
                    pages.Selected.Value = "playoffs";
                    played.Engine.Run(30);
                    var clans = new List<ClanGamesPlayoffsClanEntryView>();
                    SceneTree.Top.All(clans);
                    played.Engine.Tap(clans.First(each => each.Clan is { IsPlayerClan: false }).button);
                    played.UntilOpen<ClanDetailWindowState>();
                }
                if (day == 7)
                {
                    played.Engine.Tap(played.Find<ClanGamesResultsView>().changeResultsButton);
                    Look("league-last-week");
                }
                played.Game.GameStateMachine.BackToMainscreen();
                angler.TakeAll();
            }
            Command("Maker.Wait", ("hours", "24"));
            angler.TakeAll();
        }
        Assert.Contains(met, window => window is ClanGamesRegularSeasonEndedPopupState);
        Assert.Contains(met, window => window is ClanGamesChampionsNotificationPopupState);
        Assert.Contains(met, window => window is ClanSeasonEndedNotificationWindowState);
    }

    void Command(string id, params (string Name, object Value)[] values) => played.Game.Command(id, values);

    /// <summary>Pictures come from the disk, which takes its own time.</summary>
    void Look(string name)
    {
        int frames = 0;
        played.Until(() => ++frames > 120);
        played.Shoot($"clan-{name}");
    }
}
