using Tarnhook.Protocol;
using Tarnhook.Rules.Clans;
using Tarnhook.Rules.Content;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Clans.League;

/// <summary>What somebody of the clan has done in a match.</summary>
/// <param name="Number">Of the player himself: 0.</param>
/// <param name="Done">How often, for each goal in its order.</param>
sealed record MemberScore(int Number, IReadOnlyList<int> Done, int Points);

/// <summary>
/// The day's match against another clan. Whatever its people catch and improve brings points; the player's own are kept,
/// those of all others follow from the day and the hour, also while he is away.
/// </summary>
public sealed partial class ClanMatch : RunPart<ClanMatch.Match>
{
    public sealed class Match : RunState
    {
        public int Clan { get; set; }

        /// <summary>Whom it meets: another clan, or all of its league.</summary>
        public List<int> Others { get; set; } = [];

        /// <summary>How many rewards of the bar have been paid: each once a day, for whichever clan.</summary>
        public int Reached { get; set; }
        public bool IsSeen { get; set; }
    }

    /// <summary>What the player has done on a day, and for which clan.</summary>
    public sealed class Part
    {
        public int Clan { get; set; }

        /// <summary>In which that clan played: on Monday it may be another one.</summary>
        public string? League { get; set; }

        /// <summary>How often, by the goal's id.</summary>
        public Dictionary<string, int> Done { get; set; } = [];
    }

    const string Source = "ClanEvent";

    /// <summary>What the keenest of the player's clan brings on a day. With twenty minutes he is among the best five.</summary>
    const double Keenest = 1600;

    /// <summary>What the next one brings of it.</summary>
    const double Next = 0.79;

    /// <summary>Kept until its week has long been settled.</summary>
    const int Remembered = 21;

    /// <summary>By the day.</summary>
    public Dictionary<int, Part> Parts { get; set; } = [];

    protected override bool CanWait => false;

    protected override IEnumerable<Schedule> Schedules =>
        Calendar
            .For(Player, LeagueWeek.Match)
            .Select(each =>
                each.First.DayOfWeek == DayOfWeek.Sunday
                    ? each with
                    {
                        Lasts = each.Lasts - LeagueWeek.ForResults,
                    }
                    : each
            );

    int Today => World.Days.Day(World.Now);

    /// <summary>A design can do without them.</summary>
    bool AreThere => World.Content.Has(LeagueWeek.Match);

    protected override bool IsKnown(Match match) => AreThere;

    public override void Mend()
    {
        base.Mend();
        if (!AreThere)
            Parts.Clear();
    }

    List<ClanEventProto> Designs => World.Content.Root.clanEvents;

    /// <summary>Where a design has fewer of them than rounds, the first come again.</summary>
    ClanEventProto DesignOf(int day) => Designs[LeagueWeek.RoundOf(day) % Designs.Count];

    int DayOf(Match match) => match.Run.Day;

    Match? Now => Current(LeagueWeek.Match);

    protected override void Open(Match match)
    {
        int day = DayOf(match);
        foreach (int old in Parts.Keys.Where(each => Math.Abs(day - each) > Remembered).ToList())
            Parts.Remove(old);
        Player.ClanLeague.Enter();
        Take(match);
        Player.ClanLeague.BeginRound(day);
    }

    /// <summary>Nothing that was done for another clan counts here.</summary>
    void Take(Match match)
    {
        int day = DayOf(match);
        match.Clan = Player.Membership.Clan;
        match.Others = OthersOn(day);
        if (!Parts.TryGetValue(day, out var part) || part.Clan != match.Clan)
            Parts[day] = part = new() { Clan = match.Clan };
        part.League = Player.ClanLeague.IdOf(match.Clan);
    }

    List<int> OthersOn(int day) =>
        Player.ClanLeague.RivalOn(day) is > 0 and var rival
            ? [rival]
            : [.. Player.ClanLeague.Neighbours.Where(clan => clan != Player.Membership.Clan)];

    /// <summary>The player has another clan now.</summary>
    internal void Enter()
    {
        if (Now is not { } match)
            return;
        Take(match);
        Greet();
    }

    /// <summary>Whoever has done something for it gets his reward, won or lost.</summary>
    protected override void Close(Match match)
    {
        int day = DayOf(match);
        Player.Send(new DynamicLeagueRoundEndedNotification { roundId = ClanLeague.RoundId(day) });
        if (match.Clan != Player.Membership.Clan || !HasPart(day))
            return;
        PayBar(match);
        int own = PointsOf(match.Clan, day),
            place = 1 + match.Others.Count(clan => own == 0 || PointsOf(clan, day) > own);
        Player.ClanWall.Share(place, own, match.Run.End);
        // Clients that have just come see by it how many have met.
        if (match.Others.Count > 1)
            Player.Send(new ClanEventsReply { infos = { Describe(match) } });
        if (Player.RewardBook.Make(RewardFor(place, day, LeagueOn(day, match.Clan))?.rewardId, Source) is { } reward)
            Give(day, reward, place, own);
    }

    /// <summary>What a place brings in this league, also in its table; none for one that wins nothing.</summary>
    internal ClanEventSeasonLeagueRewardProto? RewardFor(int place, int day, string league) =>
        DesignOf(day).seasonLeagues.Find(each => each.id == league)?.rewards.Find(each => each.place == place);

    internal string LeagueOn(int day, int clan) =>
        Parts.GetValueOrDefault(day) is { League: { } league } part && part.Clan == clan
            ? league
            : Player.ClanLeague.IdOf(clan);

    /// <param name="place">0 for something on the way.</param>
    void Give(int day, ClaimableReward reward, int place, int points)
    {
        var design = DesignOf(day);
        var given = new GivenClanEventReward
        {
            translationId = design.titleId!,
            levelDifficulty = design.levelDifficulty,
            icon = new() { bundleName = design.icon!.bundleName, assetName = design.icon.assetName },
            place = place,
            points = points,
            reward = reward,
        };
        Player.Send(new ClanEventRewardsMessage { rewards = { given } });
    }

    /// <summary>Whether the player has done something on that day, for the clan that he is in now.</summary>
    internal bool HasPart(int day) =>
        Parts.GetValueOrDefault(day) is { Done.Count: > 0 } part && part.Clan == Player.Membership.Clan;

    public override void Hear(Deed deed)
    {
        if (Now is not { } match || match.Clan != Player.Membership.Clan)
            return;
        int day = DayOf(match);
        var part = Parts[day];
        bool isNew = false;
        foreach (var goal in GoalsOf(day, match.Clan))
        {
            int done = part.Done.GetValueOrDefault(goal.Id),
                more = goal.Count(deed, done);
            if (
                more == 0
                || goal.In(match.Run)?.IsOn(World.Now) == false
                || !goal.IsOpenTo(Player.ClanLeague.PlaceOfChampion(0, day))
            )
                continue;
            part.Done[goal.Id] = done + more;
            isNew = true;
        }
        if (!isNew)
            return;
        PayBar(match);
        Player.Send(new ClanEventContributionInfo { eventId = DesignOf(day).id! });
    }

    void PayBar(Match match)
    {
        int day = DayOf(match);
        var design = DesignOf(day);
        int? own = design.BarIn(LeagueOn(day, match.Clan));
        if (
            design.intervalThresholds.Find(each => each.id == own)?.thresholds is not { } bar
            || match.Reached >= bar.Count
        )
            return;
        int points = PointsOf(match.Clan, day);
        foreach (var next in bar.Where(each => each.goal <= points).OrderBy(each => each.goal).Skip(match.Reached))
        {
            match.Reached++;
            Give(day, Player.RewardBook.Make(next.reward, Source), 0, next.goal);
        }
    }

    readonly Dictionary<(ClanEventProto, string League), IReadOnlyList<ClanGoal>> knownGoals = [];

    IReadOnlyList<ClanGoal> GoalsOf(int day, int clan) => GoalsOf(DesignOf(day), LeagueOn(day, clan));

    internal IReadOnlyList<ClanGoal> GoalsOf(ClanEventProto design, string league)
    {
        if (!knownGoals.TryGetValue((design, league), out var known))
            knownGoals[(design, league)] = known = ClanGoal.Of(design, league, World.Content, World.LogOnce);
        return known;
    }

    /// <summary>Of any clan, on any day until now.</summary>
    internal int PointsOf(int clan, int day) =>
        clan == Player.Membership.Clan || Parts.GetValueOrDefault(day)?.Clan == clan
            ? ScoresOf(clan, day).Sum(score => score.Points)
            : ClanForm.PointsOf(clan, LeagueWeek.On(World.Days, day), World.Now);

    /// <summary>What each of the player's clan has brought on a day, the best first.</summary>
    internal IReadOnlyList<MemberScore> ScoresOf(int clan, int day)
    {
        var goals = GoalsOf(day, clan);
        var scores = new List<MemberScore>();
        if (Player.Membership.Find(clan) is { } found)
        {
            var run = LeagueWeek.On(World.Days, day);
            var mates = Player.Membership.MatesIn(found, run.End < World.Now ? run.End.AddSeconds(-1) : World.Now);
            // The same ones are keen all week, and on some days somebody else is.
            int monday = LeagueWeek.Monday(day);
            var byZeal = mates
                .Select(mate => mate.Who)
                .OrderBy(who => who.Dice($"zeal {monday}").Fraction() + 0.05 * who.Dice($"zeal {day}").Fraction());
            foreach (var (rank, who) in byZeal.Index())
                scores.Add(ScoreOf(who, Keenest * Math.Pow(Next, rank), run, goals));
        }
        if (Parts.GetValueOrDefault(day) is { } part && part.Clan == clan)
        {
            int[] done = [.. goals.Select(goal => part.Done.GetValueOrDefault(goal.Id))];
            scores.Add(new(0, done, Worth(done, goals)));
        }
        else if (clan == Player.Membership.Clan)
            scores.Add(new(0, new int[goals.Count], 0));
        return [.. scores.OrderByDescending(score => score.Points).ThenBy(score => score.Number)];
    }

    MemberScore ScoreOf(Angler who, double usual, Run run, IReadOnlyList<ClanGoal> goals)
    {
        int day = run.Day;
        var dice = who.Dice($"match {day}");
        double points = usual * dice.Between(0.85f, 1.15f),
            part = who.PartOf(day);
        int place = Player.ClanLeague.PlaceOfChampion(who.Number, day);
        double[] shares =
        [
            .. goals.Select(goal => goal.IsOpenTo(place) ? goal.Points * goal.Usual * dice.Between(0.6f, 1.4f) : 0),
        ];
        double all = shares.Sum();
        int[] done =
        [
            .. goals.Select(
                (goal, i) =>
                    (int)
                        Math.Min(
                            points
                                * (goal.In(run) is { } time ? who.PartOf(day, time) : part)
                                * shares[i]
                                / all
                                / goal.Points,
                            goal.Limit
                        )
            ),
        ];
        return new(who.Number, done, Worth(done, goals));
    }

    static int Worth(IEnumerable<int> done, IReadOnlyList<ClanGoal> goals) =>
        done.Zip(goals, (times, goal) => times * goal.Points).Sum();

    [Command("Brings points for today's match of the clan: each goal so many times")]
    public void Work(int times = 10)
    {
        if (Now is not { } match)
            return;
        int day = DayOf(match);
        foreach (var goal in GoalsOf(day, match.Clan).Where(goal => !goal.IsForChampions))
            Fill(day, goal, times);
        PayBar(match);
        Greet();
    }

    [Command("Counts so many minutes of usual fishing for today's match of the clan")]
    public void Fish(int minutes = 20)
    {
        if (Now is not { } match)
            return;
        int day = DayOf(match);
        // Three hours fill each goal.
        foreach (var goal in GoalsOf(day, match.Clan).Where(goal => !goal.IsForChampions).Take(UsualGoals))
            Fill(day, goal, goal.Usual * minutes / 180);
        PayBar(match);
        Greet();
    }

    /// <summary>Those that stand each day; the last one is another each time.</summary>
    const int UsualGoals = 4;

    void Fill(int day, ClanGoal goal, int times) =>
        Parts[day].Done[goal.Id] = Math.Min(goal.Limit, Parts[day].Done.GetValueOrDefault(goal.Id) + times);

    /// <summary>For developers, from the window itself.</summary>
    internal void Fill(string? id, bool isAll)
    {
        if (
            Now is not { } match
            || GoalsOf(DayOf(match), match.Clan).FirstOrDefault(each => each.Id == id) is not { } goal
        )
            return;
        Fill(DayOf(match), goal, isAll ? goal.Usual : 1);
        PayBar(match);
        Greet();
    }

    internal void See()
    {
        if (Now is { } match)
            match.IsSeen = true;
    }
}
