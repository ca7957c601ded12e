/*
 * Answers what a client asks about clans. The methods take the player and a request, leave the
 * work to his parts (Membership, ClanLife, ClanWall, ClanBoard, ClanChest) and pack the outcome
 * into a reply. Where a reply has a fixed OK, a refusal can only come as an exception from the
 * part that was called. Many replies carry the clan through Of, which takes the clan asked for,
 * else the player's current one, else an empty closed one. The only state held here is readers,
 * with which Read goes on where the last chunk of a session ended.
 */
using System.Runtime.CompilerServices;
using Tarnhook.Protocol;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans;

/// <summary>Clans: who is in them, how one gets in and out, and their wall.</summary>
public sealed class ClanHandler : Handler
{
    /// <summary>The oldest post that a client has; it is lost with its session.</summary>
    sealed class Reader
    {
        /// <summary>
        /// 0 for a new reader and after a change of clan, else what the last Chunk gave back.
        /// </summary>
        public long Oldest { get; set; }

        /// <summary>When the player came to the clan: whoever comes back to it finds another wall.</summary>
        public DateTimeOffset Since { get; set; }
    }

    /// <summary>
    /// Keyed by the session object and holding it weakly: an entry goes when its session is
    /// collected, so nothing has to be removed by hand. A strong dictionary would keep old sessions
    /// alive.
    /// </summary>
    readonly ConditionalWeakTable<object, Reader> readers = [];

    /// <summary>
    /// Without a clan the reply stays empty. The chest in it may be null, as ClanChest.Describe
    /// gives none while no chest runs.
    /// </summary>
    public GetMyClanInfoReply Own(Player player, GetMyClanInfoRequest request) =>
        player.Membership.Current is { } clan
            ? new()
            {
                info = player.Membership.Detail(clan),
                timeToNextLureRequest = player.ClanLife.NextWish.timeToNext,
                chest = player.ClanChest.Describe(),
            }
            : new();

    public DetailedClanInfoReply Show(Player player, DetailedClanInfoRequest request) =>
        player.Membership.Find(request.clanId) is { } clan ? new() { info = player.Membership.Detail(clan) } : new();

    /// <summary>
    /// A filter counts only if its Specified flag is set, and its limits are inclusive. A missing
    /// or blank name finds all names, because every string contains the empty one. Name and
    /// required score are read from the clan itself; members, power score and location from its
    /// outline, hence the two steps.
    /// </summary>
    public SearchForClanReply Search(Player player, SearchForClanRequest request)
    {
        var reply = new SearchForClanReply();
        reply.clans.AddRange(
            Clan.All.Where(clan =>
                    clan.Name.Contains(request.name?.Trim() ?? "", StringComparison.CurrentCultureIgnoreCase)
                    && (!request.minRequiredPowerScoreSpecified || clan.Needs >= request.minRequiredPowerScore)
                )
                .Select(clan => player.Membership.Outline(clan))
                .Where(clan =>
                    (!request.minNumberOfPlayersSpecified || clan.members >= request.minNumberOfPlayers)
                    && (!request.maxNumberOfPlayersSpecified || clan.members <= request.maxNumberOfPlayers)
                    && (!request.minPowerScoreSpecified || clan.powerScore >= request.minPowerScore)
                    && (!request.maxPowerScoreSpecified || clan.powerScore <= request.maxPowerScore)
                    // Clans that do not mind are found from everywhere.
                    && (!request.locationSpecified || clan.location == request.location || clan.location == 0)
                )
        );
        return reply;
    }

    /// <summary>Those that have room, and take whoever comes, first; neighbours differ in both names.</summary>
    public GetInitClanListForPlayerReply Suggest(Player player, GetInitClanListForPlayerRequest request)
    {
        var reply = new GetInitClanListForPlayerReply();
        // False sorts before true, so clans whose demand the player meets come first. Within both
        // groups the order depends on his number and stays the same from call to call: with 100
        // clans and number 7, clan 5 gets 22, clan 1 gets 30 and clan 2 gets 53. Those that ask
        // for an invitation are not left out.
        reply.clans.AddRange(
            Clan.All.Where(clan => clan.Limit > Clan.Size)
                .OrderBy(clan => clan.Needs > player.Strength.Score)
                .ThenBy(clan => (clan.Id * 23 + player.Profile.Number) % Clan.All.Count)
                .Take(12)
                .Select(clan => player.Membership.Outline(clan))
        );
        return reply;
    }

    public ApplyToClanReply Apply(Player player, ApplyToClanRequest request)
    {
        // Apply comes before Of, so that the info shows the clan as it is after the request.
        var status = player.Membership.Apply(request.clanId);
        return new() { status = status, info = Of(player, request.clanId) };
    }

    /// <summary>Without asking: only where everybody can come in.</summary>
    public JoinClanReply Join(Player player, JoinClanRequest request)
    {
        // The clan that wants an invitation is caught before Apply, which would otherwise be
        // called for it as well. Whoever is in a clan already skips this question and gets his
        // answer from Apply. A status that is not listed, also one that is no failure to Apply,
        // ends as ERROR_CLAN_DOESNT_EXISTS.
        var status =
            player.Membership.Clan == 0 && Clan.Find(request.clanId) is { IsByInvitation: true }
                ? JoinClanReply.Status.ERROR_CLAN_REQUIRE_INVITE
                : player.Membership.Apply(request.clanId) switch
                {
                    ApplyToClanReply.Status.JOINED => JoinClanReply.Status.OK,
                    ApplyToClanReply.Status.ERROR_CLAN_FULL => JoinClanReply.Status.ERROR_CLAN_FULL,
                    ApplyToClanReply.Status.ERROR_NOT_ENOUGH_POWER_SCORE => JoinClanReply
                        .Status
                        .ERROR_NOT_ENOUGH_POWER_SCORE,
                    ApplyToClanReply.Status.ERROR_ALREADY_IN_CLAN => JoinClanReply.Status.ERROR_ALREADY_IN_CLAN,
                    _ => JoinClanReply.Status.ERROR_CLAN_DOESNT_EXISTS,
                };
        return new() { status = status, clanInfo = Of(player, request.clanId) };
    }

    /// <summary>Clients want one also where there is none.</summary>
    DetailedClanInfo Of(Player player, long clan = 0) =>
        (player.Membership.Find(clan) ?? player.Membership.Current) is { } found
            ? player.Membership.Detail(found)
            : new()
            {
                overallInfo = new()
                {
                    name = "",
                    description = "",
                    type = ClanType.CLOSE,
                },
            };

    public CreateClanReply Found(Player player, CreateClanRequest request)
    {
        // Asked before Membership.Found is called, so a player who is in a clan keeps it untouched
        // and gets it back in the reply.
        if (player.Membership.Clan > 0)
            return new() { status = CreateClanReply.Status.ERROR_ALREADY_IN_CLAN, playerClanInfo = Of(player) };
        player.Membership.Found(request);
        return new() { status = CreateClanReply.Status.OK, playerClanInfo = Of(player) };
    }

    public EditClanReply Edit(Player player, EditClanRequest request)
    {
        // OK follows whenever Edit returns; Of is called afterwards and so shows the changed clan.
        player.Membership.Edit(request);
        return new() { status = EditClanReply.Status.OK, info = Of(player) };
    }

    public LeaveClanReply Leave(Player player, LeaveClanRequest request)
    {
        // Leaving without a clan is answered with a status and does not reach Membership.Leave.
        if (player.Membership.Clan == 0)
            return new() { status = LeaveClanReply.Status.ERROR_NOT_IN_CLAN };
        player.Membership.Leave();
        return new() { status = LeaveClanReply.Status.OK };
    }

    public ChangeClanMemberRoleReply Change(Player player, ChangeClanMemberRoleRequest request)
    {
        player.Membership.ChangeRole(NumberOf(request.id), request.newRole);
        return new() { status = ChangeClanMemberRoleReply.Status.OK, info = Of(player) };
    }

    /// <summary>Whoever stands next leads from then on.</summary>
    public DemoteLeaderReply StepBack(Player player, DemoteLeaderRequest request) =>
        new() { status = player.Membership.StepBack(), info = Of(player) };

    public KickClanMemberReply Remove(Player player, KickClanMemberRequest request)
    {
        player.Membership.Remove(NumberOf(request.id));
        return new() { status = KickClanMemberReply.Status.OK, info = Of(player) };
    }

    /// <summary>
    /// Clients send the ids of people as text. Null, letters or a number too large for an int
    /// become 0, so "42" gives 42 and "x" gives 0; the methods of Membership that receive it have
    /// to cope with 0.
    /// </summary>
    static int NumberOf(string? id) => int.TryParse(id, out int number) ? number : 0;

    public GetClanApplicationsReply Applications(Player player, GetClanApplicationsRequest request)
    {
        var reply = new GetClanApplicationsReply
        {
            status =
                player.Membership.Clan > 0
                    ? GetClanApplicationsReply.Status.OK
                    : GetClanApplicationsReply.Status.ERROR_NOT_A_MEMBER,
        };
        // The list is filled whatever the status is; Applicants is therefore asked also for a
        // player without a clan.
        reply.applications.AddRange(Waiting(player));
        return reply;
    }

    static IEnumerable<ClanApplicationInfo> Waiting(Player player) =>
        player.Membership.Applicants().Select(player.Membership.Application);

    public ConsiderApplicationReply Consider(Player player, ConsiderApplicationRequest request)
    {
        player.Membership.Consider(request.id, request.accepted);
        return new() { status = ConsiderApplicationReply.Status.OK, info = Of(player) };
    }

    /// <summary>By a link, whoever follows it.</summary>
    public CanInviteToClanReply CanInvite(Player player, CanInviteToClanRequest request) =>
        new() { status = player.Membership.CanInvite() };

    /// <summary>
    /// The invited player's id goes through NumberOf, so an unreadable one is asked about as number
    /// 0.
    /// </summary>
    public CanInvitePlayerReply CanInvite(Player player, CanInvitePlayerRequest request) =>
        new() { status = player.Membership.CanInvite(NumberOf(request.invitedPlayerId)) };

    public InviteToClanReply Invite(Player player, InviteToClanRequest request) =>
        new() { status = player.Membership.Invite(NumberOf(request.invitedPlayerId)) };

    public ClanWallEntryLikeReply Like(Player player, ClanWallEntryLikeRequest request) =>
        new() { result = player.ClanWall.Like(request.entryNumber, 0) };

    public ClanBoardReply Board(Player player, ClanBoardRequest request) => player.ClanBoard.Describe();

    public ClanBoardAddMessageReply Pin(Player player, ClanBoardAddMessageRequest request) =>
        player.ClanBoard.Pin(request.msg);

    public ClanBoardDeleteMessageReply Unpin(Player player, ClanBoardDeleteMessageRequest request) =>
        player.ClanBoard.Unpin(request.id);

    /// <summary>
    /// Has no reply of its own: the posts go out through Send. The player must have a session,
    /// since it is the key to his reader.
    /// </summary>
    public void Read(Player player, GetClanWallChunkRequest request)
    {
        if (player.Membership.Clan == 0)
            return;
        var reader = readers.GetValue(player.Session!, _ => new());
        // Must come before Chunk: a position from the former clan means nothing on the new wall. A
        // new reader usually passes through here too, which leaves its Oldest at 0.
        if (reader.Since != player.Membership.Since)
            (reader.Since, reader.Oldest) = (player.Membership.Since, 0);
        player.Send(player.ClanWall.Chunk(reader.Oldest, request.msgCount, out long oldest));
        // Kept for the next request: if a first chunk starts from 0 and gives back 81, the next
        // one is asked for with 81.
        reader.Oldest = oldest;
    }

    /// <summary>Who has seen their invitations may still follow them.</summary>
    public void Close(Player player, ClanAutoInviteClosedNotification message) { }

    public void Enter(Player player, ClanWindowOpened message) => player.ClanWall.See();

    /// <summary>
    /// See is called on opening and again on closing, so that what was written while the window was
    /// open comes before a call as well.
    /// </summary>
    public void Leave(Player player, ClanWindowClosed message) => player.ClanWall.See();

    public SendClanChatReply Write(Player player, SendClanChatRequest request) =>
        new() { result = true, nextOneAvailableIn = player.ClanLife.Write(PostKind.Line, request.chat) };

    public SendClanEmoteReply Write(Player player, SendClanEmoteRequest request)
    {
        // The id is looked up in the design before anything is written; an unknown one ends in a
        // RefusedException and leaves no post.
        RefusedException.Unless(
            World.Content.Root.vanityEmoteTable.Exists(each => each.id == request.emoteId),
            $"no emote \"{request.emoteId}\""
        );
        return new() { result = true, nextOneAvailableIn = player.ClanLife.Write(PostKind.Emote, request.emoteId) };
    }

    public CreateClanLureAskReply Ask(Player player, CreateClanLureAskRequest request) =>
        new() { result = true, requestInfo = player.ClanLife.Ask(request.lureId) };

    /// <summary>It is paid already: the client only shows it.</summary>
    public SendClanDonationReply Donate(Player player, SendClanDonationRequest request)
    {
        // Donate gives back the number of coins, which is needed only to show them. The message
        // holds an int, so the sum has to stay within its range.
        long coins = player.ClanLife.Donate(request.requestId);
        var shown = new ClaimableRewardPart { id = 1, isClaimed = true };
        shown.resources.Add(
            new()
            {
                type = new() { id = Account.Wallet.Coins },
                amount = (int)coins,
            }
        );
        // Put together by hand, unlike the reward of the chest, which RewardBook makes: this one
        // is marked as claimed and only describes what Donate has done.
        return new()
        {
            result = true,
            reward = new()
            {
                source = "ClanDonation",
                description = new() { translationId = "" },
                mainPart = shown,
            },
        };
    }

    public OpenClanChestReply Open(Player player, OpenClanChestRequest request)
    {
        // Throws a RefusedException if no chest runs, its last day has not come, the player
        // brought nothing, no level is reached or he has opened it already. Past this line OK is
        // therefore the only possible status.
        var (id, reward) = player.ClanChest.Open();
        return new()
        {
            status = OpenClanChestReply.Status.OK,
            chestId = id,
            reward = reward,
        };
    }

    /// <summary>What mates say comes in the player's language anyway: the client shows it as it is.</summary>
    public void Translate(Player player, ClanWallTranslateChatMessageRequest request)
    {
        // Only a written line is answered. For an emote, another kind of post or an unknown number
        // nothing is sent.
        if (player.ClanWall.Posts.Find(post => post.Number == request.entryNumber) is { Kind: PostKind.Line } line)
            player.Send(
                new ClanWallChatMessageTranslationNotification
                {
                    entryNumber = line.Number,
                    translatedMessage = line.Text,
                }
            );
    }

    public ClaimClanWallRewardReply Claim(Player player, ClaimClanWallRewardRequest request) =>
        new() { reward = player.ClanWall.Claim(request.requestId) };

    public GetClanPrestigeRankingReply Rank(Player player, GetClanPrestigeRankingRequest request)
    {
        // Outlines are made once and kept in a list, as both the sorting and the entries read the
        // score from them.
        var all = Clan.All.Select(clan => player.Membership.Outline(clan)).ToList();
        // A clan of the player's own is added separately, at the end. The sorting keeps the order
        // of equals, so it stands behind others with the same score.
        if (player.Membership is { Own: not null, Current: { } own })
            all.Add(player.Membership.Outline(own));
        var reply = new GetClanPrestigeRankingReply();
        foreach (var (place, clan) in all.OrderByDescending(clan => clan.powerScore).Index())
        {
            // Index starts at 0 and places at 1. Equal scores do not share a place: 700, 500 and
            // 500 take places 1, 2 and 3.
            reply.entries.Add(
                new()
                {
                    place = place + 1,
                    info = clan,
                    score = clan.powerScore,
                }
            );
            // Place and points of the player's clan are set only when it turns up in the list;
            // without a clan they keep their defaults.
            if (clan.id == player.Membership.Clan)
                (reply.myClanPlace, reply.myClanPrestigePoints) = (place + 1, clan.powerScore);
        }
        return reply;
    }
}
