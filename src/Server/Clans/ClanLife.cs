using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Duels;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans;

/// <summary>Something that somebody of the clan is about to do.</summary>
public sealed class Coming
{
    public DateTimeOffset At { get; set; }

    /// <summary>
    /// A line of this kind; "cards" for the player's wish, "clan" for an answer to his application, "like" for a post of
    /// his, "join" for somebody whom he has invited, "over" for a wish that has waited long enough.
    /// </summary>
    public string What { get; set; } = "";

    /// <summary>0 for whoever is there by then.</summary>
    public int By { get; set; }
    public int Amount { get; set; }
}

/// <summary>
/// What people of the clan do: they write now and then, ask for cards and give some, answer, and are quiet at night.
/// </summary>
public sealed class ClanLife : PlayerPart
{
    const string Cards = "cards",
        Answer = "clan",
        Like = "like",
        Join = "join",
        Over = "over";

    /// <summary>Whoever comes back after a long time reads what was said lately, not all.</summary>
    static readonly TimeSpan remembered = TimeSpan.FromDays(2);
    static readonly TimeSpan betweenLines = TimeSpan.FromSeconds(5);
    static readonly TimeSpan wishLasts = TimeSpan.FromHours(8);
    const int FirstHour = 4,
        LastHour = 19;

    /// <summary>When the next of them says something without being asked.</summary>
    public DateTimeOffset NextLine { get; set; }
    public List<Coming> Next { get; set; } = [];
    public DateTimeOffset LastLine { get; set; }
    public DateTimeOffset LastWish { get; set; }

    DateTimeOffset PlannedLine => Planned(NextLine, TimeSpan.FromDays(2));

    bool IsIn => Player.Membership.Clan > 0;

    public override DateTimeOffset? Due
    {
        get
        {
            var next = Next.Count > 0 ? Next.Min(each => each.At) : (DateTimeOffset?)null;
            return IsIn && (next == null || PlannedLine < next) ? PlannedLine : next;
        }
    }

    public override void Beat()
    {
        if (Next.Where(each => each.At <= World.Now).MinBy(each => each.At) is { } coming)
        {
            Next.Remove(coming);
            Do(coming);
            return;
        }
        var at = PlannedLine < World.Now - remembered ? World.Now - remembered : PlannedLine;
        if (Mates() is { Count: > 0 } mates)
        {
            var who = mates[World.Dice.Below(mates.Count)];
            if (World.Dice.Chance(0.12))
                Boast(who, at);
            else if (!World.Dice.Chance(0.25) || !Wish(who, at))
                Say(who, KindAt(at), at);
        }
        NextLine = LaterOn(at);
    }

    List<int> Mates() =>
        Player.Membership.Current is { } clan
            ? [.. Player.Membership.MatesIn(clan).Select(mate => mate.Who.Number)]
            : [];

    /// <summary>An hour or so later, or on the next morning.</summary>
    DateTimeOffset LaterOn(DateTimeOffset at)
    {
        var next = at.AddMinutes(25 + World.Dice.Below(100));
        var day = World.Days.StartOf(World.Days.Day(next));
        double hour = (next - day).TotalHours;
        return hour < FirstHour ? day.AddHours(FirstHour + World.Dice.Fraction())
            : hour > LastHour ? day.AddHours(24 + FirstHour + World.Dice.Fraction())
            : next;
    }

    string KindAt(DateTimeOffset at)
    {
        double hour = (at - World.Days.StartOf(World.Days.Day(at))).TotalHours;
        return World.Dice.Chance(0.6) ? ClanLines.Chat
            : hour < 6 ? ClanLines.Morning
            : hour > 15 ? ClanLines.Evening
            : ClanLines.Chat;
    }

    /// <summary>A line goes as its key, which the client puts into the player's language; nothing is said twice in a while.</summary>
    void Say(int who, string kind, DateTimeOffset at)
    {
        var wall = Player.ClanWall;
        var said = wall.Lately(at)
            .Where(post => post.Kind == PostKind.Line)
            .Select(post => post.Text.Split('|')[0])
            .ToHashSet();
        var fresh = Enumerable
            .Range(0, ClanLines.All[kind].Length)
            .Where(number => !said.Contains(Text(number)))
            .ToList();
        // Whoever is given cards says thank you, also in words that were heard today.
        if (fresh.Count == 0 && kind == ClanLines.Thanks)
            fresh = [World.Dice.Below(ClanLines.All[kind].Length)];
        if (fresh.Count == 0)
            return;
        var fish = FishInReach();
        var post = wall.Add(
            PostKind.Line,
            who,
            $"{Text(fresh[World.Dice.Below(fresh.Count)])}|{fish[World.Dice.Below(fish.Count)].id}",
            at
        );
        post.Role = Player.Membership.RoleOf(who);
        wall.Tell(post);

        string Text(int number) => "@" + ClanLines.Key(kind, number);
    }

    List<FishProto> FishInReach() =>
        [.. World.Content.Fisheries.Where(water => Player.Travels.IsOpen(water.id!)).SelectMany(World.Content.FishIn)];

    /// <summary>What people do that has something in it for everybody.</summary>
    static readonly string[] gifts = ["hunt", "offer"];

    /// <summary>Somebody has had a good day: one such thing a day is enough.</summary>
    void Boast(int who, DateTimeOffset at)
    {
        if (Player.ClanWall.Lately(at).Any(post => post.By == who && post.CanBeLiked))
            return;
        var wall = Player.ClanWall;
        int place = 1 + World.Dice.Below(3);
        switch (World.Dice.Below(5))
        {
            case 4:
                wall.ShareGift(gifts[World.Dice.Below(gifts.Length)], who, at: at);
                break;
            case 0:
                wall.Share(ClanMembersAchievements.Type.CHAMPIONSHIP_TOP, who, place: place, at: at);
                break;
            case 1:
                wall.Share(ClanMembersAchievements.Type.BATTLE_ROYALE_WIN, who, at: at);
                break;
            case 2:
                wall.Share(
                    ClanMembersAchievements.Type.DUEL_LEAGUE_PROMOTION,
                    who,
                    World.Crowd.Find(who)?.Describe().leagueId ?? "",
                    at: at
                );
                break;
            default:
                var fish = FishInReach();
                var caught = fish[World.Dice.Below(fish.Count)];
                wall.Share(
                    ClanMembersAchievements.Type.FISH_IN_TOP,
                    who,
                    caught.id!,
                    place,
                    (int)(caught.maxPoints * World.Dice.Between(0.8f, 1)),
                    at
                );
                break;
        }
    }

    /// <summary>What the player can be proud of the clan hears from the server: nobody has to boast.</summary>
    public override void Hear(Deed deed)
    {
        if (!IsIn)
            return;
        var wall = Player.ClanWall;
        if (deed.Kind == DeedKind.WaterOpened && World.Content.Fisheries.Find(deed.Id) is { } water)
            wall.Share(ClanMembersAchievements.Type.FISHERY_UNLOCKED, subject: water.translationId ?? "");
        else if (deed.Kind == DeedKind.BossSectionEnded)
            wall.ShareGift(World.Content.Root.bossHuntSectionTable.Find(each => each.id == deed.Id)?.clanWallRewardId);
        else if (deed is { Kind: DeedKind.ChampionshipEnded, Place: > 0 })
            wall.Share(ClanMembersAchievements.Type.CHAMPIONSHIP_TOP, place: deed.Place);
        else if (deed is { Kind: DeedKind.ChallengeEnded, Place: > 0 })
            wall.Share(ClanMembersAchievements.Type.CHALLENGE_TOP, subject: "contests.challenge", place: deed.Place);
        else if (deed.Kind is DeedKind.LureGained or DeedKind.LureUpgraded)
            TellCards(deed.Id);
    }

    /// <summary>Some of the clan are glad with the player, soon or in the evening.</summary>
    internal void AwaitLikes(long post)
    {
        foreach (int who in Mates().OrderBy(_ => World.Dice.Fraction()).Take(1 + World.Dice.Below(4)))
            Soon(Like, who, 20, 5400, (int)post);
    }

    /// <summary>Somebody whom the player has invited thinks about it.</summary>
    internal void AwaitGuest(int who) => Soon(Join, who, 300, 7200);

    /// <summary>Only for cards that the player can spare: nobody asks him for what he needs himself.</summary>
    bool Wish(int who, DateTimeOffset at)
    {
        var spare = Player
            .LureBox.Lures.Select(owned => (Lure: World.Content.Lures.Find(owned.Key), owned.Value.Amount))
            .Where(owned =>
                owned.Lure is { } lure
                && owned.Amount > MostGiven(lure) + 1
                && Player.Travels.IsOpen(lure.fisheryId)
                && WantedOf(lure) > 0
            )
            .Select(owned => owned.Lure!)
            .ToList();
        if (spare.Count == 0)
            return false;
        var lure = spare[World.Dice.Below(spare.Count)];
        var post = Player.ClanWall.Add(PostKind.Wish, who, lure.id!, at);
        post.Wanted = WantedOf(lure);
        post.Given = World.Dice.Below(post.Wanted);
        Player.ClanWall.Tell(post);
        if (at + wishLasts > World.Now)
            Next.Add(
                new()
                {
                    At = at + wishLasts,
                    What = Over,
                    Amount = (int)post.Number,
                }
            );
        return true;
    }

    /// <summary>What the player's league allows.</summary>
    ClanLureRequestsModelProto Wishes => Player.DuelBook.League.clanLureRequests!;

    ClanLureRequestLimitsPerRarityProto? LimitsOf(LureProto lure) =>
        Wishes.limitsPerRarity.Find(limit => limit.id.ToString() == lure.rank);

    /// <summary>Cards for one wish; none of a lure that nobody can wish for.</summary>
    int WantedOf(LureProto lure) => LimitsOf(lure)?.requestAmount ?? 0;

    /// <summary>Cards that one member gives for it.</summary>
    int MostGiven(LureProto? lure) =>
        lure is null ? 0
        : LimitsOf(lure)?.oneTimeLimit is > 0 and var most ? most
        : 3;

    void Do(Coming coming)
    {
        if (coming.What == Answer)
            Player.Membership.Accept(coming.By);
        else if (coming.What == Cards)
            Give(coming);
        else if (coming.What == Like)
            Player.ClanWall.Like(coming.Amount, coming.By);
        else if (coming.What == Join)
            Player.Membership.Welcome(coming.By);
        else if (coming.What == Over)
        {
            if (Player.ClanWall.Posts.Find(post => post.Number == coming.Amount) is { } wish)
                TellCards(wish.Text, wish);
        }
        else if (IsIn)
            Say(coming.By, coming.What, coming.At);
    }

    void Soon(string what, int by, double from, double until, int amount = 0) =>
        Next.Add(
            new()
            {
                At = World.Now.AddSeconds(World.Dice.Between((float)from, (float)until)),
                What = what,
                By = by,
                Amount = amount,
            }
        );

    /// <summary>Somebody greets a newcomer at once, two others soon after.</summary>
    internal void Arrive()
    {
        NextLine = World.Now.AddMinutes(10 + World.Dice.Below(20));
        Next.Clear();
        var mates = Mates();
        // There has been talk before he came.
        for (int hours = 5; hours > 0 && mates.Count > 0; hours--)
            Say(mates[World.Dice.Below(mates.Count)], ClanLines.Chat, World.Now.AddHours(-hours));
        Player.ClanWall.Announce(ClanAnnouncement.Type.PLAYER_ENTER, 0, 0);
        foreach (var (place, who) in mates.OrderBy(_ => World.Dice.Fraction()).Take(3).Index())
            Soon(ClanLines.Welcome, who, 4 + 12 * place, 30 + 30 * place);
    }

    internal void Leave() => Next.Clear();

    internal void AwaitAnswer(int clan) => Soon(Answer, clan, 120, 600);

    /// <summary>Seconds until the player can write again.</summary>
    public int Write(PostKind kind, string? said)
    {
        string text = Words.Of(said);
        RefusedException.Unless(IsIn, "there is no clan");
        RefusedException.Unless(World.Now - LastLine >= betweenLines || LastLine > World.Now, "too soon");
        RefusedException.Unless(
            text.Length > 0 && text.Length <= World.Content.Root.clanSettings!.maxWallMessageLength,
            "nothing to say, or too much"
        );
        LastLine = World.Now;
        var wall = Player.ClanWall;
        var post = wall.Add(kind, 0, text);
        post.Role = Player.Membership.Role;
        wall.Tell(post);
        // Questions are answered more often than not.
        if (Mates() is { Count: > 0 } mates && World.Dice.Chance(text.Contains('?') ? 0.7 : 0.35))
            Soon(ClanLines.Answer, mates[World.Dice.Below(mates.Count)], 15, 90);
        return (int)betweenLines.TotalSeconds;
    }

    internal DonateRequestInfo NextWish
    {
        get
        {
            var betweenWishes = TimeSpan.FromSeconds(Wishes.requestCooldownInSeconds);
            var left = LastWish + betweenWishes - World.Now;
            int today = World.Days.Day(World.Now);
            if (Wishes.dailyLimit > 0 && Player.ClanWall.WishesOn(today) >= Wishes.dailyLimit)
                (left, betweenWishes) = (World.Days.StartOf(today + 1) - World.Now, TimeSpan.FromDays(1));
            // A clock that was ahead must not keep him waiting for longer.
            bool waits = left > TimeSpan.Zero && left <= betweenWishes;
            return new()
            {
                status = waits ? DonateRequestInfo.Status.APPROACHING : DonateRequestInfo.Status.ACTIVE,
                timeToNext = waits ? Run.Seconds(left) : 0,
            };
        }
    }

    /// <summary>
    /// Two or three of the clan give the cards over the next hour or two: also those who have only come by then, as whoever
    /// has just founded it is alone.
    /// </summary>
    public DonateRequestInfo Ask(string? id)
    {
        var (lure, _) = Player.LureBox.Owned(id);
        RefusedException.Unless(IsIn && NextWish.timeToNext == 0, "not yet");
        RefusedException.Unless(WantedOf(lure) > 0, "nobody has cards of that one");
        LastWish = World.Now;
        var post = Player.ClanWall.Add(PostKind.Wish, 0, lure.id!);
        post.Wanted = WantedOf(lure);
        Player.ClanWall.Tell(post);
        var mates = Mates().OrderBy(_ => World.Dice.Fraction()).ToList();
        int left = post.Wanted,
            givers = Math.Min(3, left);
        for (int i = 0; i < givers; i++)
        {
            int cards = left / (givers - i);
            left -= cards;
            Soon(Cards, mates.ElementAtOrDefault(i), 60 + 1800 * i, 1800 + 1800 * i, cards);
        }
        return NextWish;
    }

    void Give(Coming coming)
    {
        if (Player.ClanWall.Posts.FindLast(post => post is { By: 0, IsOpen: true }) is not { } wish)
            return;
        int by = coming.By > 0 ? coming.By : Mates().OrderBy(_ => World.Dice.Fraction()).FirstOrDefault();
        if (by == 0)
        {
            if (World.Now - wish.At < wishLasts)
                Soon(Cards, 0, 600, 1800, coming.Amount);
            return;
        }
        int cards = Math.Min(coming.Amount, wish.Wanted - wish.Given);
        wish.Given += cards;
        wish.Givers[by] = wish.Givers.GetValueOrDefault(by) + cards;
        Player.LureBox.Add(wish.Text, cards);
        TellCards(wish.Text, wish);
        if (wish.IsOpen)
            return;
        var all = new ClanDonationGrantedMessage { lureId = wish.Text };
        all.givers.AddRange(
            wish.Givers.Select(giver => new DonationGiverInfo
            {
                name = World.Crowd.Find(giver.Key)?.Name ?? "",
                amount = giver.Value,
            })
        );
        Player.Send(all);
    }

    /// <summary>A card for somebody who has asked. It pays a little, and he says thank you.</summary>
    public long Donate(long request)
    {
        var wish = Player.ClanWall.Posts.Find(post => post.Number == request);
        RefusedException.Unless(IsIn && wish != null && Describe(wish).available, "nobody needs that card");
        var (lure, owned) = Player.LureBox.Owned(wish!.Text);
        owned.Amount--;
        wish.Given++;
        wish.Mine++;
        Player.Membership.CountGift(1);
        long coins = Math.Max(1, Stage.Purse(Player.Profile.Level) / 20);
        Player.Wallet.Add(Account.Wallet.Coins, coins);
        Player.Did(new(DeedKind.LureDonated, lure.id!) { Rarity = lure.rank, Water = lure.fisheryId });
        TellCards(wish.Text, wish);
        if (wish.Mine == 1)
            Soon(ClanLines.Thanks, wish.By, 5, 60);
        return coins;
    }

    /// <summary>To all who wish for this lure: the player has another number of its cards now.</summary>
    /// <param name="changed">Told in any case: it may have been fulfilled.</param>
    void TellCards(string lure, Post? changed = null)
    {
        var told = new ClanLuresRequestsUpdatesInfo();
        told.updates.AddRange(
            Player.ClanWall.Posts.Where(post => post == changed || (post.IsOpen && post.Text == lure)).Select(Describe)
        );
        if (told.updates.Count > 0)
            Player.Send(told);
    }

    internal ClanLureRequestUpdateInfo Describe(Post wish)
    {
        int spare = Math.Max(0, (Player.LureBox.Find(wish.Text)?.Amount ?? 0) - 1);
        bool isOver = !wish.IsOpen || World.Now - wish.At >= wishLasts;
        return new()
        {
            requestId = wish.Number,
            currentGiven = wish.Given,
            closed = isOver,
            available =
                !isOver && wish.By > 0 && spare > 0 && wish.Mine < MostGiven(World.Content.Lures.Find(wish.Text)),
            spareLures = spare,
        };
    }
}
