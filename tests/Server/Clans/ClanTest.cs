using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Tests.Clans;

/// <summary>A clan as clients see it, for some days.</summary>
public sealed class ClanTest : IDisposable
{
    const double Hour = 3600,
        Day = 24 * Hour;
    readonly PlayedServer played = new(typeof(ClanTest).Assembly);

    public void Dispose() => played.Dispose();

    [Fact]
    public void Whoever_joins_is_greeted_answered_and_reads_little_after_a_long_time()
    {
        using (var client = played.Enter(30))
        {
            Assert.Equal(ApplyToClanReply.Status.JOINED, Apply(client, 2));
            Assert.Equal(ApplyToClanReply.Status.ERROR_ALREADY_IN_CLAN, Apply(client, 3));
            played.Clock.Advance(45);
            Assert.Contains(Lines(client), line => line.message!.StartsWith("@clan.welcome"));
            played.Clock.Advance(75);
            Assert.True(Lines(client).Count(line => line.message!.StartsWith("@clan.welcome")) >= 2);
            for (int i = 0; i < 6; i++, played.Clock.Advance(100))
                Assert.True(client.Ask<SendClanChatReply>(new SendClanChatRequest { chat = "Anybody there?" }).result);
            Assert.Contains(Lines(client), line => line.message!.StartsWith("@clan.answer"));
            // Not a moment after another one, and never nothing.
            client.Send(new SendClanChatRequest { chat = "One" });
            Assert.False(client.Ask<SendClanChatReply>(new SendClanChatRequest { chat = "Two" }).result);
            played.Clock.Advance(60);
            Assert.False(client.Ask<SendClanChatReply>(new SendClanChatRequest { chat = "  " }).result);
        }
        played.Restart();
        played.Clock.Advance(10 * Day);
        using var back = played.LogIn();
        var wall = Wall(back, 100);
        Assert.InRange(wall.chats.Count + wall.donations.Count, 20, 90);
        Assert.All(wall.chats, line => Assert.Contains(wall.players, player => player.playerId == line.authorId));
        // Nothing comes twice, and the whole wall comes in the end.
        Assert.Empty(Wall(back, 100).chats.Select(line => line.orderNo).Intersect(wall.chats.Select(l => l.orderNo)));
        Assert.True(Wall(back, 100).wallDownloaded);
    }

    /// <summary>Also with somebody who writes all the time, and whose own lines push theirs out of sight.</summary>
    [Fact]
    public void Nobody_says_the_same_thing_twice_in_an_evening()
    {
        using var client = played.Enter(30);
        Apply(client, 2);
        var heard = new Dictionary<long, string>();
        for (int minute = 0; minute < 6 * 60; minute += 2, played.Clock.Advance(120))
        {
            client.Send(new SendClanChatRequest { chat = $"Is it {minute} already?" });
            foreach (var update in client.Heard.OfType<ClanWallUpdateMessage>())
            {
                foreach (var line in update.chats.Where(line => line.message!.StartsWith('@')))
                    heard[line.orderNo] = line.message!.Split('|')[0];
                foreach (var deed in update.achievements)
                    heard[deed.orderNo] = $"{deed.authorId} {deed.type} {deed.subjectId}";
            }
        }
        Assert.True(heard.Count > 20);
        Assert.Equal(heard.Count, heard.Values.Distinct().Count());
    }

    /// <summary>The wall says when it was written, and the list of people when each was here.</summary>
    [Fact]
    public void Nobody_has_been_away_since_before_he_wrote()
    {
        using var client = played.Enter(30);
        Apply(client, 2);
        played.Clock.Advance(9 * Hour);
        client.Send(new RefreshRequest());
        var seen = Own(client)
            .info!.membersLastActivityInfo.ToDictionary(each => each.playerId!, each => each.secondsAgo);
        var lines = Wall(client, 100).chats;
        Assert.True(lines.Count > 5);
        Assert.All(lines, line => Assert.InRange(seen[$"{line.authorId}"], 0u, (uint)line.secondsSinceCreation + 1));
    }

    [Fact]
    public void A_clan_by_request_thinks_for_some_minutes_and_a_full_one_takes_nobody()
    {
        using var client = played.Enter(30);
        Assert.Equal(ApplyToClanReply.Status.OK, Apply(client, 1));
        Assert.Equal(ApplyToClanReply.Status.ERROR_REQUEST_ALREADY_SEND, Apply(client, 1));
        Assert.Equal(ApplyToClanReply.Status.ERROR_CLAN_FULL, Apply(client, 4));
        Assert.Equal(ApplyToClanReply.Status.ERROR_CLAN_DOESNT_EXISTS, Apply(client, 77));
        Assert.Equal(
            JoinClanReply.Status.ERROR_CLAN_REQUIRE_INVITE,
            client.Ask<JoinClanReply>(new JoinClanRequest { clanId = 1 }).status
        );
        Assert.Null(Own(client).info);
        played.Clock.Advance(Hour);
        Assert.Equal(1, Own(client).info!.overallInfo!.id);
        Assert.Single(client.Heard.OfType<AddedToClanMessage>());
        Assert.NotNull(League(client));
        client.Send(new LeaveClanRequest());
        Assert.Null(Own(client).info);
        Assert.Null(League(client));

        static ClanSeason? League(BareClient client) => client.Heard.OfType<ClanSeasonNotification>().Last().season;
    }

    [Fact]
    public void Cards_go_both_ways_and_are_paid_once()
    {
        using var client = played.Enter(30);
        Apply(client, 2);
        var lure = Lures(client).First(each => PlayedServer.Content.Lures[each.id!].rank == "RARE");
        var ask = new CreateClanLureAskRequest { lureId = lure.id! };
        Assert.True(client.Ask<CreateClanLureAskReply>(ask).requestInfo!.timeToNext > 7 * Hour);
        Assert.False(client.Ask<CreateClanLureAskReply>(ask).result);
        int before = Amount(client, lure.id!);
        played.Clock.Advance(2.5 * Hour);
        Assert.Equal(before + 5, Amount(client, lure.id!));

        // Sooner or later somebody asks for what the player can spare.
        ClanDonationsInfo? wish = null;
        for (int hours = 0; wish == null && hours < 400; hours++, played.Clock.Advance(Hour))
        {
            client.Send(new RefreshRequest());
            wish = client
                .Heard.OfType<ClanWallUpdateMessage>()
                .SelectMany(each => each.donations)
                .FirstOrDefault(each => each.available);
        }
        int had = Amount(client, wish!.lureId!);
        int given = 0;
        var give = new SendClanDonationRequest { requestId = wish.requestId };
        while (given < 20 && client.Ask<SendClanDonationReply>(give).result)
            given++;
        Assert.InRange(given, 1, 3);
        Assert.Equal(had - given, Amount(client, wish.lureId!));
    }

    /// <summary>Else whoever has the wall open is still asked for the card, and refused.</summary>
    [Fact]
    public void A_wish_that_has_waited_long_enough_is_said_to_be_over()
    {
        using var client = played.Enter(30);
        Apply(client, 2);
        ClanDonationsInfo? wish = null;
        for (int hours = 0; wish == null && hours < 400; hours++, played.Clock.Advance(Hour))
        {
            client.Heard.Clear();
            client.Send(new RefreshRequest());
            wish = client
                .Heard.OfType<ClanWallUpdateMessage>()
                .SelectMany(each => each.donations)
                .FirstOrDefault(each => each.available);
        }
        played.Clock.Advance(9 * Hour);
        client.Send(new RefreshRequest());
        Assert.Contains(
            client.Heard.OfType<ClanLuresRequestsUpdatesInfo>().SelectMany(each => each.updates),
            each => each.requestId == wish!.requestId && each.closed
        );
    }

    /// <summary>Else the other wish still speaks of a card that is gone.</summary>
    [Fact]
    public void A_card_that_two_wish_for_is_counted_for_both()
    {
        // Somebody with so few lures that two soon wish for the same.
        using var client = played.Enter(10);
        Apply(client, 2);
        const int Lasts = 6;
        List<(int At, ClanDonationsInfo Wish)> wishes = [];
        List<ClanDonationsInfo> both = [];
        for (int hour = 0; both.Count < 2 && hour < 2000; hour++, played.Clock.Advance(Hour))
        {
            client.Heard.Clear();
            client.Send(new RefreshRequest());
            var told = client.Heard.OfType<ClanWallUpdateMessage>().SelectMany(each => each.donations);
            wishes.AddRange(told.Where(each => each.available).Select(each => (hour, each)));
            wishes.RemoveAll(each => each.At < hour - Lasts);
            both =
                wishes.GroupBy(each => each.Wish.lureId, each => each.Wish).MaxBy(same => same.Count())?.ToList() ?? [];
        }
        Assert.True(
            client.Ask<SendClanDonationReply>(new SendClanDonationRequest { requestId = both[0].requestId }).result
        );
        Assert.Equal(both[1].spareLures - 1, Spare());
        // Others that he wins since then can be given, too.
        client.Command("LureBox.Give", ("lure", both[1].lureId!), ("cards", "3"));
        Assert.Equal(both[1].spareLures + 2, Spare());

        int Spare() =>
            client
                .Heard.OfType<ClanLuresRequestsUpdatesInfo>()
                .Last()
                .updates.Single(each => each.requestId == both[1].requestId)
                .spareLures;
    }

    [Fact]
    public void Who_founds_a_clan_leads_it_and_company_comes()
    {
        using var client = played.Enter(30);
        var found = new CreateClanRequest
        {
            name = "Old <b>Boots</b>",
            badge = 3,
            description = "We wear them out",
            type = ClanType.OPEN,
            priceId = "coins",
        };
        Assert.Equal(CreateClanReply.Status.OK, client.Ask<CreateClanReply>(found).status);
        Assert.Equal(CreateClanReply.Status.ERROR_ALREADY_IN_CLAN, client.Ask<CreateClanReply>(found).status);
        var info = Own(client).info!;
        Assert.Equal("Old <b>Boots</b>", info.overallInfo!.name);
        Assert.Equal(ClanRole.LEADER, Assert.Single(info.members).role);
        played.Clock.Advance(2 * Day);
        info = Own(client).info!;
        Assert.True(info.members.Count > 15);
        var mate = info.members.First(member => member.role == ClanRole.MEMBER);
        var card = client.Ask<PlayerCardReply>(new PlayerCardRequest { id = mate.info!.id }).info!;
        Assert.Equal("Old <b>Boots</b>", card.generalInfo!.clanName);
        client.Send(new ChangeClanMemberRoleRequest { id = mate.info!.id!, newRole = ClanRole.ELDER });
        Assert.Equal(ClanRole.ELDER, Own(client).info!.members.Single(each => each.info!.id == mate.info.id).role);
        client.Send(new KickClanMemberRequest { id = mate.info.id! });
        Assert.DoesNotContain(Own(client).info!.members, each => each.info!.id == mate.info.id);
    }

    static void Found(BareClient client, string name) =>
        client.Send(
            new CreateClanRequest
            {
                name = name,
                badge = 3,
                description = "",
                type = ClanType.OPEN,
                priceId = "coins",
            }
        );

    [Fact]
    public void Who_asks_for_cards_before_anybody_has_come_to_his_clan_gets_them_all_the_same()
    {
        using var client = played.Enter(30);
        Found(client, "First come");
        var lure = Lures(client).First(each => PlayedServer.Content.Lures[each.id!].rank == "RARE").id!;
        int before = Amount(client, lure);
        Assert.True(client.Ask<CreateClanLureAskReply>(new CreateClanLureAskRequest { lureId = lure }).result);
        played.Clock.Advance(2.5 * Hour);
        Assert.Equal(before + 5, Amount(client, lure));
    }

    [Fact]
    public void The_design_says_how_large_a_clan_is_and_for_how_many_cards_one_asks_it()
    {
        var design = GameContent.Load(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"));
        design.Root.clanSettings!.clanSize = 4;
        foreach (var rules in design.Root.leagueTable.Select(league => league.clanLureRequests!))
        {
            rules.requestCooldownInSeconds = (int)Hour;
            rules.limitsPerRarity.ForEach(limit => limit.requestAmount = 2);
        }
        played.Restart(design);
        using var client = played.Enter(30);
        Found(client, "A small one");
        played.Clock.Advance(2 * Day);
        Assert.Equal(4, Own(client).info!.members.Count);
        var lure = Lures(client).First(each => design.Lures[each.id!].rank == "RARE").id!;
        int before = Amount(client, lure);
        var ask = new CreateClanLureAskRequest { lureId = lure };
        Assert.Equal(Hour, client.Ask<CreateClanLureAskReply>(ask).requestInfo!.timeToNext);
        played.Clock.Advance(2.5 * Hour);
        Assert.Equal(before + 2, Amount(client, lure));
    }

    /// <summary>There is always one leader, and nobody decides about him.</summary>
    [Fact]
    public void Who_has_founded_a_clan_can_hand_it_over()
    {
        using var client = played.Enter(30);
        Found(client, "Old hands");
        Assert.Equal(DemoteLeaderReply.Status.ERROR_ONLY_MEMBER, StepBack().status);
        played.Clock.Advance(Hour);
        var mates = Own(client).info!.members.Where(each => each.role == ClanRole.MEMBER).ToList();
        string heir = mates[0].info!.id!;
        foreach (var role in new[] { ClanRole.ELDER, ClanRole.CO_LEADER })
            client.Send(new ChangeClanMemberRoleRequest { id = heir, newRole = role });
        Assert.Equal(DemoteLeaderReply.Status.OK, StepBack().status);
        // None of this happens.
        client.Send(new ChangeClanMemberRoleRequest { id = heir, newRole = ClanRole.MEMBER });
        client.Send(new KickClanMemberRequest { id = heir });
        client.Send(new ChangeClanMemberRoleRequest { id = mates[1].info!.id, newRole = ClanRole.LEADER });
        var members = Own(client).info!.members;
        Assert.Equal(heir, Assert.Single(members, each => each.role == ClanRole.LEADER).info!.id);
        Assert.Equal(mates.Count + 1, members.Count);
        Assert.Single(members, each => each.role == ClanRole.CO_LEADER);
        client.Send(new KickClanMemberRequest { id = mates[1].info!.id });
        Assert.Equal(mates.Count, Own(client).info!.members.Count);

        DemoteLeaderReply StepBack() =>
            client.Ask<DemoteLeaderReply>(new DemoteLeaderRequest { newRole = ClanRole.CO_LEADER });
    }

    [Fact]
    public void What_was_pinned_in_one_clan_is_not_read_in_the_next()
    {
        using var client = played.Enter(30);
        foreach (var name in (string[])["Old boots", "New boots"])
        {
            Found(client, name);
            Assert.Equal(name, Own(client).info!.overallInfo!.name);
            Assert.Empty(client.Ask<ClanBoardReply>(new ClanBoardRequest()).messages);
            client.Send(new ClanBoardAddMessageRequest { msg = "Be nice" });
            client.Send(new LeaveClanRequest());
        }
    }

    [Fact]
    public void A_leader_lets_people_in_invites_them_and_pins_notes()
    {
        using var client = played.Enter(30);
        client.Send(
            new CreateClanRequest
            {
                name = "Door keepers",
                badge = 3,
                description = "",
                type = ClanType.INVITE,
                priceId = "coins",
            }
        );
        played.Clock.Advance(Hour);
        var waiting = client.Ask<GetClanApplicationsReply>(new GetClanApplicationsRequest()).applications;
        Assert.InRange(waiting.Count, 2, 5);
        Assert.Single(Own(client).info!.members);
        // Each tells for how long he has waited.
        Assert.All(waiting, each => Assert.InRange(each.lifeTime, 1, 3600));
        client.Send(new ConsiderApplicationRequest { id = waiting[0].id, accepted = true });
        Assert.Equal(
            waiting.Skip(1).Select(each => each.id),
            client.Ask<GetClanApplicationsReply>(new GetClanApplicationsRequest()).applications.Select(each => each.id)
        );
        client.Send(new ConsiderApplicationRequest { id = waiting[1].id, accepted = false });
        // Nobody is considered twice, and nobody comes in who has not asked.
        client.Send(new ConsiderApplicationRequest { id = waiting[1].id, accepted = true });
        client.Send(new ConsiderApplicationRequest { id = 7, accepted = true });
        Assert.Equal(2, Own(client).info!.members.Count);
        // Whoever is in stays in when the door is opened, and shut again.
        client.Send(new EditClanRequest { type = ClanType.OPEN });
        int open = Own(client).info!.members.Count;
        client.Send(new EditClanRequest { type = ClanType.INVITE });
        Assert.Equal(open, Own(client).info!.members.Count);

        // People without a clan follow an invitation, or they don't; those who have one can't be invited.
        Assert.NotEqual(ClanInviteStatus.OK, Invite(waiting[0].playerInfo!.playerId));
        var invited = Enumerable.Range(105_000, 400).Where(who => Invite(who) == ClanInviteStatus.OK).Take(6).ToList();
        Assert.Equal(6, invited.Count);
        Assert.Equal(ClanInviteStatus.ERROR_REQUEST_ALREADY_SENT, Invite(invited[0]));
        played.Clock.Advance(3 * Hour);
        Assert.InRange(Own(client).info!.members.Count, open + 1, open + 6);

        var pinned = client.Ask<ClanBoardAddMessageReply>(new ClanBoardAddMessageRequest { msg = " <b>Be nice</b> " });
        Assert.Equal("<b>Be nice</b>", Assert.Single(Board()).message);
        Assert.False(client.Ask<ClanBoardAddMessageReply>(new ClanBoardAddMessageRequest { msg = " " }).success);
        Assert.Equal(
            ClanBoardAddMessageReply.AddMessageResult.CENSORED,
            client.Ask<ClanBoardAddMessageReply>(new ClanBoardAddMessageRequest { msg = "you shit" }).result
        );
        client.Send(new ClanBoardDeleteMessageRequest { id = pinned.id });
        Assert.Empty(Board());

        ClanInviteStatus Invite(int who) =>
            client.Ask<InviteToClanReply>(new InviteToClanRequest { invitedPlayerId = $"{who}", message = "" }).status;
        List<ClanBoardMsg> Board() => client.Ask<ClanBoardReply>(new ClanBoardRequest()).messages;
    }

    [Fact]
    public void What_a_clan_is_proud_of_is_liked_once_by_each()
    {
        using var client = played.Enter(30);
        Apply(client, 2);
        ClanMembersAchievements? deed = null;
        for (int hours = 0; deed == null && hours < 400; hours++, played.Clock.Advance(Hour))
        {
            client.Send(new RefreshRequest());
            deed = client.Heard.OfType<ClanWallUpdateMessage>().SelectMany(each => each.achievements).FirstOrDefault();
        }
        Assert.True(deed!.likeAvailable);
        Assert.True(Like(deed.orderNo));
        Assert.False(Like(deed.orderNo));
        Assert.False(Like(1_000_000));
        Assert.Single(client.Heard.OfType<ClanWallEntryLikedMessage>());

        bool Like(long post) =>
            client.Ask<ClanWallEntryLikeReply>(new ClanWallEntryLikeRequest { entryNumber = post }).result;
    }

    [Fact]
    public void The_clan_hears_once_of_each_fish_of_which_nobody_has_caught_a_better_one()
    {
        using var client = played.Enter(10);
        client.Command("Membership.Join", ("clan", "2"));
        for (int cast = 0; cast < 150; cast++, played.Clock.Advance(5))
        {
            client.Send(new StartFishingRequest());
            played.Clock.Advance(60);
            client.Send(FirstHourTest.Success(.6f));
        }
        var told = client
            .Heard.OfType<ClanWallUpdateMessage>()
            .SelectMany(each => each.achievements)
            .Where(deed => deed.type == ClanMembersAchievements.Type.FISH_IN_TOP)
            .ToList();
        Assert.NotEmpty(told);
        Assert.Distinct(told.Select(deed => deed.subjectId));
        Assert.All(told, deed => Assert.True(deed is { place: 1, points: > 0, likeAvailable: false }));
    }

    [Fact]
    public void The_chest_of_the_week_is_had_once_opened_or_not()
    {
        using var client = played.Enter(30);
        Apply(client, 2);
        var chest = Own(client).chest!;
        Assert.Equal(ClanChestStatus.ACTIVE, chest.status);
        client.Send(new OpenClanChestRequest());
        int opened = 0;
        for (int day = 0; day < 22; day++, played.Clock.Advance(Day))
        {
            client.Command("HookPack.Add", ("hooks", "6"));
            // Every other week it is forgotten.
            if (day / 7 % 2 == 0 && Own(client).chest!.status == ClanChestStatus.READY_TO_OPEN)
                for (int again = 0; again < 2; again++)
                    if (client.Send(new OpenClanChestRequest()).OfType<OpenClanChestReply>().Any(r => r.reward != null))
                        opened++;
        }
        client.Send(new RefreshRequest());
        int granted = client.Heard.OfType<GivenFishRewardMessage>().Count(each => each.rewards!.source == "ClanChest");
        Assert.True(opened >= 1);
        Assert.Equal(3, opened + granted);
    }

    [Fact]
    public void What_was_brought_to_one_clan_counts_in_no_other()
    {
        using var client = played.Enter(30);
        Apply(client, 2);
        client.Command("HookPack.Add", ("hooks", "6"));
        client.Command("Membership.CountGift", ("cards", "2"));
        Assert.Equal((6, 2), Mine());
        client.Send(new LeaveClanRequest());
        Apply(client, 3);
        Assert.Equal((0, 0), Mine());

        (int Hooks, int Cards) Mine()
        {
            var clan = Own(client);
            var me = clan.chest!.members[^1];
            return (me.crowns, clan.info!.members.Find(each => each.info!.id == me.id)!.donations);
        }
    }

    [Fact]
    public void Whoever_comes_back_to_his_clan_reads_what_is_on_its_wall()
    {
        using var client = played.Enter(30);
        for (int i = 0; i < 2; i++, played.Clock.Advance(10))
        {
            Apply(client, 2);
            Assert.NotEmpty(Wall(client, 30).chats);
            client.Send(new LeaveClanRequest());
        }
    }

    /// <summary>In a clan that has filled it without him, too.</summary>
    [Fact]
    public void The_chest_stays_closed_for_who_has_brought_nothing()
    {
        using var client = played.Enter(30);
        Apply(client, 2);
        int sundays = 0;
        for (int day = 0; day < 14; day++, played.Clock.Advance(Day))
        {
            var status = Own(client).chest!.status;
            Assert.NotEqual(ClanChestStatus.READY_TO_OPEN, status);
            // There is nothing to wait for but the next one.
            sundays += status == ClanChestStatus.APPROACHING ? 1 : 0;
            Assert.DoesNotContain(
                client.Send(new OpenClanChestRequest()),
                each => each is OpenClanChestReply { reward: not null }
            );
        }
        Assert.Equal(2, sundays);
    }

    /// <summary>A weak player is asked by nobody who would refuse him.</summary>
    [Fact]
    public void Clans_that_invite_somebody_take_him()
    {
        using var client = played.LogIn();
        client.Command("Maker.Become", ("level", "10"));
        for (int day = 0; day < 40; day++, played.Clock.Advance(Day))
            client.Send(new RefreshRequest());
        var asked = client.Heard.OfType<ClanAutoInviteNotification>().SelectMany(each => each.clans).ToList();
        Assert.NotEmpty(asked);
        foreach (long clan in asked.Select(each => each.id).Distinct())
        {
            Assert.Equal(ApplyToClanReply.Status.JOINED, Apply(client, clan));
            client.Send(new LeaveClanRequest());
        }
    }

    static ApplyToClanReply.Status Apply(BareClient client, long clan) =>
        client.Ask<ApplyToClanReply>(new ApplyToClanRequest { clanId = clan, message = "" }).status;

    static GetMyClanInfoReply Own(BareClient client) => client.Ask<GetMyClanInfoReply>(new GetMyClanInfoRequest());

    static IEnumerable<ClanChatInfo> Lines(BareClient client)
    {
        client.Send(new RefreshRequest());
        return client.Heard.OfType<ClanWallUpdateMessage>().SelectMany(each => each.chats).ToList();
    }

    static ClanWallUpdateMessage Wall(BareClient client, int count) =>
        client
            .Send(new GetClanWallChunkRequest { msgCount = count })
            .Concat(client.Send(new RefreshRequest()))
            .OfType<ClanWallUpdateMessage>()
            .First(each => !each.isNewMessage);

    static IEnumerable<Lure> Lures(BareClient client) =>
        client.Heard.OfType<PlayerInfo>().SelectMany(info => info.backpack?.lures ?? []);

    static int Amount(BareClient client, string lure)
    {
        client.Send(new RefreshRequest());
        return (int)Lures(client).Last(each => each.id == lure).amount;
    }
}
