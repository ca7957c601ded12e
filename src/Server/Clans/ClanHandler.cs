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
        public long Oldest { get; set; }
        public int Clan { get; set; }
    }

    readonly ConditionalWeakTable<object, Reader> readers = [];

    public GetMyClanInfoReply Own(Player player, GetMyClanInfoRequest request) =>
        player.Membership.Current is { } clan
            ? new()
            {
                info = Describe(player, clan),
                timeToNextLureRequest = player.ClanLife.NextWish.timeToNext,
                chest = player.ClanChest.Describe(),
            }
            : new();

    public DetailedClanInfoReply Show(Player player, DetailedClanInfoRequest request) =>
        player.Membership.Find(request.clanId) is { } clan ? new() { info = Describe(player, clan) } : new();

    public SearchForClanReply Search(Player player, SearchForClanRequest request)
    {
        var reply = new SearchForClanReply();
        reply.clans.AddRange(
            Clan.All.Where(clan =>
                    clan.Name.Contains(request.name?.Trim() ?? "", StringComparison.CurrentCultureIgnoreCase)
                )
                .Select(clan => player.Membership.Outline(clan))
                .Where(clan =>
                    (!request.minNumberOfPlayersSpecified || clan.members >= request.minNumberOfPlayers)
                    && (!request.maxNumberOfPlayersSpecified || clan.members <= request.maxNumberOfPlayers)
                    && (!request.minPowerScoreSpecified || clan.powerScore >= request.minPowerScore)
                )
        );
        return reply;
    }

    /// <summary>Those that have room, and take whoever comes, first.</summary>
    public GetInitClanListForPlayerReply Suggest(Player player, GetInitClanListForPlayerRequest request)
    {
        var reply = new GetInitClanListForPlayerReply();
        reply.clans.AddRange(
            Clan.All.Where(clan => clan.Limit > Clan.Size)
                .OrderBy(clan => clan.IsByInvitation)
                .ThenBy(clan => (clan.Id + player.Profile.Number) % Clan.All.Count)
                .Take(12)
                .Select(clan => player.Membership.Outline(clan))
        );
        return reply;
    }

    public ApplyToClanReply Apply(Player player, ApplyToClanRequest request)
    {
        var status = player.Membership.Apply(request.clanId);
        return new() { status = status, info = Of(player, request.clanId) };
    }

    /// <summary>Clients want one also where there is none.</summary>
    DetailedClanInfo Of(Player player, long clan = 0) =>
        (player.Membership.Find(clan) ?? player.Membership.Current) is { } found
            ? Describe(player, found)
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
        player.Membership.Found(request);
        return new() { status = CreateClanReply.Status.OK, playerClanInfo = Of(player) };
    }

    public EditClanReply Edit(Player player, EditClanRequest request)
    {
        player.Membership.Edit(request);
        return new() { status = EditClanReply.Status.OK, info = Of(player) };
    }

    public LeaveClanReply Leave(Player player, LeaveClanRequest request)
    {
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

    public KickClanMemberReply Remove(Player player, KickClanMemberRequest request)
    {
        player.Membership.Remove(NumberOf(request.id));
        return new() { status = KickClanMemberReply.Status.OK, info = Of(player) };
    }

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
        reply.applications.AddRange(Waiting(player));
        return reply;
    }

    static IEnumerable<ClanApplicationInfo> Waiting(Player player) =>
        player
            .Membership.Applicants()
            .Select(who => new ClanApplicationInfo
            {
                id = who.Number,
                message = "",
                playerInfo = who.Describe(),
                lifeTime = (int)TimeSpan.FromDays(2).TotalSeconds,
            });

    public ConsiderApplicationReply Consider(Player player, ConsiderApplicationRequest request)
    {
        player.Membership.Consider(request.id, request.accepted);
        var reply = new ConsiderApplicationReply { status = ConsiderApplicationReply.Status.OK, info = Of(player) };
        reply.applications.AddRange(Waiting(player));
        return reply;
    }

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

    public void Read(Player player, GetClanWallChunkRequest request)
    {
        if (player.Membership.Clan == 0)
            return;
        var reader = readers.GetValue(player.Session!, _ => new());
        if (reader.Clan != player.Membership.Clan)
            (reader.Clan, reader.Oldest) = (player.Membership.Clan, 0);
        player.Send(player.ClanWall.Chunk(reader.Oldest, request.msgCount, out long oldest));
        reader.Oldest = oldest;
    }

    public void Enter(Player player, ClanWindowOpened message) => player.ClanWall.See();

    public void Leave(Player player, ClanWindowClosed message) => player.ClanWall.See();

    public SendClanChatReply Write(Player player, SendClanChatRequest request) =>
        new() { result = true, nextOneAvailableIn = player.ClanLife.Write(PostKind.Line, request.chat) };

    public SendClanEmoteReply Write(Player player, SendClanEmoteRequest request)
    {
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
        long coins = player.ClanLife.Donate(request.requestId);
        var shown = new ClaimableRewardPart { id = 1, isClaimed = true };
        shown.resources.Add(
            new()
            {
                type = new() { id = Account.Wallet.Coins },
                amount = (int)coins,
            }
        );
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
        var (id, reward) = player.ClanChest.Open();
        return new()
        {
            status = OpenClanChestReply.Status.OK,
            chestId = id,
            reward = reward,
        };
    }

    DetailedClanInfo Describe(Player player, Clan clan)
    {
        var info = new DetailedClanInfo { overallInfo = player.Membership.Outline(clan) };
        var week = World.Days.Latest(Rules.Time.Schedule.Weekly("cards"), World.Now);
        var all = player
            .Membership.MatesIn(clan)
            .Select(mate =>
                (Info: mate.Who.Describe(), mate.Role, Cards: mate.Who.PointsIn(week, 40), mate.Who.LastSeen)
            )
            .ToList();
        if (clan.Id == player.Membership.Clan)
            all.Add((player.Profile.Describe(), player.Membership.Role, player.Membership.GivenThisWeek, World.Now));
        foreach (var (place, mate) in all.OrderByDescending(each => each.Cards).ThenBy(each => each.Role).Index())
        {
            info.members.Add(
                new()
                {
                    place = place + 1,
                    role = mate.Role,
                    donations = mate.Cards,
                    info = mate.Info,
                }
            );
            info.membersLastActivityInfo.Add(
                new()
                {
                    playerId = mate.Info.id,
                    secondsAgo = (uint)Math.Max(0, (World.Now - mate.LastSeen).TotalSeconds),
                    state = "",
                }
            );
        }
        info.donationsByWeek = all.Sum(each => each.Cards);
        return info;
    }
}
