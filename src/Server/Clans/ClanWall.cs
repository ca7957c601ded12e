using Tarnhook.Protocol;
using Tarnhook.Server.People;
using Tarnhook.Server.State;
using static Tarnhook.Protocol.ClanWallNotificationProto;
using static Tarnhook.Protocol.ClanWallNotificationTypeProto;

namespace Tarnhook.Server.Clans;

/// <summary>What kind of thing somebody has put on the wall.</summary>
public enum PostKind
{
    Line,
    Emote,

    /// <summary>Cards are asked for.</summary>
    Wish,
    News,

    /// <summary>How a duel has ended.</summary>
    Duel,

    /// <summary>Something that a member can be proud of.</summary>
    Achievement,

    /// <summary>How the clan's match has ended.</summary>
    Match,

    /// <summary>Something for everybody, because somebody has reached or bought something.</summary>
    Gift,
}

/// <summary>Something on the wall of a clan.</summary>
public sealed class Post
{
    /// <summary>Each has one more than the one before it: clients count from it what they have not seen.</summary>
    public long Number { get; set; }
    public DateTimeOffset At { get; set; }
    public PostKind Kind { get; set; }

    /// <summary>The number of who wrote it; 0 for the player.</summary>
    public int By { get; set; }

    /// <summary>A line, an emote, or the lure whose cards are wished for.</summary>
    public string Text { get; set; } = "";
    public int Given { get; set; }
    public int Wanted { get; set; }

    /// <summary>Who has given how many of the cards, by their numbers.</summary>
    public Dictionary<int, int> Givers { get; set; } = [];

    /// <summary>Of those that were given, by the player.</summary>
    public int Mine { get; set; }
    public ClanAnnouncement.Type News { get; set; }
    public int About { get; set; }
    public ClanRole Role { get; set; }

    public ClanMembersAchievements.Type Achievement { get; set; }
    public int Place { get; set; }
    public int Points { get; set; }

    /// <summary>Who likes it, by their numbers; 0 for the player.</summary>
    public List<int> LikedBy { get; set; } = [];

    /// <summary>Of a duel, as it was told.</summary>
    public byte[]? Result { get; set; }

    /// <summary>A gift that the player has taken.</summary>
    public bool IsClaimed { get; set; }

    internal bool CanBeLiked => Kind is PostKind.Achievement or PostKind.Match or PostKind.Duel or PostKind.Gift;

    /// <summary>Nobody likes his own deeds; a match belongs to all.</summary>
    internal bool IsOwnDeed => By == 0 && Kind != PostKind.Match;

    internal bool IsOpen => Kind == PostKind.Wish && Given < Wanted;
}

/// <summary>The wall of the player's clan. It only keeps what others write.</summary>
public sealed class ClanWall : PlayerPart
{
    const int Most = 500;

    public List<Post> Posts { get; set; } = [];
    public long LastNumber { get; set; }
    public long LastSeen { get; set; }

    /// <summary>What was not read there is no news any more.</summary>
    public void Clear()
    {
        Posts.Clear();
        LastSeen = LastNumber;
    }

    /// <summary>Whoever is there hears of it at once.</summary>
    internal Post Add(PostKind kind, int by, string text, DateTimeOffset? at = null)
    {
        var post = new Post
        {
            Number = ++LastNumber,
            At = at ?? World.Now,
            Kind = kind,
            By = by,
            Text = text,
        };
        Posts.Add(post);
        if (Posts.Count > Most)
            Posts.RemoveAt(0);
        return post;
    }

    /// <summary>What was said on the day before; of a quiet wall the last page.</summary>
    internal IEnumerable<Post> Lately(DateTimeOffset at)
    {
        const int Page = 40;
        return Posts.Where((post, i) => i >= Posts.Count - Page || at - post.At < TimeSpan.FromDays(1));
    }

    /// <summary>The design can leave a kind of post out, or some of it.</summary>
    /// <param name="about">What has happened, as its name in the design begins.</param>
    bool Has(ClanWallNotificationTypeEnumProto kind, string? about = null) =>
        World.Content.Root.clanWallNotificationsSettings?.notificationTypes.Find(each => each.type == kind)
            is not { } own
        || own.enabled
            && !own.notifications.Exists(each =>
                !each.enabled && about != null && each.id.ToString().StartsWith(about, StringComparison.Ordinal)
            );

    internal void Announce(
        ClanAnnouncement.Type news,
        int by,
        int about,
        ClanRole role = ClanRole.MEMBER,
        DateTimeOffset? at = null
    )
    {
        if (!Has(ClanWallNotificationTypeEnumProto.CLAN_WALL_ANNOUNCEMENT, news.ToString()))
            return;
        var post = Add(PostKind.News, by, "", at);
        (post.News, post.About, post.Role) = (news, about, role);
        Tell(post);
    }

    /// <summary>The clan hears what the player has reached.</summary>
    /// <param name="subject">What it is about, where the kind does not say it.</param>
    /// <param name="last">The last place that it hears of, where the design doesn't say.</param>
    public void Praise(
        ClanMembersAchievements.Type achievement,
        string subject = "",
        int place = 0,
        int points = 0,
        int last = Podium
    )
    {
        if (Player.Membership.Clan != 0)
            Share(achievement, subject: subject, place: place, points: points, last: last);
    }

    const int Podium = 3;

    int LastPlace(ClanMembersAchievements.Type deed, int usual)
    {
        var limits = World.Content.Root.clanSettings!.wallAchievementsLimit;
        int? last = deed switch
        {
            ClanMembersAchievements.Type.CHAMPIONSHIP_TOP => limits?.championshipMinPlace,
            ClanMembersAchievements.Type.EVENT_TOP => limits?.eventMinPlace,
            ClanMembersAchievements.Type.FISH_IN_TOP => limits?.fishRecordMinPlace,
            _ => null,
        };
        return last > 0 ? last.Value : usual;
    }

    /// <summary>Tells the clan of something that somebody can be proud of.</summary>
    /// <param name="subject">The fish, the water or the event, by the key of its name.</param>
    internal void Share(
        ClanMembersAchievements.Type deed,
        int by = 0,
        string subject = "",
        int place = 0,
        int points = 0,
        DateTimeOffset? at = null,
        int last = Podium
    )
    {
        if (
            place > LastPlace(deed, last)
            || !Has(ClanWallNotificationTypeEnumProto.CLAN_WALL_ACHIEVEMENT, deed.ToString())
        )
            return;
        var post = Add(PostKind.Achievement, by, subject, at);
        (post.Achievement, post.Place, post.Points) = (deed, place, points);
        Tell(post);
        if (by == 0)
            Player.ClanLife.AwaitLikes(post.Number);
    }

    /// <summary>The clan reads how its match has ended.</summary>
    internal void Share(int place, int points, DateTimeOffset at)
    {
        if (!Has(ClanWallNotificationTypeEnumProto.CLAN_WALL_WARS_RESULT))
            return;
        var post = Add(PostKind.Match, 0, "", at);
        (post.Place, post.Points) = (place, points);
        Tell(post);
        if (place == 1)
            Player.ClanLife.AwaitLikes(post.Number);
    }

    /// <summary>What is in it for everybody, by the id of its design.</summary>
    /// <param name="level">That the power of a fishery has reached, where it is about that.</param>
    /// <param name="about">What has brought it, where its source says too little.</param>
    public void ShareGift(
        string? reward,
        int by = 0,
        int level = 0,
        DateTimeOffset? at = null,
        ClanWallNotificationIdEnumProto? about = null
    )
    {
        if (
            Player.Membership.Clan == 0
            || World.Content.Root.clanWallRewardsTable.Find(each => each.id == reward) is not { id: { } known } gift
            || !Has(
                ClanWallNotificationTypeEnumProto.CLAN_WALL_REWARD_ENTRY,
                about?.ToString() ?? gift.source.ToString()
            )
        )
            return;
        var post = Add(PostKind.Gift, by, known, at);
        post.Points = level;
        Tell(post);
        if (by == 0)
            Player.ClanLife.AwaitLikes(post.Number);
    }

    static readonly TimeSpan giftLasts = TimeSpan.FromDays(2);

    bool CanClaim(Post post) =>
        post is { Kind: PostKind.Gift, By: > 0, IsClaimed: false } && World.Now - post.At < giftLasts;

    public ClaimableReward Claim(string? number)
    {
        var post = Posts.Find(each => $"{each.Number}" == number);
        RefusedException.Unless(post != null && CanClaim(post), "there is nothing to take, or it was taken");
        post!.IsClaimed = true;
        var design = World.Content.Root.clanWallRewardsTable.Find(each => each.id == post.Text);
        return Player.RewardBook.Make(design?.rewardId, "ClanWall") ?? throw new RefusedException("it was empty");
    }

    /// <summary>A clan that was founded just now has none.</summary>
    IReadOnlyList<Mate> Others() =>
        Player.Membership.Current is { } clan && Player.Membership.MatesIn(clan) is { Count: > 0 } mates
            ? mates
            : throw new RefusedException("there is nobody else in the clan");

    [Developers.Command("Somebody of the clan wins something for everybody, by the id of its design")]
    public void Gift(string reward = "hunt")
    {
        ShareGift(reward, Others()[0].Who.Number, level: 3);
    }

    [Developers.Command("Fills the wall with so many lines")]
    public void Fill(int lines = 500)
    {
        var mates = Others();
        var said = Rules.Clans.ClanLines.All[Rules.Clans.ClanLines.Chat].Length;
        var fish = World.Content.Fish.First().id;
        for (int i = 0; i < lines; i++)
            Add(
                PostKind.Line,
                mates[i % mates.Count].Who.Number,
                $"@{Rules.Clans.ClanLines.Key(Rules.Clans.ClanLines.Chat, i % said)}|{fish}"
            );
    }

    /// <summary>Everybody likes a thing once.</summary>
    public bool Like(long number, int by)
    {
        var post = Posts.Find(each => each.Number == number);
        if (post is not { CanBeLiked: true } || post.LikedBy.Contains(by) || (by == 0 && post.IsOwnDeed))
            return false;
        post.LikedBy.Add(by);
        Player.Send(
            new ClanWallEntryLikedMessage
            {
                entryNumber = number,
                likedBy = IdOf(by),
                likeAvailable = CanLike(post),
            }
        );
        return true;
    }

    static bool CanLike(Post post) => !post.LikedBy.Contains(0) && !post.IsOwnDeed;

    string IdOf(int number) => number == 0 ? Player.Profile.Describe().id! : $"{number}";

    /// <summary>The clan sees how the player has fished.</summary>
    public void Show(ClanDuelResult duel, string message)
    {
        RefusedException.Unless(Has(ClanWallNotificationTypeEnumProto.CLAN_WALL_DUEL_RESULT), "no duels stand there");
        var post = Add(PostKind.Duel, by: 0, message);
        post.Result = duel.ToBytes();
        Tell(post);
        Player.ClanLife.AwaitLikes(post.Number);
    }

    internal void Tell(Post post)
    {
        if (Player.KnowsProfile)
            Player.Send(Describe([post], isNew: true, isAll: false));
    }

    public void See() => LastSeen = LastNumber;

    /// <summary>The posts before this one, the newest of them; all from the newest on for none.</summary>
    public ClanWallUpdateMessage Chunk(long before, int count, out long oldest)
    {
        var older = Posts.FindAll(post => before == 0 || post.Number < before);
        var chunk = older.TakeLast(Math.Clamp(count, 1, 100)).ToList();
        oldest = chunk.Count > 0 ? chunk[0].Number : before;
        return Describe(chunk, isNew: false, isAll: chunk.Count == older.Count);
    }

    /// <summary>How often the player has asked for cards on a day.</summary>
    internal int WishesOn(int day) =>
        Posts.Count(post => post is { Kind: PostKind.Wish, By: 0 } && World.Days.Day(post.At) == day);

    internal long Unread => Math.Max(0, LastNumber - LastSeen);

    ClanWallUpdateMessage Describe(IReadOnlyCollection<Post> posts, bool isNew, bool isAll)
    {
        var told = new ClanWallUpdateMessage
        {
            lastSeen = LastSeen,
            donateRequestInfo = Player.ClanLife.NextWish,
            isNewMessage = isNew,
            wallDownloaded = isAll,
        };
        var people = new Dictionary<int, PlayerGeneralInfo>();
        foreach (var post in posts)
        {
            // Somebody who plays no more has nothing to say either.
            if (Who(post.By, people) is not { } author || (post.About > 0 && Who(post.About, people) is null))
                continue;
            int ago = (int)Math.Max(0, (World.Now - post.At).TotalSeconds);
            var seen = Activity.Of(author, post.By == 0 ? null : World.Crowd.Find(post.By), Player);
            switch (post.Kind)
            {
                case PostKind.Line:
                    told.chats.Add(
                        new()
                        {
                            orderNo = post.Number,
                            secondsSinceCreation = ago,
                            authorId = author.playerId,
                            message = post.Text,
                            authorRole = post.Role == 0 ? ClanRole.MEMBER : post.Role,
                            authorLastActivityInfo = seen,
                        }
                    );
                    break;
                case PostKind.Emote:
                    told.emotes.Add(
                        new()
                        {
                            orderNo = post.Number,
                            secondsSinceCreation = ago,
                            authorId = author.playerId,
                            emoteId = post.Text,
                            authorRole = ClanRole.MEMBER,
                            authorLastActivityInfo = seen,
                        }
                    );
                    break;
                case PostKind.Achievement:
                    var deed = new ClanMembersAchievements
                    {
                        orderNo = post.Number,
                        secondsSinceCreation = ago,
                        authorId = author.playerId,
                        type = post.Achievement,
                        subjectId = post.Text,
                        place = post.Place,
                        points = post.Points,
                        likeAvailable = CanLike(post),
                        authorLastActivityInfo = seen,
                    };
                    deed.likedBy.AddRange(post.LikedBy.Select(IdOf));
                    told.achievements.Add(deed);
                    break;
                case PostKind.Match:
                    var match = new ClanWarsResult
                    {
                        orderNo = post.Number,
                        secondsSinceCreation = ago,
                        clanId = Player.Membership.Clan,
                        place = post.Place,
                        score = post.Points,
                        likeAvailable = CanLike(post),
                    };
                    match.likedBy.AddRange(post.LikedBy.Select(IdOf));
                    told.clanWars.Add(match);
                    break;
                case PostKind.Wish:
                    var now = Player.ClanLife.Describe(post);
                    told.donations.Add(
                        new()
                        {
                            orderNo = post.Number,
                            secondsSinceCreation = ago,
                            authorId = author.playerId,
                            requestId = post.Number,
                            lureId = post.Text,
                            currentGiven = post.Given,
                            limit = post.Wanted,
                            closed = now.closed,
                            available = now.available,
                            spareLures = now.spareLures,
                            authorLastActivityInfo = seen,
                        }
                    );
                    break;
                case PostKind.Gift:
                    var gift = new ClanWallReward
                    {
                        orderNo = post.Number,
                        secondsSinceCreation = ago,
                        authorId = author.playerId,
                        requestId = $"{post.Number}",
                        entryId = post.Text,
                        rewardAvailable = CanClaim(post),
                        wasRewardClaimed = post.IsClaimed,
                        likeAvailable = CanLike(post),
                        translationParameters =
                        {
                            new() { key = "fisheryPowerLevel", value = $"{post.Points}" },
                        },
                    };
                    gift.likedBy.AddRange(post.LikedBy.Select(IdOf));
                    told.rewards.Add(gift);
                    break;
                case PostKind.Duel when post.Result is { } result:
                    var duel = ProtoUtils.DecodeMessage<ClanDuelResult>(result);
                    (duel.orderNo, duel.secondsSinceCreation, duel.message) = (post.Number, ago, post.Text);
                    (duel.authorLastActivityInfo, duel.likeAvailable) = (seen, CanLike(post));
                    duel.likedBy.AddRange(post.LikedBy.Select(IdOf));
                    told.duels.Add(duel);
                    break;
                default:
                    told.announcements.Add(
                        new()
                        {
                            orderNo = post.Number,
                            secondsSinceCreation = ago,
                            authorId = author.playerId,
                            type = post.News,
                            subject = people[post.About > 0 ? post.About : post.By],
                            newRole = post.Role == 0 ? ClanRole.MEMBER : post.Role,
                            authorLastActivityInfo = seen,
                        }
                    );
                    break;
            }
        }
        told.players.AddRange(people.Values);
        int today = World.Days.Day(World.Now);
        told.clanChampionIds.AddRange(
            people
                .Where(each => Player.ClanLeague.IsChampion(each.Key, today))
                .Select(each => (long)each.Value.playerId)
        );
        return told;
    }

    PlayerGeneralInfo? Who(int number, Dictionary<int, PlayerGeneralInfo> known)
    {
        if (!known.TryGetValue(number, out var info))
        {
            info = number == 0 ? Player.Profile.Describe() : World.Crowd.Find(number)?.Describe();
            if (info == null)
                return null;
            known[number] = info;
        }
        return info;
    }
}
