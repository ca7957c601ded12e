using System.Globalization;
using Tarnhook.Protocol;
using Tarnhook.Rules.People;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Fishing;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Friendship;

/// <summary>A letter from somebody, or one that is still on its way.</summary>
public sealed class FriendLetter
{
    public int By { get; set; }
    public DateTimeOffset At { get; set; }

    /// <summary>A key and what stands in its braces, such as "@friends.news.1|fish.pike|4.2kg".</summary>
    public string Text { get; set; } = "";
}

/// <summary>
/// What friends write: who has landed what, and whose is heavier. They write seldom, in the daytime, and about fish that can
/// be looked up in their profiles.
/// </summary>
public sealed class FriendPost : PlayerPart
{
    const int Most = 10;

    /// <summary>Whoever has caught so many fish has been seen by others.</summary>
    const int FishUntilFirst = 9;
    static readonly TimeSpan kept = TimeSpan.FromDays(7),
        everyHours = TimeSpan.FromHours(20);
    const int FirstHour = 4,
        LastHour = 18;

    public List<FriendLetter> Letters { get; set; } = [];
    public List<FriendLetter> Coming { get; set; } = [];
    public DateTimeOffset? NextNews { get; set; }

    /// <summary>The day on which somebody has praised the player.</summary>
    public int Praised { get; set; } = -1;

    public override DateTimeOffset? Due
    {
        get
        {
            var first = Coming.Count > 0 ? Coming.Min(letter => letter.At) : (DateTimeOffset?)null;
            var news = NextNews is { } next ? Planned(next, 3 * everyHours) : (DateTimeOffset?)null;
            return first is null || news < first ? news : first;
        }
    }

    public override void Beat()
    {
        if (Coming.Where(letter => letter.At <= World.Now).MinBy(letter => letter.At) is { } next)
        {
            Coming.Remove(next);
            Take(next);
        }
        else
        {
            // Whoever has been away reads one letter, not one for each day.
            WriteNews();
            PlanNews();
        }
    }

    /// <summary>Whoever asks writes before he is a friend.</summary>
    void Take(FriendLetter letter)
    {
        Letters.Add(letter);
        if (Letters.Count > Most)
            Letters.RemoveAt(0);
        if (Player.Friends.Since.ContainsKey(letter.By))
            Tell();
        else
            Player.Friends.BeAsked(letter.By);
    }

    public override void Hear(Deed deed)
    {
        if (deed.Kind != DeedKind.FishCaught || World.Content.Fish.Find(deed.Id) is not { } fish)
            return;
        if (Player.Friends.IsAlone && Coming.Count == 0 && Player.Profile.CaughtFish >= FishUntilFirst)
        {
            var near = World.Crowd.Near(Player.Profile.Level, 1, "friends/first");
            if (near.Count > 0)
                Send(FriendLines.Hello, near[0], 15, 40, fish, deed.Weight);
        }
        int today = World.Days.Day(World.Now);
        if (Praised == today || deed.Rarity is not ("EPIC" or "MYTHICAL" or "LEGENDARY"))
            return;
        if (Somebody() is not { } friend)
            return;
        Praised = today;
        Send(FriendLines.Praise, friend, 60, 400, fish, deed.Weight);
    }

    int? Somebody()
    {
        List<int> crowd = [.. Player.Friends.Since.Keys.Where(number => World.Crowd.Find(number) is not null)];
        return crowd.Count > 0 ? crowd[World.Dice.Below(crowd.Count)] : null;
    }

    /// <summary>His first words, and from then on news.</summary>
    internal void Welcome(int number)
    {
        if (World.Crowd.Find(number) is null)
            return;
        // They were words of the request, and have been read there.
        Letters.RemoveAll(letter => letter.By == number && IsOf(FriendLines.Hello, letter));
        if (
            !Coming.Exists(letter => letter.By == number)
            && !Letters.Exists(letter => letter.By == number && IsOf(FriendLines.Guest, letter))
        )
            Send(
                Player.Part<Referrals>().InvitedBy > 0 ? FriendLines.Glad : FriendLines.Welcome,
                number,
                20,
                90,
                InvitationCode.Of(number)
            );
        if (NextNews is null)
            PlanNews();
    }

    static bool IsOf(string kind, FriendLetter letter) => FriendLines.IsOf(kind, letter.Text);

    /// <summary>Somebody has read what the player has pinned up at the harbour.</summary>
    internal void Greet(int number) =>
        Letters.Add(
            new()
            {
                By = number,
                At = World.Now,
                Text = Line(FriendLines.Guest),
            }
        );

    void PlanNews()
    {
        var next = World.Now + everyHours * World.Dice.Between(0.7f, 1.4f);
        var day = World.Days.StartOf(World.Days.Day(next));
        double hour = (next - day).TotalHours;
        NextNews =
            hour < FirstHour ? day.AddHours(FirstHour + World.Dice.Fraction())
            : hour > LastHour ? day.AddHours(24 + FirstHour + World.Dice.Fraction())
            : next;
    }

    [Command("A friend writes what he has landed")]
    public void WriteNews()
    {
        if (Somebody() is not { } number || World.Crowd.Find(number) is not { } friend)
            return;
        // What can be looked up in his profile, of waters that the player knows, and nothing twice.
        var caught = World
            .Content.Fisheries.Where(water => Player.Travels.IsOpen(water.id!))
            .SelectMany(World.Content.FishIn)
            .Where(fish => !Letters.Exists(letter => letter.Text.Split('|').Contains(fish.id)))
            .Select(fish => (Fish: fish, Best: OthersBest.Of(World, friend, fish), Own: Player.Catches.Best(fish.id!)))
            .Where(each => each.Best is not null)
            .ToList();
        if (caught.Count == 0)
            return;
        var better = caught.FindAll(each => each.Own is { } own && own.Weight < each.Best!.weight);
        var (told, best, mine) = better.Count > 0 && World.Dice.Chance(0.6) ? Any(better) : Any(caught);
        Take(
            new()
            {
                By = number,
                At = World.Now,
                Text =
                    mine is { } known && known.Weight < best!.weight
                        ? Line(FriendLines.Beaten, told.id!, Kilograms(best.weight), Kilograms(known.Weight))
                        : Line(FriendLines.News, told.id!, Kilograms(best!.weight)),
            }
        );
    }

    T Any<T>(List<T> of) => of[World.Dice.Below(of.Count)];

    void Send(string kind, int by, float from, float until, FishProto fish, float weight) =>
        Send(kind, by, from, until, fish.id!, Kilograms(weight));

    void Send(string kind, int by, float from, float until, params string[] words) =>
        Coming.Add(
            new()
            {
                By = by,
                At = World.Now.AddSeconds(World.Dice.Between(from, until)),
                Text = Line(kind, words),
            }
        );

    string Line(string kind, params string[] words) =>
        string.Join('|', ["@" + FriendLines.Key(kind, World.Dice.Below(FriendLines.All[kind].Length)), .. words]);

    static string Kilograms(float weight) => weight.ToString("0.###", CultureInfo.InvariantCulture) + "kg";

    /// <summary>Everything that there is to read, as soon as something is new.</summary>
    internal void Tell()
    {
        if (Player.KnowsProfile)
            Player.Send(Describe());
    }

    /// <summary>Who is no friend yet asks to be one. Whoever has become one lately says so, if he has not written more.</summary>
    public GetFriendsMessagesReply Describe()
    {
        var friends = Player.Friends;
        var reply = new GetFriendsMessagesReply();
        var letters = Letters
            .Where(letter => letter.At > World.Now - kept)
            .OrderByDescending(letter => letter.At)
            .ToList();
        foreach (var (number, since) in friends.Asking)
            Add(number, DateTimeOffset.FromUnixTimeSeconds(since), letters.Find(letter => letter.By == number)?.Text);
        foreach (var letter in letters)
            if (friends.Since.ContainsKey(letter.By))
                Add(letter.By, letter.At, letter.Text);
        foreach (var (number, since) in friends.Since)
            if (
                DateTimeOffset.FromUnixTimeSeconds(since) is var from
                && from > World.Now - kept
                && !letters.Exists(letter => letter.By == number)
            )
                Add(number, from, null);
        return reply;

        void Add(int number, DateTimeOffset at, string? text)
        {
            if (friends.Find(number) is not { } known)
                return;
            var message = new FriendMessageInfo
            {
                friendInfo = known.Who,
                secondsSinceCreation = (int)(World.Now - at).TotalSeconds,
            };
            if (text is not null)
                message.message = text;
            reply.messages.Add(message);
        }
    }
}
