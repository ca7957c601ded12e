using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans;

/// <summary>Something that stands on the wall of the clan.</summary>
public abstract class ClanWallMessage(long order, int secondsAgo, PlayerProfileModel author) : UpdatableModel
{
    /// <summary>The later, the higher.</summary>
    public long Order => order;
    public TimeModel MessageTime { get; } = TimeModel.FromSecondsFromNowPast(secondsAgo);
    public PlayerProfileModel Author => author;
    public bool IsPlayerTalking => author.IsCurrentPlayer;
    public virtual bool IsVisible => true;
}

/// <summary>What somebody has written. The player's own words are shown as he wrote them.</summary>
public sealed class ClanChatWallMessage(ClanChatInfo info, PlayerProfileModel author)
    : ClanWallMessage(info.orderNo, info.secondsSinceCreation, author)
{
    public string Message { get; } = author.IsCurrentPlayer ? info.message ?? "" : ClanTexts.Read(info.message);
    public RoleInClan AuthorRole => (RoleInClan)info.authorRole;
}

/// <inheritdoc cref="ClanWallMessage"/>
public sealed class ClanEmoteMessage(ClanEmoteInfo info, PlayerProfileModel author)
    : ClanWallMessage(info.orderNo, info.secondsSinceCreation, author)
{
    public VanityItemContentModel? Emote { get; } =
        LiveContent.GetVanityItem(Vanity.VanityItemType.Emote, info.emoteId);
}

/// <summary>Somebody needs cards of a lure.</summary>
public sealed class ClanCardRequestWallMessage(ClanDonationsInfo info, PlayerProfileModel author, LureModel lure)
    : ClanWallMessage(info.orderNo, info.secondsSinceCreation, author)
{
    public long RequestId => info.requestId;
    public LureModel Lure => lure;
    public int CurrentGiven { get; private set; } = info.currentGiven;
    public int Limit => info.limit;
    public bool Closed { get; private set; } = info.closed;

    /// <summary>The player can give one.</summary>
    public bool Available { get; private set; } = info.available;
    public int SpareLures { get; private set; } = info.spareLures;
    public override bool IsVisible => !Closed;

    public void Update(ClanLureRequestUpdateInfo update)
    {
        (CurrentGiven, Closed) = (update.currentGiven, update.closed);
        (Available, SpareLures) = (update.available, update.spareLures);
        NotifyChanged();
    }
}

/// <summary>Somebody has come, gone or risen, or has reached something.</summary>
public sealed class ClanMemberActionWallMessage(long order, int secondsAgo, PlayerProfileModel author, string text)
    : ClanWallMessage(order, secondsAgo, author)
{
    public ClanMemberActionWallMessage(ClanAnnouncement info, PlayerProfileModel author)
        : this(
            info.orderNo,
            info.secondsSinceCreation,
            author,
            Phrasel.GetPhrasel(KeyOf(info.type), Label.Escape(info.subject?.name ?? ""))
        ) { }

    public ClanMemberActionWallMessage(ClanMembersAchievements info, PlayerProfileModel author)
        : this(info.orderNo, info.secondsSinceCreation, author, Praise(info, Label.Escape(author.Name))) { }

    public string Text => text;

    static string Praise(ClanMembersAchievements info, string name) =>
        info.type switch
        {
            ClanMembersAchievements.Type.SURVIVAL_FINISHED => Phrasel.GetPhrasel("clanWall_SurvivalFinished", name),
            ClanMembersAchievements.Type.BATTLE_ROYALE_WIN => Phrasel.GetPhrasel("clanWall_BattleRoyaleWin", name),
            ClanMembersAchievements.Type.DUEL_LEAGUE_PROMOTION => Phrasel.GetPhrasel(
                "clanWall_playerDuelLeaguePromotion",
                name,
                Phrasel.GetPhrasel(LiveContent.FindLeague(info.subjectId)?.TranslationId ?? "")
            ),
            _ => "",
        };

    static string KeyOf(ClanAnnouncement.Type type) =>
        type switch
        {
            ClanAnnouncement.Type.PLAYER_LEAVE => "clan.news.leave",
            ClanAnnouncement.Type.PLAYER_KICKED_OUT => "clan.news.removed",
            ClanAnnouncement.Type.PLAYER_PROMOTED => "clan.news.promoted",
            ClanAnnouncement.Type.PLAYER_DEMOTED => "clan.news.demoted",
            _ => "clan.news.enter",
        };
}

/// <summary>All that is known of the wall, the oldest first, and what the player has not seen yet.</summary>
public sealed class ClanWallModel : UpdatableModel
{
    readonly SortedDictionary<long, ClanWallMessage> messages = [];
    readonly Dictionary<int, PlayerProfileModel> players = [];
    readonly TimerTask blockChatTask;
    long lastSeenMessage;

    public ClanWallModel() => blockChatTask = TimerTask.Create(AllowChat, "ClanWallModelTimer", this);

    public IEnumerable<ClanWallMessage> Messages => messages.Values;
    public bool HasFullHistory { get; private set; }

    /// <summary>False for a moment after something was sent.</summary>
    public bool CanChatBeSend { get; private set; } = true;
    public long MaxOrder => messages.Count == 0 ? 0 : messages.Keys.Last();
    public int GetUnreadMessageCount => messages.Count == 0 ? 0 : (int)Math.Max(0, MaxOrder - lastSeenMessage);

    /// <summary>An update can bring what is known already; what this version can't show it leaves out.</summary>
    public void Update(ClanWallUpdateMessage update, IReadOnlyCollection<LureModel> lures)
    {
        foreach (var player in update.players)
            players.TryAdd(player.playerId, new(player));
        foreach (var info in update.chats)
            Add(info.authorId, author => new ClanChatWallMessage(info, author));
        foreach (var info in update.emotes)
            Add(info.authorId, author => new ClanEmoteMessage(info, author));
        foreach (var info in update.announcements)
            Add(info.authorId, author => new ClanMemberActionWallMessage(info, author));
        foreach (var info in update.donations)
            if (lures.FirstOrDefault(lure => lure.Id == info.lureId) is { } wished)
                Add(info.authorId, author => new ClanCardRequestWallMessage(info, author, wished));
        foreach (var info in update.achievements)
            Add(info.authorId, author => new ClanMemberActionWallMessage(info, author));
        foreach (var info in update.duels)
            Add(info.player!.playerProfile!.playerId, author => new ClanDuelResultWallMessage(info, author));
        SetLastSeen(Math.Max(lastSeenMessage, update.lastSeen));
        HasFullHistory |= update.wallDownloaded;
        NotifyChanged();
    }

    void Add(int authorId, Func<PlayerProfileModel, ClanWallMessage> make)
    {
        if (!players.TryGetValue(authorId, out var author))
            return;
        var message = make(author);
        messages[message.Order] = message;
    }

    public void Update(ClanLuresRequestsUpdatesInfo info)
    {
        foreach (var update in info.updates)
            if (
                messages
                    .Values.OfType<ClanCardRequestWallMessage>()
                    .FirstOrDefault(m => m.RequestId == update.requestId) is
                { } wish
            )
                wish.Update(update);
        NotifyChanged();
    }

    public void BlockChatForTime(float seconds)
    {
        CanChatBeSend = seconds <= 0;
        blockChatTask.Schedule(seconds);
        NotifyChanged();
    }

    void AllowChat()
    {
        CanChatBeSend = true;
        NotifyChanged();
    }

    public void SetLastSeen(long order)
    {
        if (lastSeenMessage == order)
            return;
        lastSeenMessage = order;
        NotifyChanged();
    }

    /// <summary>For another clan, or none.</summary>
    public void Clear()
    {
        messages.Clear();
        players.Clear();
        blockChatTask.Cancel();
        (HasFullHistory, CanChatBeSend, lastSeenMessage) = (false, true, 0);
        NotifyChanged();
    }
}
