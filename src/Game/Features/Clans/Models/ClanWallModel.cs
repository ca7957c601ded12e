/*
 * Turns what the server tells of a clan into the entries of its wall. ClanWallModel.Update first
 * registers the players, then builds one ClanWallMessage subclass per told entry and files it by
 * its order number. Messages by the same author share one profile object, so news of that player
 * reaches them together. Later and smaller updates look up the existing message by order or
 * request id and change it in place. Clear has to come before the entries of another clan, because
 * messages, players and the last seen order pile up across updates.
 */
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
    /// <summary>
    /// Counted back from the moment the message is built, so it has to be built as soon as its info
    /// arrives. One built a minute late would look a minute too young.
    /// </summary>
    public TimeModel MessageTime { get; } = TimeModel.FromSecondsFromNowPast(secondsAgo);
    public PlayerProfileModel Author => author;
    public bool IsPlayerTalking => author.IsCurrentPlayer;
    public virtual bool IsVisible => true;

    /// <summary>The author is one of the week's best of his clan.</summary>
    public bool IsChampion { get; internal set; }

    /// <summary>Somebody has just reported what was said here.</summary>
    public bool IsReportBlocked { get; private set; }

    /// <summary>Nobody reports himself.</summary>
    public void TryUpdateReportBlocked(bool isBlocked)
    {
        // The flag is set nowhere else, so it stays false for the player's own messages. Telling
        // the same value twice notifies nobody.
        if (IsPlayerTalking || IsReportBlocked == isBlocked)
            return;
        IsReportBlocked = isBlocked;
        NotifyChanged();
    }
}

/// <summary>What somebody has written. The player's own words are shown as he wrote them.</summary>
public sealed class ClanChatWallMessage : ClanWallMessage
{
    public ClanChatWallMessage(ClanChatInfo info, PlayerProfileModel author)
        : base(info.orderNo, info.secondsSinceCreation, author)
    {
        // The player's own text skips ClanTexts.Read, and null becomes an empty text. For others
        // BaseMessage holds the result of Read, not the raw text, so that is what ResetMessage
        // brings back.
        Message = BaseMessage = author.IsCurrentPlayer ? info.message ?? "" : ClanTexts.Read(info.message);
        // Cast by number: RoleInClan has to keep the same values as the protocol, and an unknown
        // number passes without an exception.
        AuthorRole = (RoleInClan)info.authorRole;
    }

    /// <summary>As it was written.</summary>
    public string BaseMessage { get; }

    /// <summary>As it is shown.</summary>
    public string Message { get; private set; }
    public RoleInClan AuthorRole { get; }
    public bool IsMessageTranslated { get; private set; }

    public void UpdateMessage(string translated) => Show(translated, true);

    public void ResetMessage() => Show(BaseMessage, false);

    /// <summary>
    /// Text and flag change together before the notification, so no listener sees a translated text
    /// that is still marked as the written one.
    /// </summary>
    void Show(string text, bool isTranslated)
    {
        (Message, IsMessageTranslated) = (text, isTranslated);
        NotifyChanged();
    }
}

/// <inheritdoc cref="ClanWallMessage"/>
public sealed class ClanEmoteMessage(ClanEmoteInfo info, PlayerProfileModel author)
    : ClanWallMessage(info.orderNo, info.secondsSinceCreation, author)
{
    /// <summary>
    /// Looked up once, when the message is built. It can be null, so whoever shows it must be ready
    /// for no emote.
    /// </summary>
    public VanityItemContentModel? Emote { get; } =
        LiveContent.GetVanityItem(Vanity.VanityItemType.Emote, info.emoteId);
}

/// <summary>Somebody needs cards of a lure.</summary>
public sealed class ClanCardRequestWallMessage(ClanDonationsInfo info, PlayerProfileModel author, LureModel lure)
    : ClanWallMessage(info.orderNo, info.secondsSinceCreation, author)
{
    public long RequestId => info.requestId;
    public LureModel Lure => lure;
    /// <summary>
    /// Copied out of the info, as are the other values that Update changes; the request id and the
    /// limit are read from the info itself and stay as first told.
    /// </summary>
    public int CurrentGiven { get; private set; } = info.currentGiven;
    public int Limit => info.limit;
    public bool Closed { get; private set; } = info.closed;

    /// <summary>The player can give one.</summary>
    public bool Available { get; private set; } = info.available;
    public int SpareLures { get; private set; } = info.spareLures;
    /// <summary>
    /// A closed wish is only hidden. It stays in the wall's dictionary and still counts for
    /// MaxOrder.
    /// </summary>
    public override bool IsVisible => !Closed;

    /// <summary>
    /// So many the player needs himself to improve it, with the first card of one that he lacks; none for one that can't
    /// grow any more.
    /// </summary>
    public int? Needed => lure.NextUpgrade?.FusionQuantity + (lure is { Level: 0, IsMysteriousLure: false } ? 1 : 0);

    /// <summary>Nobody gives the last one that he fishes with, unless it can't grow any more.</summary>
    public bool CanBeGiven =>
        Available
        && !Closed
        && (
            lure.IsMysteriousLure
                ? lure is { IsUncovered: true, Limit.UseAmount: > 0 }
                : (lure.Amount > 1 || !lure.HasNextUpgrade)
                    && lure.Limit is { HasUseAmountLimit: false } or { Usable: true }
        );

    /// <summary>
    /// All four values are in place before the single notification, so CanBeGiven is not worked out
    /// from a mix of old and new ones.
    /// </summary>
    public void Update(ClanLureRequestUpdateInfo update)
    {
        (CurrentGiven, Closed) = (update.currentGiven, update.closed);
        (Available, SpareLures) = (update.available, update.spareLures);
        NotifyChanged();
    }
}

/// <summary>Something that others can be glad about.</summary>
public abstract class ClanLikeMessage(
    long order,
    int secondsAgo,
    PlayerProfileModel author,
    bool likeAvailable,
    IEnumerable<string> likedBy
) : ClanWallMessage(order, secondsAgo, author)
{
    /// <summary>
    /// A copy of its own, since Update adds to it. The initializer reads the constructor's
    /// parameter, while the methods below see the field of the same name.
    /// </summary>
    readonly List<string> likedBy = [.. likedBy];

    /// <summary>By the player: once, and not his own deeds.</summary>
    public bool LikeAvailable { get; private set; } = likeAvailable;
    public int LikeCount => likedBy.Count;

    /// <summary>What has happened, as it is shown.</summary>
    public abstract string Text { get; }
    public abstract string Icon { get; }

    public void Update(ClanWallEntryLikedMessage liked)
    {
        // A name that is told again is not counted again: with "a" and "b" known, another "b"
        // leaves LikeCount at 2, and "c" makes it 3.
        if (liked.likedBy is { } who && !likedBy.Contains(who))
            likedBy.Add(who);
        // Only a value that was really sent counts. Without this check a message that leaves it
        // out would overwrite LikeAvailable with the field's default.
        if (liked.likeAvailableSpecified)
            LikeAvailable = liked.likeAvailable;
        NotifyChanged();
    }
}

/// <summary>Somebody has done something to be proud of.</summary>
public sealed class ClanAchievementWallMessage(ClanMembersAchievements info, PlayerProfileModel author)
    : ClanLikeMessage(info.orderNo, info.secondsSinceCreation, author, info.likeAvailable, info.likedBy)
{
    /// <summary>
    /// Made once, when the message is built, so a type that KeyOf doesn't list fails in the
    /// constructor already.
    /// </summary>
    public override string Text { get; } = Read(info, author);

    public override string Icon =>
        info.type switch
        {
            ClanMembersAchievements.Type.FISH_IN_TOP => "fish",
            ClanMembersAchievements.Type.FISHERY_UNLOCKED => "map",
            ClanMembersAchievements.Type.DUEL_LEAGUE_PROMOTION or ClanMembersAchievements.Type.DUEL_RANKING => "duel",
            ClanMembersAchievements.Type.BATTLE_ROYALE_WIN => "crown",
            _ => "trophy",
        };

    static string Read(ClanMembersAchievements info, PlayerProfileModel author)
    {
        // For a promotion the subject is a league's id, and the phrase key comes from that league;
        // for the other types the subject is the phrase key itself. An unknown league gives null,
        // which ends as an empty subject.
        var key =
            info.type == ClanMembersAchievements.Type.DUEL_LEAGUE_PROMOTION
                ? LiveContent.FindLeague(info.subjectId)?.TranslationId
                : info.subjectId;
        var subject = Label.Escape(key is { Length: > 0 } ? Phrasel.GetPhrasel(key) : "");
        // The phrases call the same subject by different placeholders, so it is put in for each of
        // them; one that a phrase lacks changes nothing. Points are grouped by the current
        // culture: 12500 becomes "12,500" in English.
        return Phrasel
            .GetPhrasel(KeyOf(info.type))
            .Replace("{0}", Label.Escape(author.Name))
            .Replace("{1}", subject)
            .Replace("{place}", $"{info.place}")
            .Replace("{points}", $"{info.points:N0}")
            .Replace("{fish}", subject)
            .Replace("{event}", subject)
            .Replace("{fishery}", subject)
            .Replace("{challenge}", subject);
    }

    /// <summary>
    /// Throws for a type without a phrase. ClanWallModel lets only defined types through, so a new
    /// member of the enum needs a line here as well.
    /// </summary>
    internal static string KeyOf(ClanMembersAchievements.Type type) =>
        type switch
        {
            ClanMembersAchievements.Type.CHAMPIONSHIP_TOP => "clanWall_playerChampionship",
            ClanMembersAchievements.Type.DUEL_LEAGUE_PROMOTION => "clanWall_playerDuelLeaguePromotion",
            ClanMembersAchievements.Type.FISH_IN_TOP => "clanWall_playerFishInTop",
            ClanMembersAchievements.Type.EVENT_TOP => "clanWall_playerEventTop",
            ClanMembersAchievements.Type.DUEL_RANKING => "clanWall_playerDuelRanking",
            ClanMembersAchievements.Type.FISHERY_UNLOCKED => "clanWall_playerFisheryUnlock",
            ClanMembersAchievements.Type.CHALLENGE_TOP => "clanWall_playerChallenge",
            ClanMembersAchievements.Type.CLAN_CHALLENGE_TOP => "clanWall_playerClanChallenge",
            ClanMembersAchievements.Type.BATTLE_ROYALE_WIN => "clanWall_BattleRoyaleWin",
            ClanMembersAchievements.Type.SURVIVAL_FINISHED => "clanWall_SurvivalFinished",
            _ => throw new ArgumentOutOfRangeException(nameof(type), type, null),
        };
}

/// <summary>How a match of the clan has ended.</summary>
/// <param name="reader">It has no author; whoever reads it stands for him.</param>
public sealed class ClanWarResultWallMessage(ClanWarsResult info, PlayerProfileModel reader)
    : ClanLikeMessage(info.orderNo, info.secondsSinceCreation, reader, info.likeAvailable, info.likedBy)
{
    public int Place => info.place;
    public int Score => info.score;
    /// <summary>
    /// A win hands the bare score to the phrase as an argument; other places fill named
    /// placeholders. Place 3 with 1500 points puts in "3" and, in English, "1,500".
    /// </summary>
    public override string Text { get; } =
        info.place == 1
            ? Phrasel.GetPhrasel("clanWall_matchWon", info.score)
            : Phrasel
                .GetPhrasel("clanWall_clanEventResult")
                .Replace("{place}", $"{info.place}")
                .Replace("{points}", $"{info.score:N0}");
    public override string Icon => info.place == 1 ? "trophy" : "clan";
}

/// <summary>Somebody has come, gone or risen.</summary>
public sealed class ClanMemberActionWallMessage(ClanAnnouncement info, PlayerProfileModel author)
    : ClanWallMessage(info.orderNo, info.secondsSinceCreation, author)
{
    /// <summary>Good news for the clan.</summary>
    public bool IsGood =>
        info.type
            is ClanAnnouncement.Type.PLAYER_ENTER
                or ClanAnnouncement.Type.PLAYER_ADDED
                or ClanAnnouncement.Type.PLAYER_PROMOTED;

    /// <summary>
    /// The author comes first and the subject second. Without a subject the second argument is an
    /// empty text.
    /// </summary>
    public string Text { get; } =
        Phrasel.GetPhrasel(KeyOf(info.type), Label.Escape(author.Name), Label.Escape(info.subject?.name ?? ""));

    /// <summary>
    /// PLAYER_ENTER has no line of its own and is read by the default, which a newly defined type
    /// would share until it gets its own key.
    /// </summary>
    static string KeyOf(ClanAnnouncement.Type type) =>
        type switch
        {
            ClanAnnouncement.Type.PLAYER_LEAVE => "clanWall_playerLeave",
            ClanAnnouncement.Type.PLAYER_ADDED => "clanWall_playerAdded",
            ClanAnnouncement.Type.PLAYER_KICKED_OUT => "clanWall_playerKickout",
            ClanAnnouncement.Type.PLAYER_PROMOTED => "clanWall_playerPromoted",
            ClanAnnouncement.Type.PLAYER_DEMOTED => "clanWall_playerDemoted",
            _ => "clanWall_playerEnter",
        };
}

/// <summary>All that is known of the wall, the oldest first, and what the player has not seen yet.</summary>
public sealed class ClanWallModel : UpdatableModel
{
    /// <summary>
    /// Keyed by order number: that sorts the wall and lets an entry that is told again replace the
    /// earlier one.
    /// </summary>
    readonly SortedDictionary<long, ClanWallMessage> messages = [];
    readonly Dictionary<int, PlayerProfileModel> players = [];
    readonly TimerTask blockChatTask;
    /// <summary>
    /// An order number, not a count; it is compared with MaxOrder.
    /// </summary>
    long lastSeenMessage;

    /// <summary>
    /// One timer serves the model for life: BlockChatForTime schedules it, and Clear cancels it.
    /// </summary>
    public ClanWallModel() => blockChatTask = TimerTask.Create(AllowChat, "ClanWallModelTimer", this);

    public IEnumerable<ClanWallMessage> Messages => messages.Values;
    public bool HasFullHistory { get; private set; }

    /// <summary>False for a moment after something was sent.</summary>
    public bool CanChatBeSend { get; private set; } = true;
    public long MaxOrder => messages.Count == 0 ? 0 : messages.Keys.Last();
    /// <summary>
    /// The distance between two order numbers, not a count of entries: 120 with 115 seen gives 5,
    /// whatever stands between. The last seen order can lie above all that is loaded, so the result
    /// is kept from going below 0.
    /// </summary>
    public int GetUnreadMessageCount => messages.Count == 0 ? 0 : (int)Math.Max(0, MaxOrder - lastSeenMessage);

    /// <summary>An update can bring what is known already; what this version can't show it leaves out.</summary>
    public void Update(ClanWallUpdateMessage update, IReadOnlyCollection<LureModel> lures)
    {
        // This must come before the messages, because Add drops those whose author is not known.
        // Duels bring the profile along and must have one. TryAdd keeps a profile that is already
        // here, since earlier messages point to it.
        foreach (var player in update.players.Concat(update.duels.Select(duel => duel.player!.playerProfile!)))
            players.TryAdd(player.playerId, new(player));
        // Consulted as messages are made, so entries that this update does not bring keep the mark
        // they have.
        var champions = update.clanChampionIds.ToHashSet();
        foreach (var info in update.chats)
            Add(info.authorId, info.authorLastActivityInfo, author => new ClanChatWallMessage(info, author));
        foreach (var info in update.emotes)
            Add(info.authorId, info.authorLastActivityInfo, author => new ClanEmoteMessage(info, author));
        // KeyOf would show an undefined type as somebody entering, so such announcements are left
        // out before.
        foreach (var info in update.announcements.Where(each => Enum.IsDefined(each.type)))
            Add(info.authorId, info.authorLastActivityInfo, author => new ClanMemberActionWallMessage(info, author));
        foreach (var info in update.donations)
            if (lures.FirstOrDefault(lure => lure.Id == info.lureId) is { } wished)
            {
                // One that is told again is the same wish.
                if (FindWish(info.requestId) is { } known)
                    messages.Remove(known.Order);
                Add(
                    info.authorId,
                    info.authorLastActivityInfo,
                    author => new ClanCardRequestWallMessage(info, author, wished)
                );
            }
        foreach (var info in update.duels.Where(IsKnown))
            Add(
                info.player!.playerProfile!.playerId,
                info.authorLastActivityInfo,
                author => new ClanDuelResultWallMessage(info, author)
            );
        foreach (var info in update.achievements.Where(each => Enum.IsDefined(each.type)))
            Add(info.authorId, info.authorLastActivityInfo, author => new ClanAchievementWallMessage(info, author));
        // Rewards without content in LiveContent are left out. They carry no activity info, hence
        // the null.
        foreach (var info in update.rewards)
            if (LiveContent.GetClanWallReward(info.entryId) is { } content)
                Add(info.authorId, null, author => new ClanWallRewardWallMessage(info, author, content));
        // These bypass Add, as they name no author to look up; so they get no champion mark
        // either.
        foreach (var info in update.clanWars)
            messages[info.orderNo] = new ClanWarResultWallMessage(info, Game.Instance.PlayerManager.Player.Profile);
        // SetLastSeen takes lower numbers too, so the greater one is picked here: an update that
        // says 80 after 95 leaves 95.
        SetLastSeen(Math.Max(lastSeenMessage, update.lastSeen));
        HasFullHistory |= update.wallDownloaded;
        NotifyChanged();

        // The maker runs only once the author is found, and the entry takes the place of one with
        // the same order.
        void Add(int authorId, PlayerLastActivityInfo? seen, Func<PlayerProfileModel, ClanWallMessage> make)
        {
            if (!players.TryGetValue(authorId, out var author))
                return;
            if (seen is not null)
                author.UpdateLastActivityInfo(new(seen));
            var message = make(author);
            message.IsChampion = champions.Contains(authorId);
            messages[message.Order] = message;
        }
    }

    /// <summary>An older version doesn't have each fish that others duel for.</summary>
    static bool IsKnown(ClanDuelResult duel) =>
        duel.player!.scores.Concat(duel.opponent!.scores)
            .All(score => LiveContent.GetFish(score.fishId, canBeNull: true) is not null);

    public void Update(ClanLuresRequestsUpdatesInfo info)
    {
        // Updates for wishes that are not on the wall are passed over.
        foreach (var update in info.updates)
            FindWish(update.requestId)?.Update(update);
        NotifyChanged();
    }

    /// <summary>
    /// Goes through the messages, since they are keyed by order and not by request id.
    /// </summary>
    ClanCardRequestWallMessage? FindWish(long request) =>
        messages.Values.OfType<ClanCardRequestWallMessage>().FirstOrDefault(wish => wish.RequestId == request);

    /// <summary>
    /// The entry number is the message's order. An entry that is missing or can't be liked is
    /// ignored, and only the message itself notifies, not the wall.
    /// </summary>
    public void Update(ClanWallEntryLikedMessage liked) =>
        (messages.GetValueOrDefault(liked.entryNumber) as ClanLikeMessage)?.Update(liked);

    public void Update(PlayerLastActivityInfo seen) =>
        players.Values.FirstOrDefault(player => player.Id == seen.playerId)?.UpdateLastActivityInfo(new(seen));

    public ClanWallMessage? Find(long order) => messages.GetValueOrDefault(order);

    public void BlockChatForTime(float seconds)
    {
        // Zero or less leaves the chat open; with 3 it is closed until the timer calls AllowChat.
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
        // Everything goes together. A last seen order of 900 left from the old clan would win over
        // the new clan's 20 in Update and hide its unread messages, and a timer still running
        // could lift a later block too early.
        messages.Clear();
        players.Clear();
        blockChatTask.Cancel();
        (HasFullHistory, CanChatBeSend, lastSeenMessage) = (false, true, 0);
        NotifyChanged();
    }
}
