using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.People;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Contests;

/// <summary>
/// A week among clans: each day they meet in pairs, and from Thursday on whoever loses is out. Members bring points with fish
/// and duels, and of each clan the ten best of the day count, so a small one can win, too.
/// </summary>
public sealed partial class Cup : RunPart<Cup.State>
{
    public sealed class State : RunState
    {
        /// <summary>The player's at the beginning; he fishes for it all week.</summary>
        public int Clan { get; set; }
        public List<int> Clans { get; set; } = [];

        /// <summary>The player's points of each day.</summary>
        public int[] Own { get; set; } = new int[CupLadder.Rounds];

        /// <summary>How often he has done what the day asks for, by the goal's id.</summary>
        public Dictionary<string, int> Done { get; set; } = [];

        /// <summary>The round of <see cref="Done"/>.</summary>
        public int DoneIn { get; set; }

        /// <summary>The last round whose match the player has looked at.</summary>
        public int? SeenIn { get; set; }

        /// <summary>What each clan has reached in the rounds that are over.</summary>
        public List<int[]> Results { get; set; } = [];
        public int Paid { get; set; }

        /// <summary>Those of the clans after the days in which all of them fish.</summary>
        public bool ArePlacesPaid { get; set; }
        public List<int> Rivals { get; set; } = [];
    }

    /// <summary>Of a day; what comes after is for the pleasure of it.</summary>
    internal const int MostPoints = 60;
    const int BestOfClan = 10,
        Anglers = 50;
    const string Name = "cup",
        Source = "Cup";

    protected override IEnumerable<Schedule> Schedules => Calendar.For(Player, Name);

    /// <summary>It lives on its own rules, and on what its match asks for.</summary>
    protected override bool IsKnown(State state) =>
        World.Content.Root is var design
        && design.cupTable.Count > 0
        && design.clanEvents.Exists(each => each.id == MatchId);

    CupProto Design => World.Content.Root.cupTable.First(each => each.id == Name);

    protected override void Open(State state)
    {
        state.Clan = Player.Membership.Clan;
        var dice = new SeededDice(Seeds.Of(state.Run.Id + state.Clan));
        List<int> others = [.. Clan.All.Select(clan => clan.Id).Where(id => id != state.Clan)];
        state.Clans.Add(state.Clan);
        while (state.Clans.Count < CupLadder.Clans)
        {
            var next = others[dice.Below(others.Count)];
            others.Remove(next);
            state.Clans.Insert(dice.Below(state.Clans.Count + 1), next);
        }
        state.Rivals = World.Crowd.Near(Player.Profile.Level, Anglers - 1, state.Run.Id);
        // There are goals more now.
        Player.ClanMatch.Greet();
    }

    int FirstDay(State state) => state.Run.Day;

    int Round(State state) => Math.Clamp(World.Days.Day(World.Now) - FirstDay(state), 0, CupLadder.Rounds - 1);

    /// <summary>By the clock on the wall: a day can last an hour less, and the last one ends with the week.</summary>
    Run Day(State state, int round) =>
        new(
            $"{Name}.{round}",
            World.Days.StartOf(FirstDay(state) + round),
            round == CupLadder.Rounds - 1 ? state.Run.End : World.Days.StartOf(FirstDay(state) + round + 1)
        );

    int[] PointsIn(State state, int round)
    {
        if (round < state.Results.Count)
            return state.Results[round];
        var day = Day(state, round);
        return
        [
            .. state.Clans.Select(id =>
                Player.Membership.Find(id) is { } clan
                    ? Player
                        .Membership.MatesIn(clan)
                        .Select(mate => mate.Who.PointsIn(day, MostPoints))
                        .Append(id == state.Clan ? state.Own[round] : 0)
                        .OrderDescending()
                        .Take(BestOfClan)
                        .Sum()
                    : 0
            ),
        ];
    }

    /// <summary>Keeps what is over as it was, and pays the player for the rounds that he has fished in.</summary>
    internal void Settle(State state)
    {
        for (int round = state.Results.Count; round < CupLadder.Rounds && Day(state, round).End <= World.Now; round++)
            state.Results.Add(PointsIn(state, round));
        for (; state.Paid < state.Results.Count; state.Paid++)
            if (
                state.Own[state.Paid] > 0
                && Ladder(state).MatchOf(state.Clans.IndexOf(state.Clan), state.Paid) is { } match
            )
                PayMatch(state, match);
        if (!state.ArePlacesPaid && state.Results.Count >= CupLadder.RegularRounds)
            PayPlace(state);
    }

    /// <summary>Whoever has left his clan meanwhile has not won with it.</summary>
    void PayMatch(State state, CupMatch match)
    {
        int own = state.Clans.IndexOf(state.Clan);
        bool isWon = match.Winner == own;
        var (ours, theirs) =
            match.First == own ? (match.FirstScore, match.SecondScore) : (match.SecondScore, match.FirstScore);
        var round = RoundOf(state.Paid);
        if ((isWon && Player.Membership.Clan == state.Clan ? round?.winRewardId : round?.loseRewardId) is { } prize)
            Player.RewardBook.Grant(
                prize,
                Source,
                new(isWon ? "reward.cupWon" : "reward.cupLost", new() { ["ours"] = ours, ["theirs"] = theirs })
            );
    }

    /// <summary>For whoever has fished for the clan, and still belongs to it.</summary>
    void PayPlace(State state)
    {
        state.ArePlacesPaid = true;
        if (Player.Membership.Clan != state.Clan || state.Own.Take(CupLadder.RegularRounds).Sum() == 0)
            return;
        int own = state.Clans.IndexOf(state.Clan);
        int place = Ladder(state).Ranking.First(row => row.Clan == own).Place;
        if (Design.regularPhase!.rankingRewards.Find(row => place <= row.rangeMax) is { } won)
            Player.RewardBook.Grant(won.rewardId!, Source, new("reward.cupPlace", new() { ["place"] = place }));
    }

    CupRoundProto? RoundOf(int round) =>
        Design.regularPhase!.rounds.Concat(Design.playoffPhase!.rounds).ElementAtOrDefault(round);

    /// <summary>When there is something to settle before the week is over.</summary>
    internal DateTimeOffset? NextSettling =>
        Current(Name) is { } state && state.Paid < CupLadder.Rounds - 1 ? Day(state, state.Paid).End : null;

    internal void SettleNow()
    {
        if (Current(Name) is { } state)
            Settle(state);
        // The next opponent is known now.
        Greet();
    }

    protected override void Close(State state)
    {
        Settle(state);
        Player.Send(new CupNotification { cup = Describe(state) });
        var me = Rank(state).First(each => each.IsPlayer);
        if (me.Points == 0)
            return;
        // Whoever took part is told how it ended, also without a prize.
        var won = Design.playerRankingRewards.Find(row => me.Place <= row.rangeMax);
        Last = new(me.Place, me.Points, won is null ? 0 : Prize(won.rewardId));
    }

    long Prize(string? pack) =>
        Player.RewardBook.Make(pack, Source)?.id ?? throw new RefusedException($"no pack \"{pack}\"");

    /// <summary>How a cup has ended for the player.</summary>
    /// <param name="Prize">The number of his reward; 0 without one.</param>
    /// <param name="Told">The session in which he has been told.</param>
    public sealed record Ending(int Place, int Points, long Prize, string? Told = null);

    /// <summary>
    /// Kept until he has taken his prize, or fishes on without one: whoever was cut off before he could read it is told
    /// again.
    /// </summary>
    public Ending? Last { get; set; }

    void TellEnding()
    {
        if (Last is not { } end || Player.Session is not { } session || end.Told == session.Token)
            return;
        var prize = Player.RewardBook.Remind(end.Prize);
        if (end.Prize > 0 && prize is null)
        {
            Last = null;
            return;
        }
        Last = end with { Told = session.Token };
        var message = new ShortEventRewardsMessage();
        message.rewards.Add(
            new()
            {
                transactionId = "cup.title",
                icon = new() { bundleName = "icons", assetName = "trophy" },
                rankingReward = new()
                {
                    place = end.Place,
                    score = end.Points,
                    reward = prize,
                },
            }
        );
        Player.Send(message);
    }

    IReadOnlyList<Standing> Rank(State state) =>
        World.Crowd.Rank(
            Player,
            state.Own.Sum(),
            state.Rivals,
            rival => rival.PointsIn(state.Run, CupLadder.Rounds * MostPoints)
        );

    CupLadder Ladder(State state) =>
        new(
            [.. Enumerable.Range(0, Round(state) + 1).Select(round => PointsIn(state, round))],
            state.Results.Count,
            Design.playoffPhase!.ladder
        );

    public override void Greet()
    {
        TellEnding();
        if (Current(Name) is { } state)
            Player.Send(new CupNotification { cup = Describe(state) });
    }

    State Asked => Current(Name) ?? throw new RefusedException("no cup is on");

    public CupInfo Describe() => Describe(Asked);

    CupInfo Describe(State state)
    {
        var ladder = Ladder(state);
        int own = state.Clans.IndexOf(state.Clan);
        int round = Round(state);
        var info = new CupInfo
        {
            id = Name,
            currentRound = round + 1,
            timeToCurrentRoundEnd = Run.Seconds(Day(state, round).End - World.Now),
            timeToRegularPhaseEnd = Left(Day(state, CupLadder.RegularRounds - 1).End),
            timeToPlayoffPhaseEnd = Left(state.Run.End),
            available = Player.Membership.Clan == state.Clan,
        };
        for (int i = 0; i < CupLadder.Rounds; i++)
        {
            var told = new CupRound
            {
                timeToStart = Left(Day(state, i).Start),
                isPlayoff = i >= CupLadder.RegularRounds,
            };
            told.clanEvents.AddRange(
                ladder
                    .Matches(i)
                    // Of the first rounds only the player's own match is of interest.
                    .Where(match => told.isPlayoff || match.Has(own))
                    .Select((match, index) => Describe(state, match, $"{Name}.{i}.{index}"))
            );
            info.rounds.Add(told);
        }
        info.regularPhaseRanking.AddRange(ladder.Ranking.Select(row => Describe(state, row)));
        info.myClan = Describe(state, ladder.Ranking.First(row => row.Clan == own));
        return info;
    }

    int Left(DateTimeOffset moment) => moment > World.Now ? Run.Seconds(moment - World.Now) : 0;

    CupClanEvent Describe(State state, CupMatch match, string id)
    {
        var told = new CupClanEvent { clanEventId = id };
        foreach (var (clan, score) in new[] { (match.First, match.FirstScore), (match.Second, match.SecondScore) })
            told.scores.Add(
                new()
                {
                    clan = Outline(state.Clans[clan]),
                    score = score,
                    isMyClan = state.Clans[clan] == state.Clan,
                }
            );
        return told;
    }

    CupRoundRankingEntry Describe(State state, CupRow row) =>
        new()
        {
            clan = Outline(state.Clans[row.Clan]),
            wins = row.Wins,
            losses = row.Losses,
            score = row.Score,
            place = row.Place,
        };

    ClanInfo Outline(int id)
    {
        var clan = Player.Membership.Find(id);
        return new()
        {
            id = id,
            name = clan?.Name ?? "",
            badge = clan?.Badge ?? 1,
            members = clan == null ? 0 : Player.Membership.MatesIn(clan).Count,
            membersLimit = clan == null ? 0 : Player.Membership.LimitOf(clan),
            description = "",
            type = ClanType.OPEN,
        };
    }

    public CupPlayerRankingReply Ranking()
    {
        var all = Rank(Asked);
        var reply = new CupPlayerRankingReply { me = Describe(all.First(each => each.IsPlayer)) };
        reply.ranking.AddRange(all.Select(Describe));
        return reply;
    }

    static CupPlayerRankingEntry Describe(Standing each) =>
        new()
        {
            playerInfo = each.Who,
            score = each.Points,
            place = each.Place,
        };

    [Command("Begins this week's cup, whether it is its week or not")]
    public void Start()
    {
        RefusedException.Unless(Player.Membership.Clan > 0 && Current(Name) is null, "no clan, or a cup is on");
        int today = World.Days.Day(World.Now);
        var run = World.Days.Latest(World.Days.Once(Name, today - today % 7, CupLadder.Rounds), World.Now);
        Open(Runs[Name] = new() { Run = run });
        Greet();
    }

    [Command("Does all that counts today in the cup")]
    public void FishAll()
    {
        if (Current(Name) is { } state)
            foreach (var goal in GoalsOf(state))
                Do(state, goal, goal.Usual);
        Greet();
    }
}

/// <summary>Pays each day's match when the day is over.</summary>
public sealed class CupPrizes : PlayerPart
{
    [System.Text.Json.Serialization.JsonIgnore]
    public override DateTimeOffset? Due => Player.Part<Cup>().NextSettling;

    public override void Beat() => Player.Part<Cup>().SettleNow();
}

/// <summary>What clients ask about the cup.</summary>
public sealed class CupHandler : Handler
{
    public CupRefreshReply Refresh(State.Player player, CupRefreshRequest request) =>
        new() { cup = player.Part<Cup>().Describe() };

    public CupPlayerRankingReply Rank(State.Player player, CupPlayerRankingRequest request) =>
        player.Part<Cup>().Ranking();
}
