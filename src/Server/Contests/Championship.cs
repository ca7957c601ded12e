using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Events;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Contests;

/// <summary>Some days in which the best catches of a few species add up.</summary>
public sealed class Championship : CatchContest
{
    const string Source = "Championship",
        Rewards = "championship",
        Title = "championship.title";
    const int Species = 4;

    /// <summary>The last one, with its result to look at for a while.</summary>
    static readonly TimeSpan shownAfterwards = TimeSpan.FromDays(2);

    public State? Last { get; set; }

    protected override string Name => "championship";
    protected override int Anglers => 50;

    protected override int Score(IEnumerable<int> best) => best.Sum();

    protected override IEnumerable<FishProto> Draw(State state, SeededDice dice)
    {
        var known = GoalDraw.FishInReach(Player).ToList();
        for (int i = 0; i < Species && known.Count > 0; i++)
        {
            var next = known[dice.Below(known.Count)];
            known.Remove(next);
            yield return World.Content.Fish[next];
        }
    }

    protected override void Tell(State state, bool hasRisen)
    {
        Player.Send(
            new ChampionshipScoreUpdatedMessage
            {
                championshipId = state.Run.Id,
                score = PointsOf(state),
                place = state.Place,
            }
        );
        if (hasRisen && PrizeFor(state.Place) != null)
            Player.Send(new ChampionshipPromotionMessage { currentPlace = state.Place });
    }

    string? PrizeFor(int place) =>
        World
            .Content.Root.championshipRewardsTable.Find(each => each.id == Rewards)
            ?.rewards.Find(row => place >= row.minPlace && place <= row.maxPlace)
            ?.rewardId;

    protected override void Close(State state)
    {
        Last = state;
        state.Place = PlaceOf(state);
        if (state.Place == 0)
            return;
        Player.Did(
            new(DeedKind.ChampionshipEnded, Rewards)
            {
                Place = state.Place,
                Won = state.Place == 1,
                With =
                [
                    .. state.Fish.Select(fish => World.Content.FisheryOf(World.Content.Fish[fish.Id]).id!).Distinct(),
                ],
            }
        );
        var prize = Player.RewardBook.Make(PrizeFor(state.Place), Source);
        // Also without a prize he wants to know where he has ended, unless he has never looked, and has one fish by chance.
        if (prize != null || state.IsSeen || state.Fish.Count(fish => fish.Points > 0) > 1)
            Player.Send(
                new ChampionshipRewardMessage
                {
                    place = state.Place,
                    reward = prize ?? RewardBook.Nothing(Source),
                    phraselId = Title,
                }
            );
    }

    [JsonIgnore]
    public override bool IsAlwaysTold => true;

    public override void Tell(PlayerInfo info) => info.currentChampionshipInfo = DescribeCurrent();

    CurrentChampionshipInfo DescribeCurrent()
    {
        var info = new CurrentChampionshipInfo();
        var next = Schedules
            .Select(each => World.Days.Next(each, World.Now).Start)
            .Where(start => start < World.Now.AddDays(30))
            .Concat(planned.Select(each => each.Run.Start).Where(start => start > World.Now))
            .ToList();
        if (next.Count > 0)
            info.timeToNext = Run.Seconds(next.Min() - World.Now);
        info.visibleChampionshipCount = planned.Count(each => each.Run.End > World.Now) + (Now() is null ? 0 : 1);
        if ((Now() ?? planned.Find(each => each.Run.IsOn(World.Now))) is not { } state)
            return info;
        info.timeToEnd = Run.Seconds(state.Run.End - World.Now);
        info.showNotification = !state.IsSeen;
        info.fishes.AddRange(state.Fish.Select(fish => fish.Id));
        return info;
    }

    /// <summary>What is on, and the result of the last one.</summary>
    public ChampionshipRankingReply Describe()
    {
        var reply = new ChampionshipRankingReply { info = DescribeCurrent() };
        if (Now() is { } state)
        {
            state.IsSeen = true;
            reply.rankings.Add(Describe(state));
        }
        reply.rankings.AddRange(planned.Select(Describe));
        if (Last is { } last && World.Now - last.Run.End < shownAfterwards)
            reply.rankings.Add(Describe(last));
        return reply;
    }

    /// <summary>Those of a maker: nobody else takes part, and they win nothing.</summary>
    readonly List<State> planned = [];

    [Command("Puts another championship beside it: which fish, the points for each, and when, in hours from now")]
    public void Plan(string fish, int points = 0, double begins = 0, double lasts = 120)
    {
        var ids = fish.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        RefusedException.Unless(
            ids.Length > 0 && Array.TrueForAll(ids, id => World.Content.Fish.Find(id) != null),
            $"not all of \"{fish}\" are fish"
        );
        var start = World.Now.AddHours(begins);
        planned.Add(
            new()
            {
                Run = new($"planned-{planned.Count + 1}", start, start.AddHours(lasts)),
                Fish = [.. ids.Select(id => new CountedFish { Id = id, Points = points })],
            }
        );
    }

    ChampionshipRanking Describe(State state)
    {
        var all = Rank(state);
        var ranking = new ChampionshipRanking
        {
            id = state.Run.Id,
            name = Title,
            icon = new() { bundleName = "icons", assetName = "medal" },
            rewardsId = Rewards,
            score = PointsOf(state),
            myPlace = PlaceOf(state),
            timeToStart = Math.Max(0, (int)Math.Ceiling((state.Run.Start - World.Now).TotalSeconds)),
            timeToEnd = Math.Max(0, (int)Math.Ceiling((state.Run.End - World.Now).TotalSeconds)),
        };
        ranking.fish.AddRange(state.Fish.Select(fish => fish.Id));
        ranking.myFish.AddRange(
            state
                .Fish.Where(fish => fish.Points > 0)
                .Select(fish => new ChampionshipFish
                {
                    id = fish.Id,
                    score = fish.Points,
                    fishSizeId = SizeOf(fish),
                })
        );
        ranking.ranking.AddRange(
            all.Where(each => each.Points > 0)
                .Select(each => new ChampionshipRankingEntry
                {
                    place = each.Place,
                    points = each.Points,
                    playerInfo = each.Who,
                    extendedGearInfo = GearOf(state, each),
                })
        );
        return ranking;
    }
}
